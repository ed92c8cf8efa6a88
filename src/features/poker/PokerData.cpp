#include "poker/PokerData.h"
#include "reflect/Describe.h"
#include "texts/Translation.h"
#include <algorithm>

namespace dataModel::poker {

namespace {

// Abbreviations, which aren't translated.
constexpr std::pair<std::string_view, const char*> categories[]
    = {{"HIGH_CARD", "hc"}, {"ONE_PAIR", "pair"}, {"TWO_PAIR", "2pair"}, {"TRIPS", "trip"}, {"STRAIGHT", "strt"},
        {"FLUSH", "flush"}, {"FULL_HOUSE", "fh"}, {"QUADS", "quad"}, {"STRAIGHT_FLUSH", "strt-f"}, {"ROYAL_FLUSH", "ryl-f"}};
constexpr std::pair<std::string_view, const char*> ranks[]
    = {{"ACE", "A"}, {"KING", "K"}, {"QUEEN", "Q"}, {"JACK", "J"}, {"TEN", "T"}, {"NINE", "9"}, {"EIGHT", "8"}, {"SEVEN", "7"},
        {"SIX", "6"}, {"FIVE", "5"}, {"FOUR", "4"}, {"THREE", "3"}, {"TWO", "2"}};

template <class List> const char* shortest(const List& list, std::string_view name)
{
    const auto* found = std::ranges::find(list, name, [](const auto& each) { return each.first; });
    return found == std::end(list) ? "" : found->second;
}

bool isHighest(std::string_view category) // named by its highest card
{
    return category == "STRAIGHT" || category == "FLUSH" || category == "STRAIGHT_FLUSH" || category == "ROYAL_FLUSH";
}

std::string translated(const std::string& key, std::initializer_list<Value> data = {})
{
    return util::i18n::Translation::get("Poker", "handRankings_" + key, data);
}

// Unknown names result in an empty text.
template <class List> std::string wordOf(const List& list, const char* kind, std::string_view name)
{
    const bool isKnown = std::ranges::find(list, name, [](const auto& each) { return each.first; }) != std::end(list);
    return isKnown ? translated(kind + std::string(name)) : "";
}

std::string plural(std::string_view rank)
{
    return wordOf(ranks, "valuePlural_", rank);
}

}

std::string PokerHandDescription::describeCategory(std::string_view category)
{
    return wordOf(categories, "category_", category);
}

std::string PokerHandDescription::describeCardRank(std::string_view rank)
{
    return wordOf(ranks, "value_", rank);
}

std::string PokerHandDescription::describeHand() const
{
    if (category == ONE_PAIR)
        return describeCategory(category) + ", " + plural(rank);
    if (category == TWO_PAIR)
        return describeCategory(category) + ", " + describeHandTerse();
    return describeHandTerse();
}

std::string PokerHandDescription::describeHandTerse() const
{
    if (category == ONE_PAIR)
        return translated("1PairVerbose", {plural(rank)});
    if (category == TWO_PAIR)
        return translated("2PairVerbose", {plural(topPair), plural(bottomPair)});
    const std::string start = describeCategory(category) + ", ";
    if (category == HIGH_CARD)
        return start + describeCardRank(rank);
    if (category == FULL_HOUSE)
        return start + translated("FullHouseVerbose", {plural(rank), plural(bottomPair)});
    if (isHighest(category))
        return start + translated("describe_high", {describeCardRank(high)});
    return start + plural(rank);
}

std::string PokerHandDescription::describeHandShort() const
{
    const std::string& named = category == TWO_PAIR || category == FULL_HOUSE ? bottomPair : isHighest(category) ? high : rank;
    return std::string(shortest(categories, category)) + " " + shortest(ranks, named);
}

void PokerTablePlayer::populateFromPlayerSummary(const PlayerSummary& summary)
{
    userId = summary.userId;
    setFirstName(summary.firstName());
    setFullName(summary.fullName());
    lastName = summary.lastName;
    imageUrl = summary.imageUrl;
    network = summary.network;
    platform = summary.platform;
    networkUserId = summary.networkUserId;
    locale = summary.locale;
    houseSuit = summary.houseSuit;
    lastLogin = summary.lastLogin;
    currentLogin = summary.currentLogin;
    _online = summary._online;
    hoursSinceLogin = summary.hoursSinceLogin;
    xp = int32_t(summary.xp);
    setBalance(summary.chips);
}

void PokerTablePlayer::removeDrink(int32_t instanceId, const spec::SpecReference& spec)
{
    const auto found = std::ranges::find_if(activeDrinks, [&](const Ref<Drink>& drink) {
        return drink && drink->id == instanceId && drink->specReference && drink->specReference->specId == spec.specId;
    });
    if (found != activeDrinks.end())
        activeDrinks.erase(found);
}

std::string PokerTablePlayer::toString() const
{
    return PlayerIdentity::toString() + ":$" + numberText(balance());
}

const PokerSeatData* PokerTableData::findSeat(int32_t seatNumber) const
{
    const auto found = std::ranges::find_if(seats, [&](const auto& seat) { return seat && seat->seatNumber == seatNumber; });
    return found == seats.end() ? nullptr : found->get();
}

void PokerHandDescription::describe(Describe<PokerHandDescription>& c)
{
    using T = PokerHandDescription;
    c.fields<&T::category, &T::rank, &T::topPair, &T::bottomPair, &T::high, &T::kickers>();
}

void PokerHandData::describe(Describe<PokerHandData>& c)
{
    c.fields<&PokerHandData::description, &PokerHandData::cards>();
}

void Pot::describe(Describe<Pot>& c)
{
    c.fields<&Pot::value, &Pot::seatsInvolved>();
}

void PokerSeatData::describe(Describe<PokerSeatData>& c)
{
    using T = PokerSeatData;
    c.fields<&T::seatNumber, &T::playerId, &T::bet, &T::lastSeat, &T::nextSeat, &T::hasLeft, &T::allIn, &T::revealed,
        &T::actedOnReveal, &T::holeCards>();
}

void PokerTablePlayer::describe(Describe<PokerTablePlayer>& c)
{
    using T = PokerTablePlayer;
    c.base<PlayerIdentity>();
    c.fields<&T::seatNumber, &T::xp, &T::bet, &T::idleCount, &T::sitOut, &T::needsToPostBlind, &T::tournamentPrizeEarning,
        &T::numberOfTourneyWins, &T::numberOfOpponentsSeated, &T::activeDrinks>();
    c.property<&T::balance, &T::setBalance>();
}

void PokerTournamentTablePlayer::describe(Describe<PokerTournamentTablePlayer>& c)
{
    c.base<PokerTablePlayer>();
}

void PokerTableData::describe(Describe<PokerTableData>& c)
{
    using T = PokerTableData;
    c.base<BaseGameData>();
    c.fields<&T::specId, &T::round, &T::playerCount, &T::humanPlayerCount, &T::lobbyPlayerCount, &T::playerCountReported,
        &T::raisesThisRound, &T::seats, &T::nominalServer, &T::tournament, &T::newTable, &T::dealerButton, &T::board, &T::bet,
        &T::bettingRoundMinBet, &T::smallBlind, &T::bigBlind, &T::pots, &T::tournamentState, &T::players>();
}

void PokerPrivateData::describe(Describe<PokerPrivateData>& c)
{
    c.fields<&PokerPrivateData::holeCards, &PokerPrivateData::winPercentage, &PokerPrivateData::handDescription>();
}

void PokerTableViewData::describe(Describe<PokerTableViewData>& c)
{
    using T = PokerTableViewData;
    c.fields<&T::rotationX, &T::y, &T::z, &T::fieldOfView, &T::projectionOffsetX, &T::projectionOffsetY>();
}

}

void dataModel::settings::poker::SeatSettings::describe(Describe<SeatSettings>& c)
{
    using T = SeatSettings;
    c.fields<&T::playerInfoDistance, &T::cardsDistance, &T::betDistance, &T::dealerButtonDistance, &T::firstPersonYOffset>();
}
