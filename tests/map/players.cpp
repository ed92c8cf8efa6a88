#include "MapScreen.h"
#include "doors/Languages.h"
#include "doors/Profiles.h"
#include "hud/ConcurrentsView.h"
#include "hud/ProfileListItemRenderer.h"
#include "kit/ListSource.h"
#include "languages/ShippedTexts.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/EncryptedStorage.h"
#include "texts/I18NManager.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTiledList.h"

using ui::controls::ZAZTiledRowsList;

namespace {

struct Profiles : service::IStatsService {
    void getPlayerProfile(const std::string& userId, bool, const std::string&) override { opened = userId; }
    void getMovers(const std::string&) override { }
    std::string opened;
};

struct PanelScreen : MapScreen {
    explicit PanelScreen(service::IStatsService& profiles)
    {
        injector.share(profiles);
        enter();
        press(hud->getControl("playerBtn"));
        seconds(1);
        panel = hud->getControl<view::ConcurrentsView>("concurrentsView");
        list = panel->getTiledRowsList("profileList");

        auto folks = make<dataModel::Concurrents>();
        auto add = [](dataModel::Concurrents::Players& group, std::initializer_list<const char*> names, double game) {
            for (std::string name : names) {
                auto player = make<dataModel::GameMembership>();
                player->userId = name;
                player->setFullName(name);
                player->setFirstName(name.substr(0, name.find(' ')));
                player->lastName = name.substr(name.find(' ') + 1);
                player->gameSpecId = game;
                player->unopenedMysteryChests = int32_t(name.size() % 2);
                group.push_back(player);
            }
        };
        add(folks->onlineFriends, {"Marlow Finch", "Tobias Wren"}, 4101);
        add(folks->offlineFriends, {"Ines Calder"}, 0);
        add(folks->onlineInGameFriends, {"Edda Falk"}, 0);
        add(folks->concurrents,
            {"Björn Aas", "Milo Strand", "Yara Benn", "Otto Brisk", "Lena Marsh", "Kofi Adair", "Freya Lunde", "Dario Pell"}, 0);
        get<model::PlayerModel>().setConcurrents(folks);
        seconds(1);
    }
    void press(display::DisplayObject* button)
    {
        tap(button);
        seconds(0.5);
    }
    std::string name(int index) // the name shown in a row
    {
        auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(list->rowFor(index));
        return row ? row->getLocLabel("nameText")->text() : "";
    }
    int shown() { return list->dataProvider()->length(); }

    view::ConcurrentsView* panel;
    ZAZTiledRowsList* list;
};

}

TEST(PlayersPanel, ListsWhoIsHere)
{
    Profiles profiles;
    PanelScreen game(profiles);
    game.keepPicture("players");
    const int all = game.shown();
    ASSERT_GT(all, 10);
    EXPECT_EQ(game.name(0), "Marlow F.");
    const Point middle = game.list->toStage({140, 160}) * game.pixels();

    game.hand.drag(middle, middle - Point{0, 100});
    game.seconds(3);
    const double dragged = game.list->verticalScrollPosition();
    EXPECT_GT(dragged, 60);
    EXPECT_NEAR(std::remainder(dragged, 65), 0, 1e-6) << "it rests at a row";
    EXPECT_EQ(profiles.opened, "") << "that was no tap";
    game.hand.turnWheel(middle, {0, -1});
    game.seconds(1);
    EXPECT_EQ(game.list->verticalScrollPosition(), dragged + 65);
    game.hand.tap(middle);
    EXPECT_NE(profiles.opened, "");
    game.keepPicture("players-scrolled");

    game.press(game.panel->getControl("onlineOnlyButton"));
    EXPECT_EQ(game.list->verticalScrollPosition(), 0) << "from the first one on";
    game.press(game.panel->getControl("onlineOnlyButton"));
    game.press(game.panel->getControl("friendsOnlyButton"));
    const int friends = game.shown();
    game.press(game.panel->getControl("onlineOnlyButton"));
    EXPECT_GT(all, friends);
    EXPECT_GT(friends, game.shown());
    game.press(game.panel->getControl("friendsOnlyButton"));
    game.press(game.panel->getControl("onlineOnlyButton"));
    EXPECT_EQ(game.shown(), all);
}

TEST(PlayersPanel, FindsPlayersByNameAndGame)
{
    Profiles profiles;
    PanelScreen game(profiles);
    const int all = game.shown();
    auto* box = game.panel->getTextInput("searchBoxTextInput");
    const struct {
        const char* text;
        const char* first;
        bool isOne;
    } cases[] = {{"FINCH", "Marlow F.", true}, {"björn", "Björn A.", true}, {"BJÖRN", "Björn A.", true},
        {"slots", "Marlow F.", false}, {"Slots", "", false}, {"blackjack", "", false}, {"videopoker", "", false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.text);
        game.press(box);
        EXPECT_TRUE(game.get<model::PlayerModel>().enteringChatText);
        box->setText(each.text);
        game.seconds(0.5);
        EXPECT_EQ(game.shown() == 1, each.isOne);
        EXPECT_LT(game.shown(), all);
        if (game.shown() > 0) {
            EXPECT_EQ(game.name(0), each.first);
        } else {
            EXPECT_STREQ(each.first, "");
        }
    }
    box->setText("");
    EXPECT_EQ(game.shown(), all);
}

TEST(Languages, AreChosenWithOneTouch)
{
    const struct {
        const char* locale;
        int tapped; // -1: none
        const char* sent;
    } cases[] = {{"de", 1, "fr"}, {"de", -1, ""}, {"de", 2, ""}, {"fi", -1, ""}, {"en", 9, "zh_TW"}, {"tr", 0, "en"}};
    MapScreen game;
    game.enter();
    auto numVisits = [&] { return game.casino.visits().size(); };
    auto& player = game.get<model::PlayerModel>();
    player.settings = make<dataModel::PlayerSettingsData>();
    player.setIdentity(make<dataModel::PlayerIdentity>());
    auto& texts = game.get<util::i18n::I18NManager>();
    for (const auto& each : cases) {
        SCOPED_TRACE(each.locale + std::string(" ") + each.sent);
        texts.setLocale({each.locale});
        const size_t before = numVisits();
        game.popups->open("SettingsView");
        game.seconds(1);
        game.keepPicture("settings-language");
        auto* button = game.popups->find("SettingsView")->getControl("language");
        const Point place = Hand::pixel(*button);
        game.tap(button);
        game.seconds(0.6);
        game.hand.tap(place); // an impatient second press chooses nothing
        game.seconds(1);
        auto* dialog = game.popups->find("LocaleSelectionDialogView");
        ASSERT_TRUE(dialog && dialog->isLoaded());
        if (each.tapped >= 0)
            game.tap(dialog->getTiledRowsList("languageList")->rowFor(each.tapped));
        game.seconds(0.1);
        game.keepPicture("languages");
        if (each.sent[0] == '\0') // otherwise the choice has closed it
            game.tap(dialog->getControl("closeButton"));
        game.seconds(0.5);
        std::string sent;
        for (size_t i = before; i < numVisits(); ++i) {
            if (const house::Visit& visit = game.casino.visits()[i]; visit.path == "common/setlocale")
                sent = visit.fields.substr(visit.fields.find('=') + 1, visit.fields.find('&') - visit.fields.find('=') - 1);
        }
        EXPECT_EQ(sent, each.sent);
        if (!sent.empty()) { // stored on the device, and used for the next texts
            game.get<service::ITranslationService>().loadTranslations();
            EXPECT_EQ(texts.getLocale().name(), util::i18n::Locale(sent).name());
            EXPECT_EQ(game.get<model::IEncryptedStorage>().getString("locale"), sent);
        }
        EXPECT_FALSE(game.popups->isOpen("LocaleSelectionDialogView"));
    }

    // A build for one language ignores the choice.
    game.seconds(1); // until the last texts have arrived
    game.injector.value("false", "localize");
    game.injector.make<service::ShippedTexts>()->speak();
    EXPECT_EQ(texts.getLocale().name(), util::i18n::Locale("en-us").name());
    game.popups->open("SettingsView");
    game.seconds(1);
    EXPECT_FALSE(game.popups->find("SettingsView")->getButton("language")->isEnabled());
}
