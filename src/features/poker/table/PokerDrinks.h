#pragma once
#include "doors/Drinks.h"
#include "poker/table/PokerTablePart.h"

namespace view {
class IInterstitialManager;
}

namespace mediator {

// The player's own drinks beside his cards, a left and a right one. A layout may show the pair several times: every second place
// is the same drink.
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
    Ref<dataModel::Drink> ownDrink(int slot) const; // none: nothing stands there
    int slotOf(const display::DisplayObject&) const; // -1: none

    void update();
    void touched(const display::DisplayObject&, int slot);
    void showDetails(int slot);
    void hideDetails();
    void choose(int slot) const; // another one, in the shop
    void triggerDrink(int32_t seat, const dataModel::StatefulInventoryReference&, const Rewards&);

    int _numActive = 0, _shown = -1; // the drink whose details are open
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<view::IInterstitialManager> _offers;
};

}
