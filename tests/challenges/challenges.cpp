#include "challenges/DailyChallenge.h"
#include "data/Json.h"
#include "display/Quad.h"
#include "doors/Accounts.h"
#include "doors/Rewards.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "games/MasterControlProgram.h"
#include "hud/HUD.h"
#include "lobby/DisplayLobbyCommand.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "records/IDelayedEvent.h"
#include "records/IGameSpecs.h"
#include "server/DelayedEventsModel.h"
#include "server/ServiceHub.h"
#include "slots/template/SlotsTemplateView.h"
#include "sounds/SoundManager.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using model::DailyChallenge;

namespace {

constexpr const char* missionDone = "MissionPendingReward"; // the dialog of a finished mission

struct ChallengeTest : testing::Test {
    Application game;
    void SetUp() override
    {
        game.casino().plan().read(json::read(R"({"tags": ["exp.daily_challenges.on"]})"));
        game.open();
        game.seconds(2);
        logIn(game);
        game.seconds(4);
    }
    model::ZAZSlotsPlayerModel& player() { return game.get<model::ZAZSlotsPlayerModel>(); }
    house::Guest& guest() { return *game.casino().guest(player().playerId); }
    view::PopupManager& popups() { return game.get<view::PopupManager>(); }
    void refresh() // requests an answer with events, and waits until they are shown
    {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1.5);
        game.get<model::DelayedEventsModel>().processDelayedEvents(dataModel::event::FLAG_ONREELSSTOP);
    }
    view::SlotsTemplateView* machine()
    {
        auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
        return layer.numChildren() ? dynamic_cast<view::SlotsTemplateView*>(layer.childAt(0)) : nullptr;
    }
    bool isIdle() { return machine() && machine()->isLoaded() && machine()->getContextValue("CURRENT_STATE") == Value("idle"); }
    void sitDown()
    {
        game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
        game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
        ASSERT_TRUE(game.waitFor([&] { return isIdle(); }, 60));
    }
    void spin()
    {
        game.casino().plan().read(json::read(R"({"spins": [{"symbols": "3xShip"}]})"));
        machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
        game.seconds(7); // including the display of the win
    }
    // Brings this mission close to its end, so that the next spin finishes it.
    void prepare(size_t place)
    {
        const Value& mission = std::next(guest().missions.all.begin(), ptrdiff_t(place))->second;
        const Value& spec = packedShelf().spec("MissionSpec", mission["spec"].toNumber());
        const std::string counter = spec["counter"].toText();
        if (counter == "xp" || counter == "level")
            guest().xp += counter == "xp" ? mission["needed"].toNumber() : 5000;
        else
            guest().counters[counter] += mission["needed"].toNumber();
    }
    view::BaseView* openDay() // the dialog of the daily missions, opened from the menu
    {
        auto* hud
            = dynamic_cast<view::HUD*>(game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, view::HUD::NAME));
        press(*hud, "menuBtn");
        game.keepPicture("menu");
        hud->miniMenu()->dailyChallenge()->dispatch(display::EventType::Triggered);
        return game.openedDialog("DailyChallengeView");
    }
    void press(view::BaseView& view, const char* button)
    {
        view.getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(1);
    }
    static const std::string& lights(view::BaseView& view)
    {
        return view.getControl<ui::controls::VAVIvade>("progressSkeleton")->play();
    }
};

}

// Plays all missions of a day at a machine. The reward of the day is paid once, although its answer is lost.
TEST_F(ChallengeTest, LightsFiveLanternsInADay)
{
    sitDown();
    ASSERT_EQ(player().dailyChallenges.size(), 5u);
    spin();
    auto* day = openDay();
    ASSERT_TRUE(day);
    EXPECT_EQ(lights(*day), "1");
    EXPECT_EQ(game.get<DailyChallenge>().today().open[0]->progressFraction[0], 1) << "that spin counts";
    game.keepPicture("challenge-begins");
    press(*day, "closeButton");

    prepare(0);
    auto bigWin = make<display::Quad>(100, 100, 0x336699);
    popups().addPopup(bigWin);
    spin();
    EXPECT_FALSE(popups().find(missionDone)) << "one joy after the other";
    bigWin->removeFromParent(true);
    game.seconds(0.5);
    ASSERT_TRUE(popups().find(missionDone));
    game.keepPicture("mission-done");
    EXPECT_EQ(player().pendingRewards.size(), 0u) << "it is taken at once";
    game.seconds(6);
    EXPECT_FALSE(popups().find(missionDone)) << "and goes by itself";
    day = openDay();
    ASSERT_TRUE(day);
    EXPECT_EQ(lights(*day), "2");
    EXPECT_FALSE(day->getButton("collect")->visible());
    game.keepPicture("challenge-advances");
    press(*day, "closeButton");

    for (size_t place = 1; place < 5; ++place)
        prepare(place);
    game.watch({"PopupClosedSignal"});
    spin();
    game.seconds(4);
    EXPECT_TRUE(game.takeHeard().empty()) << "the last mission opens no window of its own, not even for a moment";
    game.keepPicture("master-done");
    Ref<view::BaseView> master = popups().find(missionDone);
    ASSERT_TRUE(master) << "it stays until the player collects";
    popups().clearAllPopups();
    EXPECT_EQ(popups().find(missionDone), master.get());

    day = openDay();
    ASSERT_TRUE(day);
    EXPECT_EQ(lights(*day), "6");
    game.keepPicture("challenge-complete");
    game.casino().plan().mishap({.path = "common/acceptReward", .kind = house::Mishap::HangUp});
    const double chips = guest().chips, zolts = guest().zolts;
    press(*day, "collect");
    EXPECT_FALSE(popups().find("DailyChallengeView"));
    game.seconds(6);
    press(*master, "collect"); // a repeated request
    game.seconds(6);
    EXPECT_FALSE(popups().find(missionDone));
    EXPECT_EQ(guest().chips, chips + 10000);
    EXPECT_EQ(guest().zolts, zolts + 10);
    EXPECT_EQ(player().chips, guest().chips);
}

// The game takes the reward by itself, so only the record can bring it back.
TEST_F(ChallengeTest, ARefusedRewardIsntTold)
{
    sitDown();
    prepare(0);
    game.casino().plan().mishap({.path = "common/acceptReward", .kind = house::Mishap::Fail});
    game.casino().plan().spin(house::Wish::lose());
    press(*machine(), "spinButton");
    ASSERT_TRUE(game.waitFor([&] { return popups().find(missionDone) != nullptr; }, 10));
    game.seconds(1);
    EXPECT_FALSE(popups().find("MessagePopupDialogView"));
    EXPECT_EQ(guest().inbox.rewards.size(), 1u);
}

TEST_F(ChallengeTest, ANewDayBringsNewMissionsWhileTheGameRuns)
{
    for (size_t place = 0; place < 5; ++place)
        prepare(place);
    refresh();
    popups().clearAllPopups(true);
    guest().missions.day -= 1; // moves the missions to yesterday
    game.get<service::IPlayerService>().checkPlayerEvents();
    game.seconds(1.5);
    auto* day = openDay();
    ASSERT_TRUE(day);
    EXPECT_EQ(lights(*day), "1");
    EXPECT_FALSE(day->getControl("completedView")->visible());
}

TEST_F(ChallengeTest, ADayEndsWhenItEndsAtTheServer)
{
    game.startsAt.milliseconds += 2 * 86'400'000.; // the player sets their clock
    game.seconds(61); // until the server is asked for the time
    auto* day = openDay();
    ASSERT_TRUE(day);
    EXPECT_EQ(day->getContextValue("timeLeft").toText().substr(0, 3), "11:") << "it is half past twelve there";
}

TEST_F(ChallengeTest, AMissionWhoseDialogStillWaitsIsToldAfterTheNextLogin)
{
    const std::string me = player().playerId;
    sitDown();
    prepare(0);
    popups().addPopup(make<display::Quad>(100, 100, 0x336699)); // a big win
    spin();
    ASSERT_EQ(player().pendingRewards.size(), 1u);
    game.signal("LogoutSignal").dispatch();
    game.seconds(6);
    EXPECT_FALSE(popups().find(missionDone));
    game.get<service::ServiceHub>().startAllServices(); // as the login screen does
    logIn(game);
    EXPECT_TRUE(game.waitFor([&] { return popups().find(missionDone) != nullptr; }, 20));
    game.seconds(2);
    EXPECT_EQ(player().playerId, me);
    EXPECT_EQ(player().pendingRewards.size(), 0u);
}

// Here a player record brings the reward before its event is handled.
TEST_F(ChallengeTest, AMissionIsToldAlthoughItsRewardIsKnown)
{
    sitDown();
    guest().give(Value::map({{"_type", "com.vuviruzuvoruz.common.missions.MissionPendingReward"}, {"missionId", 1},
                     {"specId", player().dailyChallenges.at(0)->specId}, {"rewards", Value::list()}}),
        1e12);
    refresh();
    EXPECT_TRUE(game.openedDialog(missionDone));
    EXPECT_EQ(player().pendingRewards.size(), 0u);
}

// A mission that was finished before midnight lights no lantern of the day on which it is told.
TEST_F(ChallengeTest, YesterdaysMissionIsToldWithoutTodaysLanterns)
{
    sitDown();
    for (const bool isOfToday : {true, false}) {
        guest().give(Value::map({{"_type", "com.vuviruzuvoruz.common.missions.MissionPendingReward"},
                         {"missionId", isOfToday ? player().dailyChallenges.at(0)->missionId : 99},
                         {"specId", player().dailyChallenges.at(0)->specId}, {"rewards", Value::list()}}),
            isOfToday ? 1e12 : 2e12);
        refresh();
        auto* told = game.openedDialog(missionDone);
        ASSERT_TRUE(told);
        game.keepPicture(isOfToday ? "mission-today" : "mission-yesterday");
        EXPECT_EQ(told->getControl("progressSkeleton")->visible(), isOfToday);
        EXPECT_EQ(told->getControl("timer")->visible(), isOfToday);
        game.seconds(6);
        EXPECT_FALSE(popups().find(missionDone));
    }
}

TEST_F(ChallengeTest, YesterdaysRewardLeavesTodaysMissionOpen)
{
    const auto mission = game.get<DailyChallenge>().today().open.at(0);
    auto yesterday = make<dataModel::MissionPendingReward>();
    yesterday->missionId = 99;
    yesterday->specId = mission->id;
    player().pendingRewards.push_back(yesterday);
    game.get<DailyChallenge>().settle();
    EXPECT_EQ(mission->progressFraction.size(), 2u);
}

TEST_F(ChallengeTest, OnlyChipsLookLikeChips)
{
    game.get<model::IGameSpecs>().addSpec(game.get<service::ServiceHub>().serializer.fromObject<dataModel::spec::MissionSpec>(
        json::read(R"({"id": 100, "rewards": [{"_type": "com.vuviruzuvoruz.slots.rewards.TournamentEntryReward", "quantity": 2},
            {"_type": "com.vuviruzuvoruz.rnx.drinks.DrinkReward", "quantity": 3}]})")));
    auto* day = openDay();
    ASSERT_TRUE(day);
    game.keepPicture("challenge-for-an-entry");
    auto picture = [&](int cell) -> ui::controls::ZAZImage& {
        auto& reward = dynamic_cast<display::Container&>(*day->getLayoutGroup("totalReward")->childAt(cell));
        return dynamic_cast<ui::controls::ZAZImage&>(*reward.childAt(0));
    };
    EXPECT_EQ(picture(0).texture(), day->layout().getTexture("Common/TournamentCoin"));
    EXPECT_FALSE(picture(2).visible());
}

TEST_F(ChallengeTest, CountsOnlyWhatIsKnown)
{
    struct Case {
        int numOpen, numDone, numUnknown, completed;
    };
    int id = 9000;
    for (const Case& each : {Case{2, 3, 0, 3}, {0, 5, 0, 5}, {1, 7, 0, 5}, {5, 0, 3, 0}, {0, 0, 5, 0}}) {
        player().missionData = make<dataModel::MissionData>();
        player().dailyChallenges.clear();
        auto add = [&](int count, bool isKnown, bool isOpen) {
            for (; count > 0; --count) {
                auto reference = make<dataModel::MissionReference>();
                reference->specId = ++id;
                player().dailyChallenges.push_back(reference);
                auto spec = make<dataModel::spec::MissionSpec>();
                spec->id = id;
                if (isKnown)
                    game.get<model::IGameSpecs>().addSpec(spec);
                auto state = make<dataModel::mission::MissionState>();
                state->missionSpecId = id;
                if (isOpen)
                    player().missionData->activeMissions[id] = state;
            }
        };
        add(each.numDone, true, false);
        add(each.numOpen, true, true);
        add(each.numUnknown, false, false);
        const auto day = game.get<DailyChallenge>().today();
        EXPECT_EQ(day.numCompleted, each.completed);
        EXPECT_EQ(int(day.open.size()), each.numOpen);
    }
}

// A subscription pays with the purchase, and then once a day.
TEST_F(ChallengeTest, ASubscriptionPaysEachDay)
{
    constexpr double day = 86'400'000;
    sitDown(); // the lobby would show its tutorial
    game.get<service::IProductStoreService>().makePurchase(31);
    auto* gift = game.openedDialog("DailySubscriptionRewardView");
    ASSERT_TRUE(gift);
    game.keepPicture("subscription");
    EXPECT_EQ(gift->getLocLabel("calendarLabel")->plainText(), "29");
    const double chips = guest().chips;
    gift->getButton("collectButton")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return !popups().find("DailySubscriptionRewardView"); }, 3));
    EXPECT_FALSE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/Click.mp3")) << "the press has clicked already";
    game.seconds(2);
    EXPECT_EQ(guest().chips, chips + 10000);
    EXPECT_EQ(guest().victoryTokens, 3);

    guest().subscriptions.paidUntil[70] -= 1;
    refresh();
    refresh();
    gift = game.openedDialog("DailySubscriptionRewardView");
    ASSERT_TRUE(gift);
    press(*gift, "closeButton");
    game.seconds(2);
    EXPECT_EQ(guest().chips, chips + 20000) << "however it closes";
    guest().subscriptions.begun[70] -= 30 * day;
    guest().subscriptions.paidUntil[70] -= 1;
    refresh();
    EXPECT_FALSE(popups().isOpen("DailySubscriptionRewardView")) << "its time is over";

    popups().open<view::MakeSubscriptionView>("DailySubscriptionRewardView", {}, 70, 0, false);
    gift = game.openedDialog("DailySubscriptionRewardView");
    ASSERT_TRUE(gift);
    press(*gift, "closeButton");
    EXPECT_TRUE(popups().isPopupShown<view::MessagePopupDialogView>()) << "there is nothing to open";
    EXPECT_EQ(guest().chips, chips + 20000);
}

// At the start, both the first lobby and the map ask for what waits.
TEST_F(ChallengeTest, ASubscriptionGreetsOnce)
{
    game.get<service::IProductStoreService>().makePurchase(31);
    press(*game.openedDialog("DailySubscriptionRewardView"), "collectButton");
    game.seconds(2);
    guest().subscriptions.paidUntil[70] -= 1;
    const double chips = guest().chips;
    game.signal("LogoutSignal").dispatch();
    game.seconds(3);
    game.get<command::lobby::LobbyVisits>().hasEntered = false;
    logIn(game);
    auto* gift = game.openedDialog("DailySubscriptionRewardView");
    ASSERT_TRUE(gift);
    press(*gift, "collectButton");
    game.seconds(5);
    EXPECT_EQ(guest().chips, chips + 10000);
    EXPECT_FALSE(popups().isModalShown());
}
