#pragma once
#include "display/Forward.h"
#include "records/Drink.h"
#include "records/DrinkSpec.h"
#include "wiring/Signal.h"
#include <functional>

namespace dataModel {
struct GenericToasterData;
}

namespace signals {

struct DisplayBuyDrinksDialogViewSignal : Signal<int> { }; // spec of the drink that is shown first
struct DisplayImpulseBuyToasterSignal : Signal<const dataModel::GenericToasterData&> { }; // offers a drink during a game

}

namespace model {

// The drinks that stand at the table's seats. The signals concern the player's own seat; their first argument is its number.
class IDrinksModel {
public:
    using Rewards = Dictionary<std::string, double>; // by kind: "CHIPS", "XP"
    virtual ~IDrinksModel() = default;
    virtual Ref<const dataModel::spec::DrinkSpec> getSpec(int32_t specId) const = 0;
    // At the current table; null if nobody sits there.
    virtual const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const = 0;
    // For games without neighbours (keno, video poker): how a round has changed the player's drinks, by their instance ids.
    virtual void playedRound(const Dictionary<std::string, Ref<const dataModel::DrinksData>>&, bool hasNewDrinks) = 0;
    // To be called when the server has named a new drink king.
    virtual void updateDrinkState(const dataModel::spec::DrinkSpec&, const dataModel::DrinkKing&) = 0;

    // Hold'em offers this function under the name "PokerDrinksAtSeat"; null if nobody sits there.
    using DrinksAtSeat = std::function<const std::vector<Ref<dataModel::Drink>>*(int32_t seat)>;

    Signal<int32_t> onDrinkAdd, onDrinkRemove, onDrinkUpdate;
    // A drink has paid: the drink, this payment, and the sum of all its payments (null if unknown).
    Signal<int32_t, const dataModel::StatefulInventoryReference&, const Rewards&, const Rewards*> onDrinkTrigger;
};

}

namespace service {

// Buys drinks and asks for their state.
class IDrinkStoreService {
public:
    virtual ~IDrinkStoreService() = default;
    virtual void getDrinkStates() = 0;
    virtual void buyDrink(int32_t specId, const std::string& currencyType) = 0;
};

}

namespace view {

// The drinks page of the shop, opened at one drink (-1: none). With "VICTORY_TOKENS" it only shows drinks for tokens.
class IDrinkShelf {
public:
    virtual ~IDrinkShelf() = default;
    virtual void offer(int32_t drinkId, const std::string& currency) = 0;
};

using MakeDrinkShopView = std::function<Ref<display::DisplayObject>(
    int32_t drinkId, const std::string& currency)>; // "GiftShopDialogView", opened at the drinks

using MakeDrinkKingView
    = std::function<Ref<display::DisplayObject>(double winnings, const dataModel::spec::DrinkSpec&)>; // "DrinkKingShareView"

}
