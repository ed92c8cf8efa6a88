#include "../blackjack/Regatta.h"
#include "Bar.h"
#include "Casino.h"
#include "Limits.h"
#include "People.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include <cmath>

// Requests at the blackjack tables: seats, bets and plays, and quests that lead to other rooms.
namespace house {

namespace {

using blackjack::Play;
using blackjack::Regatta;
using blackjack::Table;

constexpr int lesson = 9999;
constexpr int rooms[] = {5101, 5102, 5103, lesson};

// The table with everything that the client doesn't know yet; isNew: all of it.
Value recordOf(const Turn& turn, const Table& table, bool isNew = false)
{
    const Fields& form = turn.request.form;
    return Value::map(
        {{"game", table.record(turn.guest, isNew ? -1 : toInt32(form.number("rev", -1)), isNew ? 0 : form.number("srev"))}});
}

// The answer for a table that no longer exists, or that the guest has left. It has no seats, so the client leaves it.
Value emptyTable(const Turn& turn)
{
    const Fields& form = turn.request.form;
    return Value::map({{"game",
        Value::map({{"id", form.number("tableId")}, {"revision", form.number("rev") + 1}, {"state", "EMPTY"},
            {"serverTime", turn.casino.now()}, {"seats", Value::list()}, {"actions", Value::list()}})}});
}

// Quests that lead to another room.
struct Trip {
    int id, room;
};
constexpr Trip trips[] = {{5201, 5101}, {5202, 5102}, {5203, 5103}}; // the first one leads out of the lesson
constexpr int lessonRounds = 5;

bool isRoomOpenTo(const Guest& guest, const Value& room)
{
    return guest.level() >= room["minLevel"].numberOr(0) || guest.unlockedThemes.contains(room["themeId"].toInt32());
}

void tellTrip(Guest& guest, int id, const char* state, double now, double chips = 0)
{
    Value& trip = guest.cards.trips[id] = Value::map({{"state", state}, {"lastUpdate", now}, {"conditionStates", Value::map()}});
    Value update = Value::map(
        {{"_type", "QuestUpdate"}, {"id", std::to_string(id)}, {"type", state}, {"state", Value::map()}, {"questState", trip}});
    if (chips > 0)
        update.set("rewards", Value::map({{"chips", chips}}));
    guest.tell(std::move(update));
}

// Offers the next quest.
void inviteElsewhere(const Turn& turn, const Table& table)
{
    Guest& guest = turn.guest;
    for (const Trip& trip : trips) {
        // The invitation promises something for the first round there.
        if (guest.cards.trips.contains(trip.id) || guest.cards.knownRooms.contains(trip.room))
            continue;
        const Value& room = turn.casino.shelf().spec("TableSpec", trip.room);
        const bool isDue = table.rules.id == lesson ? &trip == trips && table.round() >= lessonRounds
                                                    : room["minBet"].toNumber() > table.rules.minBet;
        if (isDue && isRoomOpenTo(guest, room) && guest.chips >= room["minBet"].toNumber())
            return tellTrip(guest, trip.id, "UNLOCKED", turn.casino.now());
    }
}

// Rewards the guest if the last round was in the room of an open quest.
bool arrive(Turn& turn)
{
    Guest& guest = turn.guest;
    const int room = std::exchange(guest.cards.playedIn, 0);
    for (const Trip& trip : trips) {
        const auto known = guest.cards.trips.find(trip.id);
        if (trip.room != room || known == guest.cards.trips.end() || known->second["state"] != Value("UNLOCKED"))
            continue;
        const double reward = turn.casino.shelf().spec("Quest", trip.id)["complete"]["rewards"][0]["minAmount"].toNumber();
        guest.chips += reward;
        tellTrip(guest, trip.id, "ACHIEVED", turn.casino.now(), reward);
        return true;
    }
    return false;
}

// The table at which the guest sits, after everything that is due there; null if there is none.
std::shared_ptr<Table> visit(Turn& turn)
{
    const std::shared_ptr<Table> table = turn.guest.cards.table;
    const bool isSeated = table && table->has(turn.guest); // false: the guest was away for too long
    if (isSeated)
        table->visit(turn.guest, turn.casino.now());
    if (table && !table->has(turn.guest)) { // or a tournament has begun that the guest can't pay
        turn.guest.cards.table.reset();
        turn.guest.nextRound = Guest::cheapestSpin;
    }
    return isSeated ? table : nullptr;
}

// Runs a request at the guest's table.
Answer atTable(Turn& turn, const std::function<void(Table&)>& act)
{
    const std::shared_ptr<Table> table = visit(turn);
    if (!table || turn.request.form.number("tableId", table->id) != table->id)
        return turn.request.form.has("tableId") ? Answer(emptyTable(turn)) : Answer(turn.fail("You don't sit at a table"));
    if (act && table->has(turn.guest))
        act(*table);
    // Told with the end of a round: the client shows it once the table is clear, and only then asks for the next round.
    if (turn.guest.cards.playedIn) {
        if (!arrive(turn))
            inviteElsewhere(turn, *table);
    }
    table->countChips();
    return recordOf(turn, *table);
}

// Seats

void leave(Turn& turn)
{
    Guest& guest = turn.guest;
    const std::shared_ptr<Table> table = std::exchange(guest.cards.table, nullptr);
    if (!table)
        return;
    guest.nextRound = Guest::cheapestSpin;
    table->leave(guest);
    guest.cards.knowsTheGame |= table->rules.id == lesson; // also if they leave without playing
    arrive(turn);
}

// As the client's "lastGame".
Value gameIn(int room)
{
    return Value::map({{"gameSpecClass", "com.vuviruzuvoruz.rnx.data.TableSpec"}, {"gameSpecId", room}});
}

std::optional<Answer> refuseSeat(Turn& turn, const Value& spec)
{
    if (spec.isNone() || spec["tournament"].truth())
        return turn.fail("{UI.refused_over}");
    if (!isRoomOpenTo(turn.guest, spec))
        return turn.fail("{UI.refused_closed}");
    return refusePlay(turn);
}

// The guest doesn't see the table yet.
void lookAround(Guest& guest)
{
    guest.nextRound = 0;
    guest.help.offered = 0;
}

Answer sitAt(Turn& turn, int tableId, int room, std::string_view friendId = {})
{
    const Value& spec = turn.casino.shelf().spec("TableSpec", room);
    Guest& guest = turn.guest;
    Casino& casino = turn.casino;
    if (auto refusal = refuseSeat(turn, spec))
        return *refusal;
    leave(turn);
    Table::Settings settings{
        .id = tableId, .now = casino.now(), .seed = casino.rules.seed + uint64_t(tableId), .friendId = friendId};
    // The player doesn't want neighbours: only a friend they have followed is there.
    if (guest.settings.has("botsEnabled") && !guest.settings["botsEnabled"].truth())
        settings.neighbours.resize(friendId.empty() ? 0 : 1);
    const auto table = std::make_shared<Table>(casino.shelf(), spec, settings);
    table->wish = [&casino, room](int round) {
        if (const Value wish = casino.plan().next("cards"); !wish.isNone())
            return CardWish::read(wish);
        const Value planned = casino.shelf().json("tour.json");
        return room == lesson ? CardWish::read(planned[std::to_string(lesson)][size_t(round - 1)]) : CardWish();
    };
    table->played = [room](Guest& player) {
        player.cards.playedIn = room;
        player.cards.knownRooms.insert(room);
    };
    table->drinkWon = [&casino](Guest& winner, const Value& drink) { bar::crown(casino, winner, drink); };
    table->sit(guest);
    guest.cards.table = table;
    lookAround(guest);
    guest.lastTable = gameIn(room);
    return recordOf(turn, *table, true);
}

// Joins another guest's table.
Answer sitBeside(Turn& turn, const Guest& other)
{
    const std::shared_ptr<Table> table = other.cards.table;
    if (!table || !table->isOnScreen(other) || !other.isHere(turn.casino.now()))
        return turn.fail("{UI.refused_over}");
    if (auto refusal = refuseSeat(turn, turn.casino.shelf().spec("TableSpec", table->rules.id)))
        return *refusal;
    if (!table->sit(turn.guest))
        return turn.fail("{Poker.service_spectate_table_confirm_title}"); // all seats are taken
    if (turn.guest.cards.table != table) {
        leave(turn);
        turn.guest.cards.table = table;
        lookAround(turn.guest);
    }
    turn.guest.lastTable = gameIn(table->rules.id);
    table->visit(turn.guest, turn.casino.now());
    return recordOf(turn, *table, true);
}

std::string plain(std::string_view name)
{
    std::string letters;
    for (char letter : name) {
        if (letter != ' ')
            letters += lowerCase(letter);
    }
    return letters;
}

// Finds a room by its code, or by its name in the client's language.
int roomCalled(const Turn& turn, std::string_view name)
{
    const Shelf& shelf = turn.casino.shelf();
    const std::string wanted = plain(name);
    for (int room : rooms) {
        const Value& spec = shelf.spec("TableSpec", room);
        const std::string theme = spec["themeId"].toText();
        if (plain(spec["theme"].text()) == wanted
            || plain(shelf.spec("Theme", spec["themeId"].toNumber())["codeName"].text()) == wanted)
            return room;
        const std::string locale = turn.guest.locale;
        for (const std::string& language : {locale, locale.substr(0, 2)}) {
            const Bytes* texts = language.empty() ? nullptr : shelf.find("texts/" + language + ".json");
            if (texts && plain(shelf.json("texts/" + language + ".json")["Themes"][theme + "_theme"].textOr("")) == wanted)
                return room;
        }
    }
    return 0;
}

Answer sit(Turn& turn, int newTable)
{
    const Fields& form = turn.request.form;
    if (const std::string_view theme = form.text("theme"); !theme.empty())
        return sitAt(turn, newTable, roomCalled(turn, theme));
    if (form.has("seatNumber")) {
        bool hasMoved = false;
        Answer answer
            = atTable(turn, [&](Table& table) { hasMoved = table.changeSeat(turn.guest, toInt32(form.number("seatNumber"))); });
        return hasMoved ? answer : Answer(turn.fail("{Poker.service_spectate_table_confirm_title}"));
    }
    return sitAt(turn, newTable, toInt32(form.number("specId", lesson)));
}

// Tournaments

constexpr int regatta = 5109;

Answer tournamentTheme(Turn& turn)
{
    const Value& entries = tournamentSettings(turn.casino.shelf(), "blackjack")["premium"]["entries"];
    return Value::map({{"specId", regatta}, {"buyIn", TournamentEntry::usualPrice}, {"zoltsBuyIn", entries[0]["buyIn"]},
        {"startingChips", Regatta::startingChips}});
}

Answer enterTournament(Turn& turn, int newTable)
{
    const Fields& form = turn.request.form;
    Guest& guest = turn.guest;
    if (form.text("resit") == "true") {
        const auto isIn = [&] { return !guest.cards.tournament().isNone(); };
        const std::shared_ptr<Table> table = isIn() ? visit(turn) : nullptr;
        return isIn() ? Answer(recordOf(turn, *table, true)) : turn.fail("{UI.refused_over}");
    }
    const auto asked = TournamentEntry::read(form, tournamentSettings(turn.casino.shelf(), "blackjack"), guest);
    if (const auto* refusal = std::get_if<std::string_view>(&asked))
        return turn.fail(*refusal);
    const TournamentEntry& entry = std::get<TournamentEntry>(asked);
    if (auto refusal = refusePlay(turn))
        return *refusal;
    leave(turn);
    *guest.purse(entry.currency) -= entry.price;
    const auto table = std::make_shared<Regatta>(turn.casino.shelf(), turn.casino.shelf().spec("TableSpec", regatta), guest,
        Table::Settings{.id = newTable, .now = turn.casino.now(), .seed = turn.casino.rules.seed + uint64_t(newTable)}, entry);
    table->wish = [&casino = turn.casino](int) { return CardWish::read(casino.plan().next("cards")); };
    table->isLastRound = [&casino = turn.casino] { return !casino.plan().next("lastRound").isNone(); };
    guest.cards.table = table;
    guest.nextRound = 0;
    return recordOf(turn, *table, true);
}

Answer news(Turn& turn)
{
    const Fields& form = turn.request.form;
    Answer answer = atTable(turn, {});
    const std::shared_ptr<Table>& table = turn.guest.cards.table;
    if (!table || form.number("tableId") != table->id)
        return answer;
    if (table->rules.isTournament)
        countPlay(turn.guest, turn.casino.now());
    return table->hasNews(turn.guest, toInt32(form.number("rev", -1)), form.number("srev")) ? answer : Answer(turn.unchanged());
}

// The player has seen how the last round has ended. If a time limit is reached, the client now lets them leave.
std::optional<Answer> refuseNextRound(Turn& turn)
{
    const std::shared_ptr<Table>& table = turn.guest.cards.table;
    if (table && table->isBetween() && !table->rules.isTournament) {
        if (auto refusal = refusePlay(turn))
            return Value::map({{"status", "UNCHANGED"}, {"message", std::get<Value>(*refusal)["message"]}});
    }
    return {};
}

Answer standUp(Turn& turn)
{
    const std::shared_ptr<Table> table = visit(turn);
    Answer answer = emptyTable(turn);
    if (table) {
        leave(turn);
        if (turn.request.form.number("tableId", table->id) == table->id)
            answer = recordOf(turn, *table);
    }
    std::get<Value>(answer).set("currencies",
        Value::map(
            {{"CHIPS", turn.guest.chips}, {"ZOL_TS", turn.guest.zolts}, {"TOURNAMENT_ENTRY_TOKEN", turn.guest.entryTokens}}));
    return answer;
}

// Bets and plays. An impossible bet is refused; a play that comes too late changes nothing.

Answer bet(Turn& turn)
{
    const std::shared_ptr<Table> table = visit(turn);
    const double amount = turn.request.form.number("amount", NAN);
    if (table && table->has(turn.guest)
        && !(amount == std::floor(amount) && amount >= table->rules.minBet && amount <= table->rules.maxBet
            && amount <= table->chipsOf(turn.guest)))
        return turn.fail("{UI.refused_now}");
    if (!table || !table->rules.isTournament) {
        if (auto refusal = refusePlay(turn, amount))
            return *refusal;
    }
    return atTable(turn, [&](Table& at) {
        turn.guest.nextRound = 0; // until the guest has seen how this one ends
        at.bet(turn.guest, amount);
        ++turn.guest.counters["bets"];
        turn.guest.cards.knowsTheGame = true; // also without the lesson: friends can be joined at once
    });
}

std::function<Answer(Turn&)> plays(Play play)
{
    return [play](Turn& turn) {
        return atTable(turn, [&](Table& table) { table.play(turn.guest, play, toInt32(turn.request.form.number("hand", -1))); });
    };
}

Answer chat(Turn& turn)
{
    const std::string_view message = chatLine(turn);
    if (message.empty())
        return turn.fail("Nobody has heard this");
    bool isHeard = true;
    Answer answer = atTable(turn, [&](Table& table) { isHeard = table.hear(turn.guest, message); });
    return isHeard ? answer : Answer(turn.fail("One line after the other"));
}

}

void serveBlackjack(Routes& routes)
{
    constexpr int firstTable = 7001;
    const auto lastTable = std::make_shared<int>(firstTable - 1);
    routes.game({.atStake = [](const Guest& guest) { return guest.cards.table ? guest.cards.table->atStake(guest) : Purses(); },
        .sendHome =
            [](Guest& guest, double) {
                if (guest.cards.table)
                    guest.cards.table->sendHome(guest);
            },
        .clearSeat =
            [](Guest& guest) {
                if (!guest.cards.table || !guest.cards.tournament().isNone()) // to which the client returns
                    return;
                guest.cards.table->leave(guest);
                guest.cards.table.reset();
            }});
    routes.post("bj/sit", [lastTable](Turn& turn) { return sit(turn, ++*lastTable); });
    routes.post("bj/sitwithfriend", [lastTable](Turn& turn) -> Answer {
        const Fields& form = turn.request.form;
        if (const Guest* other = guestMeant(turn.casino, form.text("playerId")))
            return sitBeside(turn, *other);
        return sitAt(turn, ++*lastTable, toInt32(form.number("specId")), form.text("playerId"));
    });
    routes.post("bj/getTournamentTheme", tournamentTheme);
    routes.post("bj/sitAtTournament", [lastTable](Turn& turn) { return enterTournament(turn, ++*lastTable); });
    routes.post("bj/leave", standUp);
    for (const char* path : {"table/get", "bj/rematch"})
        routes.post(path, news);
    routes.post("bj/readyForNextRound", [](Turn& turn) {
        if (auto refusal = refuseNextRound(turn))
            return *refusal;
        return atTable(turn, [&](Table& table) {
            if (table.isBetween())
                turn.guest.nextRound = table.rules.isTournament ? 0 : table.rules.minBet;
            table.ready(turn.guest);
        });
    });
    routes.post("bj/bet", bet);
    routes.post("bj/insurance", [](Turn& turn) {
        return atTable(turn, [&](Table& table) { table.insure(turn.guest, turn.request.form.text("accept") == "true"); });
    });
    routes.post("bj/hit", plays(Play::Hit));
    routes.post("bj/stand", plays(Play::Stand));
    routes.post("bj/doubledown", plays(Play::Double));
    routes.post("bj/split", plays(Play::Split));
    routes.post("bj/surrender", plays(Play::Surrender));
    routes.post("bj/tipDealer", [](Turn& turn) { return atTable(turn, [&](Table& table) { table.tip(turn.guest); }); });
    routes.post("bj/chat", chat);
}

}
