#pragma once
#include "games/BaseGameData.h"
#include "records/Drink.h"
#include <array>

namespace dataModel {

// One hand of a seat. The server calculates its totals.
struct HandData : Record {
    static constexpr const char* FACE_DOWN_CARD = "Xx";

    std::vector<std::string> cards; // rank and suit: "As", "Td", "7h"
    std::vector<int32_t> handValues; // more than one while an ace may count high or low
    double bet = unset; // unset: none
    double doubleBet = 0; // how much the last change added to the bet
    double doubledDown = unset; // 1 after doubling down
    bool hasSplit = false, hasSurrendered = false;
    std::vector<std::string> enabledButtons;

    void clear();
    bool hasBet() const { return bet > 0; }
    bool isDoubledDown() const { return doubledDown > 0; }
    bool has21() const;
    int32_t getBestValue() const; // the highest up to 21, or else the lowest
    bool isBusted() const { return getBestValue() > 21; }

    // Throw std::out_of_range for an invalid number.
    const std::string& getCard(int number) const { return cards.at(size_t(number)); }
    void replaceCard(int number, const std::string& card) { cards.at(size_t(number)) = card; }
    void removeCard(int number);
    void addCard(const std::string& card) { cards.push_back(card); }
    void removeCardByCardId(const std::string& card); // the last one if there are several
    int getFaceDownCardIndex() const; // the last one; -1: none
    Ref<HandData> clone() const;
    static void describe(Describe<HandData>&);
};

struct TwistCardData : Record {
    int32_t id = -1; // -1: none
    std::string imageId = HandData::FACE_DOWN_CARD;
    static void describe(Describe<TwistCardData>&);
};

struct SeatData : Record {
    static constexpr size_t MAX_HANDS = 4;

    int32_t seatNumber = 0; // 0 is the dealer
    Ref<TablePlayer> player;
    double chips = unset;
    uint32_t xp = 0;
    int32_t place = 0; // in the tournament; 0: none
    std::vector<int32_t> twistCards; // -1: already used
    std::vector<Ref<HandData>> hands; // the first one was dealt, the others come from splits

    HandData* getHand(int number); // none if it doesn't exist
    void initHands();
    void clear(); // leaves one empty hand
    // The card moves to the new hand; only hands of two cards are split.
    void splitHand(int hand, int newHand, const std::string& card);
    void surrender();
    void useTwistCard(int index) { twistCards.at(size_t(index)) = -1; }
    Ref<SeatData> clone() const; // copies the hands, too
    static void describe(Describe<SeatData>&);
};

// A blackjack table in the server's answers: its state, and the actions that led to it.
struct TableData : BaseGameData {
    static constexpr const char *EMPTY_STATE = "EMPTY", *BET_STATE = "BET", *DEAL_STATE = "DEAL", *INSURANCE_STATE = "INSURANCE",
                                *PLAY_STATE = "PLAY", *IDLE_STATE = "IDLE", *DONE_STATE = "DONE", *OUT_STATE = "OUT",
                                *WAIT_TOURNAMENT_START_STATE = "WAIT_TOURNAMENT_START",
                                *TOURNAMENT_IN_PROGRESS_STATE = "TOURNAMENT_IN_PROGRESS",
                                *TOURNAMENT_ENDED_STATE = "TOURNAMENT_ENDED";
    int32_t specId = 0, round = 0;
    std::vector<std::string> dealerCards;
    std::vector<int32_t> dealerHandValues; // of the cards that are face up
    std::vector<Ref<const SeatData>> seats; // without the dealer's
    int32_t shoeCardsRemaining = 0, activeSeatNumber = 0, activeHandNumber = 0;
    int32_t secondsRemaining = 0, tournamentRoundsRemaining = 0;

    const SeatData* getSeatFromPlayerId(std::string_view playerId) const;
    static void describe(Describe<TableData>&);
};

}
