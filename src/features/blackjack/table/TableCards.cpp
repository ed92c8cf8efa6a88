#include "blackjack/table/TableCards.h"
#include "animations/AnimationFactory.h"
#include "base/Random.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/TableChips.h"
#include "blackjack/table/TableEffects.h"
#include "core/ConsoleModel.h"
#include "core/ErrorManager.h"
#include "core/StringUtil.h"
#include "kit/Label.h"
#include <numbers>

namespace mediator {

namespace StringUtil = util::StringUtil;

namespace {

constexpr double degree = std::numbers::pi / 180;
constexpr Color white = 0xFFFFFF, grey = 0x888888;

// The distance between cards. Those of a long row move together, so that it ends within the room beside its first card.
double stepOf(double usual, int count, double room)
{
    return count > 1 ? std::min(usual, room / (count - 1)) : usual;
}

enum class HandKind { Dealers, Played, Resting };

// isTight: small hands of the next player lie beside this one.
CardPlace placeOfCard(const dataModel::settings::CardSettingsData& places, HandKind kind, int card, int count, bool isTight)
{
    constexpr double besideDealer = 312, besidePlayer = 110, besideSmallHands = 70;
    const double room = isTight ? besideSmallHands : besidePlayer;
    switch (kind) {
    case HandKind::Dealers: { // the row stays centred
        const double offset = places.dealerCardOffsetX, step = stepOf(offset, count, besideDealer);
        const double first = count < 3 ? 0 : (offset - (count - 1) * step) / 2;
        return {double(places.dealerCardPosX) + std::trunc(first + card * step), double(places.dealerCardPosY)};
    }
    case HandKind::Played: {
        const double offset = places.nextCardOffsetX, step = stepOf(offset, count, room);
        const double rise = offset != 0 ? places.nextCardOffsetY * step / offset : places.nextCardOffsetY;
        return {places.cardPosX + card * step, places.cardPosY + card * rise};
    }
    case HandKind::Resting:
        break;
    }
    const double step = stepOf(std::trunc(places.nextCardOffsetX * places.inactiveCardsScale) - 4, count, room);
    return {places.cardPosX + card * step, double(places.cardPosY), places.inactiveCardsScale,
        count > 1 ? (card + 1 - count / 2.) * 5 : 0};
}

}

std::string totalsText(const std::vector<int32_t>& values)
{
    if (values.empty() || values[0] <= 0 || (values.size() == 1 && values[0] > 21))
        return {};
    if (std::ranges::find(values, 21) != values.end())
        return "21";
    std::string text;
    for (int32_t value : values)
        text += (text.empty() ? "" : " / ") + std::to_string(value);
    return text;
}

// Setup

TableCards::TableCards(TableViewMediator& table)
    : TablePart(table)
{
}

const dataModel::settings::CardSettingsData& TableCards::places() const
{
    return _table.settings<dataModel::settings::CardSettingsData>("cardSettings");
}

const dataModel::settings::CardAnimationSettings& TableCards::moves() const
{
    return _table.settings<dataModel::settings::CardAnimationSettings>("cardAnimationSettings");
}

void TableCards::setUp()
{
    listen(_model->onAddCard, &TableCards::deal);
    listen(_model->onReplaceCard, [this](int32_t seat, int32_t hand, int32_t place, const std::string& card, const Shown& shown) {
        replace(seat, hand, place, card, shown, false);
    });
    listen(_model->onSplitCards, &TableCards::split);
    listen(_model->onHandValueChange, &TableCards::valuesChanged);
    listen(*_cues->dealerChecksCard, &TableCards::checkCard);
    listen(*_cues->showHandIndicator, &TableCards::showActiveHand);
    listen(*_cues->hideHandIndicator, &TableCards::releaseHand);
    listen(*_cues->handLost, &TableCards::messUp);
}

// The player on the right plays first, so their hands are split before this row grows.
bool TableCards::isBesideSmallHands(int32_t seat) const
{
    return seat > 1 && !_seats[size_t(seat - 1)].hands[1].empty();
}

int TableCards::miniSlot(int32_t seat, int32_t hand) const
{
    return hand > _seats[size_t(seat)].current ? hand - 1 : hand;
}

display::Container* TableCards::miniCards(int32_t seat, int32_t hand) const
{
    return getFromGroup<display::Container>("miniCards", seat * MAX_MINI_HANDS + miniSlot(seat, hand));
}

display::Container* TableCards::containerOf(int32_t seat, int32_t hand) const
{
    return isCurrentHand(seat, hand) ? cardsOf(seat) : miniCards(seat, hand);
}

// With one or two decks, the other players' cards are face down.
bool TableCards::isHidden(int32_t seat) const
{
    return spec().isDealtFromHand() && !isDealer(seat) && !isOwn(seat);
}

// Cards

Ref<display::Texture> TableCards::textureOf(const std::string& card, Deck deck) const
{
    const std::string id = StringUtil::lowerCase(card);
    Ref<display::Texture> texture;
    if (view().hasHighVisDeck)
        texture = layout().getTexture((deck == Mini ? "HighVisMiniCardDeck/" : "HighVisDeck/") + id);
    return texture ? texture : layout().getTexture((deck == Mini ? "MiniCardDeck/" : "Deck/") + id);
}

Ref<display::Image> TableCards::add(int32_t seat, int32_t hand, const std::string& card)
{
    auto image = make<display::Image>(textureOf(card, isCurrentHand(seat, hand) ? Normal : Mini));
    image->setName(StringUtil::lowerCase(card));
    image->setPivotX(image->width() / 2);
    image->setPivotY(image->height() / 2);
    if (auto* container = containerOf(seat, hand))
        container->addChild(image);
    return image;
}

void TableCards::deal(int32_t seat, int32_t hand, const std::string& card, const Shown& shown)
{
    if (!isDrawn(seat) || hand < 0 || hand >= MAX_HANDS)
        return shown();
    auto& cards = _seats[size_t(seat)].hands[size_t(hand)];
    const HandData* dealt = _model->getHand(seat, hand);
    const bool isFaceDown = isHidden(seat) && cards.size() < 2 && !(dealt && dealt->hasSplit);
    cards.push_back(isFaceDown ? FACE_DOWN_CARD_ID : card);
    const Ref<display::Image> image = add(seat, hand, cards.back());
    if (isCurrentHand(seat, hand))
        placeCards(seat, isDealer(seat), isDealer(seat));
    else
        placeMiniCards(seat);
    animateDeal(seat, *image, cards.back(), shown);
    playAnySound("cardDealSounds");
}

void TableCards::replace(int32_t seat, int32_t hand, int32_t number, const std::string& card, const Shown& shown, bool isInstant)
{
    if (!isDrawn(seat) || hand < 0 || hand >= MAX_HANDS)
        return shown();
    auto& cards = _seats[size_t(seat)].hands[size_t(hand)];
    auto* container = containerOf(seat, hand);
    auto* image = container && number >= 0 && number < container->numChildren()
        ? dynamic_cast<display::Image*>(container->childAt(number))
        : nullptr;
    playAnySound("cardDealSounds");
    if (!image || size_t(number) >= cards.size()) {
        const std::string what = "There is no card " + std::to_string(number) + " in hand " + std::to_string(seat) + "."
            + std::to_string(hand) + " to turn over";
        _console->logError(what);
        _errors->reportClientError({.name = "Blackjack table",
            .message = what,
            .stackTrace = util::ErrorManager::getConsoleTrace(*_console),
            .details = Value::map({{"seat", seat}, {"hand", hand}, {"card", number}})});
        return shown();
    }
    if (cards[size_t(number)] == card)
        return shown();
    cards[size_t(number)] = card;
    const Deck deck = isCurrentHand(seat, hand) ? Normal : Mini;
    image->setName(StringUtil::lowerCase(card));
    image->setTexture(textureOf(card, deck));

    const auto& moves = this->moves();
    Value settings = Value::map(
        {{"image", Ref(image)}, {"startTexture", textureOf(FACE_DOWN_CARD_ID, deck)}, {"endTexture", image->texture()}});
    if (isDealer(seat)) {
        auto* next
            = number + 1 < container->numChildren() ? dynamic_cast<display::Image*>(container->childAt(number + 1)) : nullptr;
        if (next) // the next card covers this one
            settings.set("image2", Ref(next));
        settings.set("cards", Ref(container));
        settings.set("duration", moves.dealerCardFlipDuration);
        settings.set("x", moves.dealerCardFlipOffsetX);
        settings.set("y", moves.dealerCardFlipOffsetY);
        settings.set("startRotation", moves.dealerCardFlipStartRotation * degree);
        settings.set("endRotation", moves.dealerCardFlipEndRotation * degree);
        settings.set("beginFlipEase", moves.dealerCardFlipBeginFlipEase);
        settings.set("endFlipEase", moves.dealerCardFlipEndFlipEase);
        settings.set("moveEase", moves.dealerCardFlipMoveEase);
        return animate(moves.dealerCardFlipAnimationId, std::move(settings), shown);
    }
    if (isInstant)
        return shown();
    settings.set("duration", moves.playerCardFlipDuration);
    settings.set("endScale", image->scaleX());
    settings.set("beginFlipEase", moves.playerCardFlipBeginFlipEase);
    settings.set("endFlipEase", moves.playerCardFlipEndFlipEase);
    animate(moves.playerCardFlipAnimationId, std::move(settings), shown);
}

void TableCards::revealAll(int32_t seat, int32_t hand, bool isInstant)
{
    const HandData* known = _model->getHand(seat, hand);
    if (!known || !isDrawn(seat) || hand >= MAX_HANDS)
        return;
    const auto& cards = _seats[size_t(seat)].hands[size_t(hand)];
    for (size_t i = 0; i < cards.size() && i < known->cards.size(); ++i) {
        if (cards[i] == FACE_DOWN_CARD_ID)
            replace(seat, hand, int32_t(i), known->cards[i], {}, isInstant);
    }
}

// Split hands are always face up, so both are taken from the model.
void TableCards::split(int32_t seat, int32_t hand, int32_t newHand)
{
    if (!isDrawn(seat) || hand < 0 || hand >= MAX_HANDS || newHand < 0 || newHand >= MAX_HANDS)
        return;
    auto& hands = _seats[size_t(seat)].hands;
    for (int32_t each : {hand, newHand}) {
        const HandData* known = _model->getHand(seat, each);
        hands[size_t(each)] = known ? known->cards : std::vector<std::string>();
    }
    redraw(seat);
    playAnySound("cardDealSounds");
    _table.chips().split(seat, hand, newHand);
}

void TableCards::checkCard(const Shown& shown)
{
    auto* cards = cardsOf(model::TableModel::DEALER_SEAT_NUMBER);
    auto* hidden = cards && cards->numChildren() > 0 ? dynamic_cast<display::Image*>(cards->childAt(0)) : nullptr;
    if (!hidden)
        return shown();
    animate(moves().dealerCheckCardAnimationId,
        Value::map({{"image", Ref(hidden)}, {"duration", moves().dealerCheckCardDuration}}), shown);
}

// Whole seats

void TableCards::clearSeat(int32_t seat)
{
    if (!isDrawn(seat))
        return;
    auto& state = _seats[size_t(seat)];
    state.showingTotal.cancel();
    state.hands = {};
    state.current = 0;
    if (_activeSeat == seat)
        _activeSeat = 0;
    show("currentHandValue", seat, false);
    if (auto* cards = cardsOf(seat))
        cards->removeChildren(0, -1, true);
    clearMiniCards(seat);
}

void TableCards::clearMiniCards(int32_t seat)
{
    for (int slot = 0; slot < MAX_MINI_HANDS; ++slot) {
        show("miniCardHandValue", seat * MAX_MINI_HANDS + slot, false);
        if (auto* cards = getFromGroup<display::Container>("miniCards", seat * MAX_MINI_HANDS + slot))
            cards->removeChildren(0, -1, true);
    }
}

void TableCards::drawSeat(int32_t seat)
{
    const SeatData* known = _model->getSeat(seat);
    if (!known || !isDrawn(seat))
        return;
    auto& state = _seats[size_t(seat)];
    for (size_t hand = 0; hand < known->hands.size() && hand < MAX_HANDS; ++hand) {
        if (!known->hands[hand])
            continue;
        state.hands[hand] = known->hands[hand]->cards;
        if (isHidden(seat) && !known->hands[hand]->hasSplit) {
            for (size_t card = 0; card < 2 && card < state.hands[hand].size(); ++card)
                state.hands[hand][card] = FACE_DOWN_CARD_ID;
        }
    }
    redraw(seat);
}

// Creates all images again: the current hand at full size, the others small, in the order of their numbers.
void TableCards::redraw(int32_t seat)
{
    auto& state = _seats[size_t(seat)];
    if (auto* cards = cardsOf(seat))
        cards->removeChildren(0, -1, true);
    clearMiniCards(seat);
    for (int hand = 0; hand < MAX_HANDS; ++hand) {
        for (const std::string& card : state.hands[size_t(hand)])
            add(seat, hand, card);
    }
    if (const HandData* current = _model->getHand(seat, state.current))
        showTotal(seat, current->handValues);
    placeCards(seat);
    placeMiniCards(seat);
}

void TableCards::discard(int32_t seat, Callback<> done)
{
    auto* cards = cardsOf(seat);
    const int count = cards ? cards->numChildren() : 0;
    if (count == 0)
        return done();
    hideTotal(seat);
    clearMiniCards(seat);
    const auto& moves = this->moves();
    const Point end = cards->fromStage({double(moves.discardPosX), double(moves.discardPosY)});
    for (int i = count - 1; i >= 0; --i) {
        auto* card = dynamic_cast<display::Image*>(cards->childAt(i));
        if (!card)
            continue;
        Value settings = Value::map({{"image", Ref(card)}, {"x", end.x}, {"y", end.y}, {"duration", moves.discardDuration},
            {"delay", (count - i - 1) * moves.discardSpeed}, {"startTexture", card->texture()},
            {"endTexture", textureOf(FACE_DOWN_CARD_ID, Normal)}, {"endScale", 1},
            {"beginFlipDurationPercent", moves.discardBeginFlipDurationPercent},
            {"endFlipDurationPercent", 1 - moves.discardBeginFlipDurationPercent}, {"startRotation", card->rotation()},
            {"startColor", card->color().rgb}, {"endAlpha", 0}, {"endRotation", moves.discardEndRotation * degree},
            {"beginFlipEase", moves.discardBeginFlipEase}, {"endFlipEase", moves.discardEndFlipEase},
            {"noFlipEase", moves.discardNoFlipEase}, {"moveEase", moves.discardMoveEase},
            {"skipFlip", card->name() == FACE_DOWN_CARD_ID}});
        animate(moves.discardAnimationId, std::move(settings), i == 0 ? done : Callback<>());
        later(0.25 + random().uniform() * 0.5, [this] { playAnySound("cardDealSounds"); });
    }
}

// Positions

CardPlace TableCards::placeOf(int32_t seat, int number) const
{
    const auto& state = _seats[size_t(seat)];
    const HandKind kind = isDealer(seat) ? HandKind::Dealers : seat == _activeSeat ? HandKind::Played : HandKind::Resting;
    return placeOfCard(places(), kind, number, int(state.hands[size_t(state.current)].size()), isBesideSmallHands(seat));
}

void TableCards::place(int32_t seat, display::DisplayObject& card, int number) const
{
    const CardPlace place = placeOf(seat, number);
    card.setScaleX(place.scale);
    card.setScaleY(place.scale);
    card.setRotation(place.rotation * degree);
    card.setX(place.x);
    card.setY(place.y);
}

TableCards::Look TableCards::look(const display::Image& card)
{
    return {card.x(), card.y(), card.scaleX(), card.scaleY(), card.rotation(), card.color()};
}

void TableCards::placeCards(int32_t seat, bool isAnimated, bool skipLast)
{
    auto* cards = cardsOf(seat);
    const int count = cards ? cards->numChildren() : 0;
    for (int i = 0; i < count; ++i) {
        auto* card = dynamic_cast<display::Image*>(cards->childAt(i));
        if (!card)
            continue;
        const Look before = look(*card);
        card->setColor(white);
        place(seat, *card, i);
        if (isAnimated && !(skipLast && i == count - 1))
            animateMove(*card, before, moves().cardFanAnimationId, moves().cardFanDuration);
    }
    placeTotal(seat);
}

void TableCards::placeMiniCards(int32_t seat)
{
    const auto& state = _seats[size_t(seat)];
    const auto& places = this->places();
    for (int slot = 0; slot < MAX_MINI_HANDS; ++slot) {
        auto* cards = getFromGroup<display::Container>("miniCards", seat * MAX_MINI_HANDS + slot);
        if (!cards || cards->numChildren() == 0) {
            show("miniCardHandValue", seat * MAX_MINI_HANDS + slot, false);
            continue;
        }
        if (size_t(slot) < places.miniCardPos.size()) {
            cards->setX(places.miniCardPos[size_t(slot)]["x"].toNumber());
            cards->setY(places.miniCardPos[size_t(slot)]["y"].toNumber());
        }
        constexpr double room = 24;
        const int count = cards->numChildren();
        for (int i = 0; i < count; ++i)
            cards->childAt(i)->setX(i * stepOf(places.miniCardOffsetX, count, room));
        const HandData* hand = _model->getHand(seat, slot < state.current ? slot : slot + 1);
        showMiniTotal(seat, slot, hand ? hand->handValues : std::vector<int32_t>());
    }
}

void TableCards::messUp(int32_t seat, int32_t hand)
{
    if (!isCurrentHand(seat, hand))
        return;
    hideTotal(seat);
    const auto& places = this->places();
    auto* cards = cardsOf(seat);
    const int count = cards ? cards->numChildren() : 0;
    for (int i = 0; i < count; ++i) {
        auto* card = dynamic_cast<display::Image*>(cards->childAt(i));
        if (!card)
            continue;
        const Look before = look(*card);
        card->setScaleX(places.inactiveCardsScale);
        card->setScaleY(places.inactiveCardsScale);
        card->setX(placeOfCard(places, HandKind::Played, i, count, isBesideSmallHands(seat)).x);
        card->setY(places.cardPosY + random().uniform() * 20);
        card->setRotation(random().uniform() - 0.5);
        card->setColor(grey);
        animateMove(*card, before, moves().cardMessUpAnimationId, moves().cardMessUpDuration);
    }
}

// Whose turn it is

void TableCards::showActiveHand()
{
    const int32_t seat = _model->activeSeatNumber, hand = _model->activeHandNumber;
    const int32_t before = std::exchange(_activeSeat, isDrawn(seat) ? seat : 0);
    if (before != _activeSeat && before > 0)
        placeCards(before, true); // there was no signal that the previous hand is finished
    if (_activeSeat <= 0 || hand < 0 || hand >= MAX_HANDS)
        return;
    auto& state = _seats[size_t(seat)];
    if (std::exchange(state.current, int(hand)) == hand)
        return placeCards(seat, true);
    redraw(seat);
    _table.chips().handChanged(seat);
}

void TableCards::releaseHand(bool isLost)
{
    const int32_t seat = _model->activeSeatNumber;
    _activeSeat = 0;
    if (!isDrawn(seat))
        return;
    if (isLost)
        messUp(seat, _model->activeHandNumber);
    else
        placeCards(seat, true);
}

// Movements

void TableCards::animate(const std::string& animation, Value settings, Callback<> done)
{
    if (!animations::AnimationFactory::CreateAnimationFromTypeName(animation, settings, done, &motions()) && done)
        motions().clock().after(0, done);
}

void TableCards::animateMove(display::Image& card, const Look& before, const std::string& animation, double seconds)
{
    animate(animation,
        Value::map(
            {{"image", Ref(&card)}, {"duration", seconds}, {"x", before.x}, {"y", before.y}, {"startScaleX", before.scaleX},
                {"startScaleY", before.scaleY}, {"startRotation", before.rotation}, {"startColor", before.color.rgb}}));
}

void TableCards::animateDeal(int32_t seat, display::Image& card, const std::string& id, const Shown& shown)
{
    const auto& moves = this->moves();
    const bool fromHand = spec().isDealtFromHand(), isFaceDown = StringUtil::lowerCase(id) == FACE_DOWN_CARD_ID;
    Value settings = Value::map(
        {{"image", Ref(&card)}, {"duration", isDealer(seat) ? moves.dealerDealCardDuration : moves.playerDealCardDuration},
            {"x", card.x()}, {"y", card.y()}, {"beginFlipDurationPercent", moves.beginFlipDurationPercent},
            {"endFlipDurationPercent", 1 - moves.beginFlipDurationPercent},
            {"startRotation", (fromHand ? moves.spinDealStartRotation : moves.startRotation) * degree},
            {"endRotation", card.rotation()}, {"beginFlipEase", moves.beginFlipEase}, {"endFlipEase", moves.endFlipEase},
            {"moveEase", moves.moveEase}});
    if (isFaceDown)
        settings.set("skipFlip", true);
    else {
        settings.set("startTexture", textureOf(FACE_DOWN_CARD_ID, Normal));
        settings.set("endTexture", card.texture());
    }
    const Point shoe = fromHand ? Point{double(moves.deckPosX), double(moves.deckPosY)}
                                : Point{double(moves.shoePosX), double(moves.shoePosY)};
    if (const auto* container = card.parent()) {
        const Point start = container->fromStage(shoe);
        card.setX(start.x);
        card.setY(start.y);
    }
    const auto* cards = cardsOf(seat);
    const bool spins = fromHand && !isDealer(seat) && cards && cards->numChildren() < 3;
    animate(spins ? moves.spinDealAnimationId : moves.dealAnimationId, std::move(settings), shown);
}

// Totals

void TableCards::valuesChanged(int32_t seat, int32_t handNumber)
{
    const HandData* hand = _model->getHand(seat, handNumber);
    if (!hand || !isDrawn(seat) || handNumber >= MAX_HANDS)
        return;
    if (isCurrentHand(seat, handNumber))
        showTotal(seat, hand->handValues);
    else
        showMiniTotal(seat, miniSlot(seat, handNumber), hand->handValues);
    if (isDealer(seat) || hand->cards.empty())
        return;

    auto& effects = _table.effects();
    const auto has = [hand](int32_t value) { return std::ranges::find(hand->handValues, value) != hand->handValues.end(); };
    if (!isHidden(seat)) {
        if (hand->cards.size() == 1 && hand->cards[0][0] == 'A')
            effects.spray(seat, "aceEffect");
        else if (hand->cards.size() > 1 && has(11) && !has(21) && !hand->isBusted())
            effects.spray(seat, "elevenEffect");
    }
    const char suit = hand->cards[0].empty() ? '\0' : hand->cards[0].back();
    const char* effect = suit == 'h' ? "heartEffect"
        : suit == 'd'                ? "diamondEffect"
        : suit == 's'                ? "spadeEffect"
        : suit == 'c'                ? "clubEffect"
                                     : nullptr;
    const bool isOneSuit = std::ranges::all_of(hand->cards, [suit](const std::string& card) { return card.ends_with(suit); });
    if (effect && isOneSuit && hand->cards.size() > 1 && !hand->isBusted())
        effects.spray(seat, effect);
}

void TableCards::showTotal(int32_t seat, const std::vector<int32_t>& values)
{
    if (values.empty() || values[0] <= 0)
        return;
    const std::string text = totalsText(values);
    if (text.empty()) {
        hideTotal(seat);
        if (isDealer(seat))
            _table.effects().showMessage(seat, 0, signals::DisplayActionMessageSignal::BUST, true);
        return;
    }
    write(getLabelFromGroup("currentHandValueLabel", seat), text);
    placeTotal(seat);
    const auto* badge = getControlFromGroup("currentHandValue", seat);
    auto& showing = _seats[size_t(seat)].showingTotal;
    if (badge && !badge->visible() && !showing.isPending() && !isHidden(seat))
        showing = afterFrames(1, [this, seat] { show("currentHandValue", seat); });
}

void TableCards::hideTotal(int32_t seat)
{
    _seats[size_t(seat)].showingTotal.cancel();
    show("currentHandValue", seat, false);
    write(getLabelFromGroup("currentHandValueLabel", seat), "");
}

// Places the total at the upper edge of the last card, but never above the layout's limit.
void TableCards::placeTotal(int32_t seat) const
{
    auto* badge = getControlFromGroup("currentHandValue", seat);
    const auto* cards = cardsOf(seat);
    if (!badge || !cards || cards->numChildren() == 0)
        return;
    const int last = cards->numChildren() - 1;
    const CardPlace place = placeOf(seat, last);
    const double height = cards->childAt(last)->height();
    badge->setX(cards->x() + place.x * cards->scaleX());
    badge->setY(cards->y() + (place.y - height / 2) * cards->scaleY());
    const double top = isDealer(seat) ? places().dealerScreenTop : places().screenTop;
    const double shown = badge->toStage({0, 0}).y;
    if (shown < top && badge->parent())
        badge->setY(badge->y() + badge->parent()->fromStage({0, top}).y - badge->parent()->fromStage({0, shown}).y);
}

void TableCards::showMiniTotal(int32_t seat, int slot, const std::vector<int32_t>& values)
{
    const int index = seat * MAX_MINI_HANDS + slot;
    auto* cards = getFromGroup<display::Container>("miniCards", index);
    auto* badge = getControlFromGroup("miniCardHandValue", index);
    if (!cards || !badge || cards->numChildren() == 0)
        return;
    const bool isBusted = !values.empty() && values[0] > 21;
    for (int i = 0; i < cards->numChildren(); ++i) {
        if (auto* card = dynamic_cast<display::Image*>(cards->childAt(i)))
            card->setColor(isBusted ? grey : white);
    }
    badge->setVisible(!values.empty() && !isBusted && !isHidden(seat));
    if (!badge->visible())
        return;
    const auto* last = cards->childAt(cards->numChildren() - 1);
    badge->setX(cards->x() + last->x());
    badge->setY(cards->y() + last->y() + (last->height() - badge->height()) / 2);
    write(getLabelFromGroup("miniCardHandValueLabel", index), std::to_string(values.back()));
}

}
