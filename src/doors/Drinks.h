#pragma once
#include "display/Forward.h"
#include "records/Drink.h"
#include "records/DrinkSpec.h"
#include "wiring/Signal.h"
#include <functional>

namespace signals {

struct DisplayBuyDrinksDialogViewSignal : Signal<int> { }; // drink to show

}

namespace model {

// What is drunk at the tables. The signals tell of the player's own seat, whose number comes first.
class IDrinksModel {
public:
    using Rewards = Dictionary<std::string, double>; // by kind: "CHIPS", "XP"
    virtual ~IDrinksModel() = default;
    virtual Ref<const dataModel::spec::DrinkSpec> getSpec(int32_t specId) const = 0;
    // At the table that is played at; none when nobody sits there.
    virtual const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const = 0;
    // What a round at a table without neighbours has done to the player's drinks, by their instances.
    virtual void playedRound(const Dictionary<std::string, Ref<const dataModel::DrinksData>>&, bool hasNewDrinks) = 0;
    virtual void updateDrinkState(const dataModel::spec::DrinkSpec&, const dataModel::DrinkKing&) = 0; // it has a new king

    // Of the players at a hold'em table, under the name "PokerDrinksAtSeat"; none when nobody sits there.
    using DrinksAtSeat = std::function<const std::vector<Ref<dataModel::Drink>>*(int32_t seat)>;

    Signal<int32_t> onDrinkAdd, onDrinkRemove, onDrinkUpdate;
    // It has paid: what, and all that it has paid so far, if anybody knows.
    Signal<int32_t, const dataModel::StatefulInventoryReference&, const Rewards&, const Rewards*> onDrinkTrigger;
};

}

namespace service {

// What players drink at the tables.
class IDrinkStoreService {
public:
    virtual ~IDrinkStoreService() = default;
    virtual void getDrinkStates() = 0;
    virtual void buyDrink(int32_t specId, const std::string& currencyType) = 0;
};

}

namespace view {

// The shop's bar. It may begin with one drink, and with those of one currency: -1 and "ALL" are for any.
class IDrinkShelf {
public:
    virtual ~IDrinkShelf() = default;
    virtual void offer(int32_t drinkId, const std::string& currency) = 0;
};

using MakeDrinkShopView = std::function<Ref<display::DisplayObject>(
    int32_t drinkId, const std::string& currency)>; // "GiftShopDialogView", at its bar

using MakeDrinkKingView
    = std::function<Ref<display::DisplayObject>(double winnings, const dataModel::spec::DrinkSpec&)>; // "DrinkKingShareView"

}
