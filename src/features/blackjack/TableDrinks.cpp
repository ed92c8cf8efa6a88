#include "Kernel.h"
#include "blackjack/TableActionCommand.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "reflect/Describe.h"

// The server's actions about drinks at a blackjack table.
namespace dataModel::action {

struct DrinkAction : ActionData {
    std::string playerId;
    int32_t seatNumber = 0;
    Ref<const spec::SpecReference> drinkSpecRef;
    int32_t drinkInstanceId = 0;
    std::string action() const override { return std::string(exactClass().simpleName()); }
    std::string params() const override { return "#" + std::to_string(drinkInstanceId) + " "; }
    static void describe(Describe<DrinkAction>& c)
    {
        using T = DrinkAction;
        c.base<ActionData>();
        c.fields<&T::playerId, &T::seatNumber, &T::drinkSpecRef, &T::drinkInstanceId>();
    }
};

struct ActivateDrinkAction : DrinkAction { // a SetActiveDrinksAction with all drinks follows
    static void describe(Describe<ActivateDrinkAction>& c) { c.base<DrinkAction>(); }
};

struct DeactivateDrinkAction : DrinkAction {
    static void describe(Describe<DeactivateDrinkAction>& c) { c.base<DrinkAction>(); }
};

struct SetActiveDrinksAction : DrinkAction {
    std::vector<Ref<const Drink>> activeDrinks;
    static void describe(Describe<SetActiveDrinksAction>& c)
    {
        c.base<DrinkAction>();
        c.fields<&SetActiveDrinksAction::activeDrinks>();
    }
};

struct TriggerDrinkAction : DrinkAction {
    Dictionary<std::string, double> grants, totalWinnings; // by currency: in this round, and since the drink was opened
    int32_t remaining = 0;
    std::string params() const override
    {
        std::string text;
        for (const auto& [currency, amount] : grants)
            text += currency + "+" + numberText(amount) + " ";
        return text;
    }
    static void describe(Describe<TriggerDrinkAction>& c)
    {
        using T = TriggerDrinkAction;
        c.base<DrinkAction>();
        c.fields<&T::grants, &T::totalWinnings, &T::remaining>();
    }
};

}

namespace command::action {

namespace {

using namespace dataModel::action;

// Ignores the drinks of other players.
template <class A> class DrinkActionCommand : public ActionCommand<A> {
    void play(const A& action) override
    {
        const dataModel::SeatData* seat = _table->getSeat(action.seatNumber);
        if (_drinks && seat && seat->player && action.playerId == _player->playerId)
            change(*seat->player, action);
        this->currentActionDone();
    }
    virtual void change(dataModel::TablePlayer&, const A&) = 0;

protected:
    InjectOptional<model::IDrinksModel> _drinks;

private:
    Inject<model::TableModel> _table;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

class SetActiveDrinksActionCommand : public DrinkActionCommand<SetActiveDrinksAction> {
    void change(dataModel::TablePlayer& player, const SetActiveDrinksAction& action) override
    {
        player.activeDrinks = dataModel::copiesOf(action.activeDrinks);
        _drinks->onDrinkAdd.dispatch(action.seatNumber);
    }
};

class TriggerDrinkActionCommand : public DrinkActionCommand<TriggerDrinkAction> {
    void change(dataModel::TablePlayer&, const TriggerDrinkAction& action) override
    {
        if (!action.drinkSpecRef)
            return;
        const auto& spec = *action.drinkSpecRef;
        _drinks->onDrinkTrigger.dispatch(action.seatNumber,
            *make<dataModel::StatefulInventoryReference>(spec.specClass, spec.specId, action.drinkInstanceId), action.grants,
            &action.totalWinnings);
    }
};

class DeactivateDrinkActionCommand : public DrinkActionCommand<DeactivateDrinkAction> {
    void change(dataModel::TablePlayer& player, const DeactivateDrinkAction& action) override
    {
        _players->forceUpdatePlayerData();
        if (action.drinkSpecRef)
            player.removeDrink(action.drinkInstanceId, *action.drinkSpecRef);
        _drinks->onDrinkRemove.dispatch(action.seatNumber);
    }

    Inject<service::IPlayerService> _players;
};

}

}

namespace features {

void installTableDrinks(Kernel& k)
{
    using namespace command::action;
    k.classes.add<DrinkAction, ActivateDrinkAction, DeactivateDrinkAction, SetActiveDrinksAction, TriggerDrinkAction>();
    using signals::ActionCommandSignal;
    k.commands.map<ActionCommandSignal, SetActiveDrinksActionCommand>("SetActiveDrinksAction");
    k.commands.map<ActionCommandSignal, TriggerDrinkActionCommand>("TriggerDrinkAction");
    k.commands.map<ActionCommandSignal, DeactivateDrinkActionCommand>("DeactivateDrinkAction");
}

}
