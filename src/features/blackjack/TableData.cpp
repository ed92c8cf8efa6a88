#include "blackjack/TableData.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel {

// Hands

void HandData::clear()
{
    enabledButtons.clear();
    cards.clear();
    handValues.clear();
    bet = doubledDown = unset;
    doubleBet = 0;
    hasSplit = false;
}

bool HandData::has21() const
{
    return std::ranges::find(handValues, 21) != handValues.end();
}

int32_t HandData::getBestValue() const
{
    int32_t best = 0;
    for (int32_t value : handValues) {
        if (value <= 21)
            best = std::max(best, value);
    }
    return best > 0 || handValues.empty() ? best : *std::ranges::min_element(handValues);
}

void HandData::removeCard(int number)
{
    getCard(number);
    cards.erase(cards.begin() + number);
}

void HandData::removeCardByCardId(const std::string& card)
{
    const auto found = std::find(cards.rbegin(), cards.rend(), card);
    if (found != cards.rend())
        cards.erase(std::next(found).base());
}

int HandData::getFaceDownCardIndex() const
{
    const auto found = std::find(cards.rbegin(), cards.rend(), FACE_DOWN_CARD);
    return int(cards.rend() - found) - 1;
}

Ref<HandData> HandData::clone() const
{
    auto copy = make<HandData>();
    copy->cards = cards;
    copy->handValues = handValues;
    copy->bet = bet;
    copy->doubleBet = doubleBet;
    copy->doubledDown = doubledDown;
    copy->hasSplit = hasSplit;
    copy->hasSurrendered = hasSurrendered;
    copy->enabledButtons = enabledButtons;
    return copy;
}

void HandData::describe(Describe<HandData>& c)
{
    using T = HandData;
    c.fields<&T::cards, &T::handValues, &T::bet, &T::doubleBet, &T::doubledDown, &T::hasSplit, &T::hasSurrendered,
        &T::enabledButtons>();
}

// Seats

void SeatData::initHands()
{
    if (hands.empty())
        hands.push_back(nullptr);
    if (!hands[0])
        hands[0] = make<HandData>();
    hands[0]->clear();
}

HandData* SeatData::getHand(int number)
{
    if (hands.empty())
        initHands();
    return number >= 0 && size_t(number) < hands.size() ? hands[size_t(number)].get() : nullptr;
}

void SeatData::clear()
{
    initHands();
    hands.resize(1);
    hands.resize(MAX_HANDS);
}

void SeatData::splitHand(int hand, int newHand, const std::string& card)
{
    HandData* old = getHand(hand);
    if (!old || old->cards.size() != 2)
        return;
    if (newHand < 0 || size_t(newHand) >= MAX_HANDS)
        throw std::out_of_range("no seat has a hand " + std::to_string(newHand));
    const std::string moved = card; // a copy, because `card` may refer to the old hand's list
    old->hasSplit = true;
    old->removeCardByCardId(moved);
    auto made = make<HandData>();
    made->hasSplit = true;
    made->addCard(moved);
    hands.resize(std::max(hands.size(), size_t(newHand) + 1));
    hands[size_t(newHand)] = made;
}

void SeatData::surrender()
{
    if (HandData* first = getHand(0))
        first->bet /= 2;
}

Ref<SeatData> SeatData::clone() const
{
    auto copy = make<SeatData>();
    copy->seatNumber = seatNumber;
    copy->player = player;
    copy->chips = chips;
    copy->xp = xp;
    copy->place = place;
    copy->twistCards = twistCards;
    for (const auto& hand : hands)
        copy->hands.push_back(hand ? hand->clone() : nullptr);
    return copy;
}

void TwistCardData::describe(Describe<TwistCardData>& c)
{
    c.fields<&TwistCardData::id, &TwistCardData::imageId>();
}

void SeatData::describe(Describe<SeatData>& c)
{
    using T = SeatData;
    c.fields<&T::seatNumber, &T::player, &T::chips, &T::xp, &T::place, &T::twistCards, &T::hands>();
}

// Tables

const SeatData* TableData::getSeatFromPlayerId(std::string_view playerId) const
{
    const auto found
        = std::ranges::find_if(seats, [&](const auto& seat) { return seat && seat->player && seat->player->userId == playerId; });
    return found == seats.end() ? nullptr : found->get();
}

void TableData::describe(Describe<TableData>& c)
{
    using T = TableData;
    c.base<BaseGameData>();
    c.fields<&T::specId, &T::round, &T::dealerCards, &T::dealerHandValues, &T::seats, &T::shoeCardsRemaining,
        &T::activeSeatNumber, &T::activeHandNumber, &T::secondsRemaining, &T::tournamentRoundsRemaining>();
}

}
