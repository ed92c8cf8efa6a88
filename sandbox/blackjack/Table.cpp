#include "Table.h"
#include "../Guest.h"
#include "../People.h"
#include "../Shelf.h"
#include <cmath>

namespace house::blackjack {

namespace {

constexpr double insuranceTime = 10'000; // milliseconds
// How long the client shows each action, in seconds.
constexpr double dealt = 0.37, pitched = 0.55, dealtToDealer = 0.42, revealed = 0.92, looked = 1.02, paid = 0.27, cleared = 3.3;
constexpr int pitching = 2; // with up to so many decks the client shows a slower deal by hand

Value about(int seat, size_t hand)
{
    return Value::map({{"seat", seat}, {"hand", hand}});
}

}

Table::Table(const Shelf& shelf, const Value& spec, Guest& guest, const Settings& settings)
    : id(settings.id)
    , rules(TableRules::read(spec))
    , themeId(spec["themeId"].toInt32())
    , _now(settings.now)
    , _shelf(shelf)
    , _guest(guest)
    , _cards(guest.cards.dice)
    , _dice(guest.cards.luck)
    , _journal(settings.now)
    , _talk(chatLines(shelf, guest.locale))
    , _shoe(rules, _cards)
    , _begun(settings.now)
    , _told(guest.chips)
    , _people(playersOf(shelf, {"others", "people"}))
{
    for (int number = 1; number <= std::max(1, rules.seats); ++number)
        _places.push_back({.number = number});
    Place& own = _places[size_t(std::min(settings.guestSeat, rules.seats)) - 1];
    own.isGuest = true;
    own.player = guest.identity();
    std::rotate(_people.begin(), _people.begin() + ptrdiff_t(_dice.whole(0, int64_t(_people.size()) - 1)), _people.end());
    std::ranges::stable_partition(
        _people, [&](const Value& person) { return person["player"]["userId"].text() == settings.friendId; });
    for (int number : settings.neighbours) {
        if (size_t(number) <= _places.size() && !_places[size_t(number) - 1].isGuest)
            seat(_places[size_t(number) - 1], rules.minBet * std::round(between(60, 200)));
    }
}

double& Table::chips(Place& place)
{
    return place.isGuest && !rules.isTournament ? _guest.chips : place.chips;
}

void Table::tell(const char* action, Value fields, double seconds)
{
    _journal.add(action, std::move(fields), _round, _now, seconds);
    _told = _guest.chips;
}

Table::Question Table::ask(double time, double seconds) const
{
    constexpr double early = 1 * second; // the client ends its countdown so long before the deadline
    const double shown = _journal.shown(_now) + seconds * second;
    return {.deadline = shown + time + early, .due = shown + time + 3 * early};
}

// Time

void Table::run(double now)
{
    if (const double gap = now - _now; gap > longestAbsence) {
        _question.deadline += gap;
        _question.due += gap;
        for (Place& place : _places)
            place.next += gap;
    }
    _now = now;
    _hasActed = false;
    countChips();
    std::erase_if(_replies, [&](const auto& reply) {
        const auto speaker
            = std::ranges::find_if(_places, [](const Place& each) { return !each.isGuest && !each.player.isNone(); });
        if (reply.first > _now)
            return false;
        if (speaker != _places.end())
            _talk.speak(speaker->player, speaker->number, reply.second, _now, _dice);
        return true;
    });
    while (step()) { }
}

bool Table::step()
{
    const bool isDue = _now >= _question.due;
    switch (_phase) {
    case Phase::Waiting:
        return false;
    case Phase::Bets: {
        bool isAlone = true;
        for (Place& place : _places) {
            if (place.isGuest || place.player.isNone())
                continue;
            if (place.hands.empty() && (isDue || _now >= place.next))
                placeBet(place, neighbourBets(place));
            isAlone &= place.hands.empty();
        }
        if (isDue)
            isAlone ? callForBets() : deal();
        return isDue;
    }
    case Phase::Insurance:
        if (isDue)
            answerInsurance(false);
        return isDue;
    case Phase::Turns: {
        Place& place = _places[_turn];
        // One neighbour acts in each request. The client asks once a second, which sets their pace.
        if (place.isGuest ? !isDue : _hasActed || _now < place.next)
            return false;
        _hasActed |= !place.isGuest;
        act(place, _hand, place.isGuest ? Stand : decisionOf(place, _hand));
        advance();
        return true;
    }
    }
    return false;
}

void Table::ready()
{
    if (_phase == Phase::Waiting)
        newRound();
    else
        askAgain();
}

void Table::askAgain()
{
    const Place& own = guest();
    if (_phase == Phase::Bets && own.hands.empty())
        tell("WaitingForBets", Value::map({{"deadline", _question.deadline}, {"enabledButtons", Value::list({"BET"})}}));
    else if (_phase == Phase::Insurance)
        tell("OfferInsuranceAction",
            Value::map({{"deadline", _question.deadline}, {"seats", Value::list({own.number})},
                {"enabledButtons", Value::list({"INSURE"})}}));
    else if (const unsigned plays = guestsChoices()) {
        const bool isTurn = &_places[_turn] == &own;
        const size_t hand = isTurn ? _hand : 0;
        Value fields = withChoices(about(own.number, hand), own, hand, plays);
        if (isTurn)
            fields.set("deadline", _question.deadline);
        tell(isTurn ? "ItsYourTurnAction" : "ReadyToPlayAction", std::move(fields));
    }
}

// Seats

void Table::seat(Place& place, double chips)
{
    const auto isHere = [this](const Value& person) {
        // Two neighbours may have the same picture: they never sit together.
        return _shelf.isPlayed(person["id"].text()) || std::ranges::any_of(_places, [&](const Place& each) {
            return each.player["userId"] == person["player"]["userId"]
                || (person.has("picture") && each.player["imageUrl"] == person["picture"]);
        });
    };
    const auto next = std::ranges::find_if_not(_people, isHere);
    if (next == _people.end())
        return;
    std::rotate(next, next + 1, _people.end()); // the last to leave are the last to return
    const Value& person = _people.back();
    const double level = person["player"]["level"].numberOr(5);
    place = {.number = place.number,
        .player = identity(person),
        .chips = chips,
        .xp = 40 * level * level,
        .habit = int(_dice.whole(0, 2)),
        .roundsLeft = int(_dice.whole(15, 40))};
}

Value Table::playerRecord(const Place& place) const
{
    Value player = place.player;
    player.set("activeDrinks", place.isGuest ? _guest.drinks.active() : Value::list());
    player.set("tournamentClass", place.isGuest ? "FREE" : "BOT");
    return player;
}

bool Table::changeSeat(int number)
{
    Place& from = guest();
    if (number < 1 || size_t(number) > _places.size() || rules.isTournament || !from.hands.empty()
        || !_places[size_t(number) - 1].player.isNone())
        return false;
    Place& to = _places[size_t(number) - 1];
    tell("LeaveAction", Value::map({{"playerId", _guest.id}, {"seatNumber", from.number}}));
    std::swap(from, to);
    std::swap(from.number, to.number);
    Value sits = Value::map({{"toSeat", to.number}, {"player", playerRecord(to)}, {"chips", chips(to)}, {"xp", _guest.xp},
        {"activeDrinks", _guest.drinks.active()}});
    if (_phase == Phase::Bets)
        sits.set("betDeadline", _question.deadline);
    if (_phase != Phase::Waiting)
        sits.set("enabledButtons", Value::list({"BET"}));
    tell("SitAction", std::move(sits));
    return true;
}

void Table::countChips()
{
    const double more = _guest.chips - _told;
    if (more != 0 && !rules.isTournament)
        tell("ChipsAddedAction", Value::map({{"userId", _guest.id}, {"amount", more}, {"total", _guest.chips}}));
}

void Table::hear(std::string_view message)
{
    _talk.say(_guest.identity(), guest().number, message, _now);
    if (_dice.uniform() < 0.5)
        _replies.emplace_back(_now + between(2, 6) * second, "answer");
}

void Table::tip()
{
    constexpr double share = 0.2;
    double amount = std::floor(rules.minBet * share);
    if (const double digit = std::pow(10, std::floor(std::log10(std::max(1., amount)))); amount >= 1000)
        amount = std::floor(amount / digit) * digit;
    if (rules.isTournament || amount < 1 || _guest.chips < amount)
        return;
    _guest.chips -= amount;
    tell("TipDealerAction", Value::map({{"userId", _guest.id}, {"tipAmount", amount}}));
    tell("ChipsAddedAction", Value::map({{"userId", _guest.id}, {"amount", -amount}, {"total", _guest.chips}}));
}

// Bets

void Table::newRound()
{
    if (!std::exchange(_isFirst, false))
        ++_round;
    _shoe.layAside();
    if (_shoe.isDue()) {
        _shoe.shuffle();
        if (rules.dealt > 0)
            tell("ShuffleAction");
    }
    constexpr double tipOdds = 30; // a neighbour tips the dealer once in so many rounds
    for (Place& place : _places) {
        if (place.isGuest || rules.isTournament)
            continue;
        if (place.player.isNone()) {
            if (place.roundsLeft) // a neighbour has left in the last round
                seat(place, rules.minBet * std::round(between(60, 200)));
            if (!place.player.isNone())
                tell("SitAction",
                    Value::map(
                        {{"toSeat", place.number}, {"player", playerRecord(place)}, {"chips", place.chips}, {"xp", place.xp}}));
        } else if (--place.roundsLeft <= 0 || place.chips < rules.minBet) {
            tell("LeaveAction", Value::map({{"playerId", place.player["userId"]}, {"seatNumber", place.number}}));
            place = {.number = place.number, .roundsLeft = 1};
        } else if (_dice.uniform() * tipOdds < 1) {
            const double amount = std::max(1., std::floor(rules.minBet / 5));
            place.chips -= amount;
            tell("TipDealerAction", Value::map({{"userId", place.player["userId"]}, {"tipAmount", amount}}));
            tell("ChipsAddedAction",
                Value::map({{"userId", place.player["userId"]}, {"amount", -amount}, {"total", place.chips}}));
        }
    }
    callForBets();
}

void Table::callForBets()
{
    _phase = Phase::Bets;
    _question = ask(rules.timeToAct);
    tell("WaitingForBets", Value::map({{"deadline", _question.deadline}, {"enabledButtons", Value::list({"BET"})}}));
    for (Place& place : _places)
        place.next = _journal.shown(_now) + between(0.6, 2.5) * second;
}

double Table::neighbourBets(Place& place)
{
    const double times = place.habit == 0 ? double(_dice.whole(1, 2))
        : place.habit == 1                ? double(_dice.whole(2, 6)) * (place.hasJustWon ? 1.5 : 1)
                                          : double(_dice.whole(1, 8));
    return std::floor(times) * rules.minBet;
}

void Table::placeBet(Place& place, double amount)
{
    double& purse = chips(place);
    amount = std::min({amount, rules.maxBet, purse});
    if (amount < rules.minBet)
        return;
    purse -= amount;
    place.staked = amount;
    place.hands = {Played{}};
    place.hands[0].bet = amount;
    Value fields = withChips(about(place.number, 0), place);
    fields.set("betAmount", amount);
    tell("BetAction", std::move(fields));
}

void Table::bet(double amount)
{
    if (_phase != Phase::Bets || !guest().hands.empty())
        return askAgain();
    placeBet(guest(), amount);
    for (Place& place : _places) {
        if (!place.isGuest && !place.player.isNone() && place.hands.empty())
            placeBet(place, neighbourBets(place));
    }
    deal();
}

// Cards

Card Table::nextCard(bool isWished)
{
    if (!isWished || _wished.empty())
        return _shoe.draw();
    const Card card = _wished.back();
    _wished.pop_back();
    return card;
}

void Table::take(Place& place, size_t hand, Card card)
{
    place.hands[hand].take(card);
    place.hands[hand].list.push_back(card);
}

void Table::deal()
{
    const CardWish wished = wish && !guest().hands.empty() ? wish(_round) : CardWish{};
    const Cards own = readCards(wished.guest), dealers = readCards(wished.dealer);
    _wished.clear();
    for (const Place& place : _places) {
        if (place.player.isNone() || !place.hands.empty())
            continue;
        Value fields = about(place.number, 0);
        if (place.isGuest && roundsLeft() != 1) // so that he can already choose a bet for the next round
            fields.set("enabledButtons", Value::list({"BET"}));
        tell("SitOutAction", std::move(fields));
    }
    tell("FinishedBettingAction");
    _dealer.clear();
    _dealersHand = {};
    _isRevealed = !rules.dealsHoleCard;
    for (size_t round = 0; round < 2; ++round) {
        for (Place& place : _places) {
            if (place.hands.empty())
                continue;
            take(place, 0, place.isGuest && round < own.size() ? own[round] : _shoe.draw());
            Value fields = about(place.number, 0);
            fields.set("card", place.hands[0].list.back().id());
            fields.set("cardNumber", round);
            fields.set("handValues", place.hands[0].totals());
            tell("DealAction", std::move(fields), rules.decks <= pitching ? pitched : dealt);
        }
        if (!round && !rules.dealsHoleCard)
            continue;
        const Card card = round < dealers.size() ? dealers[round] : _shoe.draw();
        _dealer.push_back(card);
        _dealersHand.take(card);
        Hand open;
        if (round)
            open.take(card);
        tell("DealAction",
            Value::map({{"seat", 0}, {"hand", 0}, {"card", round ? card.id() : "Xx"}, {"cardNumber", _dealer.size() - 1},
                {"handValues", round ? open.totals() : Value::list()}}),
            dealtToDealer);
    }
    _wished = readCards(wished.next);
    std::ranges::reverse(_wished);

    if (_dealer.back().rank != 1 || guest().hands.empty())
        return look();
    _phase = Phase::Insurance;
    _question = ask(insuranceTime);
    askAgain();
}

void Table::insure(bool accepts)
{
    _phase == Phase::Insurance ? answerInsurance(accepts) : askAgain();
}

void Table::answerInsurance(bool accepts)
{
    Place& own = guest();
    Played& hand = own.hands[0];
    const bool isEven = accepts && hand.isBlackjack();
    double stake = accepts ? std::floor(hand.bet / 2) : 0;
    if (isEven) {
        stake = hand.bet;
        chips(own) += 2 * hand.bet;
        hand.isDone = hand.isSettled = true;
    } else if (stake > chips(own))
        stake = 0;
    else {
        chips(own) -= stake;
        own.insurance = stake;
    }
    Value fields = withChips(about(own.number, 0), own);
    fields.set("insuranceAmount", stake);
    if (isEven)
        fields.set("evenMoney", true);
    tell("InsuranceAction", std::move(fields));
    if (isEven)
        tell("EndOfHandAction", withChips(about(own.number, 0), own));
    look();
}

// The dealer checks for a blackjack before the first turn, if he has his second card.
void Table::look()
{
    if (rules.dealsHoleCard && mayBeBlackjack()) {
        tell("DealerCheckCardAction", Value::map(), looked);
        if (_dealersHand.isBlackjack())
            return showBlackjack();
    }
    if (rules.dealsHoleCard)
        resolveInsurance();
    beginTurns();
}

bool Table::mayBeBlackjack() const
{
    return _dealer.back().value() == 10 || _dealer.back().rank == 1;
}

void Table::resolveInsurance()
{
    Place& own = guest();
    const double stake = std::exchange(own.insurance, 0);
    if (stake <= 0)
        return;
    const double won = _dealersHand.isBlackjack() ? 2 * stake : 0;
    chips(own) += won > 0 ? stake + won : 0;
    Value fields = about(own.number, 0);
    fields.set("amount", won);
    tell("ResolveInsuranceAction", std::move(fields));
}

void Table::reveal()
{
    _isRevealed = true;
    tell("RevealCardAction",
        Value::map(
            {{"seat", 0}, {"hand", 0}, {"cardNumber", 0}, {"card", _dealer[0].id()}, {"handValues", _dealersHand.totals()}}),
        revealed);
}

void Table::showBlackjack()
{
    reveal();
    announceBlackjack();
    for (Place& place : _places) {
        if (place.hands.empty() || place.hands[0].isSettled)
            continue;
        if (place.isGuest)
            resolveInsurance();
        settle(place, 0);
        tell("EndOfHandAction", withChips(about(place.number, 0), place));
    }
    endRound();
}

void Table::announceBlackjack()
{
    tell("DealerBlackjackAction");
    tell("BlackjackAction", Value::map({{"seat", 0}, {"hand", 0}, {"chips", 0}, {"winAmount", 0}}));
}

// Turns

unsigned Table::choices(const Place& place, size_t hand) const
{
    const Played& played = place.hands[hand];
    return played.isDone || played.cards < 2 ? 0u : allowed(played, int(place.hands.size()), played.bet, chips(place), rules);
}

unsigned Table::guestsChoices() const
{
    const Place& own = guest();
    if (_phase != Phase::Turns || own.hands.empty())
        return 0;
    const size_t turn = size_t(&own - _places.data());
    if (_turn > turn || (_turn < turn && own.hands[0].isBlackjack()))
        return 0;
    return choices(own, _turn == turn ? _hand : 0);
}

Value Table::withChoices(Value fields, const Place& place, size_t hand, unsigned plays) const
{
    fields.set("enabledButtons", namesOf(plays));
    fields.set("strategyRecommends", nameOf(advise(place.hands[hand], _dealer.back().value(), plays, rules)));
    return fields;
}

Value Table::withChips(Value fields, const Place& place) const
{
    fields.set("chips", chips(place));
    return fields;
}

Play Table::decisionOf(const Place& place, size_t hand)
{
    return decide(place.habit == 1 ? Temper::Lively : Temper::Careful, place.hands[hand], _dealer.back().value(),
        choices(place, hand), rules, _dice);
}

void Table::beginTurns()
{
    _phase = Phase::Turns;
    _turn = _hand = 0;
    _hasBegun = false;
    const Place& own = guest();
    const bool isFirst = std::none_of(
        _places.begin(), _places.begin() + (&own - _places.data()), [](const Place& each) { return !each.hands.empty(); });
    if (guestsChoices() && !isFirst && !own.hands[0].isBlackjack()) // the guest can choose his play in advance
        askAgain();
    advance();
}

void Table::advance()
{
    for (; _turn < _places.size(); ++_turn, _hand = 0) {
        Place& place = _places[_turn];
        if (place.hands.empty() || (!_hand && !_hasBegun && place.hands[0].isSettled)) // even money has been taken for this hand
            continue;
        for (; _hand < place.hands.size(); ++_hand, _hasBegun = false) {
            if (!std::exchange(_hasBegun, true))
                beginHand(place, _hand);
            if (!place.hands[_hand].isDone) {
                place.next = _journal.shown(_now) + between(0.3, 0.9) * second;
                return;
            }
        }
        tell("EndOfHandAction", withChips(about(place.number, place.hands.size() - 1), place));
    }
    playDealer();
}

void Table::beginHand(Place& place, size_t hand)
{
    if (place.hands[hand].cards == 1) { // one of two split hands
        tell("ItsYourTurnAction", about(place.number, hand));
        take(place, hand, nextCard(place.isGuest));
        return show(place, hand);
    }
    if (place.hands[hand].isBlackjack())
        return payBlackjack(place, hand);
    _question = ask(rules.timeToAct);
    Value fields = withChoices(about(place.number, hand), place, hand, choices(place, hand));
    fields.set("deadline", _question.deadline);
    tell("ItsYourTurnAction", std::move(fields));
}

void Table::payBlackjack(Place& place, size_t hand)
{
    Played& played = place.hands[hand];
    if (_dealer.size() == 1 && mayBeBlackjack()) { // it waits for the dealer's second card
        played.isDone = true;
        return;
    }
    const double gain = blackjackPays(played, played.bet, rules);
    chips(place) += played.bet + gain;
    played.isDone = played.isSettled = true;
    note(place, gain, true);
    Value fields = withChips(about(place.number, hand), place);
    fields.set("winAmount", gain);
    tell("BlackjackAction", std::move(fields));
}

void Table::show(Place& place, size_t hand, bool isLast)
{
    Played& played = place.hands[hand];
    const bool isStuck = isLast || played.total() >= 21 || choices(place, hand) == Stand;
    Value fields = about(place.number, hand);
    fields.set("card", played.list.back().id());
    fields.set("cardNumber", played.list.size() - 1);
    fields.set("handValues", played.totals());
    if (!isStuck) {
        _question = ask(rules.timeToAct, dealt);
        fields = withChoices(std::move(fields), place, hand, choices(place, hand));
        fields.set("deadline", _question.deadline);
    }
    tell("DealAction", std::move(fields), dealt);
    if (!isStuck)
        return;
    played.isDone = true;
    if (played.isBust()) {
        played.isSettled = true;
        note(place, -played.bet);
        tell("BustAction", about(place.number, hand));
        return;
    }
    tell("StandAction", about(place.number, hand));
    if (played.isBlackjack())
        payBlackjack(place, hand);
}

void Table::play(Play play, int hand)
{
    const bool isTurn = _phase == Phase::Turns && _places[_turn].isGuest && (hand < 0 || size_t(hand) == _hand);
    if (!isTurn || !(choices(guest(), _hand) & play))
        return askAgain();
    act(guest(), _hand, play);
    advance();
}

void Table::act(Place& place, size_t hand, Play play)
{
    Played* played = &place.hands[hand];
    Value fields = about(place.number, hand);
    switch (play) {
    case Hit:
        take(place, hand, nextCard(place.isGuest));
        fields.set("card", played->list.back().id());
        fields.set("cardNumber", played->list.size() - 1);
        fields.set("handValues", played->totals());
        tell("HitAction", std::move(fields));
        return show(place, hand);
    case Double: {
        const double more = std::min(played->bet, chips(place));
        chips(place) -= more;
        place.staked += more;
        played->bet += more;
        played->added = more;
        fields = withChips(std::move(fields), place);
        fields.set("newBet", played->bet);
        tell("DoubleDownAction", std::move(fields));
        take(place, hand, nextCard(place.isGuest));
        return show(place, hand, true);
    }
    case Split: {
        chips(place) -= played->bet;
        place.staked += played->bet;
        const double bet = played->bet;
        const Cards cards = played->list;
        const size_t other = place.hands.size();
        place.hands.emplace_back();
        for (size_t half : {hand, other}) {
            place.hands[half] = {};
            place.hands[half].bet = bet;
            place.hands[half].isSplit = true;
            take(place, half, cards[half == other]);
        }
        fields = withChips(std::move(fields), place);
        fields.set("newHandNumber", other);
        fields.set("card", cards[0].id());
        fields.set("newCard", cards[1].id());
        fields.set("handValues", place.hands[hand].totals());
        fields.set("newHandValues", place.hands[other].totals());
        tell("SplitAction", std::move(fields));
        take(place, hand, nextCard(place.isGuest));
        return show(place, hand);
    }
    case Surrender: {
        const double back = std::ceil(played->bet / 2);
        chips(place) += back;
        note(place, back - played->bet);
        played->bet /= 2;
        played->isDone = played->isSettled = true;
        fields = withChips(std::move(fields), place);
        fields.set("amount", back);
        tell("SurrenderAction", std::move(fields));
        return;
    }
    default:
        played->isDone = true;
        tell("StandAction", std::move(fields));
    }
}

void Table::finish()
{
    if (_phase == Phase::Insurance)
        answerInsurance(false);
    while (_phase == Phase::Turns && !guest().hands.empty()) {
        Place& place = _places[_turn];
        act(place, _hand, place.isGuest ? Stand : decisionOf(place, _hand));
        advance();
    }
}

Purses Table::atStake() const
{
    double chips = guest().insurance;
    for (const Played& hand : guest().hands)
        chips += hand.isSettled ? 0 : hand.bet;
    return {{"CHIPS", chips}};
}

// The end of a round

void Table::playDealer()
{
    if (rules.dealsHoleCard)
        reveal();
    const bool isAwaited = guest().insurance > 0
        || std::ranges::any_of(_places, [](const Place& place) { return !std::ranges::all_of(place.hands, &Played::isSettled); });
    while (isAwaited && dealerDraws(_dealersHand, rules)) {
        const Card card = nextCard(true);
        _dealer.push_back(card);
        _dealersHand.take(card);
        tell("DealAction",
            Value::map({{"seat", 0}, {"hand", 0}, {"card", card.id()}, {"cardNumber", _dealer.size() - 1},
                {"handValues", _dealersHand.totals()}}),
            dealtToDealer);
    }
    if (_dealersHand.isBlackjack())
        announceBlackjack();
    resolveInsurance();
    tell("DealerDoneAction", Value::map({{"reason", !isAwaited ? "nobody waits" : _dealersHand.isBust() ? "bust" : "stands"}}));
    for (Place& place : _places) {
        for (size_t hand = 0; hand < place.hands.size(); ++hand) {
            if (!place.hands[hand].isSettled)
                settle(place, hand);
        }
    }
    endRound();
}

void Table::settle(Place& place, size_t hand)
{
    Played& played = place.hands[hand];
    if (played.isBlackjack() && !_dealersHand.isBlackjack())
        return payBlackjack(place, hand);
    // Only a blackjack draws against the dealer's blackjack.
    const double won = _dealersHand.isBlackjack() ? (played.isBlackjack() && !played.isSplit ? 0 : -played.bet)
                                                  : gain(played, _dealersHand, played.bet);
    played.isDone = played.isSettled = true;
    note(place, won);
    Value fields = about(place.number, hand);
    if (won < 0)
        return tell("LoseAction", std::move(fields), paid);
    chips(place) += played.bet + won;
    fields = withChips(std::move(fields), place);
    if (won > 0)
        fields.set("winAmount", won);
    tell(won > 0 ? "WinAction" : "PushAction", std::move(fields), paid);
}

// Counts the result of a hand.
void Table::note(Place& place, double won, bool isBlackjack)
{
    place.hasJustWon = won > 0;
    if (!place.isGuest)
        return;
    _wins = won > 0 ? _wins + 1 : won < 0 ? 0 : _wins;
    constexpr int admired = 4; // wins in a row
    if (isBlackjack || _wins == admired)
        _replies.emplace_back(_journal.shown(_now) + between(1, 3) * second, "praise");
    _guest.countRound(won > 0);
    std::map<std::string, double, std::less<>>& counters = _guest.counters;
    ++counters["hands"];
    counters["handsWon"] += won > 0;
    counters["handsLost"] += won < 0;
    counters["blackjacks"] += isBlackjack;
    counters["handsGain"] += std::max(0., won);
    counters["largestHand"] = std::max(counters["largestHand"], won);
}

void Table::endRound()
{
    endOfRound();
    const bool hasPlayed = !guest().hands.empty();
    if (hasPlayed && !rules.isTournament)
        sipDrinks();
    Value summaries = Value::list();
    for (Place& place : _places) {
        if (place.player.isNone())
            continue;
        constexpr double forRound = 10, chipsForPoint = 10, most = 200;
        const double earned
            = place.hands.empty() || rules.isTournament ? 0 : std::min(most, forRound + std::floor(place.staked / chipsForPoint));
        if (place.isGuest)
            _guest.learn(earned, _now);
        else
            place.xp += earned;
        const double xp = place.isGuest ? _guest.xp : place.xp;
        summaries.add(Value::map({{"seatNumber", place.number}, {"player", playerRecord(place)}, {"xp", xp}, {"earnedXp", earned},
            {"chips", chips(place)}, {"place", place.rank}}));
    }
    tell("EndOfRoundAction",
        Value::map(
            {{"shoeCardsRemaining", _shoe.left()}, {"seatSummaries", summaries}, {"tournamentRoundsRemaining", roundsLeft()}}),
        cleared);
    for (Place& place : _places) {
        place.hands.clear();
        place.staked = place.insurance = 0;
    }
    _dealer.clear();
    _phase = Phase::Waiting;
    _state = "DONE";
    if (hasPlayed && played)
        played();
    roundTold();
}

void Table::sipDrinks()
{
    auto about = [&](const Value& drink) {
        return Value::map({{"playerId", _guest.id}, {"seatNumber", guest().number}, {"drinkSpecRef", drink["specReference"]},
            {"drinkInstanceId", drink["id"]}});
    };
    for (const Drinks::Sip& sip : _guest.drinks.sip(_shelf, _guest.luck)) {
        if (sip.grants.isNone())
            continue;
        for (const auto& [currency, amount] : sip.grants.entries()) {
            if (double* purse = _guest.purse(currency))
                *purse += amount.toNumber();
        }
        Value won = about(sip.drink);
        won.set("grants", sip.grants);
        won.set("totalWinnings", sip.drink["totalWinnings"]);
        won.set("remaining", sip.drink["remainingActionCount"]);
        tell("TriggerDrinkAction", std::move(won));
        if (drinkWon)
            drinkWon(sip.drink);
    }
    const std::vector<Value> empty = _guest.drinks.takeEmpty();
    for (const Value& drink : empty)
        tell("DeactivateDrinkAction", about(drink));
    if (!empty.empty() && !_guest.drinks.glasses.empty())
        showDrinks();
}

void Table::showDrinks()
{
    countChips(); // the drinks may have been paid with chips
    tell("SetActiveDrinksAction",
        Value::map({{"playerId", _guest.id}, {"seatNumber", guest().number}, {"activeDrinks", _guest.drinks.active()}}));
}

// Records for the client

Value Table::handRecord(const Place& place, size_t hand) const
{
    Value cards = Value::list();
    const bool isThere = hand < place.hands.size();
    Value record = Value::map();
    if (isThere) {
        const Played& played = place.hands[hand];
        for (const Card& card : played.list)
            cards.add(card.id());
        record = Value::map({{"bet", played.bet}, {"hasSplit", played.isSplit}});
        if (played.added > 0) {
            record.set("doubledDown", 1);
            record.set("doubleBet", played.added);
        }
    }
    const size_t turn = size_t(&place - _places.data());
    const unsigned plays = place.isGuest && hand == (_turn == turn ? _hand : 0) ? guestsChoices() : 0;
    record.set("cards", cards);
    record.set("handValues", cards.size() ? place.hands[hand].totals() : Value::list());
    record.set("enabledButtons",
        !place.isGuest ? Value::list()
            : !isThere && (_phase == Phase::Bets || (_phase != Phase::Waiting && roundsLeft() != 1))
            ? Value::list({"BET"}) // for this round, or for the next one
            : _phase == Phase::Insurance ? Value::list({"INSURE"})
                                         : namesOf(plays));
    return record;
}

Value Table::record(int sinceRevision, double sinceTime) const
{
    Value seats = Value::list(), dealer = Value::list();
    for (const Place& place : _places) {
        if (place.player.isNone())
            continue;
        Value hands = Value::list();
        for (size_t hand = 0; hand < std::max<size_t>(1, place.hands.size()); ++hand)
            hands.add(handRecord(place, hand));
        seats.add(Value::map({{"seatNumber", place.number}, {"player", playerRecord(place)}, {"chips", chips(place)},
            {"xp", place.isGuest ? _guest.xp : place.xp}, {"place", place.rank}, {"hands", hands}}));
    }
    for (size_t at = 0; at < _dealer.size(); ++at)
        dealer.add(at || _isRevealed ? _dealer[at].id() : "Xx");
    const bool isTurn = _phase == Phase::Turns && _turn < _places.size();
    const char* states[] = {_state.c_str(), "BET", "INSURANCE", "PLAY"};
    return Value::map({{"id", id}, {"specId", rules.id}, {"revision", _journal.revision()}, {"round", _round},
        {"state", states[size_t(_phase)]}, {"serverTime", _now}, {"lastSocialEventTime", std::max(_talk.said().last(), _begun)},
        {"shoeCardsRemaining", _shoe.left()}, {"activeSeatNumber", isTurn ? _places[_turn].number : -1},
        {"activeHandNumber", isTurn ? int(_hand) : -1}, {"tournamentRoundsRemaining", roundsLeft()}, {"dealerCards", dealer},
        {"seats", seats}, {"actions", _journal.since(sinceRevision)}, {"events", _talk.said().since(sinceTime)}});
}

bool Table::hasPlayer(const Value& userId) const
{
    return std::ranges::any_of(_places, [&](const Place& place) { return place.player["userId"] == userId; });
}

bool Table::hasNews(int sinceRevision, double sinceTime) const
{
    return _journal.revision() != sinceRevision || _talk.said().last() > sinceTime;
}

}
