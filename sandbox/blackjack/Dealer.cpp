#include "Dealer.h"
#include <algorithm>

namespace house::blackjack {

namespace {

constexpr double insuranceTime = 10'000; // milliseconds
// How long the client shows each action, in seconds.
constexpr double betPlaced = 0.17, dealt = 0.37, pitched = 0.55, paid = 0.27;
constexpr int pitching = 2; // with up to so many decks the client shows a slower deal by hand

Value lastCard(Value fields, const Box::Played& hand)
{
    fields.set("card", hand.list.back().id());
    fields.set("cardNumber", hand.list.size() - 1);
    fields.set("handValues", hand.totals());
    return fields;
}

}

Value aboutHand(const Seat& seat, size_t hand)
{
    return Value::map({{"seat", seat.number}, {"hand", hand}});
}

Value withChips(Value fields, Seat& seat)
{
    seat.told = seat.chips();
    fields.set("chips", seat.told);
    return fields;
}

Dealer::Dealer(Host& host, const TableRules& rules, std::vector<Seat>& seats, Journal& journal, uint64_t seed)
    : _host(host)
    , _rules(rules)
    , _seats(seats)
    , _journal(journal)
    , _cardDice(seed)
    , _dice(~seed)
    , _shoe(rules, _cardDice)
    , _own(journal)
{
}

// Time

Dealer::Question Dealer::ask(double time, double seconds) const
{
    constexpr double early = 1 * second; // the client ends its countdown so long before the deadline
    const double shown = _journal.shown() + seconds * second;
    return {.asked = shown, .deadline = shown + time + early, .due = shown + time + 3 * early};
}

void Dealer::postpone(double time)
{
    _question.asked += time;
    _question.deadline += time;
    _question.due += time;
    for (Seat& seat : _seats)
        seat.acts += time;
}

void Dealer::goOn()
{
    _hasActed = false;
    while (step()) { }
}

bool Dealer::step()
{
    const double now = _journal.now();
    const bool isDue = now >= _question.due,
               isAwaited = std::ranges::any_of(_seats, [this](const Seat&seat) { return this->isAwaited(seat); });
    switch (_phase) {
    case Phase::Waiting:
        return false;
    case Phase::Bets:
        for (Seat& seat : _seats) {
            if (seat.isNeighbour() && seat.box.isEmpty() && now >= seat.acts)
                placeBet(seat, _host.neighbourBets(seat));
        }
        if (!isDue && (isAwaited || !hasGuest()))
            return false;
        closeBets();
        return true;
    case Phase::Insurance:
        if (isDue || !isAwaited)
            closeInsurance();
        return isDue || !isAwaited;
    case Phase::Turns: {
        Seat& seat = _seats[_turn];
        // One neighbour acts in each request. The client asks once a second, which sets their pace.
        if (seat.guest ? !isDue && !seat.isAway : _hasActed || now < seat.acts)
            return false;
        _hasActed |= !seat.guest;
        act(seat, _hand, seat.guest ? Stand : decisionOf(seat, _hand));
        advance();
        return true;
    }
    }
    return false;
}

bool Dealer::isAwaited(const Seat& seat) const
{
    constexpr double hesitation = 5 * second; // all the time that others give to one who didn't bet in the last round
    if (!seat.guest || seat.isAway)
        return false;
    if (_phase == Phase::Insurance)
        return !seat.box.isEmpty() && !seat.insures;
    return _phase == Phase::Bets && seat.box.isEmpty() && seat.chips() >= _rules.minBet
        && (!seat.missed || _journal.now() < _question.asked + hesitation);
}

bool Dealer::hasGuest() const
{
    return std::ranges::any_of(_seats, [](const Seat& seat) { return seat.guest && !seat.box.isEmpty(); });
}

void Dealer::askAgain(const Seat& seat)
{
    const auto ask = [&](const char* action, Value fields) { _journal.tellOnly(*seat.guest, action, std::move(fields)); };
    if (_phase == Phase::Bets && seat.box.isEmpty())
        ask("WaitingForBets", Value::map({{"deadline", _question.deadline}, {"enabledButtons", Value::list({"BET"})}}));
    else if (_phase == Phase::Insurance && !seat.box.isEmpty() && !seat.insures)
        ask("OfferInsuranceAction",
            Value::map({{"deadline", _question.deadline}, {"seats", Value::list({seat.number})},
                {"enabledButtons", Value::list({"INSURE"})}}));
    else if (const unsigned plays = choices(seat)) {
        const bool isTurn = &_seats[_turn] == &seat;
        const size_t hand = isTurn ? _hand : 0;
        Value fields = withChoices(aboutHand(seat, hand), seat, hand, plays);
        if (isTurn)
            fields.set("deadline", _question.deadline);
        ask(isTurn ? "ItsYourTurnAction" : "ReadyToPlayAction", std::move(fields));
    }
}

// Bets

void Dealer::begin()
{
    _shoe.layAside();
    if (_shoe.isDue()) {
        _shoe.shuffle();
        if (_rules.dealt > 0)
            _journal.tell("ShuffleAction");
    }
    _phase = Phase::Bets;
    _question = ask(_rules.timeToAct);
    _journal.tell("WaitingForBets", Value::map({{"deadline", _question.deadline}, {"enabledButtons", Value::list({"BET"})}}));
    for (Seat& seat : _seats) {
        seat.insures.reset();
        seat.acts = _journal.shown() + between(0.6, 2.5) * second;
    }
}

void Dealer::placeBet(Seat& seat, double amount)
{
    double& purse = seat.chips();
    amount = std::min({amount, _rules.maxBet, purse});
    if (amount < _rules.minBet)
        return;
    seat.box.bet(amount, purse);
    Value fields = withChips(aboutHand(seat, 0), seat);
    fields.set("betAmount", amount);
    _journal.tell("BetAction", std::move(fields), betPlaced);
}

void Dealer::bet(Seat& seat, double amount)
{
    if (_phase != Phase::Bets || !seat.box.isEmpty())
        return askAgain(seat);
    placeBet(seat, amount);
    goOn();
}

void Dealer::closeBets()
{
    for (Seat& seat : _seats) {
        if (seat.isNeighbour() && seat.box.isEmpty())
            placeBet(seat, _host.neighbourBets(seat));
    }
    std::ranges::all_of(_seats, [](const Seat& seat) { return seat.box.isEmpty(); }) ? begin() : deal();
}

// Cards

Card Dealer::nextCard(bool isWished)
{
    const Card drawn = _shoe.draw(); // also for a wished card: the clients count what is left in the shoe
    if (!isWished || _wished.empty())
        return drawn;
    const Card card = _wished.back();
    _wished.pop_back();
    return card;
}

void Dealer::deal()
{
    const CardWish wish = hasGuest() ? _host.wishedCards() : CardWish{};
    const Cards dealers = readCards(wish.dealer);
    std::vector<Cards> guests = wish.guests();
    _wished.clear();
    for (Seat& seat : _seats) {
        if (seat.guest)
            seat.missed = seat.box.isEmpty() ? seat.missed + 1 : 0;
        if (seat.isFree() || !seat.box.isEmpty())
            continue;
        Value fields = aboutHand(seat, 0);
        if (seat.guest && _host.roundsLeft() != 1) // so that the guest can already choose a bet for the next round
            fields.set("enabledButtons", Value::list({"BET"}));
        _journal.tell("SitOutAction", std::move(fields));
    }
    _journal.tell("FinishedBettingAction");
    _own.clear(_rules.dealsHoleCard);
    for (size_t round = 0; round < 2; ++round) {
        auto wished = guests.begin();
        for (Seat& seat : _seats) {
            if (seat.box.isEmpty())
                continue;
            const Cards own = seat.guest && wished != guests.end() ? *wished++ : Cards{};
            const Card drawn = _shoe.draw();
            seat.box.take(0, round < own.size() ? own[round] : drawn);
            _journal.tell(
                "DealAction", lastCard(aboutHand(seat, 0), seat.box.hands[0]), _rules.decks <= pitching ? pitched : dealt);
        }
        if (!round && !_rules.dealsHoleCard)
            continue;
        const Card drawn = _shoe.draw();
        _own.take(round < dealers.size() ? dealers[round] : drawn);
    }
    _wished = readCards(wish.next);
    std::ranges::reverse(_wished);

    if (!_own.asksForInsurance() || !hasGuest())
        return look();
    _phase = Phase::Insurance;
    _question = ask(insuranceTime);
    for (const Seat& seat : _seats) {
        if (seat.guest)
            askAgain(seat);
    }
}

// Insurance. The answers are told together: another player's answer would take the buttons from who still has to decide.

void Dealer::insure(Seat& seat, bool accepts)
{
    if (_phase != Phase::Insurance || seat.box.isEmpty() || seat.insures)
        return askAgain(seat);
    seat.insures = accepts;
    goOn();
}

double Dealer::takeInsurance(Seat& seat)
{
    if (!seat.insures.value_or(false))
        return 0;
    if (!seat.box.hands[0].isBlackjack())
        return seat.box.insure(seat.chips());
    const double won = seat.box.takeEvenMoney(seat.chips());
    _host.handOver(seat, won, true);
    return won;
}

void Dealer::closeInsurance()
{
    for (Seat& seat : _seats) {
        if (!seat.guest || seat.box.isEmpty())
            continue;
        const double amount = takeInsurance(seat);
        const bool isEven = seat.box.hands[0].isSettled;
        Value fields = withChips(aboutHand(seat, 0), seat);
        fields.set("insuranceAmount", amount);
        if (isEven)
            fields.set("evenMoney", true);
        _journal.tell("InsuranceAction", std::move(fields));
        if (isEven)
            _journal.tell("EndOfHandAction", withChips(aboutHand(seat, 0), seat));
    }
    look();
}

// The dealer checks for a blackjack before the first turn, if there is a second card.
void Dealer::look()
{
    if (_rules.dealsHoleCard && _own.mayBeBlackjack()) {
        _own.check();
        if (_own.hand().isBlackjack())
            return showBlackjack();
    }
    if (_rules.dealsHoleCard) {
        for (Seat& seat : _seats)
            endInsurance(seat);
    }
    beginTurns();
}

void Dealer::endInsurance(Seat& seat)
{
    if (seat.box.insurance <= 0)
        return;
    Value fields = aboutHand(seat, 0);
    fields.set("amount", seat.box.endInsurance(_own.hand().isBlackjack(), seat.chips()));
    _journal.tell("ResolveInsuranceAction", std::move(fields));
}

void Dealer::showBlackjack()
{
    _own.reveal();
    _own.tellBlackjack();
    for (Seat& seat : _seats) {
        if (seat.box.isEmpty() || seat.box.hands[0].isSettled)
            continue;
        endInsurance(seat);
        settle(seat, 0);
        _journal.tell("EndOfHandAction", withChips(aboutHand(seat, 0), seat));
    }
    endRound();
}

// Turns

unsigned Dealer::choices(const Seat& seat) const
{
    if (_phase != Phase::Turns || seat.box.isEmpty())
        return 0;
    const size_t turn = size_t(&seat - _seats.data());
    if (_turn > turn || (_turn < turn && seat.box.hands[0].isBlackjack()))
        return 0;
    return seat.box.choices(_turn == turn ? _hand : 0, seat.chips(), _rules);
}

Value Dealer::withChoices(Value fields, const Seat& seat, size_t hand, unsigned plays) const
{
    fields.set("enabledButtons", namesOf(plays));
    fields.set("strategyRecommends", nameOf(advise(seat.box.hands[hand], _own.open(), plays, _rules)));
    return fields;
}

Play Dealer::decisionOf(const Seat& seat, size_t hand)
{
    return decide(seat.habit == Seat::Lively ? Temper::Lively : Temper::Careful, seat.box.hands[hand], _own.open(),
        seat.box.choices(hand, seat.chips(), _rules), _rules, _dice);
}

void Dealer::beginTurns()
{
    _phase = Phase::Turns;
    _turn = _hand = 0;
    _hasBegun = false;
    bool isFirst = true;
    for (const Seat& seat : _seats) {
        if (seat.guest && !isFirst && choices(seat) && !seat.box.hands[0].isBlackjack()) // plays can be chosen in advance
            askAgain(seat);
        isFirst = isFirst && seat.box.isEmpty();
    }
    advance();
}

void Dealer::advance()
{
    for (; _turn < _seats.size(); ++_turn, _hand = 0) {
        Seat& seat = _seats[_turn];
        std::vector<Box::Played>& hands = seat.box.hands;
        if (hands.empty() || (!_hand && !_hasBegun && hands[0].isSettled)) // even money has been taken for this hand
            continue;
        for (; _hand < hands.size(); ++_hand, _hasBegun = false) {
            if (!std::exchange(_hasBegun, true))
                beginHand(seat, _hand);
            if (!hands[_hand].isDone) {
                seat.acts = _journal.shown() + between(0.3, 0.9) * second;
                return;
            }
        }
        _journal.tell("EndOfHandAction", withChips(aboutHand(seat, hands.size() - 1), seat));
    }
    playOwnHand();
}

void Dealer::beginHand(Seat& seat, size_t hand)
{
    if (seat.box.hands[hand].cards == 1) { // one of two split hands
        _journal.tell("ItsYourTurnAction", aboutHand(seat, hand));
        seat.box.take(hand, nextCard(seat.guest));
        return show(seat, hand);
    }
    if (seat.box.hands[hand].isBlackjack())
        return payBlackjack(seat, hand);
    _question = ask(_rules.timeToAct);
    Value fields = withChoices(aboutHand(seat, hand), seat, hand, seat.box.choices(hand, seat.chips(), _rules));
    fields.set("deadline", _question.deadline);
    _journal.tell("ItsYourTurnAction", std::move(fields));
}

void Dealer::payBlackjack(Seat& seat, size_t hand)
{
    if (_own.waitsForCard() && _own.mayBeBlackjack()) { // it waits for the dealer's second card
        seat.box.hands[hand].isDone = true;
        return;
    }
    const double won = seat.box.settle(hand, _own.hand(), _rules, seat.chips());
    _host.handOver(seat, won, true);
    Value fields = withChips(aboutHand(seat, hand), seat);
    fields.set("winAmount", won);
    _journal.tell("BlackjackAction", std::move(fields));
}

void Dealer::show(Seat& seat, size_t hand, bool isLast)
{
    Box::Played& played = seat.box.hands[hand];
    const unsigned plays = seat.box.choices(hand, seat.chips(), _rules);
    const bool isStuck = isLast || played.total() >= 21 || plays == Stand;
    Value fields = lastCard(aboutHand(seat, hand), played);
    if (!isStuck) {
        _question = ask(_rules.timeToAct, dealt);
        fields = withChoices(std::move(fields), seat, hand, plays);
        fields.set("deadline", _question.deadline);
    }
    _journal.tell("DealAction", std::move(fields), dealt);
    if (!isStuck)
        return;
    played.isDone = true;
    if (played.isBust()) {
        _host.handOver(seat, seat.box.settle(hand, _own.hand(), _rules, seat.chips()), false);
        _journal.tell("BustAction", aboutHand(seat, hand));
        return;
    }
    if (played.isBlackjack())
        return payBlackjack(seat, hand);
    _journal.tell("StandAction", aboutHand(seat, hand));
}

void Dealer::play(Seat& seat, Play play, int hand)
{
    const bool isTurn = _phase == Phase::Turns && &_seats[_turn] == &seat && (hand < 0 || size_t(hand) == _hand);
    if (!isTurn || !(choices(seat) & play))
        return askAgain(seat);
    act(seat, _hand, play);
    advance();
}

void Dealer::act(Seat& seat, size_t hand, Play play)
{
    Value fields = aboutHand(seat, hand);
    switch (play) {
    case Hit:
        seat.box.take(hand, nextCard(seat.guest));
        _journal.tell("HitAction", lastCard(std::move(fields), seat.box.hands[hand]));
        return show(seat, hand);
    case Double:
        seat.box.doubleDown(hand, seat.chips());
        fields = withChips(std::move(fields), seat);
        fields.set("newBet", seat.box.hands[hand].bet);
        _journal.tell("DoubleDownAction", std::move(fields));
        seat.box.take(hand, nextCard(seat.guest));
        return show(seat, hand, true);
    case Split: {
        const size_t other = seat.box.split(hand, seat.chips());
        const Box::Played &first = seat.box.hands[hand], &second = seat.box.hands[other];
        fields = withChips(std::move(fields), seat);
        fields.set("newHandNumber", other);
        fields.set("card", first.list[0].id());
        fields.set("newCard", second.list[0].id());
        fields.set("handValues", first.totals());
        fields.set("newHandValues", second.totals());
        _journal.tell("SplitAction", std::move(fields));
        seat.box.take(hand, nextCard(seat.guest));
        return show(seat, hand);
    }
    case Surrender: {
        const double bet = seat.box.hands[hand].bet, back = seat.box.surrender(hand, seat.chips());
        _host.handOver(seat, back - bet, false);
        fields = withChips(std::move(fields), seat);
        fields.set("amount", back);
        _journal.tell("SurrenderAction", std::move(fields));
        return;
    }
    default:
        seat.box.hands[hand].isDone = true;
        _journal.tell("StandAction", std::move(fields));
    }
}

// The end of a round

void Dealer::finish()
{
    if (_phase == Phase::Insurance)
        closeInsurance();
    while (_phase == Phase::Turns && hasGuest()) {
        Seat& seat = _seats[_turn];
        act(seat, _hand, seat.guest ? Stand : decisionOf(seat, _hand));
        advance();
    }
}

void Dealer::excuse(Seat& seat)
{
    if (seat.box.isEmpty())
        return;
    double& purse = seat.chips();
    if (_phase == Phase::Bets) { // no card has been dealt: the bet is returned
        purse += std::exchange(seat.box, {}).staked;
        return;
    }
    if (_phase == Phase::Insurance)
        takeInsurance(seat);
    Shoe shoe = _shoe;
    Hand dealer = _own.hand();
    for (size_t hand = 0; hand < seat.box.hands.size(); ++hand) {
        if (seat.box.hands[hand].cards == 1)
            seat.box.take(hand, shoe.draw());
    }
    while (dealerDraws(dealer, _rules))
        dealer.take(shoe.draw());
    seat.box.endInsurance(dealer.isBlackjack(), purse);
    for (size_t hand = 0; hand < seat.box.hands.size(); ++hand) {
        const Box::Played& played = seat.box.hands[hand];
        if (!played.isSettled)
            _host.handOver(seat, seat.box.settle(hand, dealer, _rules, purse), played.isBlackjack() && !dealer.isBlackjack());
    }
    seat.box = {};
    if (_phase == Phase::Turns && &_seats[_turn] == &seat) {
        _hasBegun = false;
        advance();
    }
}

void Dealer::playOwnHand()
{
    if (_rules.dealsHoleCard)
        _own.reveal();
    const bool isAwaited = std::ranges::any_of(_seats,
        [](const Seat& seat) { return seat.box.insurance > 0 || !std::ranges::all_of(seat.box.hands, &Box::Played::isSettled); });
    while (isAwaited && dealerDraws(_own.hand(), _rules))
        _own.take(nextCard(true));
    if (_own.hand().isBlackjack())
        _own.tellBlackjack();
    for (Seat& seat : _seats)
        endInsurance(seat);
    const char* reason = !isAwaited ? "nobody waits" : _own.hand().isBust() ? "bust" : "stands";
    _journal.tell("DealerDoneAction", Value::map({{"reason", reason}}));
    for (Seat& seat : _seats) {
        for (size_t hand = 0; hand < seat.box.hands.size(); ++hand) {
            if (!seat.box.hands[hand].isSettled)
                settle(seat, hand);
        }
    }
    endRound();
}

void Dealer::settle(Seat& seat, size_t hand)
{
    if (seat.box.hands[hand].isBlackjack() && !_own.hand().isBlackjack())
        return payBlackjack(seat, hand);
    const double won = seat.box.settle(hand, _own.hand(), _rules, seat.chips());
    _host.handOver(seat, won, false);
    if (won < 0)
        return _journal.tell("LoseAction", aboutHand(seat, hand), paid);
    Value fields = withChips(aboutHand(seat, hand), seat);
    if (won > 0)
        fields.set("winAmount", won);
    _journal.tell(won > 0 ? "WinAction" : "PushAction", std::move(fields), paid);
}

void Dealer::endRound()
{
    _own.clear(_rules.dealsHoleCard);
    _phase = Phase::Waiting;
    _host.roundOver();
}

// Records for the client

Value Dealer::buttons(const Seat& seat, size_t hand) const
{
    if (hand >= seat.box.hands.size()) // a bet for this round, or for the next one
        return _phase == Phase::Bets || (!isWaiting() && _host.roundsLeft() != 1) ? Value::list({"BET"}) : Value::list();
    if (_phase == Phase::Insurance)
        return seat.insures ? Value::list() : Value::list({"INSURE"});
    const bool isTurn = _phase == Phase::Turns && &_seats[_turn] == &seat;
    return namesOf(hand == (isTurn ? _hand : 0) ? choices(seat) : 0u);
}

}
