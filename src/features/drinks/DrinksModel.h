#pragma once
#include "doors/Drinks.h"
#include "records/Response.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

class Injector;

namespace dataModel {

// The players who have won most with a drink.
struct DrinkState : Record {
    uint32_t specId = 0;
    Dictionary<std::string, std::vector<Ref<const DrinkKing>>> kings; // by currency, the best player first
    static void describe(Describe<DrinkState>&);
};

struct DrinkStatesResponse : Response {
    Dictionary<int32_t, Ref<DrinkState>> states; // by drink
    static void describe(Describe<DrinkStatesResponse>&);
};

}

namespace model {

class IGameSpecs;
class IMasterControlProgram;
class ITableModel;
class SlotsBankModel;
class ZAZSlotsPlayerModel;

class DrinksModel : public Scoped, public IDrinksModel {
public:
    using Drink = dataModel::Drink;
    using DrinkKing = dataModel::DrinkKing;
    using DrinkSpec = dataModel::spec::DrinkSpec;

    Ref<const DrinkSpec> getSpec(int32_t specId) const override;
    std::vector<Ref<const DrinkSpec>> getDrinksInfo() const; // all drinks
    const std::vector<Ref<Drink>>* drinksAtSeat(int32_t seat) const override;

    bool canAfford(const DrinkSpec*) const;
    // A random drink that the player can afford, otherwise the cheapest one. Null if none is for sale.
    Ref<const DrinkSpec> getRandomDrink() const;

    Drink* getDrink(const dataModel::StatefulInventoryReference&) const; // null if the player doesn't have it
    bool isNewGift(int32_t instanceId); // false if it was called for the same drink within the last 15 seconds

    Dictionary<int32_t, Ref<dataModel::DrinkState>> drinkStates; // by drink
    std::optional<double> lastDrinkStatesRequest; // when the server was asked for them, in seconds
    void updateDrinkState(const DrinkSpec&, const DrinkKing&) override;
    void playedRound(const Dictionary<std::string, Ref<const dataModel::DrinksData>>&, bool hasNewDrinks) override;
    Ref<const DrinkKing> getDrinkKingByDrinkSpec(const DrinkSpec&) const; // null if nobody has won anything with it

private:
    std::map<int32_t, double> _gifts; // time of the announcement, by id of the drink

    Inject<Injector> _injector;
    Inject<IGameSpecs> _specs;
    Inject<IMasterControlProgram> _mcp;
    Inject<SlotsBankModel> _bank;
    InjectOptional<ITableModel> _table;
    Inject<ZAZSlotsPlayerModel> _player;
};

}
