#include "twentyOne/DealersHand.h"
#include "animations/AnimationUtil.h"
#include "time/Timeline.h"
#include "twentyOne/BJSlotsView.h"
#include "viewLayout/LayoutGroup.h"
#include <ranges>

namespace view {

using animations::AnimationUtil;

namespace {

constexpr const char *deal = "dealerCards", *discard = "discardedCards"; // names of animations, each runs only once at a time
constexpr double betweenDiscards = 0.1; // seconds

}

DealersHand::DealersHand(BJSlotsView& view)
    : _view(view)
{
}

// Places

double DealersHand::cardScale() const
{
    return _view.dealerArea().actualHeight() / _view.reelEngine().symbolHeight;
}

// The cards lie side by side, and overlap when the area is too narrow.
Point DealersHand::placeOf(size_t card, size_t count) const
{
    const auto& area = _view.dealerArea();
    const double width = _view.reelEngine().symbolWidth * cardScale();
    const double step = count > 1 ? std::min(width, (area.actualWidth() - width) / double(count - 1)) : width;
    return {width / 2 + double(card) * step, area.actualHeight() / 2};
}

int DealersHand::valueWith(size_t card) const
{
    return card < _values.size() ? _values[card] : 0;
}

void DealersHand::makeRoomFor(size_t card)
{
    constexpr double seconds = 0.2;
    for (size_t i = 0; i < std::min(card, _cards.size()); ++i) {
        const double x = placeOf(i, card + 1).x;
        if (x != placeOf(i, card).x)
            _view.machineClock().tweens.addUntracked(Tween::to(*_cards[i], seconds, {{"x", x}}));
    }
}

// Dealing

DealersHand::Card DealersHand::addCard(const std::string& name, size_t number, double scale)
{
    Card card = dynamic_cast<util::CardSymbol*>(_view.reelEngine().makeSymbolDisplayObject(name).get());
    if (!card)
        card = make<util::CardSymbol>(); // an empty symbol replaces a missing picture
    card->cardNumber = int(number);
    card->handValue = valueWith(number);
    card->setScaleX(scale);
    card->setScaleY(scale);
    _view.dealerArea().addChild(card);
    return card;
}

void DealersHand::play(Ref<Timeline> cards)
{
    _view.machineClock().tweens.add(deal, std::move(cards));
}

void DealersHand::setDealerCards(std::vector<std::string> cards, std::vector<int32_t> handValues)
{
    constexpr double untilBell = 0.25;
    _names = std::move(cards);
    _values = std::move(handValues);
    _turn = Dealt;
    if (_names.size() < 2)
        return;
    Ref<Timeline> first = Timeline::make();
    addDealerCard(*first, 0, _names[0], valueWith(0));
    addDealerCard(*first, _view.rules().timeBetweenDealerCards, dataModel::spec::BJSlotMachineSpec::FACE_DOWN, valueWith(0));
    if (hasAceUp())
        first->call(bind([this] { _view.playSound("bellToll"); }), untilBell);
    play(std::move(first));
}

void DealersHand::addDealerCard(Timeline& cards, double at, const std::string& name, int reportedValue)
{
    constexpr double farAway = 0.4; // scale at the start of the flight
    const size_t number = _cards.size();
    const double scale = cardScale();
    Card card = addCard(name, number, farAway);
    _cards.push_back(card);
    const Point start = _view.dealerSpawnPoint();
    card->setX(start.x);
    card->setY(start.y);
    card->setAlpha(0);
    TweenSettings flight{.ease = ease::cubicIn};
    flight.onStart = bind([this] { _view.localSoundManager()->playSoundFromCollection("cards", "game"); });
    flight.onComplete = bind([this, number, reportedValue] { cardDealComplete(number, reportedValue); });
    cards.insert(
        AnimationUtil::arcTo(*card, _view.rules().dealerCardDealTime, start, placeOf(number, number + 1), std::move(flight),
            {.initialAngleOffset = -0.4,
                .initialAngleVariance = 0.2,
                .changes = {{"alpha", 1}, {"scaleX", scale}, {"scaleY", scale}}}),
        at);
}

void DealersHand::cardDealComplete(size_t number, int reportedValue)
{
    _view.setDealerHandValue(reportedValue);
    _view.takeFromShoe(1);
    makeRoomFor(number);
    if (number > 1)
        testDone(number);
}

// The dealer's turn

void DealersHand::continueDealerCards()
{
    if (_turn != Dealt)
        return;
    _view.machineClock().tweens.complete(deal, Animation::Fire);
    _turn = Turning;
    if (_cards.size() < 2)
        return dealerDone();
    const auto& rules = _view.rules();
    const double half = hasAceUp() ? rules.dealerCardRevealTime * 2 : rules.dealerCardRevealTime / 2;
    _view.playSound("dealerReveal");
    if (hasAceUp())
        _view.playSound("drumroll");

    Ref<Timeline> turn = Timeline::make();
    revealDealerCard(*turn, half);
    for (size_t card = 2; card < _names.size(); ++card)
        addDealerCard(*turn, 2 * half + double(card - 2) * rules.timeBetweenDealerCards, _names[card], valueWith(card));
    _view.playSound("dealerTurn");
    play(std::move(turn));
}

void DealersHand::revealDealerCard(Timeline& turn, double half)
{
    Card back = _cards[1], hole = addCard(_names[1], 1, cardScale());
    hole->setX(back->x());
    hole->setY(back->y());
    hole->setScaleX(0);
    _cards[1] = hole;
    turn.insert(Tween::to(*back, half, {{"scaleX", 0}}, {.onComplete = bind([this, back] {
        back->removeFromParent(true);
        _view.setDealerHandValue(valueWith(1));
    })}),
        0);
    turn.insert(Tween::to(*hole, half, {{"scaleX", cardScale()}}, {.onComplete = bind([this] { revealed(); })}), half);
}

void DealersHand::revealed()
{
    _turn = Revealed;
    if (hasAceUp())
        _view.localSoundManager()->stopSoundBySoundId("drumroll");
    testDone(1);
    _view.showHeldBlackjacks();
}

void DealersHand::testDone(size_t number)
{
    if (_view.reelEngine().reelState() == util::ReelEngine::REEL_STATE_STOPPED && number + 1 == _names.size())
        dealerDone();
}

void DealersHand::dealerDone()
{
    if (std::exchange(_turn, Done) != Done)
        _dealerDone->dispatch();
}

void DealersHand::finishAtOnce()
{
    _view.machineClock().tweens.complete(discard, Animation::Fire);
    continueDealerCards();
    _view.machineClock().tweens.complete(deal, Animation::Fire);
    dealerDone();
}

// Outcome

void DealersHand::showOutcome(int handValue)
{
    const int best = _view.rules().maxHandValue;
    if (handValue < best)
        return;
    const bool isBust = handValue > best;
    const char* name = isBust ? "dealerBust" : _names.size() == 2 ? "dealerBlackjack" : "dealer21";
    _view.playSound(isBust ? "dealerBust" : "dealerBlackjack");
    clearOutcome();
    _outcome = _view.playAnimation(name);
    if (_outcome)
        _view.machineClock().tweens.addUntracked(_outcome);
    if (!isBust)
        return;
    constexpr double seconds = 1, most = 0.1; // radians
    for (const Card& card : _cards) {
        _view.spinClock().tweens.addUntracked(
            Tween::to(*card, seconds, {{"rotation", (2 * random().uniform() - 1) * most}}, {.ease = ease::elasticOut}));
    }
}

void DealersHand::clearOutcome()
{
    if (const Ref<Animation> shown = std::exchange(_outcome, nullptr)) {
        shown->seek(0);
        shown->kill();
    }
}

// Discarding

void DealersHand::discardDealerCards()
{
    auto& tweens = _view.machineClock().tweens;
    tweens.complete(discard, Animation::Fire);
    tweens.kill(deal);
    _turn = Dealt; // ready for the next hand
    _names.clear();
    if (_cards.empty())
        return;
    Ref<Timeline> away = Timeline::make();
    double at = 0;
    for (const Card& card : std::exchange(_cards, {}) | std::views::reverse) {
        away->insert(Tween::to(*card, _view.rules().dealerCardDisposeTime, {{"x", -200}, {"y", 0}, {"alpha", 0}, {"scaleX", 0}},
                         {.onComplete = bind([card] { card->removeFromParent(true); })}),
            at);
        at += betweenDiscards;
    }
    tweens.add(discard, away);
    _view.playSound("clearCards");
}

}
