#include "drinks/DrinkActions.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "drinks/DrinkStoreService.h"
#include "drinks/DrinksModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "reflect/Describe.h"
#include "slots/SlotsBankModel.h"

namespace dataModel::action {

void SlotsDrinkAction::describe(Describe<SlotsDrinkAction>& c)
{
    c.base<ActionData>();
    c.fields<&SlotsDrinkAction::playerId, &SlotsDrinkAction::seatNumber>();
}

std::string SlotsSetActiveDrinksAction::params() const
{
    std::string text = "playerId: " + playerId + " // seatNumber: " + std::to_string(seatNumber) + " // activeDrinks: ";
    for (const auto& drink : activeDrinks)
        text += std::to_string(drink->id) + " ";
    return text;
}

void SlotsSetActiveDrinksAction::describe(Describe<SlotsSetActiveDrinksAction>& c)
{
    using T = SlotsSetActiveDrinksAction;
    c.base<SlotsDrinkAction>();
    c.fields<&T::activeDrinks, &T::drinkGifterUrl>();
}

std::string SlotsTriggerDrinkAction::params() const
{
    std::string text = "playerId: " + playerId + " // seatNumber: " + std::to_string(seatNumber) + " // grants: ";
    for (const auto& [currency, amount] : grants)
        text += currency + "+" + numberText(amount);
    return text;
}

void SlotsTriggerDrinkAction::describe(Describe<SlotsTriggerDrinkAction>& c)
{
    using T = SlotsTriggerDrinkAction;
    c.base<SlotsDrinkAction>();
    c.fields<&T::drink, &T::grants, &T::totalWinnings, &T::remaining>();
}

void SlotsDeactivateDrinkAction::describe(Describe<SlotsDeactivateDrinkAction>& c)
{
    c.base<SlotsDrinkAction>();
    c.field<&SlotsDeactivateDrinkAction::drink>();
}

}

namespace command::action {

using dataModel::Drink;

void SlotsSetActiveDrinksActionCommand::play(const dataModel::action::SlotsSetActiveDrinksAction& action)
{
    auto* seated = action.playerId == _player->playerId ? _bank->playerAt(action.seatNumber) : nullptr;
    if (!seated)
        return currentActionDone();
    seated->activeDrinks.clear();
    std::vector<std::pair<Ref<const Drink>, std::string>> gifts;
    for (size_t i = 0; i < action.activeDrinks.size(); ++i) {
        const auto& drink = action.activeDrinks[i];
        if (!drink || !drink->specReference)
            continue;
        seated->activeDrinks.push_back(drink->clone());
        const std::string url = i < action.drinkGifterUrl.size() ? action.drinkGifterUrl[i] : "";
        const auto spec = _drinks->getSpec(drink->specReference->specId);
        if (!url.empty() && spec && drink->remainingActionCount == spec->maxActionCount && _drinks->isNewGift(drink->id))
            gifts.emplace_back(drink, url);
    }
    _drinks->onDrinkAdd.dispatch(action.seatNumber);
    letQueueGoOn();
    constexpr double untilToast = 1; // second
    later(untilToast, [this, gifts = std::move(gifts)] {
        for (const auto& [drink, url] : gifts)
            announce(*drink, url);
        finish();
    });
}

void SlotsSetActiveDrinksActionCommand::announce(const Drink& drink, const std::string& gifterUrl)
{
    constexpr int numTexts = 5;
    const auto spec = _drinks->getSpec(drink.specReference->specId);
    const int text = std::min(int(random().uniform() * numTexts), numTexts - 1);
    _toasters->queueToaster({.viewLayoutUrl = "drinkDeployToasterLayout.json",
        .icons = {{"drinkToShow", spec->iconName}, {"profilePic", gifterUrl}},
        .labels = {{.controlId = "toasterText",
            .translation = util::i18n::Translation("{UI.drinkAutoDeployedToasterText" + std::to_string(text) + "}"),
            .params = {spec->name.source()}}}});
}

void SlotsTriggerDrinkActionCommand::play(const dataModel::action::SlotsTriggerDrinkAction& action)
{
    if (action.playerId != _player->playerId || !action.drink || !action.drink->specReference)
        return currentActionDone();
    letQueueGoOn();
    listenOnce(*_reelsStopped,
        [this, action = Ref<const dataModel::action::SlotsTriggerDrinkAction>(&action),
            visit = Ref<dataModel::slots::SlotMachinePlayer>(_bank->playerAt(action.seatNumber))] {
            const auto& spec = *action->drink->specReference;
            if (visit
                // Otherwise the player has left, and the reels belong to another machine.
                && _bank->playerAt(action->seatNumber) == visit.get())
                _drinks->onDrinkTrigger.dispatch(action->seatNumber,
                    *make<dataModel::StatefulInventoryReference>(spec.specClass, spec.specId, action->drink->id), action->grants,
                    &action->totalWinnings);
            finish();
        });
}

void SlotsDeactivateDrinkActionCommand::play(const dataModel::action::SlotsDeactivateDrinkAction& action)
{
    auto* seated = action.playerId == _player->playerId ? _bank->playerAt(action.seatNumber) : nullptr;
    if (seated && action.drink && action.drink->specReference) {
        _store->refresh();
        seated->removeDrink(uint32_t(action.drink->id), *action.drink->specReference);
        _drinks->onDrinkRemove.dispatch(action.seatNumber);
    }
    currentActionDone();
}

}
