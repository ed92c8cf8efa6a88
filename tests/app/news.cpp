#include "core/ConsoleModel.h"
#include "data/Json.h"
#include "device/Input.h"
#include "device/Script.h"
#include "display/Quad.h"
#include "doors/Accounts.h"
#include "doors/Celebrations.h"
#include "doors/Friends.h"
#include "doors/Offers.h"
#include "games/IMasterControlProgram.h"
#include "offers/AppLinkDialogView.h"
#include "player/PlayerModel.h"
#include "popups/BaseHelpView.h"
#include "popups/GenericFloater.h"
#include "sounds/SoundManager.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

// A link that brings chips.
const std::string chips = "https://social.vesperoll.example/?sig=1&al_applink_data="
                          "%7B%22target_url%22%3A%22https%3A%2F%2Fvesperoll.example%2Fgift%2Fchips%22%7D";

// One that leads to a machine of the map.
const std::string machine = "https://social.vesperoll.example/?sig=1&al_applink_data="
                            "%7B%22target_url%22%3A%22https%3A%2F%2Fvesperoll.example%2Fplay%22%2C%22extras%22%3A%7B"
                            "%22startLocation%22%3A%22IN_GAME%22%2C%22game%22%3A%22SLOTS%22%2C%22theme%22%3A4101%7D%7D";

// Logs in to a server that has lost its accounts, which creates the player again as an experienced one.
struct Returning : Application {
    explicit Returning(const TestHome& device, std::string link = {})
        : Application(&device)
    {
        if (!link.empty())
            get<device::LifeCycle>().invoke({"openUrl", {std::move(link)}});
        casino().plan().mishap({.path = "slots/getSlotsTournamentTheme", .kind = house::Mishap::Slow, .seconds = 0.3});
        open(); // on a line where the lobby opens later than its first dialogs
        seconds(8);
    }
    template <class V> V* dialog() { return get<view::PopupManager>().getPopupByClass<V>(); }
    view::BaseView* messages() { return get<view::PopupManager>().find("MOTDDialogView"); }
    void press(kit::Button* button)
    {
        ASSERT_TRUE(button);
        button->dispatch(display::EventType::Triggered);
        seconds(1);
    }
    void swipe(double way)
    {
        hand.drag({640, 360}, {640 + way, 360});
        seconds(0.5);
    }
};

void playOnce(const TestHome& device)
{
    Application game(&device);
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(3);
    EXPECT_FALSE(game.get<view::PopupManager>().isModalShown()) << "beginners are left alone";
}

}

TEST(News, GreetWhoComesBack)
{
    TestHome device;
    playOnce(device);
    Returning game(device);
    auto* news = game.messages();
    ASSERT_TRUE(news);
    auto title = [&] { return news->getLocLabel("motdTitle")->plainText(); };
    EXPECT_EQ(title(), "The lanterns are lit!");
    game.keepPicture("8 news");
    EXPECT_FALSE(news->getButton("leftPageButton")->isEnabled());

    game.swipe(300);
    EXPECT_EQ(title(), "The lanterns are lit!") << "there is nothing before it";
    game.swipe(-300);
    EXPECT_EQ(title(), "The Clockwork Garden");
    EXPECT_TRUE(news->getButton("moreButton")->visible()) << "it leads to the machine";
    game.press(news->getButton("leftPageButton"));
    EXPECT_EQ(title(), "The lanterns are lit!");
    EXPECT_TRUE(news->getButton("moreButton")->visible());
    EXPECT_TRUE(news->getButtonFromGroup("piButton", 0)->isSelected());
    EXPECT_FALSE(news->getButtonFromGroup("piButton", 1)->isSelected());
    EXPECT_FALSE(news->getButtonFromGroup("piButton", 3)->visible());

    EXPECT_TRUE(game.get<view::IInterstitialManager>().inAppEntryMode);
    game.press(news->getButton("closeButton"));
    EXPECT_EQ(game.guest().seen.messages, (std::set<int>{11, 12})) << "the last page was never seen";
    EXPECT_FALSE(game.get<view::IInterstitialManager>().inAppEntryMode);
    EXPECT_FALSE(game.get<view::PopupManager>().isModalShown());
    // The event about an installed app brings its reward without a dialog.
    game.casino().plan().read(json::read(R"({"news": [{"event": {"_type": "AppLinkPlayerEvent"}}]})"));
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(1);
    const std::string log = game.get<model::ConsoleModel>().currentLog();
    for (const char* line : {"Last Interstitial: motd Attempts: 1 Skipped: 0 Shown: 1", "AppLinkPlayerEvent received"})
        EXPECT_NE(log.find(line), std::string::npos) << line;

    game.popups().open("MOTDDialogView");
    news = game.openedDialog("MOTDDialogView");
    ASSERT_TRUE(news);
    news->getButton("moreButton")->dispatch(display::EventType::Triggered);
    EXPECT_FALSE(game.messages()) << "the way to a machine closes all dialogs";
    EXPECT_TRUE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/Click.mp3")) << "this button clicks, too";
    Scope scope;
    bool isTold = false;
    game.get<view::ICelebrations>().ask(view::ICelebrations::Mission, scope.bind([&](const view::Stage&) { isTold = true; }));
    game.seconds(1);
    EXPECT_FALSE(isTold) << "the machine still loads";
    EXPECT_TRUE(game.waitFor([&] { return isTold; }, 20));
}

// A neighbour's gift may come with a picture, which a tap enlarges.
TEST(News, BringPostcards)
{
    Application game;
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(8);
    auto* map = game.find<view::BaseView>();
    for (int i = map->numChildren(); i-- > 0;) {
        if (auto* help = dynamic_cast<view::BaseHelpView*>(map->childAt(i)))
            game.hand.tap(help->getButton("exitButton"));
    }
    for (const char* help : {"floater", "floaterReceive"})
        game.player().sawHelp(help);
    game.casino().plan().read(json::read(R"({"news": [{"reward": {
        "_type": "com.vuviruzuvoruz.social.SocialGiftPendingReward", "sender": {"person": "904"},
        "gift": {"specId": 1, "customImage": "images2/Login/Coast.webp",
            "rewards": [{"_type": "com.vuviruzuvoruz.slots.ChipsGrant", "amount": 5}]}}}]})"));
    const auto star = [&]() -> view::BaseView* {
        auto* floaters = game.find<view::GenericFloaterView>(view::Layer::FLOATER);
        auto* group = floaters ? floaters->getLayoutGroup("floaterGroup") : nullptr;
        auto* floater = group && group->numChildren() ? dynamic_cast<view::BaseView*>(group->childAt(0)) : nullptr;
        return floater && floater->isLoaded() && floater->touchable() ? floater : nullptr;
    };
    ASSERT_TRUE(game.waitFor([&] { return star() != nullptr; }, 200));
    game.seconds(2);
    game.hand.tap(star()->getControl("floater"));
    game.seconds(3);
    auto* letter = game.find<view::BaseView>(view::Layer::FLOATER);
    ASSERT_TRUE(letter && letter->getControl("customImageGroup"));
    game.keepPicture("8 postcard");
    game.hand.tap(letter->getControl("customImageGroup"));
    game.seconds(2);
    game.keepPicture("8 postcard enlarged");
    EXPECT_FALSE(letter->visible()) << "the picture is shown alone";
}

// Remaining offers and floating gifts must not be shown to the next player.
TEST(News, LeaveWithThePlayer)
{
    TestHome device;
    playOnce(device);
    Returning game(device);
    ASSERT_TRUE(game.messages());
    auto& layers = game.get<view::ViewLayerManager>();
    layers.layerAddChild(view::Layer::FLOATER, make<display::Quad>(100, 100, 0x336699));
    game.signal("LogoutSignal").dispatch();
    game.seconds(2);
    for (const char* layer : {view::Layer::HUD, view::Layer::OVERLAY, view::Layer::POPUP, view::Layer::FLOATER})
        EXPECT_EQ(layers.layer(layer).numChildren(), 0) << layer;
    EXPECT_FALSE(game.get<view::IInterstitialManager>().inAppEntryMode);
}

TEST(Links, BringWhatTheServerGrants)
{
    TestHome device;
    playOnce(device);
    {
        Returning game(device, chips);
        EXPECT_FALSE(game.messages()) << "who follows a link wants to get there";
        auto* gift = game.dialog<view::AppLinkDialogView>();
        ASSERT_TRUE(gift);
        EXPECT_EQ(gift->getLocLabel("rewardLabel")->plainText(), "5,000 chips");
        game.keepPicture("8 gift of a link");
        const double before = game.player().getCurrencyAmount("CHIPS");
        game.press(gift->getButton("acceptButton"));
        game.seconds(4);
        EXPECT_EQ(game.player().getCurrencyAmount("CHIPS"), before + 5000);
        EXPECT_TRUE(game.player().pendingRewards.empty());
        EXPECT_TRUE(game.guest().inbox.rewards.empty());

        // The next one arrives during the game.
        std::string tickets = chips;
        tickets.replace(tickets.find("chips"), 5, "tickets");
        for (const double away : {2., 86'400.}) { // the gift may be closed and its link followed again, also the next day
            auto& life = game.get<device::LifeCycle>();
            life.deactivate();
            game.step(away);
            game.casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Slow, .times = 2, .seconds = 0.3});
            life.activate(); // asks for the player's record, which doesn't know of the link yet
            life.invoke({"openUrl", {tickets}});
            game.seconds(away > 2 ? 8 : 2);
            gift = game.dialog<view::AppLinkDialogView>();
            ASSERT_TRUE(gift);
            EXPECT_EQ(gift->getLocLabel("rewardLabel")->plainText(), "2 tournament tickets");
            game.press(gift->getButton("closeButton"));
        }

        // Another one while nobody is logged in.
        std::string spins = chips;
        spins.replace(spins.find("chips"), 5, "spins");
        game.signal("LogoutSignal").dispatch();
        game.seconds(2);
        game.get<device::LifeCycle>().invoke({"openUrl", {spins}});
        logIn(game, "Lantern");
        game.seconds(8);
        gift = game.dialog<view::AppLinkDialogView>();
        ASSERT_TRUE(gift);

        // A gift that was closed doesn't stand for the next link.
        game.press(gift->getButton("closeButton"));
        auto& life = game.get<device::LifeCycle>();
        life.deactivate();
        game.step(2);
        game.casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Slow, .times = 2, .seconds = 0.3});
        life.activate();
        life.invoke({"openUrl", {machine}});
        game.seconds(2);
        EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "map_slots_game");
    }

    {
        Returning game(device, machine);
        EXPECT_EQ(game.get<model::IMasterControlProgram>().currentState(), "map_slots_game") << "right to a machine of the map";
    }

    // An invalid link is ignored.
    Returning other(device, "https://social.vesperoll.example/?sig=1&al_applink_data=%7Bnonsense");
    EXPECT_FALSE(other.player().playerId.empty());
    EXPECT_FALSE(other.dialog<view::AppLinkDialogView>());
    EXPECT_TRUE(other.messages());
}

// After some minutes in the background the game logs in again, and opens the lobby anew.
TEST(Links, BringFriendsTheirGiftAfterABreak)
{
    Application game;
    game.open();
    game.seconds(5);
    game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}}));
    auto* login = dynamic_cast<view::BaseView*>(game.get<view::ViewLayerManager>().layer(view::Layer::GAME).childAt(0));
    ASSERT_TRUE(login);
    login->getButton("mainFacebookButton")->dispatch(display::EventType::Triggered);
    game.seconds(8);
    auto& life = game.get<device::LifeCycle>();
    life.deactivate();
    game.step(150);
    life.activate();
    life.invoke({"openUrl", {chips}});
    game.seconds(10);
    EXPECT_TRUE(game.get<view::PopupManager>().getPopupByClass<view::AppLinkDialogView>());
}

// In a game the request waits for the new login.
TEST(Links, AskForTheirGiftOnce)
{
    Application game;
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(3);
    game.get<model::IMasterControlProgram>().travelTo("keno_game");
    game.seconds(6);
    auto& life = game.get<device::LifeCycle>();
    life.deactivate();
    game.step(150);
    life.activate();
    life.invoke({"openUrl", {chips}});
    game.seconds(8);
    EXPECT_TRUE(game.popups().getPopupByClass<view::AppLinkDialogView>());
    EXPECT_EQ(std::ranges::count(game.casino().visits(), "common/appLink", &house::Visit::path), 1);
}

TEST(Invitations, AreForFriendsAtTheNetwork)
{
    Application game;
    game.open();
    game.seconds(2);
    logIn(game);
    game.seconds(3);
    auto& popups = game.get<view::PopupManager>();
    auto& offers = game.get<view::IInterstitialManager>();
    auto ask = [&](const char* offer) {
        const bool isShown = offers.showSpecificInterstitial(offer, true);
        game.seconds(2);
        return isShown;
    };
    EXPECT_FALSE(ask("inviteFriends"));
    auto* login = popups.find("FacebookRequiredDialogView");
    ASSERT_TRUE(login) << "a guest has none there";
    game.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}}));
    login->getButton("facebookLoginButton")->dispatch(display::EventType::Triggered);
    game.seconds(6);

    EXPECT_TRUE(ask("inviteFriends"));
    EXPECT_TRUE(popups.isOpen("MFSDialogView"));
}
