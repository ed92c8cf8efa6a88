#include "accounts/MobileLoginView2.h"
#include "display/Display.h"
#include "hud/HUD.h"
#include "hud/MiniMenuView.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "server/LoginModel.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "texts/I18NManager.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/PopupManager.h"

namespace {

using view::Layer;

// A new player who taps what the screen shows.
struct Newcomer : Application {
    Newcomer(const char* name, device::Screen screen, const char* locale, const TestHome* device = nullptr)
        : Application(device, InProcess, {.screen = screen, .locale = locale})
        , device(name)
    {
    }
    void look(const std::string& what)
    {
        keepPicture((device + "-" + options.locale + "-" + std::to_string(++pictures) + "-" + what).c_str());
    }
    void tap(display::DisplayObject* object, double wait = 0.6)
    {
        hand.tap(object);
        seconds(wait);
    }

    const std::string device;
    int pictures = 0;
};

void play(Newcomer& game)
{
    game.open();
    game.look("splash");
    game.frames(40);
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::MobileLoginView2>(Layer::GAME); }));
    game.seconds(1);
    game.look("login");
    auto* login = game.find<view::MobileLoginView2>(Layer::GAME);
    game.tap(login->getControl("mainExistingAccountButton"));
    game.look("existing account");
    game.tap(login->getControl("goBackButton"));

    game.tap(login->getControl("mainCreateAccountButton"), 2);
    game.look("new account, explained");
    game.tap(login->getControl("username")); // the player starts to type, which closes the help
    EXPECT_FALSE(game.get<model::ZAZSlotsPlayerModel>().showingTutorial);
    game.hand.type("Marina");
    game.hand.key(device::Key::Tab);
    game.hand.type("marina@example.com");
    game.hand.key(device::Key::Tab);
    game.hand.type("secret");
    game.look("new account");
    game.hand.key(device::Key::Enter);
    game.look("on the way");
    for (int i = 0; i < 20; ++i)
        game.hand.key(device::Key::KeypadMinus); // back, also in the frame in which the bar on top appears
    game.seconds(4);
    game.look("map");
    const std::string marina = game.get<model::LoginModel>().userId;
    ASSERT_FALSE(marina.empty());

    // Help explains the map and the people on it.
    auto* map = game.find<view::LobbyMapSlotsView>(Layer::GAME);
    ASSERT_TRUE(map);
    auto* help = dynamic_cast<view::BaseView*>(map->childAt(map->numChildren() - 1));
    ASSERT_TRUE(help);
    game.tap(help->getControl("exitButton"));
    auto* neighbour = dynamic_cast<ui::controls::ProfilePic*>(map->getChildByNameR("friendSlot0"));
    ASSERT_TRUE(neighbour && neighbour->visible());
    EXPECT_FALSE(neighbour->nameBannerVisible()) << "too small to read";
    game.tap(neighbour, 1);
    game.look("neighbours");
    EXPECT_TRUE(neighbour->nameBannerVisible());

    auto hud = [&] { return game.find<view::HUD>(Layer::HUD); };
    ASSERT_TRUE(hud());
    game.tap(hud()->getControl("playerBtn"));
    game.look("players");
    game.tap(hud()->getControl("menuBtn"));
    game.look("menu");
    auto& toasters = game.get<model::GenericToasterModel>();
    toasters.queueToaster({.viewLayoutUrl = "labelToasterLayout.json", .labels = {{.controlId = "label", .text = "Ahoy!"}}});
    game.seconds(1);
    EXPECT_TRUE(toasters.hasNextToaster()) << "nothing covers the menu";
    game.tap(hud()->miniMenu()->settings(), 1);
    EXPECT_TRUE(toasters.hasNextToaster()) << "nor what the menu leads to";
    game.look("settings");

    ASSERT_TRUE(game.dialog("SettingsView"));
    game.tap(game.dialog("SettingsView")->getControl("helpButton"), 1);
    game.look("help");
    for (int topic = 0; topic < 6; ++topic) {
        ASSERT_TRUE(game.dialog("HelpView"));
        game.tap(game.dialog("HelpView")->getControlFromGroup("helpEntry", topic), 1);
        game.look("help " + std::to_string(topic + 1));
        ASSERT_TRUE(game.dialog("HelpPageView"));
        game.tap(game.dialog("HelpPageView")->getControl("closeButton"));
    }
    game.tap(game.dialog("HelpView")->getControl("closeButton"));

    // Another language applies at once, and is stored on the device.
    auto openSettings = [&] {
        game.tap(hud()->getControl("menuBtn"));
        game.tap(hud()->miniMenu()->settings(), 1);
        return game.dialog("SettingsView");
    };
    ASSERT_TRUE(openSettings());
    game.tap(game.dialog("SettingsView")->getControl("language"), 1);
    game.look("languages");
    ASSERT_TRUE(game.dialog("LocaleSelectionDialogView"));
    constexpr int french = 1;
    game.tap(game.dialog("LocaleSelectionDialogView")->getTiledRowsList("languageList")->rowFor(french), 8);
    EXPECT_EQ(game.get<util::i18n::I18NManager>().getLocale().language, "fr");
    ASSERT_TRUE(hud());
    game.look("map in French");

    ASSERT_TRUE(openSettings());
    game.look("settings in French");
    game.tap(game.dialog("SettingsView")->getControl("logoutButton"), 2);
    login = game.find<view::MobileLoginView2>(Layer::GAME);
    ASSERT_TRUE(login);
    game.look("logged out");
    game.tap(login->getControl("mainExistingAccountButton"));
    EXPECT_EQ(login->getTextInput("existingEmail")->text(), "marina@example.com");
    game.tap(login->getControl("existingPw"));
    game.hand.type("secret");
    game.hand.key(device::Key::Enter);
    game.seconds(5);
    EXPECT_EQ(game.get<model::LoginModel>().userId, marina);
    game.look("logged in again");
}

}

// From the first picture to the map, through all dialogs there, a logout and another login. SPEAKS=ja plays it in Japanese.
TEST(Newcomer, FindsTheWay)
{
    const char* locale = getenv("SPEAKS");
    for (const auto& [name, screen, language] :
        {std::tuple("phone", device::Screen{1136, 640, 326}, "de"), {"tablet", device::Screen{2048, 1536, 264}, "en"}}) {
        SCOPED_TRACE(name);
        Newcomer game(name, screen, locale ? locale : language);
        play(game);
    }
}
