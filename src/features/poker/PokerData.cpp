#include "poker/PokerData.h"
#include "reflect/Describe.h"
#include "texts/Translation.h"
#include <algorithm>

namespace dataModel::poker {

namespace {

// Abbreviations, which aren't translated, and English names for translations that have none.
struct Name {
    std::string_view id;
    const char *shortest, *word, *plural = "";
};
constexpr Name categories[] = {{"HIGH_CARD", "hc", "high card"}, {"ONE_PAIR", "pair", "one pair"},
    {"TWO_PAIR", "2pair", "two pair"}, {"TRIPS", "trip", "three of a kind"}, {"STRAIGHT", "strt", "straight"},
    {"FLUSH", "flush", "flush"}, {"FULL_HOUSE", "fh", "full house"}, {"QUADS", "quad", "four of a kind"},
    {"STRAIGHT_FLUSH", "strt-f", "straight flush"}, {"ROYAL_FLUSH", "ryl-f", "royal flush"}};
constexpr Name ranks[] = {{"ACE", "A", "Ace", "Aces"}, {"KING", "K", "King", "Kings"}, {"QUEEN", "Q", "Queen", "Queens"},
    {"JACK", "J", "Jack", "Jacks"}, {"TEN", "T", "Ten", "Tens"}, {"NINE", "9", "Nine", "Nines"},
    {"EIGHT", "8", "Eight", "Eights"}, {"SEVEN", "7", "Seven", "Sevens"}, {"SIX", "6", "Six", "Sixes"},
    {"FIVE", "5", "Five", "Fives"}, {"FOUR", "4", "Four", "Fours"}, {"THREE", "3", "Three", "Threes"},
    {"TWO", "2", "Deuce", "Deuces"}};

const Name& nameOf(std::span<const Name> list, std::string_view id)
{
    static constexpr Name unknown{"", "", ""};
    const auto found = std::ranges::find(list, id, &Name::id);
    return found == list.end() ? unknown : *found;
}

bool isHighest(std::string_view category) // named by its highest card
{
    return category == "STRAIGHT" || category == "FLUSH" || category == "STRAIGHT_FLUSH" || category == "ROYAL_FLUSH";
}

std::string translated(const std::string& key, std::initializer_list<Value> data = {})
{
    return util::i18n::Translation::get("Poker", "handRankings_" + key, data);
}

// Translations without names for the categories only have the texts of describeHandTerse(). All others are English then.
bool hasCategories()
{
    return util::i18n::Translation::forceGet("Poker", "handRankings_category_HIGH_CARD").has_value();
}

// Unknown names result in an empty text.
std::string word(const std::string& rank)
{
    return nameOf(ranks, rank).id.empty() ? "" : translated("value_" + rank);
}

std::string plural(const std::string& rank)
{
    return nameOf(ranks, rank).id.empty() ? "" : translated("valuePlural_" + rank);
}

std::string withCards(const std::string& category, const std::string& cards)
{
    return util::i18n::Translation::forceGet("Poker", "handRankings_withCards", {category, cards})
        .value_or(category + ", " + cards);
}

}

std::string PokerHandDescription::describeCategory(std::string_view category)
{
    const Name& name = nameOf(categories, category);
    return name.id.empty() || !hasCategories() ? name.word : translated("category_" + std::string(category));
}

std::string PokerHandDescription::describeCardRank(std::string_view rank)
{
    return hasCategories() ? word(std::string(rank)) : nameOf(ranks, rank).word;
}

std::string PokerHandDescription::describeHand() const
{
    const std::string named = describeCategory(category), start = named + ", ";
    if (hasCategories() && category == ONE_PAIR)
        return withCards(named, plural(rank));
    if (hasCategories())
        return category == TWO_PAIR ? withCards(named, describeHandTerse()) : describeHandTerse();
    const auto many = [](const std::string& each) { return std::string(nameOf(ranks, each).plural); };
    if (category == TWO_PAIR)
        return start + many(topPair) + " and " + many(bottomPair);
    if (category == FULL_HOUSE)
        return start + many(rank) + " full of " + many(bottomPair);
    if (isHighest(category))
        return start + describeCardRank(high) + " high";
    return start + (category == HIGH_CARD ? describeCardRank(rank) : many(rank));
}

std::string PokerHandDescription::describeHandTerse() const
{
    if (category == ONE_PAIR)
        return translated("1PairVerbose", {plural(rank)});
    if (category == TWO_PAIR)
        return translated("2PairVerbose", {plural(topPair), plural(bottomPair)});
    return withCards(describeCategory(category),
        category == HIGH_CARD        ? word(rank)
            : category == FULL_HOUSE ? translated("FullHouseVerbose", {plural(rank), plural(bottomPair)})
            : isHighest(category)    ? translated("describe_high", {word(high)})
                                     : plural(rank));
}

std::string PokerHandDescription::describeHandShort() const
{
    const std::string& named = category == TWO_PAIR || category == FULL_HOUSE ? bottomPair : isHighest(category) ? high : rank;
    return std::string(nameOf(categories, category).shortest) + " " + nameOf(ranks, named).shortest;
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
