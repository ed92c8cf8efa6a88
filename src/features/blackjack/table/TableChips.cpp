#include "blackjack/table/TableChips.h"
#include "animations/AnimationFactory.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/TableCards.h"
#include "display/Touch.h"
#include "kit/Label.h"
#include "texts/LocUtil.h"

namespace mediator {

using dataModel::TableData;

namespace {

constexpr int64_t highest = 60; // chips per stack; the badge shows the full value
constexpr double tipTime = 1; // seconds

std::string pictureOf(double chip)
{
    std::string name = numberText(chip);
    if (const size_t point = name.find('.'); point != name.npos)
        name.erase(point, 1);
    return "Chips/Chip_" + name;
}

}

TableChips::TableChips(TableViewMediator& table)
    : TablePart(table)
{
}

void TableChips::setUp()
{
    listen(_model->onBetChange, &TableChips::betChanged);
    listen(_model->onDoubleDown, &TableChips::doubled);
    listen(_model->onSurrender, &TableChips::surrendered);
    listen(_model->onTakeInsurance, &TableChips::insure);
    listen(*_cues->resolveInsurance, &TableChips::resolveInsurance);
    listen(_model->onTippedDealer, &TableChips::tipDealer);
}

const dataModel::settings::ChipSettingsData& TableChips::places() const
{
    return _table.settings<dataModel::settings::ChipSettingsData>("chipSettings");
}

// Stacks

TableChips::Stack TableChips::make(int32_t seat, double amount, display::Container* container)
{
    auto stack = ::make<ChipStack>();
    stack->value = amount;
    int64_t room = highest;
    for (const ChipsOf& kind : ChipsUtil::buildStack(amount)) {
        const int64_t count = std::min(kind.count, room);
        room -= count;
        for (int64_t i = 0; i < count; ++i) {
            auto chip = ::make<display::Image>(layout().getTexture(pictureOf(kind.value)));
            chip->setName("chip_" + numberText(kind.value));
            listen(*chip, display::EventType::Touch, [this, seat, stack = Weak(stack)](const display::TouchEvent& event) {
                if (stack)
                    touched(event, seat, *stack);
            });
            stack->chips.push_back(chip);
        }
    }
    for (size_t i = 0; container && i < stack->chips.size(); ++i) // below the other stacks
        container->addChildAt(stack->chips[i], int(i));
    return stack;
}

void TableChips::add(int32_t seat, int32_t hand, Slot slot, double amount)
{
    Stack& place = _seats[size_t(seat)].hands[size_t(hand)][slot];
    remove(seat, place);
    place = make(seat, amount, container(seat, hand));
}

void TableChips::remove(int32_t seat, Stack& place)
{
    const Stack stack = std::exchange(place, nullptr);
    if (!stack)
        return;
    show("chipStackValue", seat, false);
    for (const auto& chip : stack->chips)
        chip->removeFromParent(true);
}

void TableChips::removeBets(int32_t seat)
{
    for (auto& hand : _seats[size_t(seat)].hands) {
        for (Stack& stack : hand)
            remove(seat, stack);
    }
}

void TableChips::clearSeat(int32_t seat)
{
    if (!isDrawn(seat))
        return;
    removeBets(seat);
    remove(seat, _seats[size_t(seat)].insurance);
    remove(seat, _seats[size_t(seat)].insurancePayout);
    remove(seat, _seats[size_t(seat)].tip);
    show("chipStackValue", seat, false);
    if (auto* chips = getFromGroup<display::Container>("chips", seat)) // also removes chips that are still flying
        chips->removeChildren(0, -1, true);
    for (int slot = 0; slot < MAX_MINI_HANDS; ++slot) {
        if (auto* chips = getFromGroup<display::Container>("miniChips", seat * MAX_MINI_HANDS + slot))
            chips->removeChildren(0, -1, true);
    }
}

void TableChips::drawSeat(int32_t seat)
{
    const SeatData* known = _model->getSeat(seat);
    if (!known || !isDrawn(seat))
        return;
    for (size_t hand = 0; hand < known->hands.size() && hand < MAX_HANDS; ++hand) {
        const HandData* played = known->hands[hand].get();
        if (!played || !played->hasBet())
            continue;
        const double added = !played->isDoubledDown() ? 0 : played->doubleBet > 0 ? played->doubleBet : played->bet / 2;
        add(seat, int32_t(hand), INITIAL_BET, played->bet - added);
        if (added > 0)
            add(seat, int32_t(hand), DOUBLE_DOWN, added);
    }
    arrange(seat);
}

// Positions

display::Container* TableChips::container(int32_t seat, int32_t hand) const
{
    const auto& cards = _table.cards();
    return cards.isCurrentHand(seat, hand)
        ? getFromGroup<display::Container>("chips", seat)
        : getFromGroup<display::Container>("miniChips", seat * MAX_MINI_HANDS + cards.miniSlot(seat, hand));
}

double TableChips::scaleOf(int32_t seat, int32_t hand) const
{
    return _table.cards().isCurrentHand(seat, hand) ? 1 : places().miniChipScale;
}

double TableChips::stepOf(int32_t seat, int32_t hand) const
{
    return _table.cards().isCurrentHand(seat, hand) ? places().chipStackOffsetY : places().miniChipStackOffsetY;
}

// The position of the bottom chip. A bet and its double are beside each other, winnings are behind their bets.
Point TableChips::placeOf(int32_t seat, int32_t hand, Slot slot) const
{
    const auto& places = this->places();
    const bool isCurrent = _table.cards().isCurrentHand(seat, hand);
    Point place;
    if (isCurrent) {
        const auto* area = getControlFromGroup("seat", seat);
        const double scale = area && area->scaleX() != 0 ? area->scaleX() : 1;
        place = {std::trunc((area ? area->width() / scale : 0) / 2 - places.chipWidth / 2.), double(places.y)};
    } else if (const auto* cards = _table.cards().miniCards(seat, hand)) {
        place = {cards->x() - 2 * places.miniChipWidth, cards->y() + places.miniChipStackOffsetY};
    }
    const double aside = isCurrent ? places.chipStackDoubleDownOffsetX : places.miniChipStackDoubleDownOffsetX;
    if (slot == DOUBLE_DOWN || slot == DOUBLE_WIN)
        place.x -= aside;
    else if (has(seat, hand, DOUBLE_DOWN))
        place.x += aside;
    if (slot == BET_WIN || slot == DOUBLE_WIN)
        place.y -= isCurrent ? places.chipHeight : places.miniChipHeight;
    return place;
}

void TableChips::pile(const ChipStack& stack, Point bottom, double step, double scale)
{
    for (const auto& chip : stack.chips) {
        chip->setScaleX(scale);
        chip->setScaleY(scale);
        chip->setX(bottom.x);
        chip->setY(bottom.y);
        bottom.y -= step;
    }
}

void TableChips::arrange(int32_t seat)
{
    const Seat& state = _seats[size_t(seat)];
    for (int32_t hand = 0; hand < MAX_HANDS; ++hand) {
        for (int slot = 0; slot < MAX_STACKS; ++slot) {
            if (const Stack& stack = state.hands[size_t(hand)][size_t(slot)])
                pile(*stack, placeOf(seat, hand, Slot(slot)), stepOf(seat, hand), scaleOf(seat, hand));
        }
    }
    const auto& places = this->places();
    if (state.insurance)
        pile(*state.insurance, {double(places.insuranceChipStackX), double(places.insuranceChipStackY)}, places.chipStackOffsetY,
            1);
}

void TableChips::handChanged(int32_t seat)
{
    for (int32_t hand = 0; hand < MAX_HANDS; ++hand) {
        auto* place = container(seat, hand);
        for (const Stack& stack : _seats[size_t(seat)].hands[size_t(hand)]) {
            for (size_t i = 0; place && stack && i < stack->chips.size(); ++i)
                place->addChildAt(stack->chips[i], int(i));
        }
    }
    arrange(seat);
}

// Bets

void TableChips::betChanged(int32_t seat, int32_t hand)
{
    const HandData* played = _model->getHand(seat, hand);
    if (!played || !isDrawn(seat) || (_model->state() != TableData::BET_STATE && _model->state() != TableData::IDLE_STATE))
        return;
    removeBets(seat);
    if (played->hasBet())
        add(seat, 0, INITIAL_BET, played->bet);
    arrange(seat);
}

void TableChips::split(int32_t seat, int32_t hand, int32_t newHand)
{
    if (const HandData* played = _model->getHand(seat, hand); played && played->hasBet())
        add(seat, newHand, INITIAL_BET, played->bet);
    arrange(seat);
}

void TableChips::doubled(int32_t seat, int32_t hand)
{
    const HandData* played = _model->getHand(seat, hand);
    if (!played || !isDrawn(seat) || hand >= MAX_HANDS)
        return;
    _table.cards().revealAll(seat, hand, true);
    add(seat, hand, DOUBLE_DOWN, played->doubleBet);
    arrange(seat);
}

// Splits the bet into two stacks and moves one of them to the dealer.
void TableChips::surrendered(int32_t seat)
{
    const HandData* played = _model->getHand(seat, 0);
    if (!played || !isDrawn(seat))
        return;
    removeBets(seat);
    add(seat, 0, INITIAL_BET, played->bet);
    add(seat, 0, DOUBLE_DOWN, played->bet);
    arrange(seat);
    lose(seat, 0, _seats[size_t(seat)].hands[0][DOUBLE_DOWN]);
}

// To and from the dealer

Point TableChips::dealerIn(const display::Container& container) const
{
    return container.fromStage({double(places().dealerPosX), double(places().dealerPosY)});
}

// The place is free at once, while the chips still move.
void TableChips::lose(int32_t seat, int32_t hand, Stack& place)
{
    if (auto* chips = place ? container(seat, hand) : nullptr)
        send(seat, *chips, place);
}

void TableChips::send(int32_t seat, display::Container& container, Stack& place)
{
    const Stack stack = std::exchange(place, nullptr);
    show("chipStackValue", seat, false);
    Value chips = Value::list();
    for (const auto& chip : stack->chips) {
        chip->setTouchable(false);
        chips.add(chip);
    }
    const Point dealer = dealerIn(container);
    animations::AnimationFactory::CreateAnimationFromTypeName("animations.LoseChipsAnimation",
        Value::map({{"chipStack", chips}, {"endX", dealer.x}, {"endY", dealer.y}}), bind([stack] {
            for (const auto& chip : stack->chips)
                chip->removeFromParent(true);
        }),
        &motions());
}

void TableChips::loseAll(int32_t seat, int32_t hand)
{
    if (!isDrawn(seat) || hand < 0 || hand >= MAX_HANDS)
        return;
    for (Stack& stack : _seats[size_t(seat)].hands[size_t(hand)])
        lose(seat, hand, stack);
}

void TableChips::win(int32_t seat, int32_t hand, Slot slot, double amount, Callback<> landed)
{
    auto* chips = container(seat, hand);
    if (!chips)
        return;
    add(seat, hand, slot, amount);
    const Stack& stack = _seats[size_t(seat)].hands[size_t(hand)][slot];
    pile(*stack, {}, 0, scaleOf(seat, hand));
    fly(stack, *chips, placeOf(seat, hand, slot), stepOf(seat, hand), std::move(landed));
}

void TableChips::fly(const Stack& stack, display::Container& container, Point end, double step, Callback<> landed)
{
    if (stack->chips.empty())
        return;
    Value chips = Value::list();
    for (const auto& chip : stack->chips)
        chips.add(chip);
    const Point dealer = dealerIn(container);
    animations::AnimationFactory::CreateAnimationFromTypeName("animations.WinChipsAnimation",
        Value::map({{"chipStack", chips}, {"startX", dealer.x}, {"startY", dealer.y}, {"endX", end.x}, {"endY", end.y},
            {"width", stack->chips[0]->width()}, {"height", stack->chips[0]->height()}, {"yOffset", step}}),
        std::move(landed), &motions());
}

// Insurance and tips

void TableChips::insure(int32_t seat, double amount)
{
    if (!isDrawn(seat) || !(amount > 0))
        return;
    Stack& place = _seats[size_t(seat)].insurance;
    remove(seat, place);
    place = make(seat, amount, getFromGroup<display::Container>("chips", seat));
    arrange(seat);
}

void TableChips::resolveInsurance(int32_t seat, double amount)
{
    auto* chips = isDrawn(seat) ? getFromGroup<display::Container>("chips", seat) : nullptr;
    if (!chips)
        return;
    Seat& state = _seats[size_t(seat)];
    if (!(amount > 0)) {
        if (state.insurance)
            send(seat, *chips, state.insurance);
        return;
    }
    remove(seat, state.insurancePayout);
    state.insurancePayout = make(seat, amount, chips);
    const auto& places = this->places();
    fly(state.insurancePayout, *chips,
        {double(places.insuranceChipStackX), double(places.insuranceChipStackY - places.chipHeight)}, places.chipStackOffsetY,
        {});
}

// The tip is in the place of an insurance, or beside it.
void TableChips::tipDealer(int32_t seat, double amount)
{
    auto* chips = isDrawn(seat) ? getFromGroup<display::Container>("chips", seat) : nullptr;
    if (!chips || !(amount > 0))
        return;
    Seat& state = _seats[size_t(seat)];
    remove(seat, state.tip);
    state.tip = make(seat, amount, chips);
    const auto& places = this->places();
    pile(*state.tip,
        {double(places.insuranceChipStackX + (state.insurance ? places.chipWidth : 0)), double(places.insuranceChipStackY)},
        places.chipStackOffsetY, 1);
    later(tipTime, [this, seat, chips] {
        if (Stack& tip = _seats[size_t(seat)].tip)
            send(seat, *chips, tip);
    });
}

// Value of a stack

void TableChips::touched(const display::TouchEvent& event, int32_t seat, const ChipStack& stack)
{
    const display::Touch* touch = event.touch(event.currentTarget());
    auto* badge = getControlFromGroup("chipStackValue", seat);
    if (!badge || !touch || touch->isOver())
        return show("chipStackValue", seat, false);
    const auto& top = *stack.chips.back();
    if (badge->parent() && top.parent()) {
        const Point place = badge->parent()->fromStage(top.parent()->toStage({top.x() + top.width() / 2, top.y()}));
        badge->setX(place.x - badge->width() / 2);
        badge->setY(place.y - badge->height());
    }
    write(getLabelFromGroup("chipStackValueLabel", seat), util::LocUtil::numberToCurrency(stack.value, false, false, 5, 3));
    badge->setVisible(true);
}

}
