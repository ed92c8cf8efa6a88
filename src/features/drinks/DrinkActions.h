#pragma once
#include "records/Drink.h"
#include "reflect/Class.h"
#include "slots/SlotsBankCommands.h"

namespace model {
class DrinksModel;
class GenericToasterModel;
}
namespace service {
class DrinkStoreService;
}

// The server's actions about drinks at slot machines.
namespace dataModel::action {

struct SlotsDrinkAction : ActionData {
    std::string playerId;
    int32_t seatNumber = 0;
    std::string action() const override { return std::string(exactClass().simpleName()); }
    static void describe(Describe<SlotsDrinkAction>&);
};

struct SlotsSetActiveDrinksAction : SlotsDrinkAction {
    std::vector<Ref<const Drink>> activeDrinks;
    // For each drink the picture of the player who has paid for it; empty: it isn't a gift.
    std::vector<std::string> drinkGifterUrl;
    std::string params() const override;
    static void describe(Describe<SlotsSetActiveDrinksAction>&);
};

struct SlotsTriggerDrinkAction : SlotsDrinkAction {
    Ref<const Drink> drink;
    Dictionary<std::string, double> grants, totalWinnings; // by currency: won with this sip, and in total
    int32_t remaining = 0; // sips that are left
    std::string params() const override;
    static void describe(Describe<SlotsTriggerDrinkAction>&);
};

struct SlotsDeactivateDrinkAction : SlotsDrinkAction {
    Ref<const Drink> drink;
    static void describe(Describe<SlotsDeactivateDrinkAction>&);
};

}

namespace command::action {

class SlotsSetActiveDrinksActionCommand : public BaseSlotsActionCommand<dataModel::action::SlotsSetActiveDrinksAction> {
    void play(const dataModel::action::SlotsSetActiveDrinksAction&) override;
    void announce(const dataModel::Drink&, const std::string& gifterUrl);

    Inject<model::DrinksModel> _drinks;
    Inject<model::GenericToasterModel> _toasters;
};

// Shows what a drink has won after the reels have stopped.
class SlotsTriggerDrinkActionCommand : public BaseSlotsActionCommand<dataModel::action::SlotsTriggerDrinkAction> {
    void play(const dataModel::action::SlotsTriggerDrinkAction&) override;

    Inject<model::DrinksModel> _drinks;
    Inject<BaseSignal> _reelsStopped{"SlotsReelsStopped"};
};

class SlotsDeactivateDrinkActionCommand : public BaseSlotsActionCommand<dataModel::action::SlotsDeactivateDrinkAction> {
    void play(const dataModel::action::SlotsDeactivateDrinkAction&) override;

    Inject<model::DrinksModel> _drinks;
    Inject<service::DrinkStoreService> _store;
};

}
