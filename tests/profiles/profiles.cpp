#include "doors/Profiles.h"
#include "device/LifeCycle.h"
#include "display/Display.h"
#include "display/text/TextField.h"
#include "doors/Accounts.h"
#include "doors/Chat.h"
#include "doors/Friends.h"
#include "doors/Keno.h"
#include "games/MasterControlProgram.h"
#include "hud/HUD.h"
#include "kit/TextRenderer.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "profiles/FriendVisit.h"
#include "profiles/MysteryChestView.h"
#include "profiles/ProfileContainerView.h"
#include "records/LeaderboardsResponse.h"
#include "server/ExperimentModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/listItem/MultiSelectListItem.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using view::MysteryChestView;

namespace {

struct ProfileTest : testing::Test {
    explicit ProfileTest(std::vector<std::string> games = {})
        : game(nullptr, TestGame::InProcess, {.games = std::move(games)})
    {
    }
    Application game;
    void SetUp() override
    {
        game.open();
        game.seconds(2);
        logIn(game);
        game.seconds(4);
        player().sawHelp("profileTabPlayer");
        player().sawHelp("profileTabOther");
    }
    model::ZAZSlotsPlayerModel& player() { return game.get<model::ZAZSlotsPlayerModel>(); }
    house::Guest& guest() { return *game.casino().guest(player().playerId); }
    view::PopupManager& popups() { return game.get<view::PopupManager>(); }
    view::ProfileContainerView* open(const std::string& id, const std::string& tab = "profile")
    {
        game.get<service::IStatsService>().getPlayerProfile(id, true, tab);
        game.waitFor([&] { return shown() && shown()->isLoaded(); }, 10);
        game.seconds(1.5);
        return shown();
    }
    view::ProfileContainerView* shown() { return popups().getPopupByClass<view::ProfileContainerView>(); }
    void tap(display::DisplayObject* object)
    {
        Hand(game.get<device::Input>(), [this] { game.frames(1); }).tap(object);
        game.seconds(1);
    }
    void press(view::BaseView& view, const char* button)
    {
        view.getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(1);
    }
};

}

TEST_F(ProfileTest, KeepsWhatThePlayerHasWritten)
{
    std::string status; // the longest text allowed
    for (int i = 0; i < 60; ++i)
        status += "灯 ";
    status.back() = '!';
    for (const auto& [what, count] : {std::pair{"spins", 120}, {"winnings", 48'200}, {"largest", 9000}, {"wins", 37}})
        guest().counters[what] = count;
    guest().profile.texts["LOCATION"] = "Köln";
    auto* profile = open(player().playerId);
    ASSERT_TRUE(profile);
    game.keepPicture("profile-own");
    auto* tab = profile->getControl<view::BaseView>("profileTabContent");
    player().chips.set(5'520'000);
    EXPECT_EQ(tab->getContextValue("chipsAmount"), "5,520,000") << "some were bought from here";
    tab->getTextInput("statusInput")->setText(status);
    tap(tab->getTextInput("cityInput"));
    Hand hand(game.get<device::Input>(), [this] { game.frames(1); });
    hand.key(device::Key::Tab);
    hand.type("3 May");
    EXPECT_EQ(tab->getTextInput("birthdayInput")->text(), "3 May") << "the Tab key goes on to the next line";
    press(*profile, "slotsInactiveTab");
    game.keepPicture("profile-stats");
    game.get<model::ExperimentModel>().setTags({"exp.temp_profileshare.on"});
    popups().clearAllPopups();
    game.seconds(2);
    EXPECT_EQ(guest().profile.texts["STATUS"], status) << "however the dialog goes";
    EXPECT_EQ(guest().profile.texts["LOCATION"], "Köln") << "with its accents";
    auto* share = popups().find("ProfileShareView");
    ASSERT_TRUE(share);
    game.keepPicture("profile-share");
    press(*share, "shareButton");
    EXPECT_FALSE(popups().find("ProfileShareView"));
}

TEST_F(ProfileTest, ListsWhatOneCanAchieveAndWhatNeighboursHave)
{
    const auto achievements = [this](const std::string& id) {
        popups().clearAllPopups(true);
        const auto* profile = open(id, "achievements");
        return profile->getControl<view::BaseView>("achievementsTabContent")->getList("achievementList")->dataProvider();
    };
    const auto all = achievements(player().playerId);
    ASSERT_TRUE(all && all->length() > 20) << "before the first quest";
    guest().quests.areOn = true;
    for (int i = 0; i < 2; ++i) {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1.5);
    }
    const auto own = achievements(player().playerId);
    game.keepPicture("profile-achievements");
    EXPECT_EQ(own->at(0)["text"], "Spin 10 times at any machine") << "what there is to do";
    EXPECT_EQ(own->at(1)["text"], "Win 5,000 chips in all at the reels") << "not the first one of players without machines";
    const auto others = achievements("901");
    game.keepPicture("profile-achievements-neighbour");
    ASSERT_GT(others->length(), 1);
    EXPECT_TRUE(others->at(0)["isAchieved"].truth()) << "the neighbour has level 34";
    auto* tab = shown()->getControl<view::BaseView>("achievementsTabContent");
    auto* list = tab->getList("achievementList");
    tab->getList("achievementFilterList")->setSelectedIndex(1);
    game.seconds(1);
    list->scrollToIndex(list->dataProvider()->length() - 1);
    game.seconds(1);
    EXPECT_GT(list->verticalScrollPosition(), 0);
    tab->getList("achievementFilterList")->setSelectedIndex(0);
    game.seconds(1);
    EXPECT_EQ(list->verticalScrollPosition(), 0) << "another kind is shown from its beginning";
}

// Also from dialogs that save when they close.
TEST_F(ProfileTest, ClosingTheWindowLosesNothing)
{
    auto* profile = open(player().playerId);
    ASSERT_TRUE(profile);
    profile->getControl<view::BaseView>("profileTabContent")->getTextInput("statusInput")->setText("Ahoy");
    popups().open("SettingsView", {.queueable = false});
    game.seconds(2);
    auto* settings = popups().find("SettingsView");
    ASSERT_TRUE(settings && settings->isLoaded());
    press(*settings, "privateProfile");
    game.get<device::LifeCycle>().close();
    game.frames(4, 0.25);
    EXPECT_EQ(guest().profile.texts["STATUS"], "Ahoy");
    EXPECT_TRUE(guest().settings["privateProfile"].truth());
}

TEST_F(ProfileTest, MayGoBeforeItIsLoaded)
{
    game.get<service::IStatsService>().getPlayerProfile(player().playerId, true, "profile");
    game.waitFor([this] { return shown() != nullptr; }, 10);
    ASSERT_TRUE(shown() && !shown()->isLoaded());
    popups().clearAllPopups(); // as on the way to a table
    game.seconds(1);
    EXPECT_FALSE(shown());
}

TEST_F(ProfileTest, ShowsANeighbourWhomOneMayFollow)
{
    auto* profile = open("901");
    ASSERT_TRUE(profile);
    auto* tab = profile->getControl<view::BaseView>("profileTabContent");
    EXPECT_FALSE(tab->getControl("followingFlag")->visible());
    press(*tab, "followButton");
    EXPECT_TRUE(guest().profile.follows.contains("901"));
    game.keepPicture("profile-neighbour");
    press(*profile, "closeButton");
    EXPECT_FALSE(shown());
    profile = open("901");
    ASSERT_TRUE(profile);
    EXPECT_TRUE(profile->getControl<view::BaseView>("profileTabContent")->getControl("followingFlag")->visible());
    EXPECT_EQ(open("901"), profile) << "one is enough";
}

TEST_F(ProfileTest, ShowsAllThatAFriendHasWritten)
{
    const std::string status = "Looking for friends who give keys, for a seat at the tables tonight, "
                               "and for whoever has found my left glove. Ahoy, Yara"; // as long as allowed
    house::Guest& yara = game.casino().open();
    yara.profile.texts["STATUS"] = status;
    const auto* profile = open(yara.id);
    ASSERT_TRUE(profile);
    auto* label = profile->getControl<view::BaseView>("profileTabContent")->getLocLabel("statusInputReadOnly");
    ASSERT_TRUE(label);
    auto* shown = dynamic_cast<kit::FieldTextRenderer*>(&label->textRenderer());
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->field().text(), status) << "nobody could scroll to the rest";
}

namespace {

// The game with the lobby grid, where players sit at machines together.
struct VisitTest : ProfileTest {
    VisitTest()
        : ProfileTest({"slots"})
    {
    }
    view::SlotsTemplateView* machine()
    {
        auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = layer.numChildren(); i-- > 0;) {
            if (auto* machine = dynamic_cast<view::SlotsTemplateView*>(layer.childAt(i)); machine && machine->isLoaded())
                return machine;
        }
        return nullptr;
    }
    bool isAt(int spec)
    {
        return machine() && machine()->spec().id == spec && machine()->getContextValue("CURRENT_STATE") == Value("idle");
    }
    // A player in the panel who is at this machine, or at any machine of the grid.
    std::string neighbourAt(int spec = 0)
    {
        for (const auto& each : player().concurrents()->concurrents) {
            if (spec ? each->gameSpecId == spec : each->gameSpecId > 4300 && each->gameSpecId != guest().slots.machine)
                return each->userId;
        }
        return "";
    }
};

}

// From the panel of players to a seat beside one of them, from the lobby and from another machine. A tap on a neighbour opens a
// profile, where the neighbour can be reported.
TEST_F(VisitTest, LeadsToASeatBesideAFriend)
{
    constexpr int newest = 4305;
    const auto& visits = game.get<model::FriendVisit>();
    EXPECT_TRUE(visits.isOpen(visits.placeOf(newest))) << "for beginners, too";
    player().setXp(3000); // unlocks all machines
    guest().xp = 3000;
    auto* hud
        = dynamic_cast<view::HUD*>(game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, view::HUD::NAME));
    ASSERT_TRUE(hud);
    press(*hud, "playerBtn");
    game.seconds(1);
    game.keepPicture("visit-panel");
    const std::string first = neighbourAt();
    ASSERT_FALSE(first.empty());
    auto* profile = open(first);
    ASSERT_TRUE(profile);
    auto* tab = profile->getControl<view::BaseView>("profileTabContent");
    EXPECT_TRUE(tab->getButton("joinButton")->isEnabled());
    game.keepPicture("visit-profile");
    const int there = int(profile->playerProfile->playerSummary->gameSpecId);
    press(*tab, "joinButton");
    EXPECT_FALSE(shown());
    ASSERT_TRUE(game.waitFor([&] { return isAt(there); }, 60));
    game.seconds(2);
    game.keepPicture("visit-machine");
    EXPECT_EQ(guest().slots.machine, there);

    auto* seat = machine()->getControlFromGroup("socialBarPlayer", 1);
    ASSERT_TRUE(seat);
    profile = open(first);
    ASSERT_TRUE(profile);
    tab = profile->getControl<view::BaseView>("profileTabContent");
    EXPECT_FALSE(tab->getButton("joinButton")->isEnabled()) << "the player sits there";
    auto& muted = game.get<model::IMutedPlayers>();
    press(*tab, "muteButton");
    EXPECT_TRUE(muted.isMuted(first));
    press(*tab, "unmuteButton");
    EXPECT_FALSE(muted.isMuted(first));
    popups().open<view::MakeTablePlayersView>("MutePlayerView", {}, nullptr);
    auto* mute = game.openedDialog("MutePlayerView");
    ASSERT_TRUE(mute);
    press(*mute, "selectAllButton");
    game.keepPicture("visit-mute");
    press(*mute, "muteButton");
    EXPECT_TRUE(muted.isMuted(first)) << "this neighbour sits beside the player";
    press(*tab, "reportButton");
    auto* report = game.openedDialog("ReportPlayerView");
    ASSERT_TRUE(report);
    game.keepPicture("visit-report");
    press(*report, "reportButton");
    EXPECT_TRUE(guest().profile.reports.contains(first));
    EXPECT_FALSE(popups().find("ReportPlayerView"));

    const auto faceless = make<dataModel::PlayerIdentity>();
    popups().open<view::MakeTablePlayersView>("ReportPlayerView", {.queueable = false}, faceless.get());
    report = game.openedDialog("ReportPlayerView");
    ASSERT_TRUE(report);
    auto* players = report->getList("playerList");
    const auto* card = report->getControl<view::BaseView>("playerCard");
    for (const bool isTicked : {true, false}) {
        players->dataProvider()->at(1).as<ui::listItem::MultiSelectListItem>()->selected = isTicked;
        players->dispatch(display::EventType::Change);
        game.seconds(1);
        EXPECT_EQ(card->getControl("profilePicImage")->visible(), isTicked) << "nobody is reported with a neighbour's face";
        EXPECT_EQ(card->getControl("levelIcon")->visible(), isTicked) << "the level of the other one isn't known";
    }
    press(*report, "closeButton");
    press(*profile, "closeButton");

    game.get<service::IFriendService>().getConcurrents();
    game.seconds(1);
    const std::string second = neighbourAt();
    ASSERT_FALSE(second.empty());
    profile = open(second);
    ASSERT_TRUE(profile);
    const int next = int(profile->playerProfile->playerSummary->gameSpecId);
    press(*profile->getControl<view::BaseView>("profileTabContent"), "joinButton");
    EXPECT_TRUE(game.waitFor([&] { return isAt(next); }, 60));
    EXPECT_EQ(guest().slots.machine, next);
    game.keepPicture("visit-next");
}

// The same for blackjack tables, and from a game that is played alone.
struct TableVisitTest : ProfileTest {
    TableVisitTest()
        : ProfileTest({"map:4001", "slots", "blackjack", "poker", "keno"})
    {
    }
};

TEST_F(TableVisitTest, LeadsToATableToo)
{
    constexpr int lampRoom = 5101, glassPier = 5103;
    player().setXp(3000);
    guest().xp = 3000;
    const auto& visits = game.get<model::FriendVisit>();
    EXPECT_FALSE(visits.isOpen(visits.placeOf(glassPier))) << "the player hasn't reached its level";
    ASSERT_TRUE(game.get<model::IMasterControlProgram>().travelTo(model::MasterControlProgram::STATE_KENO_GAME));
    game.get<signals::command::PlayKenoCommandSignal>().dispatch(2100);
    game.seconds(5);
    game.get<service::IFriendService>().getConcurrents();
    game.seconds(1);
    std::string neighbour;
    for (const auto& each : player().concurrents()->concurrents) {
        if (each->gameSpecId == lampRoom)
            neighbour = each->userId;
    }
    ASSERT_FALSE(neighbour.empty());
    auto* profile = open(neighbour);
    ASSERT_TRUE(profile);
    game.keepPicture("visit-table-profile");
    auto* tab = profile->getControl<view::BaseView>("profileTabContent");
    ASSERT_TRUE(tab->getButton("joinButton")->isEnabled());
    press(*tab, "joinButton");
    ASSERT_TRUE(game.waitFor([&] { return bool(guest().cards.table); }, 60));
    game.seconds(8);
    game.keepPicture("visit-table");
    EXPECT_TRUE(game.get<model::IMasterControlProgram>().isCurrentStateBlackjack());
    const uint32_t table = player().tableId();
    EXPECT_GT(table, 0u);
    EXPECT_FALSE(visits.isOpen(visits.placeOf(lampRoom, table)));
    EXPECT_TRUE(visits.isOpen(visits.placeOf(lampRoom, table + 1))) << "a friend's own table, in the same room";
}

// Back to the rooms of the last evening. Their names are in the player's language, but the server is asked for its own.
TEST_F(TableVisitTest, LeadsToTheLastTable)
{
    constexpr int lampRoom = 5101, holdem = 301;
    auto& mcp = game.get<model::IMasterControlProgram>();
    game.get<service::IPlayerService>().setLocale("de");
    game.seconds(3);
    EXPECT_EQ(game.get<model::FriendVisit>().placeOf(2201).name, "Fährhalle");
    auto* numbers = open(player().playerId, "slots")->getControl<view::BaseView>("slotsTabContent")->getList("statBlockList");
    auto* machines = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(numbers->rowFor(1));
    ASSERT_TRUE(machines);
    EXPECT_EQ(machines->getLabel("titleLabel")->text(), "Automaten");
    EXPECT_EQ(
        machines->getZAZImage("blockImage")->texture(), machines->layout().getTexture("Leaderboard/LeaderboardDecor_Slots"));
    game.keepPicture("profile-stats-german");
    popups().clearAllPopups(true);
    const auto playAgain = [&](int table) {
        guest().lastTable = Value::map({{"gameSpecId", table}});
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1);
        auto* profile = open(player().playerId);
        ASSERT_TRUE(profile);
        game.keepPicture(("profile-last-" + std::to_string(table)).c_str());
        auto* tab = profile->getControl<view::BaseView>("profileTabContent");
        EXPECT_TRUE(tab->getButton("playButton")->visible());
        press(*tab, "playButton");
        EXPECT_FALSE(shown());
    };
    playAgain(holdem);
    EXPECT_TRUE(game.waitFor([&] { return mcp.currentState() == "poker_lobby"; }, 10)) << mcp.currentState();
    game.seconds(5);
    game.keepPicture("profile-last-holdem");
    playAgain(lampRoom);
    EXPECT_TRUE(game.waitFor([&] { return bool(guest().cards.table); }, 60));
    EXPECT_EQ(game.asked("bj/sit", "theme=Lamp"), 1);
    game.seconds(5);
    game.keepPicture("profile-last-lamp");
}

// From another game's lobby back to the last game.
TEST_F(ProfileTest, LeadsToWhereThePlayerWasLast)
{
    constexpr int harbourLights = 4101;
    auto& mcp = game.get<model::IMasterControlProgram>();
    for (int step = 0; step < 5 && mcp.currentState() != "top_lobby"; ++step)
        mcp.executeAction("back");
    mcp.setState("blackjack_lobby");
    game.seconds(1);
    game.takeReported(); // the many changes of lobby have sent requests too quickly
    game.takeFaults();
    guest().slots.lastMachine = harbourLights;
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(1);
    auto* profile = open(player().playerId);
    ASSERT_TRUE(profile);
    game.keepPicture("profile-last");
    auto* tab = profile->getControl<view::BaseView>("profileTabContent");
    ASSERT_TRUE(tab->getButton("playButton")->isEnabled());
    press(*tab, "playButton");
    EXPECT_FALSE(shown());
    ASSERT_TRUE(game.waitFor([&] { return guest().slots.machine == harbourLights; }, 60));
    EXPECT_EQ(mcp.currentState(), "map_slots_game");
    game.seconds(3);
    game.signal("LeaveTableCommandSignal").dispatch();
    EXPECT_TRUE(game.waitFor([&] { return mcp.currentState() == "map_slots_lobby"; }, 30)) << mcp.currentState();
    game.seconds(2);
}

TEST(MysteryChests, AreWhatTheirKeysAndTheirTimeMakeThem)
{
    TestKernel kernel;
    const auto giver = make<dataModel::PlayerIdentity>();
    struct Case {
        int givers;
        double expires;
        bool isClaimed;
        MysteryChestView::State state;
    };
    for (const Case& each : {Case{3, 100, false, MysteryChestView::Incomplete}, {3, 99, false, MysteryChestView::None},
             {4, 1, false, MysteryChestView::Complete}, {4, 1, true, MysteryChestView::Opened},
             {2, 1, true, MysteryChestView::Opened}}) {
        auto chest = make<dataModel::MysteryChest>();
        chest->keyGivers.resize(4);
        std::fill_n(chest->keyGivers.begin(), each.givers, giver);
        chest->expireTime = {each.expires};
        if (each.isClaimed)
            chest->claimedRewards.push_back(make<dataModel::GrantableGeneric>());
        EXPECT_EQ(MysteryChestView::stateOf(chest.get(), 100), each.state) << each.givers << " " << each.expires;
    }
}

// Neighbours give their keys while the player spins; then the chest can be opened once.
TEST_F(ProfileTest, AChestOpensWhenFourHaveGivenTheirKeys)
{
    auto refresh = [this] {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1.5);
    };
    guest().quests.areOn = true;
    guest().xp = 5000;
    refresh();
    game.seconds(30);
    EXPECT_EQ(player().inventory.count("MysteryBox2Key", 5), 1) << "the key for a friend that comes with a chest";
    const double came = std::exchange(guest().chests.last, 0); // as if long ago
    refresh();
    ASSERT_EQ(guest().chests.own.size(), 1u) << "whoever hasn't spun has no use for another";
    guest().chests.last = came;
    popups().clearAllPopups(true);
    for (int i = 0; i < 4; ++i) {
        guest().counters["spins"] += 15;
        refresh();
        if (i == 1) {
            ASSERT_TRUE(open(player().playerId, "mysteryChests"));
            game.keepPicture("chests-incomplete");
            popups().clearAllPopups(true);
        }
    }
    refresh();
    guest().chests.own["HEARTS"] = guest().chests.own["CLUBS"];
    auto* profile = open(player().playerId, "mysteryChests");
    ASSERT_TRUE(profile);
    game.keepPicture("chests-complete");
    auto* chests = profile->getControl<view::BaseView>("mysteryChestsTabContent");
    const double before = guest().chips;
    press(*chests, "openChestButton");
    game.seconds(1);
    game.keepPicture("chests-opened");
    EXPECT_EQ(guest().chips, before + 5'000);
    tap(chests->getControl("completeChestHitArea"));
    EXPECT_EQ(guest().chips, before + 5'000);
    EXPECT_FALSE(popups().isPopupShown<view::MessagePopupDialogView>()) << "nothing covers the prize";
    tap(chests->getControlFromGroup("chestContainer", 3));
    EXPECT_FALSE(chests->getControl("yourReward")->visible()) << "it was in the other chest";
    popups().clearAllPopups(true);
    profile = open(player().playerId, "mysteryChests");
    ASSERT_TRUE(profile);
    chests = profile->getControl<view::BaseView>("mysteryChestsTabContent");
    tap(chests->getControlFromGroup("chestContainer", 2));
    EXPECT_EQ(chests->getContextValue("state"), Value("OPENED"));
    game.seconds(2);
    game.keepPicture("chests-thanks");

    for (const char* suit : {"HEARTS", "DIAMONDS", "SPADES"})
        guest().chests.own[suit] = guest().chests.own["CLUBS"];
    guest().chests.last = 0;
    refresh();
    EXPECT_EQ(std::ranges::count_if(guest().chests.own, [](const auto& each) { return !each.second.has("claimedRewards"); }), 1)
        << "the tide brings another when all are open";
}

TEST_F(ProfileTest, AKeyGoesIntoTheChestOfANeighbour)
{
    guest().add("MysteryBox2Key", 5, 2);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(1);
    auto* profile = open("922", "mysteryChests");
    ASSERT_TRUE(profile);
    game.keepPicture("chests-visitor");
    auto* chests = profile->getControl<view::BaseView>("mysteryChestsTabContent");
    tap(chests->getControlFromGroup("locked", 1));
    game.seconds(1.5);
    EXPECT_EQ(guest().count("MysteryBox2Key", 5), 1);
    EXPECT_EQ(player().inventory.count("MysteryBox2Key", 5), 1) << "counted once";
    EXPECT_FALSE(chests->getButtonFromGroup("keySlotButton", 2)->isEnabled()) << "one from each";
    game.keepPicture("chests-visitor-given");
}

TEST_F(ProfileTest, TheLeaderboardTellsOfTheLastHourAndOfJackpots)
{
    const auto corner = [&] { return game.get<display::Display>().picture().pixel(4, 4).blue; };
    const int before = corner();
    game.get<service::IStatsService>().getMovers("SLOTS");
    game.waitForDialog("LeaderBoardDialogView");
    EXPECT_LT(corner(), before * 2 / 3) << "a dialog that still grows leaves the edges of the screen bright";
    game.seconds(1.5);
    auto* board = popups().find("LeaderBoardDialogView");
    ASSERT_TRUE(board);
    game.keepPicture("leaderboard");
    press(*board, "jackpotTabButtonInactive");
    game.seconds(1);
    game.keepPicture("leaderboard-jackpots");
    EXPECT_FALSE(board->getContextValue("isEmpty").truth());
    game.casino().plan().mishap({.path = "slots/movers", .kind = house::Mishap::Slow, .seconds = 3});
    press(*board, "slotsTabButtonInactive");
    press(*board, "closeButton");
    game.seconds(3);
    EXPECT_FALSE(popups().find("LeaderBoardDialogView")) << "a late answer opens it again";
}

TEST_F(ProfileTest, ShowsTheBestAtTheCups)
{
    Ref<const dataModel::LeaderboardsResponse> best;
    auto& service = game.get<service::ILeaderboardsService>();
    Scope scope;
    service.onLeaderboardsServiceSignal.add(scope.bind([&](const dataModel::LeaderboardsResponse& answer) { best = &answer; }));
    guest().holdem.points[321] = 1e5;
    service.getLeaderboards(player().playerId, 321);
    ASSERT_TRUE(game.waitFor([&] { return bool(best); }, 10));
    ASSERT_GT(best->topHundred.size(), 5u);
    EXPECT_EQ(best->relativeRank, 1);
    EXPECT_EQ(best->topHundred[0]->playerSummary->userId, player().playerId);

    auto list = make<ui::controls::ZAZVerticalList>();
    list->setItemRendererTypeName("ui.listItemRenderer.LeaderboardRankingListItemRenderer");
    list->setItemWidth(560);
    list->setItemHeight(60);
    list->setItemsPerPage(6);
    std::vector<Value> rows;
    for (const auto& place : best->topHundred) {
        place->ranking = int32_t(rows.size());
        place->theme = "Lamp Cup";
        rows.emplace_back(place);
    }
    list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
    game.get<view::ViewLayerManager>().layer(view::Layer::POPUP).addChild(list);
    game.seconds(3);
    game.keepPicture("cups");
    EXPECT_GT(list->height(), 300);
}
