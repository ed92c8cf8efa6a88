#pragma once
#include "records/Inventory.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// One drink that a player owns or has before him.
struct Drink : InventoryInstance {
    Ref<const spec::SpecReference> specReference;
    int32_t remainingActionCount = 0;
    std::string giftedFrom; // who gave it; empty: it was bought
    Ref<const PlayerIdentity> playerGiftedFrom;
    Dictionary<std::string, double> totalWinnings; // by currency
    Ref<Drink> clone() const;
    static void describe(Describe<Drink>&);
};

// Who has won most with a drink.
struct DrinkKing : PlayerIdentity {
    double winnings = 0;
    static void describe(Describe<DrinkKing>&);
};

// What a round brought to one who drinks.
struct DrinksData : Record {
    Ref<const spec::SpecReference> specReference;
    uint32_t instanceId = 0;
    int32_t remaining = 0; // rounds; the drink is empty at 0
    Dictionary<std::string, double> grants, totalWinnings; // by currency: in this round, in all
    Ref<const DrinkKing> king;
    static void describe(Describe<DrinksData>&);
};
double chipsFrom(const Dictionary<std::string, Ref<const DrinksData>>&); // that they have paid in this round

}
