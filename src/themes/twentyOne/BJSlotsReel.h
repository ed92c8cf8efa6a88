#pragma once
#include "reels/DrumReel.h"

namespace util {

// A card, on a reel or in the dealer's hand.
class CardSymbol : public BaseSymbol {
public:
    int handValue = 0; // value of the dealer's hand, this card included
    int cardNumber = 0; // index in the dealer's hand
};

// Reels with playing cards.
class BJSlotsReel : public DrumReel {
public:
    static void describe(Describe<BJSlotsReel>&);

protected:
    SymbolPool::MakeEmpty symbolMaker() const override;
    void onReelSet(int /*before*/) override { }
};

}
