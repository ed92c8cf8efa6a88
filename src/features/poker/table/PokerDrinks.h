#pragma once
#include "doors/Drinks.h"
#include "poker/table/PokerTablePart.h"

namespace view {
class IInterstitialManager;
}

namespace mediator {

// The player's own drinks beside the cards, a left and a right one. A layout may show the pair several times: its places are left
// and right in turn.
class PokerDrinks : public PokerTablePart {
public:
    static constexpr int MAX_DRINKS = 2;
    explicit PokerDrinks(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }

private:
    using Drinks = std::vector<Ref<dataModel::Drink>>;
    using Rewards = model::IDrinksModel::Rewards;
    void setUp() override;
    const Drinks& getActiveDrinks(int32_t seat) const;
    Ref<dataModel::Drink> ownDrink(int slot) const; // none: the slot is empty
    int slotOf(const display::DisplayObject&) const; // -1: none

    void update();
    void touched(const display::DisplayObject&, int slot);
    void showDetails(int slot);
    void hideDetails();
    void choose(int slot) const; // opens the shop
    void triggerDrink(int32_t seat, const dataModel::StatefulInventoryReference&, const Rewards&);

    int _numActive = 0, _shown = -1; // _shown: the slot whose details are open; -1: none
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<view::IInterstitialManager> _offers;
};

}
