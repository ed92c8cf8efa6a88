#include "../blackjack/Table.h"
#include "Casino.h"
#include "Gifts.h"
#include "Movers.h"
#include "People.h"
#include "base/Numbers.h"
#include "data/Json.h"
#include "guest/Chests.h"
#include "guest/Quests.h"
#include "slots/Contest.h"

// What players see of each other: profiles, chests and leaderboards.
namespace house {

namespace {

constexpr double hour = 3'600'000; // milliseconds

// A neighbour at their current machine; undefined if there is none with this id.
Value neighbourNow(const Turn& turn, std::string_view id)
{
    for (const Value& bot : playersOf(turn.casino.shelf(), {"bots"})) { // of the slot machines
        if (bot["player"]["userId"] == Value(id))
            return bot;
    }
    const Value person = neighbour(turn.casino.shelf(), id);
    return person.has("userId") ? strangerAt(person, turn.casino.now()) : person;
}

// Invented statistics. They grow with the neighbour's level and during the day, and are the same for all players.
Value statsOf(const Value& player, double now)
{
    const double level = player["level"].toNumber(), today = now / (24 * hour) - std::floor(now / (24 * hour)),
                 spins = std::floor(level * (level * 21 + 40 * today));
    return Value::map({{"SLOTS_SPINS", spins}, {"SLOTS_PAYOUT", spins * level * 31}, {"SLOTS_WINS", std::floor(spins * 0.31)},
        {"SLOTS_LARGEST_PAYOUT", level * 4700}, {"SLOTS_SOCIAL_SPINS", level * 3}, {"SLOTS_PROGRESSIVE_WIN", 0},
        {"HANDS_DEALT", level * level * 7}, {"TOTAL_WINS", level * level * 3}, {"TOTAL_LOSSES", std::floor(level * level * 3.4)},
        {"TOTAL_BLACKJACKS", std::floor(level * level * 0.3)}, {"WINNINGS", level * level * 900},
        {"BJ_LARGEST_PAYOUT", level * 500}, {"POKER_ROUNDS_PLAYED", level * level * 5}, {"POKER_TOTAL_WINS", level * level},
        {"POKER_WIN_RATIO", 0.2}, {"POKER_TOURNAMENT_1ST_PLACE", std::floor(level / 3)}, {"POKER_CHECK", level * level * 4},
        {"POKER_CALL", level * level * 3}, {"POKER_FOLD", level * level * 2}, {"POKER_BET", level * level},
        {"POKER_RAISE", std::floor(level * level * 0.4)}, {"POKER_ALLINS", std::floor(level * level * 0.1)}});
}

// The quests that the player has achieved, by these results and the level.
Value questsOf(const Value& player, const Value& results, const Shelf& shelf)
{
    const std::map<std::string_view, const char*> counted{{"spins", "SLOTS_SPINS"}, {"winnings", "SLOTS_PAYOUT"},
        {"wins", "SLOTS_WINS"}, {"rounds", "HANDS_DEALT"}, {"roundsWon", "TOTAL_WINS"}};
    Value states = Value::map();
    for (const Value& quest : shelf.specs("Quest")) {
        const Value& task = quest["complete"]["conditions"]["task"];
        const auto found = counted.find(task["counter"].textOr(""));
        const double reached = (found == counted.end() ? player["level"] : results[found->second]).toNumber();
        if (task["target"].toNumber() <= reached) // the time puts those of higher levels first
            states.set(quest["id"].toText(), Value::map({{"state", "ACHIEVED"}, {"lastUpdate", quest["id"]}}));
    }
    return states;
}

Value statsOf(const Guest& guest)
{
    const auto counted = [&](const char* what) { return guest.counters.of(what); };
    const double spins = counted("spins") + counted("otherSpins"); // free ones are among those that won
    return Value::map({{"SLOTS_SPINS", spins}, {"SLOTS_PAYOUT", counted("winnings")}, {"SLOTS_WINS", counted("wins")},
        {"SLOTS_LARGEST_PAYOUT", counted("largest")}, {"SLOTS_SOCIAL_SPINS", counted("socialSpins")},
        {"SLOTS_PROGRESSIVE_WIN", guest.slots.jackpots.size()}, {"HANDS_DEALT", counted("hands")},
        {"TOTAL_WINS", counted("handsWon")}, {"TOTAL_LOSSES", counted("handsLost")}, {"TOTAL_BLACKJACKS", counted("blackjacks")},
        {"WINNINGS", counted("handsGain")}, {"BJ_LARGEST_PAYOUT", counted("largestHand")},
        {"POKER_ROUNDS_PLAYED", counted("holdemHands")}, {"POKER_TOTAL_WINS", counted("holdemWins")},
        {"POKER_WIN_RATIO", counted("holdemWins") / std::max(1., counted("holdemHands"))},
        {"POKER_TOURNAMENT_1ST_PLACE", counted("holdemCups")}, {"POKER_CHECK", counted("holdemCheck")},
        {"POKER_CALL", counted("holdemCall")}, {"POKER_FOLD", counted("holdemFold")}, {"POKER_BET", counted("holdemBet")},
        {"POKER_RAISE", counted("holdemRaise")}, {"POKER_ALLINS", counted("holdemAllIn")}});
}

// As many as the guest sees at the neighbour's seat.
double chipsSeen(const Guest& guest, const Value& neighbour)
{
    const Value& id = neighbour["userId"];
    const Value beside = guest.slots.company ? guest.slots.company->players() : Value::list();
    for (const Value& each : beside.items()) {
        if (each["userId"] == id)
            return each["chips"].toNumber();
    }
    const bool isAtTable = guest.cards.table && !guest.cards.table->rules.isTournament && guest.cards.table->hasPlayer(id);
    return isAtTable ? guest.cards.table->chipsOf(id) : chipsOf(neighbour);
}

// Whoever sits at the guest's hold'em table plays there.
void tellTable(Value& summary, const Guest& guest, const Value& userId)
{
    if (!guest.holdem.tableWith)
        return;
    const Value table = guest.holdem.tableWith(userId);
    for (const auto& [key, value] : table.entries())
        summary.set(key, value);
}

// Of a private profile others see only what they also see at a table.
bool isHidden(const Guest& guest, const Turn& turn)
{
    return &guest != &turn.guest && guest.settings["privateProfile"].truth();
}

Answer profile(Turn& turn)
{
    const std::string_view id = turn.request.form.text("playerId");
    if (const Guest* guest = guestMeant(turn.casino, id)) {
        Value summary = guest->identity(), chests = Value::map(), fields = Value::map(), balances = Value::map(),
              stats = Value::map();
        const Value place = placeOf(*guest);
        for (const auto& [suit, chest] : guest->chests.own)
            chests.set(suit, chest);
        if (!isHidden(*guest, turn)) {
            for (const auto& [name, text] : guest->profile.texts)
                fields.set(name, text);
            balances = Value::map({{"ZOLTS", guest->zolts}, {"VICTORY_TOKENS", guest->victoryTokens}});
            stats = Value::map({{"quests", questStates(*guest, turn.casino.shelf())},
                {"gameStats", Value::list({Value::map({{"stats", statsOf(*guest)}})})}});
        }
        for (const auto& [key, value] : std::initializer_list<std::pair<const char*, Value>>{{"chips", guest->chips},
                 {"xp", guest->xp}, {"level", guest->level()},
                 {"vipPoints", turn.casino.shelf().spec("VIPSpec", guest->club.tier)["pointsRequired"]}, {"balances", balances},
                 {"profileCustomFields", fields}, {"gameSpecId", place["gameSpecId"]}, {"gameId", place["gameId"]}})
            summary.set(key, value);
        return Value::map({{"playerSummary", summary}, {"online", guest->isHere(turn.casino.now())}, {"mysteryChests", chests},
            {"mysteryChestKeyCount", guest->count("MysteryBox2Key", 5)}, {"stats", stats}});
    }
    const Value person = neighbourNow(turn, id);
    if (person.isNone())
        return turn.fail("Nobody knows this player");
    const Value& player = person["player"];
    Value summary = identity(person);
    const double level = player["level"].toNumber();
    const Value& steps = turn.casino.shelf().spec("LevelSpec", 1)["xpToNextLevel"];
    double xp = 0;
    for (size_t i = 1; i < size_t(level) && i < steps.size(); ++i)
        xp += steps[i].toNumber();
    summary.set("level", level);
    summary.set("xp", xp + 1);
    summary.set("chips", chipsSeen(turn.guest, player));
    summary.set("vipPoints", turn.casino.shelf().spec("VIPSpec", clubTierOf(player))["pointsRequired"]);
    summary.set("gameSpecId", gameOf(turn.guest, player));
    tellTable(summary, turn.guest, player["userId"]);
    summary.set("profileCustomFields",
        Value::map({{"LOCATION", turn.casino.shelf().said("{Collectibles.4100_name}", turn.guest.locale)}}));
    const Value results = statsOf(player, turn.casino.now()), least = statsOf(player, 0); // they fall back at midnight
    return Value::map({{"playerSummary", summary}, {"online", player["online"].flagOr(true)},
        {"mysteryChests", chestsOf(player, turn.guest, turn.casino)}, {"mysteryChestKeyCount", 0},
        {"stats",
            Value::map({{"quests", questsOf(player, least, turn.casino.shelf())},
                {"gameStats", Value::list({Value::map({{"stats", results}})})}})}});
}

Answer updateProfile(Turn& turn)
{
    constexpr size_t longest = 480; // bytes: 120 characters of any script
    for (const auto& [field, name] : {std::pair{"location", "LOCATION"}, {"birthday", "BIRTHDAY"}, {"status", "STATUS"}})
        turn.guest.profile.texts[name] = turn.request.form.text(field, longest);
    return Value::map();
}

Answer socialState(Turn& turn)
{
    const std::string_view asked = turn.request.form.text("userId");
    Value relationships = Value::map();
    if (asked.empty() || asked == turn.guest.id) {
        for (const std::string& other : turn.guest.profile.follows)
            relationships.set(other, Value::map({{"followed", true}}));
    }
    const std::string whose = asked.empty() ? turn.guest.id : std::string(asked);
    const Guest* guest = turn.casino.guest(whose);
    Value state = gifts::log(turn, guest && isHidden(*guest, turn) ? "" : whose);
    for (const auto& [other, relationship] : state["relationships"].entries()) {
        Value known = relationship;
        known.set("followed", relationships[other]["followed"].truth());
        relationships.set(other, std::move(known));
    }
    state.set("kesId", whose);
    state.set("follows", turn.guest.profile.follows.size());
    state.set("ignores", turn.guest.profile.ignored.size());
    state.set("relationships", std::move(relationships));
    return Value::map({{"socialState", state}});
}

// Several reports of the same player on one day count once.
Answer report(Turn& turn)
{
    const std::string other(turn.request.form.text("kesid"));
    const double today = std::floor(turn.casino.now() / (24 * hour));
    const bool isBot = other.starts_with('-');
    if (other == turn.guest.id || (!isBot && !turn.casino.guest(other) && neighbourNow(turn, other).isNone()))
        return turn.fail("Nobody knows this player");
    turn.guest.profile.reports[other] = today;
    return Value::map();
}

Answer follow(Turn& turn)
{
    const std::string other(turn.request.form.text("kesId"));
    if (turn.request.form.text("follow") == "true")
        turn.guest.profile.follows.insert(other);
    else
        turn.guest.profile.follows.erase(other);
    return Value::map();
}

// Puts a key into another player's chest, once for each chest.
Answer giveKey(Turn& turn)
{
    const Fields& form = turn.request.form;
    const std::string owner(form.text("recipientId")), suit(form.text("suit"));
    const size_t keyhole = size_t(std::clamp(form.number("keyNumber"), 0., 3.));
    Guest& guest = turn.guest;
    Guest* other = guestMeant(turn.casino, owner);
    const Value person = other ? Value() : neighbour(turn.casino.shelf(), owner);
    const bool isTaken = guest.count("MysteryBox2Key", 5) > 0
        && (other ? other != &guest && takeKey(*other, suit, guest, keyhole, turn.casino)
                  : fillChestOf(person["player"], suit, guest, keyhole, turn.casino));
    if (isTaken)
        guest.add("MysteryBox2Key", 5, -1);
    if (isTaken && !other) // the neighbour finds the other keys without help
        guest.inbox.coming.push_back(Value::map(
            {{"time", turn.casino.now() + hour / 4}, {"chest", owner + suit}, {"reward", thanksForKey(identity(person))}}));
    return Value::map({{"keyGiven", isTaken}, {"player", guest.record()}});
}

Value moversAt(const Turn& turn, bool atTables)
{
    return Value::map({{"players", movers(turn.guest, turn.casino, atTables)}});
}

// The leaderboard of a poker tournament, and the places around the guest. Neighbours' points never change.
Answer bestAtTournament(Turn& turn)
{
    constexpr size_t shown = 100, around = 2;
    const int specId = toInt32(turn.request.form.number("specId"));
    const Value people = turn.casino.shelf().json("people.json"), own = turn.guest.identity();
    std::vector<std::pair<double, Value>> places;
    for (Value person : people["others"].items()) {
        person.set("player", Value(person));
        Random dice(uint64_t(specId) * 1009 + uint64_t(person["userId"].toNumber()));
        if (const double points = 10 * std::floor(dice.uniform() * person["level"].toNumber() * 3); points > 0)
            places.emplace_back(points, identity(person));
    }
    for (const Guest& each : turn.casino.guests()) {
        const auto won = each.holdem.points.find(specId);
        if (const double points = won == each.holdem.points.end() ? 0 : won->second; points > 0 || &each == &turn.guest)
            places.emplace_back(points, each.identity());
    }
    std::ranges::stable_sort(places, std::greater(), [](const auto& each) { return each.first; });
    const size_t rank = size_t(
        std::ranges::find(places, own["userId"], [](const auto& each) { return each.second["userId"]; }) - places.begin());
    Value best = Value::list(), beside = Value::list();
    for (size_t place = 0; place < places.size(); ++place) {
        const auto& [points, player] = places[place];
        const Value row = Value::map({{"playerSummary", player}, {"scoreOrRank", points}});
        if (points > 0 && best.size() < shown)
            best.add(row);
        if (place + around >= rank && place <= rank + around)
            beside.add(row);
    }
    return Value::map({{"relativeRank", rank + 1}, {"topHundred", best}, {"relative", beside}});
}

Answer moversOfGame(const Turn& turn, bool atTables)
{
    return Value::map(
        {{"myChipGain", turn.guest.counters.gain(turn.casino.now(), atTables)}, {"movers", moversAt(turn, atTables)}});
}

// The latest jackpot winners, the largest win first: all guests, and an invented neighbour a day for each machine.
Answer jackpotWinners(Turn& turn)
{
    constexpr double day = 24 * hour;
    const Value people = turn.casino.shelf().json("people.json"), machines = turn.casino.shelf().json("machines.json");
    std::vector<Value> wins;
    const auto add = [&wins](const Value& winner, const Value& machine, const Value& amount, const Value& time) {
        wins.push_back(Value::map({{"_type", "JackpotWin"}, {"sender", winner}, {"winTime", time},
            {"specId", Value::map({{"specClass", "SlotMachineSpec"}, {"specId", machine}})}, {"amount", amount}}));
    };
    for (const Guest& guest : turn.casino.guests()) {
        for (const Value& won : guest.slots.jackpots)
            add(guest.identity(), won["machine"], won["amount"], won["time"]);
    }
    for (const Value& machine : machines.items()) {
        if (!turn.casino.jackpot(machine["id"].toInt32()))
            continue;
        for (int ago = 1; ago <= 6; ++ago) {
            const double then = std::floor(turn.casino.now() / day) - ago;
            Random dice{uint64_t(then) * 31 + uint64_t(machine["id"].toInt32())};
            Value person = people["others"][size_t(dice.whole(0, int64_t(people["others"].size()) - 1))];
            person.set("player", Value(person));
            const double time = (then + dice.uniform()) * day;
            add(identity(person), machine["id"],
                std::floor(machine["progressiveInitialAmount"].toNumber() * (1.1 + 2 * dice.uniform())), time);
        }
    }
    std::ranges::sort(wins, std::greater(), [](const Value& win) { return win["winTime"].toNumber(); });
    constexpr size_t numPlaces = 6; // on the board of the client
    wins.resize(std::min(wins.size(), numPlaces));
    std::ranges::sort(wins, std::greater(), [](const Value& win) { return win["amount"].toNumber(); });
    Value winners = Value::list();
    for (Value& win : wins)
        winners.add(std::move(win));
    return Value::map({{"winners", winners}});
}

}

void serveProfiles(Routes& routes)
{
    routes.post("common/playerProfile", profile);
    routes.post("common/social/updateProfile", updateProfile);
    routes.post("common/social/getSocialState", socialState);
    routes.post("common/social/followUser", follow);
    routes.post("common/report", report);
    routes.post("common/social/giveMysteryKey", giveKey);
    for (const bool atTables : {false, true})
        routes.post(atTables ? "bj/movers" : "slots/movers", [=](Turn& turn) { return moversOfGame(turn, atTables); });
    routes.post("common/getAllMovers", [](Turn& turn) {
        return Value::map({{"moversLists", Value::map({{"BLACKJACK", moversAt(turn, true)}, {"SLOTS", moversAt(turn, false)}})}});
    });
    routes.post("slots/getjackpotwinners", jackpotWinners);
    routes.post("common/leaderboards", bestAtTournament);
}

}
