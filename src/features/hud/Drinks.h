#pragma once
#include "doors/Drinks.h"
#include "hud/HudPart.h"

namespace model {
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace service {
class IDrinkStoreService;
}
namespace util {
class ErrorManager;
}
namespace view {
class IInterstitialManager;
}

namespace mediator::hud {

// The player's drinks, a left and a right one. A layout may show the pair several times: its slots are left and right in turn.
class Drinks : public HudPart {
public:
    using HudPart::HudPart;
    void registerListeners() override;
    void layoutComplete() override;
    void closeDropdowns();

private:
    using Drink = dataModel::Drink;
    using DrinkSpec = dataModel::spec::DrinkSpec;
    static constexpr int MAX_DRINKS = 2;

    std::vector<Ref<Drink>> getActiveDrinks(int32_t seat) const;
    Ref<Drink> ownDrink(int slot) const;
    Ref<const DrinkSpec> specOf(const Drink*) const;
    int numSlots() const { return getControlGroupLength("drinkContainer"); }

    void addRemoveDrinks(int32_t seat);
    void showDrink(int slot, const Drink&, const DrinkSpec&);
    void showUses(int slot, const Drink&, const DrinkSpec&);
    void updateDrinks(int32_t seat);
    void triggerDrink(int32_t seat, const dataModel::StatefulInventoryReference&, const model::IDrinksModel::Rewards&,
        const model::IDrinksModel::Rewards* totals);
    void celebrate(int position);

    void touched(const display::DisplayObject& touched);
    void openDropdown(int slot);
    void closeDropdown(int slot);
    void setUpDropdownBuyButton(const Drink*, int slot);
    void onDropdownBuyButtonClicked(int slot);
    void setVisible(const char* group, int slot, bool isVisible);

    double _meterWidth = 0;
    int _numActive = 0;
    std::map<int, Call> _closing; // by slot

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<util::ErrorManager> _errors;
    Inject<std::string> _product{"product"};
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<service::IDrinkStoreService> _store;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

}
