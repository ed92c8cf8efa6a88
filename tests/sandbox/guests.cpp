#include "DoorSign.h"
#include "GuestBook.h"
#include "data/Json.h"
#include "guest/Subscriptions.h"
#include "slots/Contest.h"
#include "support/game/TestGame.h"
#include <filesystem>
#include <fstream>

// Accounts survive a restart of the server. Passwords and tokens are stored as hashes only.
TEST(GuestBook, LetsGuestsComeBack)
{
    TestGame game;
    const std::string book = game.home.path + "/house/guests.json";
    house::GuestBook::read(game.casino(), book); // the file doesn't exist yet
    const Value token = game.ask("user/requestcreate");
    const Value account = game.ask("user/create",
        {{"createToken", token.toText()}, {"name", "Marina"}, {"email", "marina@example.com"}, {"password", "lighthouse"}});
    auto logIn = [&](const char* password) {
        return game.ask("user/login", {{"email", "marina@example.com"}, {"kesPw", password}})["status"].toText();
    };
    ASSERT_EQ(logIn("lighthouse"), "OK");
    house::Guest& marina = *game.casino().guest(account["kesId"].toText());
    marina.add("MapTicketSpec", 1, 4);
    marina.unlockedThemes = {4101, 4102};
    marina.friends.feedsSent[7] = 1e12;
    marina.slots.toured[4101] = 3;
    marina.slots.freeSpins[4101]
        = {.spins = 4, .stake = {.lines = 20, .lineBet = 5}, .lines = 20, .winnings = 750, .marks = {.pearls = 3}};
    marina.slots.shoes[4112].cards = {3, 1, 2};
    marina.spending.add(9.99, game.casino().now());
    marina.seen.news = {{0, 0}};
    marina.grant("CHIPS", 300); // for a film; the game hears of it with its next request
    marina.tell(Value::map({{"_type", "DirectMessage"}, {"sender", Value::map({{"userId", "901"}})}, {"message", "Ahoy!"}}));
    const int withPot = 4103;
    ASSERT_TRUE(game.casino().jackpot(withPot));
    game.casino().jackpot(withPot)->bet(50'000'000);
    const double pot = game.casino().jackpot(withPot)->amount();
    game.casino().creditedPurchases = {"paid once"};
    game.casino().pictures["profile/1.jpg"] = Bytes(std::string("\xFF\xD8"));
    game.casino().pictures["profile/2.jpg"] = Bytes(std::string(largestInput, ' ')); // as much as thousands of guests
    const Value before = marina.record();
    house::GuestBook::write(game.casino(), book);

    std::ifstream file(book);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    EXPECT_NE(text.find("Marina"), text.npos);
    EXPECT_EQ(text.find("lighthouse"), text.npos);

    game.reopenHouse();
    house::GuestBook::read(game.casino(), book);
    ASSERT_TRUE(game.casino().guest(account["kesId"].toText()));
    EXPECT_EQ(game.casino().guest(account["kesId"].toText())->record(), before);
    EXPECT_EQ(game.casino().guest(account["kesId"].toText())->slots.toured.at(4101), 3u);
    const house::Guest& back = *game.casino().guest(account["kesId"].toText());
    EXPECT_EQ(back.slots.freeSpins.at(4101).spins, 4);
    EXPECT_EQ(back.slots.freeSpins.at(4101).stake.total(), 100);
    EXPECT_EQ(back.slots.shoes.at(4112).cards, (std::vector<uint8_t>{3, 1, 2}));
    EXPECT_EQ(back.spending.today(game.casino().now()), 9.99);
    EXPECT_EQ(back.numUnread("901"), 1);
    EXPECT_TRUE(back.seen.news.empty()) << "the same message can be ordered from the next server";
    EXPECT_NE(house::GuestBook::text(game.casino()).find("500000"), std::string::npos) << "a pot that nobody has asked for yet";
    EXPECT_NEAR(game.casino().jackpot(withPot)->amount(), pot, 1);
    EXPECT_TRUE(game.casino().creditedPurchases.contains("paid once")) << "and not once more";
    EXPECT_EQ(game.casino().pictures.at("profile/1.jpg").size(), 2u);
    EXPECT_NE(logIn("darkness"), "OK");
    const double chips = back.chips;
    EXPECT_EQ(logIn("lighthouse"), "OK");
    EXPECT_EQ(back.chips, chips) << "the client reads no news in this answer";
    game.ask("common/playerData");
    EXPECT_EQ(back.chips, chips + 300);
}

TEST(GuestBook, IsMovedAsideWhenItCannotBeRead)
{
    TestGame game;
    const std::string book = game.home.path + "/guests.json";
    for (const char* content : {"", "{\"guests\": [{\"id\": \"10", "null"}) {
        std::ofstream(book) << content;
        house::GuestBook::read(game.casino(), book);
        const auto faults = game.takeFaults();
        ASSERT_EQ(faults.size(), 1u) << content;
        const std::string aside = faults[0].substr(faults[0].find('/'), faults[0].rfind(" now") - faults[0].find('/'));
        EXPECT_EQ(std::filesystem::file_size(aside), std::strlen(content)) << aside;
        EXPECT_FALSE(std::filesystem::exists(book));
    }
}

// One damaged entry hides no others.
TEST(GuestBook, LeavesOutWhatIsDamaged)
{
    TestGame game;
    const std::string book = game.home.path + "/guests.json";
    std::ofstream(book) << R"({"guests": [{"id": "1001", "giftsReceived": ["torn", {"customMessage": "Ahoy"}, 7],
        "pendingRewards": [false, {"_type": "AdminPendingReward", "created": 5}], "quests": [[1, "torn"]]}]})";
    house::GuestBook::read(game.casino(), book);
    game.ask("user/login", {{"kesId", "1001"}});
    const Value gifts = game.ask("common/social/getSocialState")["socialState"]["recentGiftsReceived"];
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0]["customMessage"], "Ahoy");
    EXPECT_EQ(game.ask("common/playerData")["player"]["pendingRewards"].size(), 1u);
}

TEST(GuestBook, KeepsTheLevelsOfOlderFiles)
{
    TestGame game;
    const std::string book = game.home.path + "/guests.json";
    std::ofstream(book) << R"({"guests": [{"id": "1001", "xp": 9368}]})";
    for (int start = 0; start < 2; ++start) {
        house::GuestBook::read(game.casino(), book);
        EXPECT_EQ(game.casino().guest("1001")->level(), 14) << start;
        house::GuestBook::write(game.casino(), book);
        game.reopenHouse();
    }
}

// If the computer's clock was ahead once, nobody waits for years.
TEST(GuestBook, ForgetsTimesThatHaveNotComeYet)
{
    TestGame game;
    const std::string book = game.home.path + "/guests.json";
    std::ofstream(book) << R"({"guests": [{"id": "1001", "lastFreeChipsClaim": 9e12}]})";
    house::GuestBook::read(game.casino(), book);
    game.ask("user/login", {{"kesId", "1001"}});
    game.step(240 * 60);
    EXPECT_GT(game.ask("common/claimFreeChips")["player"]["lastFreeChipsClaimAmount"].numberOr(0), 0);
}

// If the server ends or crashes during a game, the guest gets back the bets at the next start.
TEST(GuestBook, GivesBackWhatWasAtStake)
{
    struct Case {
        const char* game;
        const char* currency;
        double stake;
        std::function<void(TestGame&)> play;
    };
    const Case cases[] = {
        {"bingo", "BINGO_BEANS", 6,
            [](TestGame& game) {
                const std::string hall = game.ask("bingo/match", {{"specId", "2201"}})["game"]["id"].toText();
                game.ask("bingo/buycards", {{"gameId", hall}, {"count", "3"}});
            }},
        {"a tournament at a machine", "CHIPS", 1000,
            [](TestGame& game) {
                const Value next = game.ask("slots/getSlotsTournamentTheme");
                game.ask("slots/sitAtTournament", {{"specId", next["specId"].toText()}});
            }},
    };
    for (const Case& each : cases) {
        TestGame game;
        const std::string book = game.home.path + "/guests.json";
        game.ask("user/login", {{"kesId", "1001"}});
        const double before = *game.casino().guest("1001")->purse(each.currency);
        each.play(game);
        EXPECT_EQ(*game.casino().guest("1001")->purse(each.currency), before - each.stake) << each.game;
        house::GuestBook::write(game.casino(), book);
        game.reopenHouse();
        house::GuestBook::read(game.casino(), book);
        EXPECT_EQ(*game.casino().guest("1001")->purse(each.currency), before) << each.game;
        EXPECT_TRUE(game.casino().atStake(*game.casino().guest("1001")).empty()) << each.game;
    }
}

// The prize of a tournament that a guest has left comes also if they play elsewhere when it ends, and go home from there.
TEST(GuestBook, HasThePrizeOfATournamentThatAGuestHasLeft)
{
    TestGame game;
    const std::string book = game.home.path + "/guests.json";
    game.ask("user/login", {{"kesId", "1001"}});
    house::Guest& guest = *game.casino().guest("1001");
    const Value machine = game.ask("slots/getSlotsTournamentTheme")["specId"];
    game.ask("slots/sitAtTournament", {{"specId", machine.toText()}});
    game.seconds(60);
    const Value lines = packedShelf().spec("SlotMachineSpec", machine.toNumber())["paylines"];
    game.ask("slots/dospin", {{"wager", "10"}, {"lines", json::write(lines)}});
    guest.slots.contest->give(guest, 1e6);
    game.ask("slots/leave");
    game.ask("bj/sit", {{"specId", "5101"}});
    game.seconds(200);
    game.ask("table/get");
    house::GuestBook::write(game.casino(), book);
    game.reopenHouse();
    house::GuestBook::read(game.casino(), book);
    const std::vector<Value>& inbox = game.casino().guest("1001")->inbox.rewards;
    EXPECT_EQ(std::ranges::count(inbox, Value("TournamentPendingReward"), [](const Value& each) { return each["_type"]; }), 1);
}

TEST(DoorSign, LeadsToTheHouseThatIsOpen)
{
    TestGame game;
    const std::string book = game.home.path + "/guests.json";
    std::optional<house::DoorSign> first(book);
    EXPECT_EQ(first->other(), "");
    const house::Doorway doorway(game.casino(), 0);
    const std::string address = "http://127.0.0.1:" + std::to_string(doorway.port()) + "/";
    first->hang(address);
    EXPECT_EQ(house::DoorSign(book).other(), address);
    first.reset(); // as after a crash
    EXPECT_EQ(house::DoorSign(book).other(), "");
}

TEST(Guest, ReadsWaitingLettersInTodaysLanguage)
{
    TestGame game;
    game.casino().plan().read(json::read(R"({"news": [
        {"reward": {"_type": "AdminPendingReward", "title": "{Virals.news_welcome}"}},
        {"reward": {"_type": "SocialGiftPendingReward", "sender": {"person": "903"}, "gift": {"customMessage": "{Virals.news_welcome}"}}}]})"));
    game.ask("user/login", {{"kesId", "1001"}});
    house::Guest& guest = *game.casino().guest("1001");
    guest.put(Value::map({{"title", "Welcome aboard!"}}), 1); // stored by an older server
    guest.put(Value::map({{"title", "{Virals.news_welcome}"}}), 2); // written by a player
    for (const auto& [locale, welcome] : {std::pair{"en", "Welcome aboard!"}, {"de_DE", "Willkommen an Bord!"}}) {
        game.ask("common/setlocale", {{"locale", locale}});
        const Value letters = game.ask("common/playerData")["player"]["pendingRewards"];
        ASSERT_EQ(letters.size(), 4u);
        EXPECT_EQ(letters[0]["title"], "Welcome aboard!");
        EXPECT_EQ(letters[1]["title"], "{Virals.news_welcome}");
        EXPECT_EQ(letters[2]["title"], welcome);
        EXPECT_EQ(letters[3]["gift"]["customMessage"], welcome);
        const Value known = game.ask("common/social/getSocialState")["socialState"]["recentGiftsReceived"];
        EXPECT_EQ(known[0]["customMessage"], welcome);
    }
    EXPECT_EQ(
        guest.takeReward("AdminPendingReward", guest.inbox.rewards[2]["created"].toNumber(), 0)["title"], "Willkommen an Bord!");
}

// Whenever players come, they get both: the missions of a day, and the daily wheel, which pays more for days in a row.
TEST(Guest, HasMissionsAndTheWheelByTurns)
{
    constexpr double hour = 3600, day = 24 * hour;
    const struct {
        const char* habit;
        double at, daysBetween, lasts; // the time of day; seconds
        const char* visits; // M: missions, W: wheel
        int wheelDays;
    } cases[]
        = {{"comes each morning", 8 * hour, 1, hour, "MWMWMW", 2}, {"comes every other day", 8 * hour, 2, hour, "MWMWMW", 0},
            {"plays past each midnight", 23 * hour, 1, 2 * hour, "MMWMMW", 1}};
    for (const auto& [habit, at, daysBetween, lasts, visits, wheelDays] : cases) {
        SCOPED_TRACE(habit);
        TestGame game;
        house::Casino casino(packedShelf(), game.time, {.hasTour = true});
        game.playAt(casino);
        game.step(day - std::fmod(casino.now() / 1000, day) + at);
        std::string seen;
        while (seen.size() < std::string_view(visits).size()) {
            game.ask("user/login", {{"kesId", "1001"}});
            house::Guest& guest = *casino.guest("1001");
            seen += guest.missions.areOn ? 'M' : 'W';
            if (!guest.missions.areOn) {
                game.ask("common/vipPrizeWheel");
                guest.wheel.last = casino.now(); // the prize is taken
                guest.inbox.rewards.clear();
            }
            game.step(lasts);
            for (int turn = 0; turn < 2; ++turn) { // still playing: the first request may begin a new day
                guest.lastAct = casino.now();
                game.ask("common/checkPlayerEvents");
                guest.counters["spins"] += 50;
            }
            game.ask("common/checkPlayerEvents");
            game.step(daysBetween * day - lasts);
        }
        EXPECT_EQ(seen, visits);
        EXPECT_EQ(casino.guest("1001")->wheel.days, wheelDays);
    }
}

// Missions count from their day on, whatever the guest has done before.
TEST(Guest, BeginsTheMissionsAnew)
{
    TestGame game;
    house::Casino casino(packedShelf(), game.time, {.hasTour = true});
    game.playAt(casino);
    house::Guest& guest = casino.open();
    for (const char* each : {"spins", "kenoDraws", "finds"})
        guest.counters[each] = 1e6;
    game.ask("user/login", {{"kesId", guest.id}});
    game.ask("common/checkPlayerEvents");
    ASSERT_TRUE(guest.missions.areOn);
    for (const auto& [id, mission] : guest.missions.all)
        EXPECT_EQ(mission["done"], 0) << json::write(mission);
}

// A game that stays open overnight asks for news all the time, but gets the new day. Who only pauses keeps the seat.
TEST(Guest, GetsANewDayOvernight)
{
    const struct {
        const char* asked; // by the client itself, once a minute
        int minutes; // of rest until it has to log in again
    } cases[] = {{"slots/getSlotsTournamentTheme", 10}, {"slots/get", 60}};
    for (const auto& [asked, minutes] : cases) {
        TestGame game;
        constexpr double day = 86400; // seconds
        game.step(day - std::fmod(game.casino().now() / 1000, day) - 1);
        game.ask("user/login", {{"kesId", "1001"}});
        int rested = 0;
        do {
            game.step(60);
            game.ask(asked, {{"rrid", std::to_string(++rested)}});
        } while (game.casino().visits().back().status == 200 && rested < 120);
        EXPECT_NEAR(rested, minutes, 1) << asked;
    }
}

// Players of the social network learn with the answer to the login what waits for them. The client greets them with it.
TEST(Guest, IsGreetedWithTheGiftOfASubscription)
{
    TestGame game;
    const net::Form robin = {{"authToken", "person-700100"}, {"facebookId", "700100"}};
    house::Guest& guest = *game.casino().guest(game.ask("user/login", robin)["userId"].toText());
    house::subscribe(guest, packedShelf(), 70, game.casino().now());
    guest.inbox.rewards.clear();
    game.step(86400);
    const Value rewards = game.ask("user/login", robin)["player"]["pendingRewards"];
    EXPECT_EQ(std::ranges::count(rewards.items(), Value(70), [](const Value& each) { return each["specId"]; }), 1);
}

// Whoever has seen an ad for another game meets none for a week.
TEST(Guest, IsLeftInPeaceAfterAnAd)
{
    TestGame game;
    for (const auto& [daysLater, isDue] : {std::pair{0, false}, {1, true}, {1, false}, {5, false}, {2, true}}) {
        game.step(daysLater * 86400);
        const Value tags = game.ask("user/login", {{"authToken", "person-700100"}, {"facebookId", "700100"}})["tags"];
        EXPECT_EQ(std::ranges::count(tags.items(), Value("exp.all_xpromos.on")), isDue) << daysLater;
        if (isDue)
            game.ask("tessary/recordLastSeenPromotionHandler", {{"campaign", "tidepool"}});
    }
}

// However often the guest comes. The shop sells no second subscription before the last day is over.
TEST(Guest, GetsAGiftForEachDayOfASubscription)
{
    constexpr double day = 86'400'000;
    constexpr int package = 70;
    const int length = packedShelf().spec("PlayerVipTrialPackageSpec", package)["expirationDays"].toInt32();
    for (const int pause : {1, length - 1, 2 * length}) {
        house::Guest guest(packedShelf(), "1001", "", 0);
        house::subscribe(guest, packedShelf(), package, 0.9 * day);
        for (int today = pause; today <= 2 * length; today += pause) {
            house::paySubscriptions(guest, packedShelf(), (today + 0.1) * day);
            EXPECT_EQ(guest.inbox.rewards.size(), size_t(std::min(today + 1, length))) << today;
            EXPECT_EQ(guest.subscriptions.begun.contains(package), today < length) << today;
        }
    }
}

// The client counts levels and tiers by itself: if the server were a point behind, it would refuse the bets of a new level.
TEST(Guest, RisesWithTheLastPointThatWasMissing)
{
    TestGame game;
    house::Guest& guest = game.casino().open();
    for (const auto& [xp, level] : {std::pair{0, 1}, {99, 1}, {100, 2}, {299, 2}, {300, 3}}) {
        guest.xp = xp;
        EXPECT_EQ(guest.level(), level) << xp;
    }
    const int points = packedShelf().spec("VIPSpec", 2)["pointsRequired"].toInt32();
    guest.club.add(points - 1, packedShelf());
    EXPECT_EQ(guest.club.tier, 1);
    guest.club.add(1, packedShelf());
    EXPECT_EQ(guest.club.tier, 2);
}

// Clients name a letter by its time, so two of one moment need different ones.
TEST(Guest, FindsInEachLetterWhatItPromises)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    house::Guest& guest = *game.casino().guest("1001");
    const double chips = guest.chips, zolts = guest.zolts, xp = guest.xp;
    Value claims = Value::list();
    for (const char* grant : {R"({"_type": "ZoltsGrant", "amount": 3})", R"({"_type": "ChipsGrant", "amount": 500, "xp": 7})"}) {
        guest.put(Value::map({{"_type", "AdminPendingReward"}, {"rewards", Value::list({json::read(grant)})}}), 1e12);
        claims.add(Value::map({{"rewardType", "AdminPendingReward"}, {"created", guest.inbox.rewards.back()["created"]}}));
    }
    game.ask("common/acceptReward", {{"pendindRewardClaims", json::write(Value::list({claims[1]}))}});
    EXPECT_EQ(guest.chips, chips + 500);
    EXPECT_EQ(guest.xp, xp + 7);
    EXPECT_EQ(guest.zolts, zolts);
    game.ask("common/acceptReward", {{"pendindRewardClaims", json::write(Value::list({claims[0]}))}});
    EXPECT_EQ(guest.chips, chips + 500);
    EXPECT_EQ(guest.zolts, zolts + 3);

    const double tickets = guest.entryTokens, entries = guest.holdem.entries;
    claims = Value::list();
    for (const char* ticket : {"TournamentTokenPendingReward", "SNGEntryPendingReward"}) {
        guest.put(Value::map({{"_type", ticket}}), 1e12);
        claims.add(Value::map({{"rewardType", ticket}, {"created", guest.inbox.rewards.back()["created"]}}));
    }
    game.ask("common/acceptReward", {{"pendindRewardClaims", json::write(claims)}});
    EXPECT_EQ(guest.entryTokens, tickets + 1);
    EXPECT_EQ(guest.holdem.entries, entries + 1);
}

// Whoever pays during a sale gets what it promises, however late the store's receipt arrives.
TEST(Sales, CountForWhoeverPaysInTime)
{
    constexpr double minute = 60'000, hour = 60 * minute, day = 24 * hour;
    const struct {
        const char* when;
        double paid, received, multiplier;
    } cases[] = {{"during the sale", 59 * minute, 59 * minute, 2}, {"just after it: clocks differ", 64 * minute, 65 * minute, 2},
        {"too late", 66 * minute, 66 * minute, 1}, {"in time, but the receipt takes days", 59 * minute, 6 * day, 2}};
    for (const auto& [when, paid, received, multiplier] : cases) {
        house::Sales sales;
        sales.begin("BUST_OUT", {12}, 2, 0, hour);
        sales.begin("BUST_OUT", {12}, 2, hour / 2, hour); // broke again while it runs: it becomes no longer
        sales.sort(received);
        EXPECT_EQ(sales.multiplier(12, paid), multiplier) << when;
    }
}

// The shop promises one purchase for free after four of the same price.
TEST(Store, GivesTheFifthPurchaseForFree)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    const auto chipsFor = [&](const char* path, const net::Form& form) {
        const double before = game.casino().guest("1001")->chips;
        game.ask(path, form);
        return game.casino().guest("1001")->chips - before;
    };
    const auto takeFree = [&] { return chipsFor("common/freePurchase", {{"productId", "12"}}); };
    for (int bought = 0; bought < 8; ++bought) {
        EXPECT_EQ(takeFree(), bought == 4 ? 120'000 : 0) << "after " << bought << " purchases";
        EXPECT_EQ(takeFree(), 0) << "and only one";
        const std::string receipt = json::write(Value::map({{"productId", "12"}, {"purchaseToken", bought}}));
        EXPECT_EQ(chipsFor("common/confirmGooglePlayPurchase",
                      {{"productId", "12"}, {"json", receipt}, {"signature", game.casino().storeKey.signature(receipt)}}),
            120'000);
    }
}

// The limit that players set themselves is for one day.
TEST(Spending, CountsEachDayByItself)
{
    constexpr double day = 86'400'000;
    house::Spending spending;
    for (const auto& [time, sum] : {std::pair{10.1, 5}, {10.9, 10}, {11., 5}, {13., 5}}) {
        spending.add(5, time * day);
        EXPECT_EQ(spending.today(time * day), sum) << time;
    }
    EXPECT_EQ(spending.today(14 * day), 0);
    EXPECT_EQ(spending.total, 20);
}

// The server gives beans to guests who have too few, but not while they play. So a guest who has left without a live card must no
// longer count as playing.
TEST(Guest, StopsPlayingWithTheLastCard)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    const std::string hall = game.ask("bingo/match", {{"specId", "2201"}})["game"]["id"].toText();
    game.ask("bingo/buycards", {{"gameId", hall}, {"count", "1"}});
    game.casino().plan().read(Value::map({{"start", true}}));
    game.ask("bingo/get", {{"gameId", hall}, {"rev", "0"}});
    for (int claim = 0; claim < 2; ++claim) // wrong claims: the second one disqualifies the card
        game.ask("bingo/bingo", {{"gameId", hall}, {"cardNumber", "1"}});
    house::Guest& guest = *game.casino().guest("1001");
    EXPECT_TRUE(guest.bingo.isPlaying);
    guest.bingo.beans = 0;
    game.ask("common/playerData");
    EXPECT_EQ(guest.bingo.beans, 0) << "the guest still plays";
    game.ask("bingo/lobby");
    EXPECT_FALSE(guest.bingo.isPlaying);
    game.ask("common/playerData");
    EXPECT_GT(guest.bingo.beans, 0);
}
