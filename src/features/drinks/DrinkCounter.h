#pragma once
#include "records/DrinkSpec.h"
#include "records/PlayerIdentity.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace service {
class DrinkStoreService;
}
namespace signals {
struct DisplayInsufficientFundsSignal;
}

namespace model {

class DrinksModel;
class SlotsBankModel;
class ZAZSlotsPlayerModel;

// Orders drinks, for the player or for somebody else at the same slot machine.
class DrinkCounter : public Scoped {
public:
    using Company = std::vector<Ref<const dataModel::PlayerIdentity>>;
    Company company() const; // everybody at the machine who takes drinks, the player first
    Ref<const dataModel::PlayerIdentity> recipient; // null: the player
    // Dispatches "DrinkListItemRenderer_buyDrinkSignal" with the drink; if the player can't afford it, dispatches
    // DisplayInsufficientFundsSignal instead.
    void order(const dataModel::spec::DrinkSpec&);

private:
    Inject<DrinksModel> _drinks;
    Inject<SlotsBankModel> _bank;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<service::DrinkStoreService> _store;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<BaseSignal> _ordered{"DrinkListItemRenderer_buyDrinkSignal"};
};

}
