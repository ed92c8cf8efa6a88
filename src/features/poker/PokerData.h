#pragma once
#include "games/BaseGameData.h"
#include "records/Drink.h"

// A hold'em table as the server describes it. Cards are a rank and a suit, "Ts"; "xx" lies face down. Seats count from 1.
namespace dataModel::poker {

// How the server names a hand; the client only finds the words.
struct PokerHandDescription : Record {
    static constexpr const char *HIGH_CARD = "HIGH_CARD", *ONE_PAIR = "ONE_PAIR", *TWO_PAIR = "TWO_PAIR", *TRIPS = "TRIPS",
                                *STRAIGHT = "STRAIGHT", *FLUSH = "FLUSH", *FULL_HOUSE = "FULL_HOUSE", *QUADS = "QUADS",
                                *STRAIGHT_FLUSH = "STRAIGHT_FLUSH", *ROYAL_FLUSH = "ROYAL_FLUSH";
    std::string category, rank, topPair, bottomPair, high;
    std::vector<std::string> kickers;

    std::string describeHand() const; // "full house, Kings full of Deuces"
    std::string describeHandTerse() const; // in the player's language, as far as there are words
    std::string describeHandShort() const; // "fh 2"
    static std::string describeCategory(std::string_view);
    static std::string describeKicker(std::string_view rank) { return describeCardRank(rank); }
    static std::string describeCardRank(std::string_view);
    static void describe(Describe<PokerHandDescription>&);
};

// The board, a seat's cards, or a hand that has won.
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
    double bet = 0; // in this round of betting
    int32_t lastSeat = 0, nextSeat = 0;
    bool hasLeft = false, allIn = false, revealed = false, actedOnReveal = false;
    Ref<const PokerHandData> holeCards;
    static void describe(Describe<PokerSeatData>&);
};

// Somebody at the table. The screen changes it as it plays what has happened.
struct PokerTablePlayer : PlayerIdentity {
    int32_t seatNumber = 0; // -1: he has stood up
    int32_t xp = 0;
    double bet = 0;
    int32_t idleCount = 0; // hands without a word: he gets less time then
    bool sitOut = false, needsToPostBlind = false;
    double tournamentPrizeEarning = 0;
    int32_t numberOfTourneyWins = 0, numberOfOpponentsSeated = 0;
    std::vector<Ref<Drink>> activeDrinks;

    double balance() const { return isSet(_balance) ? _balance : 0; } // of chips on the table
    void setBalance(double balance) { _balance = balance; }
    void populateFromPlayerSummary(const PlayerSummary&);
    void removeDrink(int32_t instanceId, const spec::SpecReference&);
    std::string toString() const override;
    static void describe(Describe<PokerTablePlayer>&);

private:
    double _balance = unset;
};

struct PokerTournamentTablePlayer : PokerTablePlayer { // with his place
    static void describe(Describe<PokerTournamentTablePlayer>&);
};

struct PokerTableData : BaseGameData {
    int32_t specId = 0, round = 0;
    int32_t playerCount = 0, humanPlayerCount = 0, lobbyPlayerCount = 0;
    bool playerCountReported = false;
    int32_t raisesThisRound = 0;
    std::vector<Ref<PokerSeatData>> seats; // of this hand
    std::string nominalServer;
    bool tournament = false, newTable = false;
    int32_t dealerButton = 0;
    Ref<const PokerHandData> board;
    double bet = unset, bettingRoundMinBet = unset, smallBlind = unset, bigBlind = unset;
    std::vector<Ref<const Pot>> pots; // the main one first
    std::string tournamentState;
    Dictionary<std::string, Ref<PokerTablePlayer>> players; // by their ids

    const PokerSeatData* findSeat(int32_t seatNumber) const;
    static void describe(Describe<PokerTableData>&);
};

// What only the player himself hears.
struct PokerPrivateData : Record {
    Ref<const PokerHandData> holeCards;
    double winPercentage = unset; // from 0 to 1
    Ref<const PokerHandDescription> handDescription;
    static void describe(Describe<PokerPrivateData>&);
};

// In the layout's data as "tableViewData": where the camera stands when the table is seen from the chair.
struct PokerTableViewData : Record, IDataModel {
    double rotationX = 0, y = 0, z = 0, fieldOfView = 1, projectionOffsetX = 0, projectionOffsetY = 0;
    static void describe(Describe<PokerTableViewData>&);
};

}

namespace dataModel::settings::poker {

// In the layout's data as "seatSettings": how far from a seat its things lie.
struct SeatSettings : Record, IDataModel {
    double playerInfoDistance = unset, cardsDistance = unset, betDistance = unset, dealerButtonDistance = unset;
    double firstPersonYOffset = 1;
    static void describe(Describe<SeatSettings>&);
};

}
