#pragma once
#include "games/ActionCommands.h"
#include "records/Drink.h"
#include "reflect/Class.h"

namespace model {
class DrinksModel;
class GenericToasterModel;
class SlotsBankModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class DrinkStoreService;
}

// What the server tells of drinks at a bank of slot machines.
namespace dataModel::action {

struct SlotsDrinkAction : ActionData {
    std::string playerId;
    int32_t seatNumber = 0;
    std::string action() const override { return std::string(exactClass().simpleName()); }
    static void describe(Describe<SlotsDrinkAction>&);
};

struct SlotsSetActiveDrinksAction : SlotsDrinkAction {
    std::vector<Ref<const Drink>> activeDrinks;
    std::vector<std::string> drinkGifterUrl; // for each of them the picture of who has paid; empty: the player himself
    std::string params() const override;
    static void describe(Describe<SlotsSetActiveDrinksAction>&);
};

struct SlotsTriggerDrinkAction : SlotsDrinkAction {
    Ref<const Drink> drink;
    Dictionary<std::string, double> grants, totalWinnings; // by currency: with this sip, in all
    int32_t remaining = 0; // sips
    std::string params() const override;
    static void describe(Describe<SlotsTriggerDrinkAction>&);
};

struct SlotsDeactivateDrinkAction : SlotsDrinkAction {
    Ref<const Drink> drink;
    static void describe(Describe<SlotsDeactivateDrinkAction>&);
};

}

namespace command::action {

class SlotsSetActiveDrinksActionCommand : public ActionCommand<dataModel::action::SlotsSetActiveDrinksAction> {
    void play(const dataModel::action::SlotsSetActiveDrinksAction&) override;
    void announce(const dataModel::Drink&, const std::string& gifterUrl);

    Inject<model::DrinksModel> _drinks;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

// What a drink wins is shown when the reels stand.
class SlotsTriggerDrinkActionCommand : public ActionCommand<dataModel::action::SlotsTriggerDrinkAction> {
    void play(const dataModel::action::SlotsTriggerDrinkAction&) override;

    Inject<model::DrinksModel> _drinks;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _reelsStopped{"SlotsReelsStopped"};
};

class SlotsDeactivateDrinkActionCommand : public ActionCommand<dataModel::action::SlotsDeactivateDrinkAction> {
    void play(const dataModel::action::SlotsDeactivateDrinkAction&) override;

    Inject<model::DrinksModel> _drinks;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::DrinkStoreService> _store;
};

}
