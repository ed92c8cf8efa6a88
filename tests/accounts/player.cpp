#include "PlayerTest.h"
#include "blackjackLobby/Tickets.h"
#include "core/ProcessManager.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"

using Heard = std::vector<std::string>;

namespace {

Value read(const char* text)
{
    return json::read(text);
}

constexpr double day = 86400000;

}

TEST_F(PlayerTest, TellsWhatARecordChanges)
{
    loadSpecs({read(R"({"_type": "VIPSpec", "id": 1, "freeChipTimer": 60})")});
    for (BaseSignal* signal : {&player.onPlayerInfoChanged, &player.onFriendsChanged, &player.onXpChanged, &player.onLevelChanged,
             &player.chips.changed, &player.zolts.changed, &player.onTournamentTokensChanged, &player.onSngEntryTokensChanged,
             &player.onSeatChanged, &kernel.injector.get<BaseSignal>("CheckUnlockedGames")})
        watch(*signal);

    // The tier comes after the free chips' time, which depends on it.
    const Value record = read(R"({
        "identity": {"userId": 12345, "firstName": "Ziv", "fullName": "Ziv Voz", "network": "FACEBOOK"},
        "lastFreeChipsClaim": 1600000000000, "currentVIPSpec": 1, "xp": 150, "chips": 5000.5, "zolts": 0, "friends": [],
        "tournamentEntryTokens": 2, "sngEntryTokens": 3, "seatNumber": 0, "unheard": {"of": 1},
        "inventory": {"LevelSpec": {"12": 3.9, "x": 1}, "NoSuchSpec": {"1": 1}},
        "pendingRewards": [{"_type": "com.vuviruzuvoruz.common.AdminPendingReward", "created": 5, "title": "Sorry"},
                           {"_type": "com.vuviruzuvoruz.common.NotYetKnown", "created": 6}],
        "currency": {"CHIPS": {"amount": 5000.5}}, "counters": {"Social.gift_sent": 4},
        "activePackageBonuses": {"7": {"BUST_OUT": {"packageSpecId": 7, "bonusMultiplier": 1.5, "expiration": 1700000000000}}},
        "slotsPlayer": {"freeSpins": {"4001": {"spins": 5, "wager": 20}}, "socialSpins": {"4001": 2}}})");
    take(record);
    EXPECT_EQ(takeHeard(),
        (Heard{"playerInfoChangedSignal", "onXPChangedSignal 150", "onChipsChangedSignal 5000.5", "friendsChangedSignal",
            "onTournamentTokensChangedSignal", "sngEntryTokensChangedSignal 3"}));
    EXPECT_EQ(player.identity()->userId, "12345");
    EXPECT_EQ(player.name(), "Ziv Voz");
    EXPECT_EQ(player.inventory.count<dataModel::spec::BaseSpec>(12), 0);
    EXPECT_EQ(player.inventory.count("LevelSpec", 12), 3);
    EXPECT_FALSE(player.inventory.has("NoSuchSpec", 1));
    ASSERT_EQ(player.pendingRewards.size(), 2u);
    EXPECT_EQ(player.pendingRewards[0]->rewardType(), "com.vuviruzuvoruz.common.AdminPendingReward");
    EXPECT_EQ(player.pendingRewards[1]->rewardType(), "") << "the base, until somebody knows more";
    EXPECT_EQ(player.getBestPackageBonusMultiplier(7), 1.5);
    EXPECT_EQ(player.slotsPlayer->getFreeSpinCount(4001), 5);
    EXPECT_EQ(player.slotsPlayer->getFreeSpinCount(4002), 0);

    // The same record again: the identity object is updated in place, and only signals that don't compare values are dispatched.
    take(record);
    EXPECT_EQ(takeHeard(), (Heard{"friendsChangedSignal", "onTournamentTokensChangedSignal", "sngEntryTokensChangedSignal 3"}));
}

TEST_F(PlayerTest, LevelsFollowExperience)
{
    watch(player.onXpChanged);
    watch(player.onLevelChanged);
    player.setXp(5);
    EXPECT_EQ(player.level(), 1) << "without a table";
    EXPECT_EQ(takeHeard(), Heard{"onXPChangedSignal 5"});
    loadSpecs();

    const struct {
        uint32_t xp;
        int32_t level;
        Heard heard;
    } steps[] = {
        {5, 1, {}},
        {4, 1, {}},
        {99, 1, {"onXPChangedSignal 99"}},
        {100, 2, {"onXPChangedSignal 100", "onLevelChanged 2"}},
        {99999, 4, {"onXPChangedSignal 99999", "onLevelChanged 4"}},
    };
    for (const auto& step : steps) {
        player.setXp(step.xp);
        EXPECT_EQ(player.level(), step.level) << step.xp;
        EXPECT_EQ(takeHeard(), step.heard) << step.xp;
    }
    player.clear();
    EXPECT_EQ(takeHeard(), Heard{});
    player.setXp(100);
    EXPECT_EQ(takeHeard(), Heard{"onXPChangedSignal 100"}) << "nobody has climbed these levels";
}

// Answers can arrive in another order than their requests, and a running game holds back its win from the shown balance.
TEST_F(PlayerTest, SeesTheLatestBalanceLessWhatIsHeldBack)
{
    auto& order = kernel.injector.get<service::ServiceHub>().order;
    model::Balance& chips = player.chips;
    const auto answer = [&](double request, auto say) {
        order.answering = request;
        say();
        order.answering.reset();
    };
    order.lastRequest = 10;
    answer(10, [&] { chips.set(1000); });
    order.lastRequest = 11; // request of a player record
    order.lastRequest = 12; // request of a spin
    chips.spend(100);
    EXPECT_EQ(chips, 900);
    answer(11, [&] { chips.set(1000); });
    EXPECT_EQ(chips, 900) << "it is from before the spin";
    answer(12, [&] { chips.set(1400, 500); });
    EXPECT_EQ(chips, 900) << "the reels still turn";
    answer(13, [&] { chips.set(1150); }); // answer to a purchase of a drink
    EXPECT_EQ(chips, 650);
    chips.holdBack(0);
    EXPECT_EQ(chips, 1150);

    chips.spend(100);
    answer(15, [&] { chips.set(1250); });
    answer(14, [&] { chips.set(1050, 200); }); // the older answer with the record arrives late
    EXPECT_EQ(chips, 1050);
    chips.holdBack(0);
    EXPECT_EQ(chips, 1250);
}

TEST_F(PlayerTest, BalancesAreToldByCurrency)
{
    watch(player.chips.changed);
    watch(player.zolts.changed);
    watch(player.tournamentChips.changed);
    watch(player.onTournamentTokensChanged);
    player.chips.set(250);
    takeHeard();

    const struct {
        const char *operation, *currency;
        double amount, answer;
        Heard heard;
    } steps[] = {
        {"spend", "CHIPS", 0, 0, {}},
        {"spend", "CHIPS", 100, 100, {"onChipsChangedSignal 150"}},
        {"spend", "CHIPS", unset, unset, {}},
        {"spend", "TOURNAMENT_ENTRY_TOKEN", 1, 1, {}},
        {"add", "CHIPS", 0, 150, {"onChipsChangedSignal 150"}},
        {"add", "CHIPS", 25, 175, {"onChipsChangedSignal 175", "onChipsChangedSignal 175"}},
        {"add", "CHIPS", -25, 150, {"onChipsChangedSignal 150", "onChipsChangedSignal 150"}},
        {"add", "CHIPS", unset, 0, {}},
        {"add", "TOURNAMENT_ENTRY_TOKEN", 1, 0, {}},
        {"update", "ZOL_TS", 5, 5, {"onZoltsChangedSignal 5", "onZoltsChangedSignal 5"}},
        {"update", "ZOLTS", 5, 5, {"onZoltsChangedSignal 5"}},
        {"update", "TOURNAMENT_ENTRY_TOKEN", 3, 3, {"onTournamentTokensChangedSignal", "onTournamentTokensChangedSignal 3"}},
        {"update", "PEANUTS", 9, 9, {}},
    };
    for (const auto& step : steps) {
        double answer = step.amount;
        if (step.operation == std::string_view("spend"))
            player.spend(step.currency, step.amount);
        else if (step.operation == std::string_view("add"))
            answer = player.addCurrency(step.currency, step.amount);
        else
            answer = player.updateCurrency(step.currency, step.amount);
        EXPECT_TRUE(answer == step.answer || (!isSet(answer) && !isSet(step.answer))) << step.operation << step.currency;
        EXPECT_EQ(takeHeard(), step.heard) << step.operation << " " << step.currency;
    }
    player.tableCurrency = "ZOLTS";
    player.setTableBalance(8);
    EXPECT_EQ(player.zolts, 8);
    player.tableCurrency = "PEANUTS";
    EXPECT_EQ(player.tableBalance(), 150);

    player.setHighestMinBetPlayed(30);
    player.setHighestMinBetPlayed(10);
    EXPECT_FALSE(player.lowOnChips());
    player.chips.set(149);
    EXPECT_TRUE(player.lowOnChips());
}

TEST_F(PlayerTest, FreeChipsAreClaimedWhenTheirTimeHasCome)
{
    loadSpecs({read(R"({"_type": "VIPSpec", "id": 3, "freeChipTimer": 60})"),
        read(R"({"_type": "VIPSpec", "id": 4, "freeChipTimer": 30})")});
    watch(player.onFreeChipsReady);
    watch(kernel.injector.get<BaseSignal>("DisplayVIPLevelUpSignal"));
    EXPECT_EQ(player.msLeftForFreeChips(), std::numeric_limits<double>::max());

    player.playerId = "1";
    const double now = kernel.time.epochMilliseconds();
    take(Value::map({{"lastFreeChipsClaim", now - 60000}, {"currentVIPSpec", 3}}));
    kernel.seconds(59 * 60);
    EXPECT_EQ(heard, Heard{}) << "the first tier is no step up";
    kernel.seconds(2);
    EXPECT_EQ(takeHeard(), Heard{"onFreeChipsReady"});

    take(Value::map({{"lastFreeChipsClaim", now - 60000}, {"currentVIPSpec", 2}}));
    kernel.seconds(2);
    EXPECT_EQ(takeHeard(), Heard{}) << "the same time, and a tier never falls";
    take(Value::map({{"currentVIPSpec", 4}}));
    kernel.seconds(1);
    EXPECT_EQ(takeHeard(), Heard{"DisplayVIPLevelUpSignal"});
}

TEST_F(PlayerTest, FriendsAreKeptInOrder)
{
    auto friends = [](const char* text) {
        model::PlayerModel::Friends list;
        const Value data = read(text);
        for (const Value& each : data.items()) {
            auto player = make<dataModel::PlayerSummary>();
            util::Serialization().copyFields(each, *player);
            list.push_back(player);
        }
        return list;
    };
    auto order = [this] {
        std::string names;
        for (const auto& each : player.friends())
            names += each->firstName() + ":" + each->status + " ";
        return names;
    };
    watch(player.onFriendsChanged);
    watch(kernel.injector.get<BaseSignal>("UpdateFriendsStatusSignal"));

    player.setOnlineFriends({});
    EXPECT_EQ(takeHeard(), Heard{});
    player.suppressFriendsChangedSignal(true);
    player.setNonAppFriends(friends(R"([{"userId": "0", "networkUserId": "n1", "firstName": "Ada", "chips": 1},
        {"userId": "0", "networkUserId": "n2", "firstName": "Bo", "chips": 2}])"));
    player.setOfflineFriends(friends(R"([{"userId": "3", "firstName": "Cy"}, {"userId": "4", "firstName": "Di"}])"));
    EXPECT_EQ(takeHeard(), Heard{});
    player.suppressFriendsChangedSignal(false);
    EXPECT_EQ(takeHeard(), Heard{"friendsChangedSignal"});
    EXPECT_EQ(order(), "Cy:offline Di:offline Bo:invite Ada:invite ");

    // Bo has started to play, with a new user id, and is found by the network id.
    player.setOnlineFriends(friends(R"([{"userId": "5", "networkUserId": "n2", "firstName": "Robert", "chips": 7}])"));
    EXPECT_EQ(order(), "Bo:online Cy:offline Di:offline Ada:invite ");
    EXPECT_EQ(player.getFriendById("5")->chips, 7);
    takeHeard();

    player.updateOnlineFriendsStatus(read(R"([{"userId": "4", "gameSpecId": 4001, "gameSpecClass": "Slots"}, {"userId": "9"}])"));
    EXPECT_EQ(takeHeard(), Heard{"UpdateFriendsStatusSignal"});
    EXPECT_EQ(order(), "Di:online Bo:offline Cy:offline Ada:invite ");
    EXPECT_EQ(player.getFriendById("4")->tableSpecId, 4001);
    EXPECT_EQ(player.getFriendById("5")->tableSpecId, -1);
    player.updateOnlineFriendsStatus(read(R"([{"userId": "4", "gameSpecId": 4001, "gameSpecClass": "Slots"}])"));
    EXPECT_EQ(takeHeard(), Heard{});
}

TEST_F(PlayerTest, KnowsWhatIsLocked)
{
    kernel.classes.add<dataModel::spec::PlaneTicket>();
    loadSpecs({read(R"({"_type": "Theme", "id": 3})"), read(R"({"_type": "PlaneTicket", "id": 3})"),
        read(R"({"_type": "PlaneTicket", "id": 1000})")});
    EXPECT_TRUE(player.needsPlaneTicket(3, 1));
    EXPECT_FALSE(player.needsPlaneTicket(3, 2) || player.needsPlaneTicket(4, 1) || player.needsPlaneTicket(1000, 1));
    EXPECT_FALSE(player.isThemeLocked(3, 0));
    EXPECT_TRUE(player.isThemeLocked(3, 1)) << "blackjack begins with its tutorial";
    player.playedTutorials = {9999};
    EXPECT_FALSE(player.isThemeLocked(3, 1));
    EXPECT_TRUE(player.isThemeLocked(3, 2));
    player.unlockedThemes = {3};
    EXPECT_FALSE(player.isThemeLocked(3, 2));

    EXPECT_TRUE(player.isSpecLocked(7, 5));
    player.unlockSpec(7);
    EXPECT_FALSE(player.isSpecLocked(7, 5));
    EXPECT_TRUE(player.isSpecLocked(8, 5));
    get<model::ExperimentModel>().setTags({"exp.unlock_all_slots.on", "exp.unlock_theme_price.medium"});
    EXPECT_FALSE(player.isSpecLocked(8, 5));
    EXPECT_EQ(player.getThemeUnlockPrice(), 250);

    const double now = kernel.time.epochMilliseconds();
    EXPECT_FALSE(player.dailyPrizeWheelAvailable());
    player.lastPrizeWheelReward = {now - 1.9 * day};
    EXPECT_FALSE(player.dailyPrizeWheelAvailable());
    player.lastPrizeWheelReward = {now - 2 * day};
    EXPECT_TRUE(player.dailyPrizeWheelAvailable());
}

TEST_F(PlayerTest, RemembersPurchasesAndBelongings)
{
    loadSpecs({read(R"({"_type": "PlayerVipTrialPackageSpec", "id": 70, "expirationDays": 30})")});
    take(read(
        R"({"history": {"days": {"soon": {"orders": [{"price": 9}]}, "2020-09-10T00:00:00Z": {"orders": [{"price": 0}, {"price": 5}]}}},
        "subInfo": {"activeSubscriptions": {"70": 1599000000000}},
        "statefulInventory": [
            {"specReference": {"specClass": "server.LevelSpec", "specId": 3}, "instances": {"1": {"_type": "x.Drink", "id": 1, "remainingActionCount": 4}}},
            {"specReference": {"specClass": "server.LevelSpec", "specId": 3}, "instances": {"2": {"_type": "x.Drink", "id": 2}}}]})"));
    // The current time is the 13th of September, 12:26.
    EXPECT_FALSE(player.hasPurchasedInLastNDays(3));
    EXPECT_TRUE(player.hasPurchasedInLastNDays(4));
    EXPECT_EQ(player.timeLeftOnSubscription(70), 18);
    EXPECT_EQ(player.timeLeftOnSubscription(71), 0);
    // This device's clock is fast.
    kernel.injector.get<processes::ProcessManager>().setServerTime({kernel.time.epochMilliseconds() - 2 * day});
    EXPECT_EQ(player.timeLeftOnSubscription(70), 20);

    const Class& type = *kernel.classes.find("dataModel.spec.LevelSpec");
    EXPECT_EQ(player.countInStatefulInventory(type), 2);
    EXPECT_EQ(player.countInStatefulInventory(type, 4), 0);
    EXPECT_EQ(player.getAllFromStatefulInventory(type, 3, 2).size(), 1u);
    auto* drink = dynamic_cast<dataModel::Drink*>(player.getFromStatefulInventory(type, 3, 1));
    ASSERT_TRUE(drink);
    EXPECT_EQ(drink->remainingActionCount, 4);
    EXPECT_FALSE(player.getFromStatefulInventory(type, 3, 2)) << "the first entry decides";

    auto game = make<dataModel::GameReference>();
    game->gameSpecId = 4001;
    player.inGame = player.lastGame = game;
    take(read(R"({"lastGame": {"gameSpecId": 5}})"));
    EXPECT_EQ(player.inGame->gameSpecId, 4001u) << "the player is still there";

    auto reward = [](auto made, double created) {
        made->created = {created};
        return made;
    };
    const auto admin = reward(make<dataModel::AdminPendingReward>(), 5), later = reward(make<dataModel::AdminPendingReward>(), 6);
    admin->title = later->title = "Sorry";
    const auto link = reward(make<dataModel::AppLinkPendingReward>(), 5);
    player.pendingRewards = {admin, link};
    EXPECT_EQ(player.pendingRewardCount(), 1u);
    EXPECT_TRUE(admin->equals(*later));
    EXPECT_FALSE(player.hasPendingReward(*later));
    EXPECT_FALSE(link->equals(*admin));
    player.removePendingReward(*reward(make<dataModel::AppLinkPendingReward>(), 5));
    EXPECT_EQ(player.pendingRewards.size(), 1u);
}

TEST_F(PlayerTest, AnotherPlayerFindsNothingOfTheFirst)
{
    loadSpecs({read(R"({"_type": "VIPSpec", "id": 3, "freeChipTimer": 1})")});
    auto& login = get<model::LoginModel>();
    login.expect("1");
    player.playerId = "1";
    take(Value::map({{"lastFreeChipsClaim", kernel.time.epochMilliseconds()}, {"currentVIPSpec", 3}, {"zolts", 9}, {"chips", 9},
        {"unlockedSpecs", Value::list({7})}, {"highestMinBetPlayed", 1000}}));
    kernel.seconds(1);
    player.clear();
    login.expect("1");
    EXPECT_EQ(player.zolts, 9) << "the same player finds it again";
    watch(player.onFreeChipsReady);
    login.expect("2");
    player.playerId = "2";
    kernel.seconds(70);
    EXPECT_EQ(heard, Heard{});
    EXPECT_EQ(player.zolts, 0);
    EXPECT_EQ(player.highestMinBetPlayed(), 0u);
    EXPECT_FALSE(player.isSpecUnlocked(7));
    EXPECT_EQ(player.msLeftForFreeChips(), std::numeric_limits<double>::max());
}
