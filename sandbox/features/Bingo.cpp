#include "Casino.h"
#include "Limits.h"
#include "base/Numbers.h"
#include "bingo/Room.h"

// Requests at the halls of tide bingo.
namespace house::bingo {

namespace {

constexpr double second = 1000; // milliseconds
constexpr double longestWait = 20; // seconds that a request for news may wait
constexpr double sideGamePrice = 100; // chips for a spin of the reels

// Planned results for new guests, from tour.json: a line in the first round, the dynamite for the first full meter, a win at the
// reels.
Value led(const Casino& casino, const Guest& guest, const char* what, const char* counter, double upTo)
{
    return casino.rules.hasTour && guest.counters.of(counter) <= upTo ? casino.shelf().json("tour.json")["bingo"][what] : Value();
}

Value wishedBalls(Casino& casino, const Guest* guest)
{
    Value wish = Value::map();
    if (const Value balls = casino.plan().next("balls"); !balls.isNone())
        wish.set("balls", balls);
    if (const Value line = casino.plan().next("bingo"); !line.isNone())
        wish.set("line", line);
    else if (guest && !wish.size())
        wish.set("line", led(casino, *guest, "line", "bingoRounds", 1));
    return wish;
}

class BingoHouse {
public:
    struct Visit {
        int id = 0;
        Room* room = nullptr;
        int start = 0; // the revision at which the visit began
        double lastTurn = -INFINITY; // of the reels
        Value turned; // the answer to the last turn, for a repeated request
    };

    Room& open(Turn& turn, const Value& spec)
    {
        std::unique_ptr<Room>& room = _rooms[spec["id"].toInt32()];
        if (!room) {
            room
                = std::make_unique<Room>(spec, turn.casino.shelf(), turn.guest.locale, turn.casino.now(), turn.casino.rules.seed);
            room->nextBalls = [&casino = turn.casino](const Guest* guest) { return wishedBalls(casino, guest); };
        }
        return *room;
    }
    const Room* find(int spec) const
    {
        const auto room = _rooms.find(spec);
        return room == _rooms.end() ? nullptr : room->second.get();
    }
    Visit& begin(Turn& turn, Room& room)
    {
        end(turn.guest, turn.casino.now());
        Visit& visit = _visits[turn.guest.id];
        visit = {.id = ++_lastVisit, .room = &room};
        room.enter(turn.guest, visit.id, turn.casino.now());
        turn.guest.bingo.hall = room.spec["id"].toInt32();
        turn.guest.nextRound = 0; // there are cards to look after, also when the reels have taken all chips
        return visit;
    }
    void end(Guest& guest, double now)
    {
        Visit& visit = _visits[guest.id];
        if (visit.room) {
            visit.room->leave(guest); // first: what is due by now happened without the guest
            visit.room->playOn(now);
            guest.nextRound = Guest::cheapestSpin;
        }
        visit = {};
        guest.bingo.hall = 0;
    }
    Purses atStake(const Guest& guest) const
    {
        double beans = 0;
        for (const auto& [spec, room] : _rooms)
            beans += room->atStake(guest);
        return {{"BINGO_BEANS", beans}};
    }
    // The visit named in the request, after everything that is due in its hall. Null if it is over.
    Visit* at(Turn& turn)
    {
        Visit& visit = _visits[turn.guest.id];
        if (!visit.room || visit.id != toInt32(turn.request.form.number("gameId")))
            return nullptr;
        visit.room->playOn(turn.casino.now());
        Player* player = visit.room->find(visit.id);
        if (!player)
            return nullptr;
        visit.room->see(*player, turn.casino.now());
        if (turn.casino.plan().next("start").truth())
            visit.room->hurry(turn.casino.now());
        return &visit;
    }

private:
    std::map<int, std::unique_ptr<Room>> _rooms; // by spec
    std::map<std::string, Visit> _visits; // by guest
    int _lastVisit = 0;
};

// An action with the player's cards. The answer also contains their new state.
using Deed = std::function<Value(Turn&, BingoHouse::Visit&, Player&)>;

Answer act(Turn& turn, BingoHouse& house, const Deed& deed)
{
    BingoHouse::Visit* visit = house.at(turn);
    if (!visit)
        return turn.fail("{UI.refused_over}");
    Player& player = *visit->room->find(visit->id);
    Value answer = deed(turn, *visit, player);
    if (answer.has("status"))
        return answer;
    Value state = visit->room->stateOf(player);
    if (answer.has("explosion")) { // sent once: the client would repeat the explosion with each answer that contains it
        Value cards = state["cards"];
        const size_t index = size_t(answer["explosion"][0].toNumber());
        Value card = cards[index];
        card.set("explosionCenter", answer["explosion"][1]);
        cards.setAt(index, card);
        state.set("cards", cards);
        answer.remove("explosion");
    }
    answer.set("playerState", state);
    return answer;
}

size_t cardOf(const Turn& turn)
{
    return size_t(std::max(0., turn.request.form.number("cardNumber") - 1));
}

Answer lobby(Turn& turn, BingoHouse& house)
{
    house.end(turn.guest, turn.casino.now()); // opening the lobby ends a visit
    Value counts = Value::map();
    for (const Value& spec : turn.casino.shelf().specs("BingoLocationSpec")) {
        const Room* room = house.find(spec["id"].toInt32());
        const size_t usual = 8 + size_t(spec["id"].toInt32() % 2);
        counts.set(spec["id"].toText(), spec["tutorial"].truth() ? 0 : room ? room->numPlayers() : usual);
    }
    return Value::map({{"playerCount", counts}});
}

Answer match(Turn& turn, BingoHouse& house)
{
    const Value& spec = turn.casino.shelf().spec("BingoLocationSpec", turn.request.form.number("specId"));
    if (spec.isNone())
        return turn.fail("There is no such hall");
    if (!spec["tutorial"].truth() && turn.guest.level() < spec["minLevel"].toInt32())
        return turn.fail("{UI.refused_closed}");
    if (auto refusal = refusePlay(turn))
        return *refusal;
    Room& room = house.open(turn, spec);
    BingoHouse::Visit& visit = house.begin(turn, room);
    Value game = room.picture(turn.casino.now());
    game.set("id", visit.id);
    room.skipRevision();
    visit.start = room.revision();
    return Value::map({{"game", game}});
}

Answer get(Turn& turn, BingoHouse& house)
{
    BingoHouse::Visit* visit = house.at(turn);
    if (!visit)
        return turn.fail("{UI.refused_over}");
    const Room& room = *visit->room;
    const int revision = toInt32(turn.request.form.number("rev", -1));
    const double now = turn.casino.now(), lastSaid = turn.request.form.number("srev");
    Value game;
    if (revision < visit->start) { // the first request is answered at once, because it starts the client's countdown
        game = room.picture(now);
        game.set("revision", visit->start);
        game.set("actions", Value::list());
    } else
        game = room.news(revision, lastSaid, now, turn.guest.profile.ignored);
    if (game.isNone()) {
        turn.after = std::clamp((room.next() - now) / second, 0., longestWait);
        return turn.unchanged();
    }
    game.set("id", visit->id);
    return Value::map({{"game", game}});
}

Answer buyPowerups(Turn& turn)
{
    const Value& package = turn.casino.shelf().spec("BingoPowerupPackageSpec", turn.request.form.number("powerUpGroup"));
    if (const auto refusal = pay(turn, package, package["preferredCurrency"].textOr("CHIPS")))
        return *refusal;
    for (const Value& reward : package["rewards"].items()) {
        const int id = reward["specId"].toInt32();
        if (const char* kind = kindOf(id))
            turn.guest.add(kind, id, std::max(1, reward["quantity"].toInt32()));
    }
    return Value::map({{"inventory", turn.guest.record()["inventory"]}});
}

Answer turnReels(Turn& turn, BingoHouse& house)
{
    BingoHouse::Visit* visit = house.at(turn);
    if (!visit)
        return turn.fail("{UI.refused_over}");
    const double now = turn.casino.now();
    if (now - visit->lastTurn < second) // a repeated request: the reels turn for longer than that
        return visit->turned;
    if (turn.guest.chips < sideGamePrice)
        return turn.fail("{UI.refused_price}");
    if (auto refusal = refusePlay(turn, sideGamePrice))
        return *refusal;
    constexpr double odds[] = {0.12, 0.18, 0.24}; // of three times, twice and once the price
    Value wish = turn.casino.plan().next("reels");
    if (wish.isNone())
        wish = led(turn.casino, turn.guest, "reels", "bingoReels", 0);
    ++turn.guest.counters["bingoReels"];
    double luck = turn.guest.luck.uniform(), reward = sideGamePrice * std::clamp(wish.numberOr(0), 0., 3.);
    for (int i = 0; i < 3 && wish.isNone() && !reward; ++i) {
        if (luck < odds[i])
            reward = sideGamePrice * (3 - i);
        luck -= odds[i];
    }
    turn.guest.chips += reward - sideGamePrice;
    visit->lastTurn = now;
    visit->turned = Value::map({{"reward", reward}, {"currency", "CHIPS"}});
    return visit->turned;
}

Answer say(Turn& turn, BingoHouse& house)
{
    BingoHouse::Visit* visit = house.at(turn);
    const std::string_view line = chatLine(turn);
    if (!visit || line.empty() || !visit->room->say(*visit->room->find(visit->id), line, turn.casino.now()))
        return turn.fail("Nobody has heard this");
    Value news = visit->room->news(
        visit->room->revision(), turn.request.form.number("srev"), turn.casino.now(), turn.guest.profile.ignored);
    news.set("id", visit->id);
    return Value::map({{"game", news}});
}

Value buyCards(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    const bool isOrder = player.cards.empty(); // false: a repeated request
    if (const auto refusal = isOrder ? refusePlay(turn) : std::nullopt)
        return std::get<Value>(*refusal);
    if (const char* refusal = visit.room->buy(player, toInt32(turn.request.form.number("count"))))
        return turn.fail(refusal);
    if (isOrder) {
        ++turn.guest.counters["bingoRounds"];
        turn.guest.counters.countRound(false); // counted as a win later, if one of the cards gets a bingo
        const int first = led(turn.casino, turn.guest, "powerup", "bingoPowerups", 0).toInt32();
        if (const char* kind = kindOf(first); kind && turn.guest.count(kind, first) > 0) {
            player.powerup = first;
            player.isFromStock = true;
        }
        if (const int wished = turn.casino.plan().next("powerup").toInt32(); kindOf(wished))
            visit.room->giveLater(player, wished);
    }
    return Value::map();
}

Value daub(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    const size_t index = cardOf(turn);
    const bool hadBingo = index < player.cards.size() && player.cards[index].hasBingo;
    const double experience = visit.room->tap(player, index, toInt32(turn.request.form.number("number")));
    if (experience < 0)
        return turn.fail("This number has not been called");
    turn.guest.learn(experience, turn.casino.now());
    return Value::map({{"xpAmount", experience}, {"chipsAmount", 0}, {"bingoed", !hadBingo && player.cards[index].hasBingo}});
}

Value catchUp(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    const double price = visit.room->spec["catchUpCost"].numberOr(100);
    if (turn.guest.chips < price)
        return turn.fail("{UI.refused_price}");
    const double experience = visit.room->catchUp(player);
    if (experience < 0)
        return turn.fail("Nothing is missing");
    turn.guest.chips -= price;
    turn.guest.learn(experience, turn.casino.now());
    return Value::map({{"xpAmount", experience}, {"chipsAmount", 0}, {"bingoed", true}});
}

Value claim(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    if (!visit.room->claim(player, cardOf(turn)))
        return turn.fail("This card doesn't play now");
    return Value::map({{"cardNumber", cardOf(turn) + 1}});
}

Value buyOffered(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    std::vector<int> balls;
    std::string list(turn.request.form.text("ballsCalled"));
    std::erase_if(list, [](char each) { return each == '[' || each == ']'; });
    Fields numbers;
    numbers.add("balls", list);
    const Value sent = numbers.list("balls");
    for (const Value& ball : sent.items())
        balls.push_back(ball.toInt32());
    if (const char* refusal = visit.room->buyOffered(player, cardOf(turn), balls))
        return turn.fail(refusal);
    return Value::map({{"cardNumber", cardOf(turn) + 1}});
}

Value usePowerup(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    bool hasLine = false;
    turn.guest.counters["bingoPowerups"] += player.notches >= visit.room->fullMeter();
    const auto explosion = visit.room->usePowerup(player, hasLine);
    Value answer = Value::map({{"bingoed", hasLine}});
    if (explosion)
        answer.set("explosion", Value::list({explosion->card, explosion->centre}));
    return answer;
}

Value wishPowerup(Turn& turn, BingoHouse::Visit& visit, Player& player)
{
    const int powerup = toInt32(turn.request.form.number("specId"));
    if (!turn.casino.plan().allowsCheats || !kindOf(powerup))
        return turn.fail("{UI.refused_now}");
    visit.room->giveLater(player, powerup);
    return Value::map();
}

void open(Routes& routes)
{
    const auto house = std::make_shared<BingoHouse>();
    routes.game({.atStake = [house](const Guest& guest) { return house->atStake(guest); },
        .sendHome = [house](Guest& guest, double now) { house->end(guest, now); }});
    const auto serve = [&](const char* path, Answer (*answer)(Turn&, BingoHouse&)) {
        routes.post(path, [=](Turn& turn) { return answer(turn, *house); });
    };
    const auto serveDeed = [&](const char* path, Value (*deed)(Turn&, BingoHouse::Visit&, Player&)) {
        routes.post(path, [=](Turn& turn) { return act(turn, *house, deed); });
    };
    serve("bingo/lobby", lobby);
    serve("bingo/match", match);
    serve("bingo/get", get);
    serve("bingo/minigame", turnReels);
    serve("bingo/chat", say);
    serveDeed("bingo/buycards", buyCards);
    serveDeed("bingo/daub", daub);
    serveDeed("bingo/bingo", claim);
    serveDeed("bingo/catchup", catchUp);
    serveDeed("bingo/buyupsellcard", buyOffered);
    serveDeed("bingo/powerup", usePowerup);
    serveDeed("bingo/powerupcheat", wishPowerup);
    routes.post("bingo/buypowerup", buyPowerups);
}

}

}

namespace house {

void serveBingo(Routes& routes)
{
    bingo::open(routes);
}

}
