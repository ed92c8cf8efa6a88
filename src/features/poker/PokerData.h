#pragma once
#include "games/BaseGameData.h"
#include "records/Drink.h"

// A hold'em table as the server describes it. A card is a rank and a suit, "Ts"; "xx" is a card that lies face down. Seats count
// from 1.
namespace dataModel::poker {

// The server evaluates a hand; this class only puts the result into words.
struct PokerHandDescription : Record {
    static constexpr const char *HIGH_CARD = "HIGH_CARD", *ONE_PAIR = "ONE_PAIR", *TWO_PAIR = "TWO_PAIR", *TRIPS = "TRIPS",
                                *STRAIGHT = "STRAIGHT", *FLUSH = "FLUSH", *FULL_HOUSE = "FULL_HOUSE", *QUADS = "QUADS",
                                *STRAIGHT_FLUSH = "STRAIGHT_FLUSH", *ROYAL_FLUSH = "ROYAL_FLUSH";
    std::string category, rank, topPair, bottomPair, high;
    std::vector<std::string> kickers;

    std::string describeHand() const; // "one pair, Tens", in the player's language
    std::string describeHandTerse() const; // "a pair of Tens", in the player's language
    std::string describeHandShort() const; // "fh 2"
    static std::string describeCategory(std::string_view);
    static std::string describeKicker(std::string_view rank) { return describeCardRank(rank); }
    static std::string describeCardRank(std::string_view);
    static void describe(Describe<PokerHandDescription>&);
};

// The cards on the board, of a seat, or of a winning hand.
struct PokerHandData : Record {
    Ref<const PokerHandDescription> description;
    std::vector<std::string> cards;
    static void describe(Describe<PokerHandData>&);
};

struct Pot : Record {
    double value = unset;
    std::vector<int32_t> seatsInvolved;
    static void describe(Describe<Pot>&);
};

// A seat in the current hand.
struct PokerSeatData : Record {
    int32_t seatNumber = 0;
    std::string playerId;
    double bet = 0; // in this betting round
    int32_t lastSeat = 0, nextSeat = 0;
    bool hasLeft = false, allIn = false, revealed = false, actedOnReveal = false;
    Ref<const PokerHandData> holeCards;
    static void describe(Describe<PokerSeatData>&);
};

// A player at the table, whom the table's screen updates with each action that it plays.
struct PokerTablePlayer : PlayerIdentity {
    int32_t seatNumber = 0; // -1: has stood up
    int32_t xp = 0;
    double bet = 0;
    int32_t idleCount = 0; // turns that the player has let run out; idle players get less time
    bool sitOut = false, needsToPostBlind = false;
    double tournamentPrizeEarning = 0;
    int32_t numberOfTourneyWins = 0, numberOfOpponentsSeated = 0;
    std::vector<Ref<Drink>> activeDrinks;

    double balance() const { return isSet(_balance) ? _balance : 0; } // chips on the table
    void setBalance(double balance) { _balance = balance; }
    void populateFromPlayerSummary(const PlayerSummary&);
    void removeDrink(int32_t instanceId, const spec::SpecReference&);
    std::string toString() const override;
    static void describe(Describe<PokerTablePlayer>&);

private:
    double _balance = unset;
};

struct PokerTournamentTablePlayer : PokerTablePlayer { // The server uses this class for players of a tournament.
    static void describe(Describe<PokerTournamentTablePlayer>&);
};

struct PokerTableData : BaseGameData {
    int32_t specId = 0, round = 0;
    int32_t playerCount = 0, humanPlayerCount = 0, lobbyPlayerCount = 0;
    bool playerCountReported = false;
    int32_t raisesThisRound = 0;
    std::vector<Ref<PokerSeatData>> seats; // only those in the current hand
    std::string nominalServer;
    bool tournament = false, newTable = false;
    int32_t dealerButton = 0;
    Ref<const PokerHandData> board;
    double bet = unset, bettingRoundMinBet = unset, smallBlind = unset, bigBlind = unset;
    std::vector<Ref<const Pot>> pots; // main pot first
    std::string tournamentState;
    Dictionary<std::string, Ref<PokerTablePlayer>> players; // by player id

    const PokerSeatData* findSeat(int32_t seatNumber) const;
    static void describe(Describe<PokerTableData>&);
};

// Sent to nobody but the player.
struct PokerPrivateData : Record {
    Ref<const PokerHandData> holeCards;
    double winPercentage = unset; // from 0 to 1
    Ref<const PokerHandDescription> handDescription;
    static void describe(Describe<PokerPrivateData>&);
};

// "tableViewData" in the layout's data: the camera's position when the table is seen from the player's seat.
struct PokerTableViewData : Record, IDataModel {
    double rotationX = 0, y = 0, z = 0, fieldOfView = 1, projectionOffsetX = 0, projectionOffsetY = 0;
    static void describe(Describe<PokerTableViewData>&);
};

}

namespace dataModel::settings::poker {

// "seatSettings" in the layout's data: how far from a seat its cards, bet and labels lie.
struct SeatSettings : Record, IDataModel {
    double playerInfoDistance = unset, cardsDistance = unset, betDistance = unset, dealerButtonDistance = unset;
    double firstPersonYOffset = 1;
    static void describe(Describe<SeatSettings>&);
};

}
