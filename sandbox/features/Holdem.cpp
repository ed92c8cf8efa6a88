#include "Bar.h"
#include "Casino.h"
#include "Limits.h"
#include "base/Numbers.h"
#include "holdem/Cup.h"

// Requests at the hold'em tables.
namespace house {

namespace {

constexpr int firstTable = 9001, beginnersTable = 301;
constexpr double emojiPrice = 50;
constexpr size_t neighboursAtOpenTables[] = {3, 4};

class HoldemRoom {
public:
    holdem::Table* find(int id)
    {
        const auto table = _tables.find(id);
        return table == _tables.end() ? nullptr : table->second.get();
    }

    const std::map<int, std::unique_ptr<holdem::Table>>& tables(const Casino& casino)
    {
        if (_tables.empty()) {
            for (const Value& spec : casino.shelf().specs("PokerTableSpec")) {
                for (const size_t numNeighbours : neighboursAtOpenTables)
                    open(casino, spec,
                        std::min(numNeighbours + size_t(spec["numSeats"].toInt32() > 6), size_t(spec["numSeats"].toInt32()) - 1),
                        false);
            }
        }
        return _tables;
    }

    holdem::Table& open(const Casino& casino, const Value& spec, size_t numNeighbours, bool isNew)
    {
        std::erase_if(
            _tables, [](const auto& each) { return each.second->spec["tournament"].truth() && !each.second->hasGuests(); });
        const int id = ++_lastId;
        const auto isBusy = [this](const Value& userId) {
            return std::ranges::any_of(_tables, [&](const auto& each) { return each.second && each.second->hasPlayer(userId); });
        };
        std::unique_ptr<holdem::Table>& table = _tables[id];
        if (spec["tournament"].truth())
            table = std::make_unique<holdem::Cup>(id, spec, casino.shelf(), casino.now(), casino.rules.seed, isBusy);
        else
            table = std::make_unique<holdem::Table>(
                id, spec, casino.shelf(), numNeighbours, isNew, casino.now(), casino.rules.seed, isBusy);
        return *table;
    }

    // The table for a guest who enters this tournament: one at which others wait for players, or a new one.
    holdem::Table& cupFor(const Turn& turn, const Value& spec)
    {
        for (const auto& [id, table] : _tables) {
            if (table->spec["id"] != spec["id"] || !table->hasGuests())
                continue;
            table->visit(turn.guest, turn.casino.now());
            if (table->isOpen() && table->numFree())
                return *table;
        }
        return open(turn.casino, spec, 0, true);
    }

    // The table at which the guest sits, or null. Tournaments keep the seat of who plays elsewhere, so they come last.
    holdem::Table* tableOf(const Guest& guest)
    {
        holdem::Table* cup = nullptr;
        for (const auto& [id, table] : _tables) {
            if (!table->chairOf(guest))
                continue;
            if (!table->spec["tournament"].truth())
                return table.get();
            cup = table.get();
        }
        return cup;
    }

    Purses atStake(const Guest& guest) const
    {
        Purses all;
        for (const auto& [id, table] : _tables) {
            for (const auto& [currency, amount] : table->atStake(guest))
                all[currency] += amount;
        }
        return all;
    }

    std::map<const Guest*, int> watched; // by guest: the id of the table that the client shows

private:
    std::map<int, std::unique_ptr<holdem::Table>> _tables;
    int _lastId = firstTable - 1;
};

holdem::HandWish wishedHand(Casino& casino, Guest& guest, bool isAlone)
{
    if (const Value wish = casino.plan().next("hand"); !wish.isNone())
        return holdem::HandWish::read(wish);
    if (!casino.rules.hasTour || !isAlone) // no guest shall lose to a planned hand
        return {};
    const Value tour = casino.shelf().json("tour.json");
    const size_t hand = size_t(guest.holdem.hands++);
    return hand < tour["holdem"].size() && tour["holdem"][hand].size() ? holdem::HandWish::read(tour["holdem"][hand])
                                                                       : holdem::HandWish();
}

// The table named in the request, or the one the guest watches, after everything that is due there.
holdem::Table* tableAt(Turn& turn, HoldemRoom& room)
{
    const Fields& form = turn.request.form;
    const int id = toInt32(form.number("tableId", form.number("gameId", 0)));
    holdem::Table* table = room.find(id ? id : room.watched[&turn.guest]);
    if (table) {
        room.watched[&turn.guest] = table->id;
        table->visit(turn.guest, turn.casino.now());
        if (const Value action = turn.casino.plan().next("action"); !action.isNone())
            table->dealer().tell(action["type"].toText().c_str(), action);
        if (const Value line = turn.casino.plan().next("say"); !line.isNone())
            table->answer(line.text());
    }
    return table;
}

Value answerOf(const Turn& turn, holdem::Table& table)
{
    const Fields& form = turn.request.form;
    Value game = table.picture(toInt32(form.number("rev")), form.number("srev"), turn.casino.now()), actions = Value::list();
    for (const Value& action : game["actions"].items()) { // the client can't show the drinks of others
        const Value& type = action["type"];
        const bool isPrivate = type == Value("SetActivePokerDrinksAction") || type == Value("TriggerPokerDrinkAction");
        if (!isPrivate || action["playerId"] == Value(turn.guest.id))
            actions.add(action);
    }
    game.set("actions", std::move(actions));
    game.set("events", table.said().since(form.number("srev"), turn.guest.profile.ignored));
    Value answer = Value::map({{"game", std::move(game)},
        {"currencies",
            Value::map({{"CHIPS", turn.guest.chips}, {"ZOL_TS", turn.guest.zolts}, {"SNG_ENTRY", turn.guest.holdem.entries}})}});
    if (Value secrets = table.secretsOf(turn.guest); !secrets.isNone())
        answer.set("privateData", std::move(secrets));
    return answer;
}

const Value& specOf(const Turn& turn, int id)
{
    const Value& cash = turn.casino.shelf().spec("PokerTableSpec", id);
    return cash.isNone() ? turn.casino.shelf().spec("PokerTournamentTableSpec", id) : cash;
}

Answer openTables(Turn& turn, HoldemRoom& room)
{
    const Value ids = turn.request.form.list("specIds");
    Value games = Value::list();
    for (const auto& [id, table] : room.tables(turn.casino)) {
        const Value spec = table->spec["id"].toText();
        if (!table->spec["tournament"].truth() && (!ids.size() || std::ranges::find(ids.items(), spec) != ids.items().end()))
            games.add(table->summary());
    }
    return Value::map({{"games", games}});
}

Answer newTable(Turn& turn, HoldemRoom& room)
{
    const Value& spec = specOf(turn, toInt32(turn.request.form.number("specId")));
    if (spec.isNone())
        return turn.fail("{UI.refused_over}");
    room.tables(turn.casino);
    const holdem::Table& table = room.open(turn.casino, spec, neighboursAtOpenTables[0], true);
    return Value::map({{"game", Value::map({{"id", table.id}, {"specId", spec["id"]}})}});
}

// Watches a table: the one with this id, or the fullest one with a free seat.
Answer join(Turn& turn, HoldemRoom& room)
{
    const Fields& form = turn.request.form;
    holdem::Table* best = room.find(toInt32(form.number("gameId")));
    Value ids = form.list("specIds");
    if (!ids.size())
        ids = Value::list({std::to_string(toInt32(form.number("specId", beginnersTable)))});
    if (!best) {
        for (const auto& [id, table] : room.tables(turn.casino)) {
            const bool isMeant = std::ranges::find(ids.items(), Value(table->spec["id"].toText())) != ids.items().end();
            if (isMeant && table->numFree() && (!best || table->numPlayers() > best->numPlayers()))
                best = table.get();
        }
    }
    if (!best)
        return turn.fail("{UI.refused_over}");
    room.watched[&turn.guest] = best->id;
    best->visit(turn.guest, turn.casino.now());
    best->dealer().repeatTurn(turn.guest);
    return answerOf(turn, *best);
}

Value runningCup(HoldemRoom& room, const Guest& guest)
{
    const holdem::Table* seat = room.tableOf(guest);
    if (!seat || !seat->chairOf(guest)->hasPaid || seat->chairOf(guest)->place)
        return {};
    return Value::map({{"gameSpecClass", "com.vuviruzuvoruz.poker.data.PokerTableSpec"}, {"gameSpecId", seat->spec["id"]},
        {"gameId", seat->id}});
}

Answer sit(Turn& turn, HoldemRoom& room)
{
    const Fields& form = turn.request.form;
    Guest& guest = turn.guest;
    holdem::Table* table = tableAt(turn, room);
    const bool isNamed = table && form.number("tableId") > 0;
    const Value& spec = isNamed
        ? table->spec
        : specOf(turn, toInt32(form.number("specId", table ? table->spec["id"].toNumber() : beginnersTable)));
    if (spec.isNone())
        return turn.fail("{UI.refused_over}");
    if (guest.level() < spec["levelRequired"].toInt32())
        return turn.fail("{UI.refused_closed}");
    if (!table || !table->chairOf(guest)) { // otherwise the guest comes back to their seat
        if (auto refusal = refusePlay(turn))
            return *refusal;
    }
    if (!isNamed) {
        room.tables(turn.casino);
        table = spec["tournament"].truth() ? &room.cupFor(turn, spec)
                                           : &room.open(turn.casino, spec, neighboursAtOpenTables[0], true);
        table->visit(guest, turn.casino.now());
    }
    if (holdem::Table* other = room.tableOf(guest); other && other != table && runningCup(room, guest).isNone())
        other->leave(guest);
    if (!table->sit(guest, toInt32(form.number("seatNumber"))))
        return turn.fail("{Poker.service_spectate_table_confirm_title}");
    table->setAway(guest, false); // the guest may have come back to a tournament, in the middle of their turn
    table->dealer().repeatTurn(guest);
    room.watched[&guest] = table->id;
    guest.lastTable = Value::map({{"gameSpecClass", "com.vuviruzuvoruz.poker.data.PokerTableSpec"}, {"gameSpecId", spec["id"]}});
    table->nextHand = [&casino = turn.casino](Guest& dealtIn, bool isAlone) { return wishedHand(casino, dealtIn, isAlone); };
    table->drinkWon = [&casino = turn.casino](Guest& winner, const Value& drink) { bar::crown(casino, winner, drink); };
    guest.holdem.served = [&room, &guest] {
        if (holdem::Table* seat = room.tableOf(guest))
            seat->showDrinks(guest);
    };
    guest.holdem.tableWith = [&room, &guest](const Value& userId) {
        const holdem::Table* seat = room.tableOf(guest);
        return seat && seat->hasPlayer(userId) ? Value::map({{"gameSpecId", seat->spec["id"]}, {"gameId", seat->id}}) : Value();
    };
    if (spec["tournament"].truth())
        guest.holdem.running = [&room, &guest] { return runningCup(room, guest); };
    auto* cup = dynamic_cast<holdem::Cup*>(table);
    if (cup && !turn.casino.plan().next("full").isNone())
        cup->fill();
    Value answer = answerOf(turn, *table);
    if (cup)
        cup->repeatResult(guest); // not in this answer, whose actions the client doesn't play
    Value waits = Value::map();
    for (int numSeated = 1; numSeated < spec["numSeats"].toInt32(); ++numSeated)
        waits.set(std::to_string(numSeated), Value::list({2000 * (spec["numSeats"].toInt32() - numSeated)}));
    answer.set("themeState", Value::map({{"specId", spec["id"]}, {"lastUpdate", turn.casino.now()}, {"avgWaitTime", waits}}));
    return answer;
}

Answer leave(Turn& turn, HoldemRoom& room)
{
    holdem::Table* table = tableAt(turn, room);
    if (!table)
        return Value::map({{"currencies", Value::map({{"CHIPS", turn.guest.chips}})}});
    table->leave(turn.guest);
    return answerOf(turn, *table);
}

// For all tables: guests may choose before they sit down at one.
Answer updatePreferences(Turn& turn, HoldemRoom& room)
{
    turn.guest.holdem.reBuysIn = turn.request.form.text("bAutoReBuyIn") == "true";
    turn.guest.holdem.topsUp = turn.request.form.text("bAutoTopOff") == "true";
    holdem::Table* table = tableAt(turn, room);
    return table ? answerOf(turn, *table) : Value::map({});
}

// An action at a table; the answer is the table's new state.
using Deed = std::function<const char*(Turn&, holdem::Table&)>; // returns the reason for a refusal, or null

Answer act(Turn& turn, HoldemRoom& room, const Deed& deed)
{
    holdem::Table* table = tableAt(turn, room);
    if (!table)
        return turn.fail("{UI.refused_over}");
    if (const char* refusal = deed(turn, *table))
        return turn.fail(refusal);
    table->visit(turn.guest, turn.casino.now()); // the neighbours' next moves follow at once
    return answerOf(turn, *table);
}

// If a time limit is reached, the player has to leave as soon as they have no cards.
Answer news(Turn& turn, HoldemRoom& room)
{
    holdem::Table* table = tableAt(turn, room);
    if (!table)
        return turn.fail("{UI.refused_over}");
    const bool isSeated = table->chairOf(turn.guest);
    if (isSeated && table->spec["tournament"].truth())
        countPlay(turn.guest, turn.casino.now());
    else if (isSeated && !table->dealer().playerOf(turn.guest)) {
        if (auto refusal = refusePlay(turn)) {
            table->leave(turn.guest);
            return *refusal;
        }
    }
    table->wake();
    return answerOf(turn, *table);
}

const char* sendEmoji(Turn& turn, holdem::Table& table)
{
    const Fields& form = turn.request.form;
    const Value& emoji = turn.casino.shelf().spec("EmojisSpec", form.number("emojiId"));
    const auto hasIt = [&](int package) {
        const Value& ids = turn.casino.shelf().spec("EmojisPackage", package)["packageIds"];
        return std::ranges::find(ids.items(), emoji["id"]) != ids.items().end();
    };
    if (emoji.isNone() || std::ranges::none_of(turn.guest.holdem.emojiPacks, hasIt))
        return "You don't have this emoji";
    if (turn.guest.chips < emojiPrice)
        return "You don't have enough chips";
    turn.guest.chips -= emojiPrice;
    table.sendEmoji(turn.guest, toInt32(form.number("seatNumber")), emoji["iconURL"]);
    return nullptr;
}

const char* say(Turn& turn, holdem::Table& table)
{
    const std::string_view line = chatLine(turn);
    return line.empty() || !table.say(turn.guest, line) ? "Nobody has heard this" : nullptr;
}

// Sent to this guest only: other clients would unlock the package for their own players.
Answer unlockEmojis(Turn& turn, HoldemRoom& room)
{
    const int id = toInt32(turn.request.form.number("emojiId"));
    const Value& package = turn.casino.shelf().spec("EmojisPackage", id);
    std::set<int>& owned = turn.guest.holdem.emojiPacks;
    const double price = package["purchasePrice"].toNumber();
    holdem::Table* table = tableAt(turn, room);
    if (!table || package.isNone() || (!owned.contains(id) && turn.guest.zolts < price))
        return turn.fail("{UI.refused_price}");
    if (owned.insert(id).second)
        turn.guest.zolts -= price;
    Value all = Value::list();
    for (const int each : owned)
        all.add(each);
    table->tell("ProceedToNextRound", turn.guest); // an action that clients ignore; below it is replaced in this answer
    Value answer = answerOf(turn, *table);
    Value game = answer["game"], actions = Value::list();
    for (Value action : game["actions"].items()) {
        if (action["revision"] == game["revision"]) {
            action.set("type", "UnlockEmojiPackage");
            action.set("unlockedEmojiPacks", all);
        }
        actions.add(std::move(action));
    }
    game.set("actions", std::move(actions));
    answer.set("game", std::move(game));
    return answer;
}

}

void serveHoldem(Routes& routes)
{
    const auto room = std::make_shared<HoldemRoom>();
    routes.game({.atStake = [room](const Guest& guest) { return room->atStake(guest); },
        .sendHome = [room](Guest& guest, double) { // tournaments keep the seat
            if (holdem::Table* table = room->tableOf(guest); table && !table->spec["tournament"].truth())
                table->leave(guest);
        }});
    const auto serve = [&](const char* path, Answer (*answer)(Turn&, HoldemRoom&)) {
        routes.post(path, [=](Turn& turn) { return answer(turn, *room); });
    };
    const auto serveTable
        = [&](const char* path, Deed deed) { routes.post(path, [=](Turn& turn) { return act(turn, *room, deed); }); };
    serve("poker/availablegames", openTables);
    serve("poker/newtable", newTable);
    serve("poker/join", join);
    serve("poker/sit", sit);
    serve("poker/leave", leave);
    serve("poker/unlockEmojiPackage", unlockEmojis);
    serve("poker/updatePreferences", updatePreferences);
    routes.quiet({"poker/keepalive"});

    const auto revision = [](const Turn& turn) { return toInt32(turn.request.form.number("rev")); };
    serve("poker/get", news);
    serveTable("poker/fund",
        [](Turn& turn, holdem::Table& table) { return table.fund(turn.guest, turn.request.form.number("amount")); });
    serveTable("poker/bet", [=](Turn& turn, holdem::Table& table) {
        table.dealer().bet(turn.guest, turn.request.form.number("amount"), revision(turn));
        return nullptr;
    });
    serveTable("poker/fold", [=](Turn& turn, holdem::Table& table) {
        table.dealer().fold(turn.guest, revision(turn));
        return nullptr;
    });
    serveTable("poker/reveal", [](Turn& turn, holdem::Table& table) {
        table.dealer().reveal(turn.guest, turn.request.form.text("revealType"));
        return nullptr;
    });
    serveTable("poker/peek", [](Turn& turn, holdem::Table& table) {
        table.tell("Peek", turn.guest);
        return nullptr;
    });
    serveTable("poker/chipPeek", [](Turn& turn, holdem::Table& table) {
        table.tell("ChipPeek", turn.guest, Value::map({{"opponentSeatNumber", toInt32(turn.request.form.number("seatNumber"))}}));
        return nullptr;
    });
    for (const bool isAway : {true, false}) {
        serveTable(isAway ? "poker/sitOut" : "poker/back", [=](Turn& turn, holdem::Table& table) {
            table.setAway(turn.guest, isAway);
            return nullptr;
        });
    }
    serveTable("poker/sendEmoji", sendEmoji);
    serveTable("poker/chat", say);
}

}
