#pragma once
#include "records/DrinkSpec.h"
#include "records/PlayerIdentity.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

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

// Where drinks are ordered, for the player himself or for a neighbour at his machine.
class DrinkCounter : public Scoped {
public:
    using Company = std::vector<Ref<const dataModel::PlayerIdentity>>;
    Company company() const; // the player first
    Ref<const dataModel::PlayerIdentity> recipient; // none: the player himself
    void order(const dataModel::spec::DrinkSpec&); // or a way to more money

private:
    Inject<DrinksModel> _drinks;
    Inject<SlotsBankModel> _bank;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<service::DrinkStoreService> _store;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
};

}
