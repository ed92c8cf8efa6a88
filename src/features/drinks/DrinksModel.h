#pragma once
#include "doors/Drinks.h"
#include "records/Response.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

class Injector;

namespace dataModel {

// Who has won most with a drink.
struct DrinkState : Record {
    uint32_t specId = 0;
    Dictionary<std::string, std::vector<Ref<const DrinkKing>>> kings; // by currency, the first one first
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
    std::vector<Ref<const DrinkSpec>> getDrinksInfo() const; // all that there are
    const std::vector<Ref<Drink>>* drinksAtSeat(int32_t seat) const override;

    double balance(std::string_view currency) const; // of the player; 0 for a currency that buys no drinks
    bool canAfford(const DrinkSpec*) const;
    // By chance one that the player can pay for, or else the cheapest one; none when nothing is for sale.
    Ref<const DrinkSpec> getRandomDrink() const;

    bool isNewGift(int32_t instanceId); // false when it was asked within the last 15 seconds

    Dictionary<int32_t, Ref<dataModel::DrinkState>> drinkStates; // by drink
    void updateDrinkState(const DrinkSpec&, const DrinkKing&) override;
    void playedRound(const Dictionary<std::string, Ref<const dataModel::DrinksData>>&, bool hasNewDrinks) override;
    Ref<const DrinkKing> getDrinkKingByDrinkSpec(const DrinkSpec&) const; // none when nobody has won anything yet

private:
    std::map<int32_t, double> _gifts; // when each was told

    Inject<Injector> _injector;
    Inject<IGameSpecs> _specs;
    Inject<IMasterControlProgram> _mcp;
    Inject<SlotsBankModel> _bank;
    InjectOptional<ITableModel> _table;
    Inject<ZAZSlotsPlayerModel> _player;
};

}
