#include "Bar.h"
#include "Casino.h"
#include "Contests.h"
#include "Gifts.h"
#include "Limits.h"
#include "People.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "data/Json.h"
#include "guest/Collections.h"
#include "slots/FlowerBed.h"
#include "slots/Spin.h"

// Requests at the slot machines.
namespace house {

namespace {

constexpr double findOdds = 6; // paid spins for each collectible on average

constexpr double admired = 10; // a win of so many total bets makes the neighbours comment

const Value& specOf(const Shelf& shelf, int machine)
{
    const Value& withReels = shelf.spec("SlotMachineSpec", machine);
    return withReels.isNone() ? shelf.spec("BJSlotMachineSpec", machine) : withReels;
}

// The rules of all machines that have been played since the server's start.
class SlotRoom {
public:
    // Null for a machine that doesn't exist.
    const SlotBook* book(const Shelf& shelf, int machine)
    {
        if (const auto found = _books.find(machine); found != _books.end())
            return &found->second;
        const Value& spec = specOf(shelf, machine);
        return spec.isNone() ? nullptr : &_books.try_emplace(machine, spec).first->second;
    }

private:
    std::map<int, SlotBook> _books;
};

Value joined(Value map, const Value& more)
{
    for (const auto& [key, value] : more.entries())
        map.set(key, value);
    return map;
}

// The collectible that the guest's next spin will find.
Value comingTo(const Guest& guest)
{
    const auto coming = guest.slots.coming.find(guest.slots.machine);
    return coming == guest.slots.coming.end() || !coming->second ? Value() : Value::map({{"specId", coming->second}});
}

// The other guests who play at the same machine now.
std::vector<Guest*> guestsBeside(Casino& casino, const Guest& guest)
{
    std::vector<Guest*> all;
    for (Guest& each : casino.guests()) {
        if (&each != &guest && each.slots.company && each.slots.machine == guest.slots.machine && each.isHere(casino.now()))
            all.push_back(&each);
    }
    return all;
}

void meetGuests(Casino& casino, Guest& guest)
{
    const std::vector<Guest*> guests = guestsBeside(casino, guest);
    SlotPlayer& player = guest.slots;
    std::vector<Value> people;
    for (const Guest* each : guests)
        people.push_back(personOf(*each));
    player.company->meet(people, casino.now(), player.revision);
    for (const Guest* each : guests)
        player.company->notice(each->id, each->drinks, casino.now(), player.revision);
}

// Lets the neighbours play until now; one of them may treat the guest to a drink. Returns the players at the machine, and
// everything since the client's last revision.
Value updateBank(Turn& turn)
{
    Guest& guest = turn.guest;
    meetGuests(turn.casino, turn.guest);
    guest.slots.company->playOn(turn.casino.now(), guest.slots.revision);
    if (const Value giver = guest.slots.company->takeTreat(turn.casino.now()); !giver.isNone()) {
        bar::serve(turn, bar::firstDrink, giver);
        gifts::remember(turn, giver);
    }
    Value player = joined(guest.identity(),
        Value::map({{"playerId", guest.id}, {"seatNumber", Company::guestSeat}, {"chips", guest.chips}, {"xp", guest.xp},
            {"level", guest.level()}, {"vipSpecId", guest.club.tier}, {"activeDrinks", guest.drinks.active()},
            {"foreshadowCollectible", comingTo(guest)}}));
    Value players = Value::map({{guest.id, player}});
    const Value neighbours = guest.slots.company->players();
    for (const Value& each : neighbours.items())
        players.set(each["playerId"].toText(), each);
    return Value::map({{"id", guest.slots.machine}, {"specId", guest.slots.machine}, {"revision", guest.slots.revision},
        {"serverTime", turn.casino.now()}, {"players", players},
        {"actions", guest.slots.company->actionsSince(toInt32(turn.request.form.number("rev", guest.slots.revision)))},
        {"events", guest.slots.company->talk().said().since(turn.request.form.number("srev"), guest.profile.ignored)},
        {"lastSocialEventTime", std::max(guest.slots.company->talk().said().last(), turn.request.form.number("srev"))}});
}

// The machine's state for this guest; undefined for most machines.
Value memoryOf(const Guest& guest, const SlotBook& book, const Marks& marks)
{
    const auto bed = guest.slots.flowerBeds.find(book.id);
    return book.hasFlowerBed() ? bedState(bed == guest.slots.flowerBeds.end() ? Value() : bed->second) : stateOf(book, marks);
}

// Translates the name of a recipe in a bonus game.
void translate(const Turn& turn, Value& outcomes)
{
    for (size_t at = 0; at < outcomes.size(); ++at) {
        Value outcome = outcomes[at], game = outcome["bonusResult"], recipe = game["recipe"];
        if (recipe.isNone())
            continue;
        recipe.set("name", turn.casino.shelf().text("Slots", recipe["name"].text(), turn.guest.locale));
        game.set("recipe", std::move(recipe));
        outcome.set("bonusResult", std::move(game));
        outcomes.setAt(at, std::move(outcome));
    }
}

Marks marksOf(const Guest& guest, int machine)
{
    const auto series = guest.slots.freeSpins.find(machine);
    return series == guest.slots.freeSpins.end() || !series->second.spins ? Marks() : series->second.marks;
}

// The default bet: the third lowest, or the lowest at high limit machines.
Stake usualStake(const SlotBook& book, int level)
{
    const Value bets = book.lineBets(level);
    return {
        .lines = book.paylines.size(), .lineBet = bets[book.isHighLimit ? 0 : std::min<size_t>(2, bets.size() - 1)].toNumber()};
}

double cheapestSpinAt(const SlotBook& book, int level)
{
    return book.lineBets(level)[0].toNumber() * double(book.paylines.size());
}

// The guest has no seat there, for example because a tournament has ended without them.
Value sendAway(Turn& turn)
{
    constexpr int notThere = 404; // the client then returns to the lobby
    turn.guest.nextRound = Guest::cheapestSpin;
    return turn.fail("You don't sit at this machine", notThere);
}

Answer sitDown(Turn& turn, SlotRoom& room, int machine, std::string_view friendId = {})
{
    const SlotBook* book = room.book(turn.casino.shelf(), machine);
    if (!book)
        return turn.fail("There is no such machine");
    const Value& spec = specOf(turn.casino.shelf(), machine);
    if (spec["tournament"].truth() || (book->isByHand && !isOpenTo(turn.guest, spec))
        || !isReached(turn.guest, turn.casino.shelf(), machine))
        return turn.fail("{UI.refused_closed}");
    if (auto refusal = refusePlay(turn))
        return *refusal;
    contests::leave(turn.guest, turn.casino.now());
    if (book->cards)
        turn.guest.slots.shoes[machine].check(*book->cards);
    turn.guest.slots.standUp();
    turn.guest.slots.machine = turn.guest.slots.lastMachine = machine;
    if (!spec["mapSlot"].truth())
        turn.guest.slots.lastPlays[machine] = turn.casino.now(); // the lobby begins with the last one
    turn.guest.lastTable = {};
    ++turn.guest.counters["seats"];
    turn.guest.slots.revision = 1;
    turn.guest.slots.company.emplace(turn.casino.shelf(), *book, turn.casino.now(), turn.guest.locale, friendId);
    turn.guest.slots.company->recall(std::exchange(turn.guest.slots.heard, {}));
    for (Guest* each : guestsBeside(turn.casino, turn.guest)) // the guest may greet before the others' clients ask who is here
        meetGuests(turn.casino, *each);
    meetGuests(turn.casino, turn.guest);
    const Value bets = book->lineBets(turn.guest.level());
    turn.guest.nextRound = turn.guest.slots.freeSpins[machine].spins ? 0 : cheapestSpinAt(*book, turn.guest.level());
    turn.guest.help.offered = 0;
    return joined(Value::map({{"game", updateBank(turn)}, {"validLineBets", bets},
                      {"defaultLineBet", usualStake(*book, turn.guest.level()).lineBet},
                      {"machineState", memoryOf(turn.guest, *book, marksOf(turn.guest, machine))}}),
        gifts::offerAtMachine(turn));
}

Answer sitWithFriend(Turn& turn, SlotRoom& room)
{
    const Fields& asked = turn.request.query;
    int machine = toInt32(asked.number("specId"));
    for (const Value& person : friendsOf(turn.casino, turn.guest)) {
        const Value& player = person["player"];
        if (!machine && !player.isNone() && player["userId"].toText() == asked.text("playerId"))
            machine = player["machine"].toInt32();
    }
    return sitDown(turn, room, machine, asked.text("playerId"));
}

// The wish for the next spin: an ordered one, the jackpot if the guest hits it, or a planned one for new guests who play all
// lines and don't bet more than the default.
std::optional<Wish> nextWish(Turn& turn, const SlotBook& book, bool isFree, const Stake& stake)
{
    const int machine = book.id;
    if (std::optional<Wish> wish = turn.casino.plan().nextSpin())
        return wish;
    if (isFree)
        return {};
    const Jackpot* pot = turn.casino.jackpot(machine);
    if (pot && pot->isHitBy(stake.total(), turn.guest.slots.dice))
        return Wish{Value::map({{"jackpot", true}})};
    if (!turn.casino.rules.hasTour || stake.lines < book.lines.size()
        || stake.total() > usualStake(book, turn.guest.level()).total())
        return {};
    const Value tour = turn.casino.shelf().json("tour.json");
    size_t& done = turn.guest.slots.toured[machine];
    const Value& stops = tour[std::to_string(machine)];
    return done < stops.size() ? std::optional(Wish::read(stops[done++])) : std::nullopt;
}

Value setReels(Turn& turn)
{
    Plan& plan = turn.casino.plan();
    if (!plan.allowsCheats)
        return turn.fail("Nobody may do this here");
    plan.spin(Wish::read(Wish::symbols(turn.request.form.text("symbols")).asked));
    return Value::map({});
}

// Books the collectible that the last spin announced, and may announce the next one: the client shows it at the machine
// beforehand.
void findSomething(Turn& turn, int machine)
{
    Guest& guest = turn.guest;
    int& coming = guest.slots.coming[machine];
    if (const int found = std::exchange(coming, 0); found && !guest.count("CollectibleSpec", found))
        collect(guest, turn.casino.shelf(), found, machine, turn.casino.now());
    const Value& set = turn.casino.shelf().spec("CompleteCollectionSpec", machine);
    std::vector<int> missing;
    for (const Value& id : set["collection"].items()) {
        if (!guest.count("CollectibleSpec", id.toInt32()))
            missing.push_back(id.toInt32());
    }
    if (missing.empty()
        || guest.slots.luck.uniform()
            >= turn.casino.shelf().spec("SlotMachineSpec", machine)["collectibleChanceToHit"].numberOr(1 / findOdds))
        return;
    coming = missing[size_t(guest.slots.luck.whole(0, int64_t(missing.size()) - 1))];
}

// Gives the guest a free spin from each donor, unless there are many already.
void giveSpins(Guest& guest, const std::vector<Value>& donors)
{
    int& given = guest.slots.socialSpins[guest.slots.machine];
    Value thanked = Value::list();
    for (size_t at = 0; at < donors.size() && given < SlotPlayer::mostSocialSpins; ++at, ++given)
        thanked.add(donors[at]);
    if (thanked.size())
        guest.tell(Value::map(
            {{"_type", "SocialSpinsCollectionEvent"}, {"specId", guest.slots.machine}, {"socialSpinDonors", thanked}}));
}

// From so many neighbours, one each.
void giveSpins(Turn& turn, int count)
{
    SlotPlayer& player = turn.guest.slots;
    std::vector<Value> donors;
    size_t giver = size_t(player.luck.whole(0, Company::seats));
    for (count = std::min(count, SlotPlayer::mostSocialSpins); count > 0; --count, ++giver) {
        if (Value donor = player.company->identityOf(giver); !donor.isNone())
            donors.push_back(std::move(donor));
    }
    giveSpins(turn.guest, donors);
}

// Experience is booked with every third spin. Between those the client may show ads. Beginners see no ads, so they get it with
// each spin.
double learn(Guest& guest, double worth)
{
    constexpr int spinsTogether = 3, firstLevel = 5;
    SlotPlayer& player = guest.slots;
    player.learned += worth;
    if (guest.level() >= firstLevel && ++player.lessons < spinsTogether)
        return 0;
    player.lessons = 0;
    return std::exchange(player.learned, 0);
}

// The bet of the guest's next spin, or the answer that refuses it.
std::variant<Stake, Answer> stakeOf(Turn& turn, const SlotBook& book, SpinKind kind)
{
    const Guest& guest = turn.guest;
    SlotPlayer& player = turn.guest.slots;
    if (kind == SpinKind::Free) {
        const SlotPlayer::Series& series = player.freeSpins[player.machine];
        return series.spins > 0 ? std::variant<Stake, Answer>(series.stake) : turn.fail("{UI.refused_now}");
    }
    if (kind == SpinKind::Social) {
        if (player.socialSpins[player.machine] <= 0)
            return turn.fail("Nobody has given you a spin");
        const auto last = player.lastBets.find(player.machine);
        return last != player.lastBets.end() ? last->second : usualStake(book, guest.level());
    }
    const auto read = readStake(turn.request.form, book, guest.level(), guest.chips);
    if (const auto* refusal = std::get_if<std::string_view>(&read))
        return turn.fail(*refusal);
    const Stake& stake = std::get<Stake>(read);
    if (auto refused = refusePlay(turn, stake.total()))
        return *refused;
    return stake;
}

// Finds the result, and books only the jackpot's share of the bet. Throws if a wish is impossible, before it books that.
Spin turnReels(
    const Turn& turn, const SlotBook& book, Jackpot* pot, const Stake& stake, SpinKind kind, const std::optional<Wish>& wish)
{
    SlotPlayer& player = turn.guest.slots;
    const bool isWished = wish && wish->isOfReels();
    if (isWished && book.cards)
        arrange(book, player.shoes[book.id], wish->asked, stake, kind, player.dice);
    Spin spin{.kind = kind,
        .window = isWished && !book.cards ? compose(book, *wish, stake, player.dice, kind) : draw(book, kind, player.dice),
        .stake = stake,
        .marks = kind == SpinKind::Free ? player.freeSpins[player.machine].marks : Marks(),
        .shoe = &player.shoes[book.id]};
    if (pot && kind == SpinKind::Bet)
        pot->bet(stake.total());
    if (pot && wish && wish->asked.has("jackpot"))
        spin.jackpot = wish->asked["jackpot"].numberOr(pot->amount());
    spin.judge(book, player.dice, wish ? wish->asked : Value());
    translate(turn, spin.outcomes);
    return spin;
}

// Takes a free spin from the series, and adds those that this spin has won.
void countFreeSpins(SlotPlayer::Series& series, const SlotBook& book, const Spin& spin)
{
    if (spin.kind == SpinKind::Free) {
        --series.spins;
        series.winnings += spin.payout;
        series.marks = spin.marks;
    } else if (spin.freeSpins && (!series.spins || spin.stake.total() < series.stake.total())) {
        // Spins that are left from a higher bet are joined with these: otherwise a low bet would win spins at a high one.
        Value lines = Value::list();
        for (size_t line = 0; line < spin.stake.lines; ++line)
            lines.add(book.paylines[line]);
        series = {.spins = series.spins, .stake = spin.stake, .lines = std::move(lines)};
    }
    series.spins += spin.freeSpins;
}

// What a spin brings beside its win: a collectible, free spins from neighbours, or an event of the plan.
void bringMore(Turn& turn, const SlotBook& book, bool isPaid, const std::optional<Wish>& wish)
{
    Guest& guest = turn.guest;
    SlotPlayer& player = guest.slots;
    if (wish && wish->asked.has("collectible"))
        collect(guest, turn.casino.shelf(), wish->asked["collectible"].toInt32(), player.machine, turn.casino.now());
    else if (isPaid && !wish)
        findSomething(turn, player.machine);
    if (wish && wish->asked.has("social"))
        giveSpins(turn, wish->asked["social"].toInt32());
    else if (isPaid && !wish && book.hasSocialSpins && player.luck.uniform() * SlotPlayer::giftOdds < 1)
        giveSpins(turn, 1);
    if (wish && wish->asked.has("event"))
        guest.tell(wish->asked["event"]);
}

// The other guests at the machine see the spin, and some wins give each of them a free spin.
void showToGuests(const Turn& turn, const Spin& spin)
{
    const Guest& guest = turn.guest;
    const bool isShared = std::ranges::any_of(spin.wins, [](const Win& win) { return win.prize && win.prize->socialSpins > 0; });
    for (Guest* each : guestsBeside(turn.casino, guest)) {
        each->slots.company->follow(guest.id, Company::shown(spin, guest.chips), turn.casino.now(), each->slots.revision);
        if (isShared)
            giveSpins(*each, {guest.identity()});
    }
}

Answer spin(Turn& turn, SlotRoom& room)
{
    Guest& guest = turn.guest;
    SlotPlayer& player = guest.slots;
    const Fields& form = turn.request.form;
    const SlotBook* book = room.book(turn.casino.shelf(), player.machine);
    if (!book || form.number("specId", player.machine) != player.machine)
        return sendAway(turn);

    const SpinKind kind = form.has("free") ? SpinKind::Free : form.has("social") ? SpinKind::Social : SpinKind::Bet;
    const bool isPaid = kind == SpinKind::Bet;
    auto asked = stakeOf(turn, *book, kind);
    if (auto* refusal = std::get_if<Answer>(&asked))
        return std::move(*refusal);
    Stake stake = std::get<Stake>(asked);
    stake.lines = std::min(stake.lines, book->lines.size()); // the machine may have had more when the guest got these spins
    const std::optional<Wish> wish = nextWish(turn, *book, !isPaid, stake);
    Jackpot* pot = turn.casino.jackpot(player.machine); // null at most machines
    const Spin spin = turnReels(turn, *book, pot, stake, kind, wish);

    for (const Value& outcome : spin.outcomes.items()) {
        if (outcome["bonusResult"].has("params"))
            player.flowerBeds[player.machine] = outcome["bonusResult"];
    }
    if (isPaid)
        bar::clear(turn);
    const Value drinks = isPaid ? bar::sip(turn) : Value::map();
    const double experience = isPaid ? learn(guest, std::ceil(stake.total() / 10)) : 0;
    guest.chips += spin.payout - (isPaid ? stake.total() : 0);
    if (isPaid)
        player.lastBets[player.machine] = stake;
    else if (kind == SpinKind::Social) {
        --player.socialSpins[player.machine];
        ++guest.counters["socialSpins"];
    }
    const bool isAdmired = spin.payout >= admired * stake.total();
    if (isAdmired)
        player.company->admire(turn.casino.now());
    guest.learn(experience, turn.casino.now());
    guest.counters.countSpin(spin.payout, isPaid, turn.casino.now());
    ++player.revision;
    SlotPlayer::Series& series = player.freeSpins[player.machine];
    countFreeSpins(series, *book, spin);
    const bool hasGifts = kind == SpinKind::Social && player.socialSpins[player.machine] > 0; // announced after the last one
    // The client drops the offer while the chips still pay the same bet.
    guest.nextRound = series.spins || hasGifts ? 0 : std::min(stake.total(), cheapestSpinAt(*book, guest.level()));
    const double before = guest.chips;
    bringMore(turn, *book, isPaid, wish);
    player.untold += guest.chips - before;
    if (guest.chips - player.untold < stake.total()) // who can't pay another spin needs it now
        player.untold = 0;
    double ending = guest.chips - player.untold;
    for (const auto& [id, drink] : drinks.entries())
        ending -= drink["grants"]["CHIPS"].numberOr(0); // the client adds them
    if (spin.jackpot > 0) {
        pot->pay(spin.jackpot, guest.identity());
        player.jackpots.push_back(
            Value::map({{"machine", player.machine}, {"amount", spin.jackpot}, {"time", turn.casino.now()}}));
    }
    showToGuests(turn, spin);

    Value record = joined(spin.record(*book),
        Value::map({{"machineState", memoryOf(guest, *book, spin.marks)}, {"endingChips", ending}, {"finalChips", ending},
            {"xp", experience}, {"endingXp", guest.xp}, {"freeSpinsRemaining", series.spins},
            {"totalFreeSpinWinnings", series.winnings}, {"freeSpinWager", series.stake.lineBet},
            {"foreshadowCollectible", comingTo(guest)}, {"drinks", drinks}}));
    if (pot)
        record.set("themeState", pot->state());
    if (wish ? wish->asked.has("round") : isPaid && isAdmired && guest.luck.uniform() < 0.5)
        record.set("giftOpportunity", gifts::offerAfterWin(turn));
    return Value::map({{"spin", record}, {"game", updateBank(turn)}});
}

// Adds the machine's jackpot to the answer.
Answer withJackpot(const Turn& turn, Answer seat)
{
    Jackpot* pot = turn.casino.jackpot(turn.guest.slots.machine);
    if (auto* keys = std::get_if<Value>(&seat); pot && keys && keys->has("game"))
        keys->set("themeState", pot->state());
    return seat;
}

Answer jackpots(Turn& turn)
{
    Value states = Value::list();
    const Value machines = turn.casino.shelf().json("machines.json");
    for (const Value& machine : machines.items()) {
        const int id = machine["id"].toInt32();
        Jackpot* pot = turn.casino.jackpot(id);
        if (pot && turn.request.form.number("specId", id) == id)
            states.add(pot->state());
    }
    return Value::map({{"themeStates", states}});
}

Answer bankNews(Turn& turn)
{
    if (!turn.guest.slots.machine)
        return sendAway(turn);
    const Value bank = updateBank(turn);
    if (bank["revision"] == Value(turn.request.form.number("rev", -1)) && !bank["events"].size())
        return turn.unchanged();
    return Value::map({{"game", bank}});
}

Answer chat(Turn& turn)
{
    if (!turn.guest.slots.machine)
        return sendAway(turn);
    const std::string_view message = chatLine(turn);
    if (message.empty())
        return turn.fail("Nobody has heard this");
    if (!turn.guest.slots.company->hear(turn.guest.identity(), message, turn.casino.now()))
        return turn.fail("One line after the other");
    for (Guest* each : guestsBeside(turn.casino, turn.guest)) {
        if (!each->profile.ignored.contains(turn.guest.id))
            each->slots.company->overhear(turn.guest.id, message, turn.casino.now());
    }
    return Value::map({{"game", updateBank(turn)}});
}

Answer standUp(Turn& turn)
{
    turn.guest.slots.standUp();
    turn.guest.nextRound = Guest::cheapestSpin;
    return Value::map({{"currencies", Value::map({{"CHIPS", turn.guest.chips}})}});
}

}

void serveSlots(Routes& routes)
{
    auto room = std::make_shared<SlotRoom>();
    routes.game({.sendHome = [](Guest& guest, double) { guest.slots.standUp(); }});
    routes.post("slots/sit",
        [room](Turn& turn) { return withJackpot(turn, sitDown(turn, *room, toInt32(turn.request.query.number("specId")))); });
    routes.post("slots/sitwithfriend", [room](Turn& turn) { return withJackpot(turn, sitWithFriend(turn, *room)); });
    const auto either = [](Answer (*atContest)(Turn&), std::function<Answer(Turn&)> here) {
        return [atContest, here](Turn& turn) { return contests::isIn(turn.guest) ? atContest(turn) : here(turn); };
    };
    routes.post("slots/dospin", either(contests::spin, [room](Turn& turn) { return spin(turn, *room); }));
    routes.post("slots/get", either(contests::news, bankNews));
    routes.post("slots/setReels", setReels);
    routes.post("common/getslotthemestates", jackpots);
    routes.post("slots/chat", either(contests::chat, chat));
    routes.post("slots/leave", either(contests::standUp, standUp));
    routes.quiet({"slots/keepalive"});
}

}
