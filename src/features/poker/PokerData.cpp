#include "poker/PokerData.h"
#include "reflect/Describe.h"
#include "texts/Translation.h"
#include <algorithm>

namespace dataModel::poker {

namespace {

const struct {
    std::string_view name;
    const char *word, *abbreviation;
} categories[] = {{"HIGH_CARD", "high card", "hc"}, {"ONE_PAIR", "one pair", "pair"}, {"TWO_PAIR", "two pair", "2pair"},
    {"TRIPS", "three of a kind", "trip"}, {"STRAIGHT", "straight", "strt"}, {"FLUSH", "flush", "flush"},
    {"FULL_HOUSE", "full house", "fh"}, {"QUADS", "four of a kind", "quad"}, {"STRAIGHT_FLUSH", "straight flush", "strt-f"},
    {"ROYAL_FLUSH", "royal flush", "ryl-f"}};

const struct {
    std::string_view name;
    const char *word, *plural, *letter;
} ranks[] = {{"ACE", "Ace", "Aces", "A"}, {"KING", "King", "Kings", "K"}, {"QUEEN", "Queen", "Queens", "Q"},
    {"JACK", "Jack", "Jacks", "J"}, {"TEN", "Ten", "Tens", "T"}, {"NINE", "Nine", "Nines", "9"},
    {"EIGHT", "Eight", "Eights", "8"}, {"SEVEN", "Seven", "Sevens", "7"}, {"SIX", "Six", "Sixes", "6"},
    {"FIVE", "Five", "Fives", "5"}, {"FOUR", "Four", "Fours", "4"}, {"THREE", "Three", "Threes", "3"},
    {"TWO", "Deuce", "Deuces", "2"}};

// A name that nobody knows has no word.
template <class List, class Word> std::string wordOf(const List& list, std::string_view name, Word word)
{
    const auto* found = std::ranges::find(list, name, &std::remove_reference_t<decltype(list[0])>::name);
    return found == std::end(list) ? "" : found->*word;
}

std::string plural(std::string_view rank)
{
    return wordOf(ranks, rank, &std::remove_cvref_t<decltype(ranks[0])>::plural);
}

bool isHighest(std::string_view category) // named by its highest card
{
    return category == "STRAIGHT" || category == "FLUSH" || category == "STRAIGHT_FLUSH" || category == "ROYAL_FLUSH";
}

std::string translated(const std::string& key, std::initializer_list<Value> data = {})
{
    return util::i18n::Translation::get("Poker", key, data);
}

}

std::string PokerHandDescription::describeCategory(std::string_view category)
{
    return wordOf(categories, category, &std::remove_cvref_t<decltype(categories[0])>::word);
}

std::string PokerHandDescription::describeCardRank(std::string_view rank)
{
    return wordOf(ranks, rank, &std::remove_cvref_t<decltype(ranks[0])>::word);
}

std::string PokerHandDescription::describeHand() const
{
    const std::string start = describeCategory(category) + ", ";
    if (category == HIGH_CARD)
        return start + describeCardRank(rank);
    if (category == TWO_PAIR)
        return start + plural(topPair) + " and " + plural(bottomPair);
    if (category == FULL_HOUSE)
        return start + plural(rank) + " full of " + plural(bottomPair);
    return start + (isHighest(category) ? describeCardRank(high) + " high" : plural(rank));
}

std::string PokerHandDescription::describeHandTerse() const
{
    const auto one = [](const std::string& name) { return translated("handRankings_value_" + name); };
    const auto many = [](const std::string& name) { return translated("handRankings_valuePlural_" + name); };
    if (category == ONE_PAIR)
        return translated("handRankings_1PairVerbose", {many(rank)});
    if (category == TWO_PAIR)
        return translated("handRankings_2PairVerbose", {many(topPair), many(bottomPair)});
    const std::string start = describeCategory(category) + ", ";
    if (category == HIGH_CARD)
        return start + one(rank);
    if (category == FULL_HOUSE)
        return start + translated("handRankings_FullHouseVerbose", {many(rank), many(bottomPair)});
    if (isHighest(category))
        return start + translated("handRankings_describe_high", {high.empty() ? "" : one(high)});
    return start + many(rank);
}

std::string PokerHandDescription::describeHandShort() const
{
    const std::string& named = category == TWO_PAIR || category == FULL_HOUSE ? bottomPair : isHighest(category) ? high : rank;
    return wordOf(categories, category, &std::remove_cvref_t<decltype(categories[0])>::abbreviation) + " "
        + wordOf(ranks, named, &std::remove_cvref_t<decltype(ranks[0])>::letter);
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
