#pragma once
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"

// Slot machines whose reels deal cards: each line is a hand of blackjack against the dealer.
namespace dataModel::slots {

namespace match {

struct BlackjackMatch : BaseMatch { // wins according to the dealer's hand
    static void describe(Describe<BlackjackMatch>&);
};

}

// The player's hand on one line.
struct BJSlotsOutcome : data::betable::SlotsOutcome {
    static constexpr const char *LOSS = "loss", *PUSH = "push", *STAND = "stand", *BUST = "bust", *BLACKJACK = "blackjack";
    std::vector<std::string> handCards; // from the left; a hand that ends early has fewer cards than there are reels
    std::vector<int32_t> handValues; // value after each card
    int32_t handValue = 0; // final value
    std::string handOutcome; // "win", or one of the constants above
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
    static constexpr const char* FACE_DOWN = "Xx"; // the symbol of a face-down card
    enum Payout : uint32_t { PAYOUT_BLACKJACK, PAYOUT_WIN, PAYOUT_PUSH, PAYOUT_BUST };

    int32_t windowWidth = 5; // reels
    // percent of the cards dealt before a shuffle; 0 and 100: shuffled continuously
    int32_t numberOfDecks = 6, reshufflePercent = 66;
    bool dealerDeltHoleCard = true, dealerHitsSoft = true, playerHitsSoft = false;
    int32_t dealerHitBelow = 17, maxHandValue = 21;
    double dealerCardRevealTime = 0.5, timeBetweenDealerCards = 0.5, dealerCardDealTime = 0.75, dealerCardDisposeTime = 0.5;

    size_t numReels() const override { return size_t(std::max(windowWidth, 0)); }
    std::vector<ReelSet> makeReels(util::XORShift&) const override; // all cards on each reel
    double getPayoutMultiplier(uint32_t payout, std::string_view spinType = "BET") const; // 0 if it pays nothing
    static void describe(Describe<BJSlotMachineSpec>&);
};

}

namespace dataModel::spec {

// The rules of such a machine as older servers send them; the machine reads BJSlotMachineSpec.
struct SlotsSpec : BaseSpec {
    int32_t playerDecks = 0, dealerDecks = 0, windowSize = 0;
    std::vector<std::vector<int32_t>> payLines;
    bool dealerHitsOnSoft17 = false, playerHitsOnSoft17 = false;
    static void describe(Describe<SlotsSpec>&);
};

}

namespace data::betable {

struct BJSlotsBetResponse : SlotsBetResponse { // the first outcomes are the hands, in the order of the lines
    std::vector<std::string> dealerCards; // in the order of dealing; the second one is face down
    std::vector<int32_t> dealerHandValues; // value after each card
    int32_t dealerHandValue = 0;
    std::string dealerOutcome;
    int32_t shoeCardsStarting = 0, shoeCardsRemaining = 0; // before and after the spin
    static void describe(Describe<BJSlotsBetResponse>&);
};

}
