#pragma once
#include "records/DrinkSpec.h"
#include "records/Inventory.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// One drink that a player owns or that stands at their seat.
struct Drink : InventoryInstance {
    Ref<const spec::SpecReference> specReference;
    int32_t remainingActionCount = 0;
    std::string giftedFrom; // id of the giver; empty: the player has bought it
    Ref<const PlayerIdentity> playerGiftedFrom;
    Dictionary<std::string, double> totalWinnings; // by currency
    bool isMatchingRef(const StatefulInventoryReference&) const; // the reference is to this drink
    Ref<Drink> clone() const;
    static void describe(Describe<Drink>&);
};

template <class D> std::vector<Ref<Drink>> copiesOf(const std::vector<Ref<D>>& drinks) // without the nulls
{
    std::vector<Ref<Drink>> copies;
    for (const auto& drink : drinks) {
        if (drink)
            copies.push_back(drink->clone());
    }
    return copies;
}

// The player who has won the most with a kind of drink.
struct DrinkKing : PlayerIdentity {
    double winnings = 0;
    static void describe(Describe<DrinkKing>&);
};

// What a drink has paid in one round.
struct DrinksData : Record {
    Ref<const spec::SpecReference> specReference;
    uint32_t instanceId = 0;
    int32_t remaining = 0; // rounds left; 0: the drink is empty
    Dictionary<std::string, double> grants, totalWinnings; // by currency: paid in this round, and in total
    Ref<const DrinkKing> king;
    Ref<const spec::DrinkSpec> spec; // only some servers send it
    static void describe(Describe<DrinksData>&);
};
double chipsFrom(const Dictionary<std::string, Ref<const DrinksData>>&); // chips that all drinks have paid in this round

}
