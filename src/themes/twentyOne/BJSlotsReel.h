#pragma once
#include "reels/DrumReel.h"

namespace util {

// A card, on a reel or in the dealer's hand.
class CardSymbol : public BaseSymbol {
public:
    int handValue = 0; // the dealer's, with this card
    int cardNumber = 0; // the card's place in the hand
};

// Drums that deal cards. They are the same by day and by night.
class BJSlotsReel : public DrumReel {
public:
    static void describe(Describe<BJSlotsReel>&);

protected:
    SymbolPool::MakeEmpty symbolMaker() const override;
    void onReelSet(int /*before*/) override { }
};

}
