#pragma once
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"

// Slot machines whose reels deal cards: each line is a hand of blackjack against the dealer.
namespace dataModel::slots {

namespace match {

struct BlackjackMatch : BaseMatch { // the dealer decides
    static void describe(Describe<BlackjackMatch>&);
};

}

// The hand on one line.
struct BJSlotsOutcome : data::betable::SlotsOutcome {
    static constexpr const char *LOSS = "loss", *PUSH = "push", *STAND = "stand", *BUST = "bust", *BLACKJACK = "blackjack";
    std::vector<std::string> handCards; // from the left; fewer than there are reels when it takes no more
    std::vector<int32_t> handValues; // with each of them
    int32_t handValue = 0; // in the end
    std::string handOutcome; // "win", or one of the words above
    static void describe(Describe<BJSlotsOutcome>&);
};

struct BJSlotsWin : BJSlotsOutcome {
    static void describe(Describe<BJSlotsWin>&);
};

struct BJSlotsLoss : BJSlotsOutcome {
    static void describe(Describe<BJSlotsLoss>&);
};

}

namespace dataModel::spec {

struct BJSlotMachineSpec : SlotMachineSpec {
    static constexpr const char* FACE_DOWN = "Xx"; // the symbol of a card that nobody sees yet
    enum Payout : uint32_t { PAYOUT_BLACKJACK, PAYOUT_WIN, PAYOUT_PUSH, PAYOUT_BUST };

    int32_t windowWidth = 5; // reels
    int32_t numberOfDecks = 6, reshufflePercent = 66; // 0 and 100: they are shuffled all the time
    bool dealerDeltHoleCard = true, dealerHitsSoft = true, playerHitsSoft = false;
    int32_t dealerHitBelow = 17, maxHandValue = 21;
    double dealerCardRevealTime = 0.5, timeBetweenDealerCards = 0.5, dealerCardDealTime = 0.75, dealerCardDisposeTime = 0.5;

    size_t numReels() const override { return size_t(std::max(windowWidth, 0)); }
    std::vector<ReelSet> makeReels(util::XORShift&) const override; // every card on each of them
    double getPayoutMultiplier(uint32_t payout, std::string_view spinType = "BET") const; // 0 for what it does not pay
    static void describe(Describe<BJSlotMachineSpec>&);
};

}

namespace data::betable {

struct BJSlotsBetResponse : SlotsBetResponse { // the hands are its first outcomes, by line
    std::vector<std::string> dealerCards; // as they are dealt; the second one lies face down
    std::vector<int32_t> dealerHandValues; // with each of them
    int32_t dealerHandValue = 0;
    std::string dealerOutcome;
    int32_t shoeCardsStarting = 0, shoeCardsRemaining = 0; // before the spin and after it
    static void describe(Describe<BJSlotsBetResponse>&);
};

}
