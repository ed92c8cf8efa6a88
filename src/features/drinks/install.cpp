#include "Kernel.h"
#include "drinks/DrinkActions.h"
#include "drinks/DrinkCounter.h"
#include "drinks/DrinkKingShare.h"
#include "drinks/DrinkShop.h"
#include "drinks/DrinkStoreService.h"
#include "drinks/DrinksModel.h"
#include "drinks/Glasses.h"
#include "player/ZAZSlotsPlayerModel.h"

namespace command {

namespace {

// The player record contains the active drinks while the player is at no table.
class ShowDrinksCommand : public Command {
public:
    void execute() { _drinks->onDrinkAdd.dispatch(_player->seatNumber()); }

private:
    Inject<model::DrinksModel> _drinks;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

}

namespace features {

void installDrinkOffers(Kernel&);

void installDrinks(Kernel& k)
{
    using namespace dataModel;
    using namespace dataModel::action;
    k.classes.add<Drink, DrinksData, DrinkState, DrinkStatesResponse, spec::DrinkSpec, spec::DrinkOutcome,
        spec::WeightedRandomGrantOutcome>();
    k.classes.add<SlotsSetActiveDrinksAction, SlotsTriggerDrinkAction, SlotsDeactivateDrinkAction>();
    k.classes.add<view::PurchasableBuyView, view::DrinkCharmInventoryView, view::DrinkCharmInventoryItemView,
        ui::listItemRenderer::DrinkListItemRenderer>();
    for (const char* name : {"DrinkListItemRenderer_buyDrinkSignal", "DrinkListItemRenderer_useDrinkSignal",
             "DrinkListItemRenderer_removeDrinkSignal"})
        k.injector.singleton<BaseSignal>(name);

    k.injector.singleton<model::DrinksModel>();
    k.injector.bind<model::IDrinksModel, model::DrinksModel>();
    k.injector.singleton<model::DrinkCounter>();
    k.injector.singleton<service::DrinkStoreService>();
    k.injector.bind<service::IDrinkStoreService, service::DrinkStoreService>();

    using signals::ActionCommandSignal;
    k.commands.map<BaseSignal, command::ShowDrinksCommand>("PlayerDataLoadedSignal");
    k.commands.map<ActionCommandSignal, command::action::SlotsSetActiveDrinksActionCommand>("SlotsSetActiveDrinksAction");
    k.commands.map<ActionCommandSignal, command::action::SlotsTriggerDrinkActionCommand>("SlotsTriggerDrinkAction");
    k.commands.map<ActionCommandSignal, command::action::SlotsDeactivateDrinkActionCommand>("SlotsDeactivateDrinkAction");
    installDrinkOffers(k);
    installDrinkKing(k);
    mediator::addMachinePart<mediator::Glasses>(k.injector);
}

}
