#include "drinks/DrinksModel.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "doors/Blackjack.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "slots/SlotsBankModel.h"
#include "wiring/Injector.h"

namespace dataModel {

void DrinkState::describe(Describe<DrinkState>& c)
{
    c.fields<&DrinkState::specId, &DrinkState::kings>();
}

void DrinkStatesResponse::describe(Describe<DrinkStatesResponse>& c)
{
    c.base<Response>();
    c.field<&DrinkStatesResponse::states>();
}

}

namespace model {

Ref<const DrinksModel::DrinkSpec> DrinksModel::getSpec(int32_t specId) const
{
    return _specs->getSpec<DrinkSpec>(specId);
}

std::vector<Ref<const DrinksModel::DrinkSpec>> DrinksModel::getDrinksInfo() const
{
    return _specs->getSpecs<DrinkSpec>();
}

const std::vector<Ref<DrinksModel::Drink>>* DrinksModel::drinksAtSeat(int32_t seat) const
{
    if (_table && _table->isAtBlackjackTable())
        return _table->drinksAtSeat(seat);
    if (_mcp->isCurrentStatePoker()) {
        const auto* atPokerTable = _injector->find<DrinksAtSeat>("PokerDrinksAtSeat");
        return atPokerTable ? (*atPokerTable)(seat) : nullptr;
    }
    const auto* seated = _mcp->isCurrentStateSlots() ? _bank->playerAt(seat) : nullptr;
    return seated ? &seated->activeDrinks : nullptr;
}

bool DrinksModel::canAfford(const DrinkSpec* drink) const
{
    if (!drink || !(drink->price() > 0))
        return false;
    // The bar has no button for any other currency.
    const Balance* purse = _player->balanceOf(drink->preferredCurrency);
    const bool isTaken = purse == &_player->chips || purse == &_player->zolts || purse == &_player->victoryTokens;
    return isTaken && *purse >= drink->price();
}

Ref<const DrinksModel::DrinkSpec> DrinksModel::getRandomDrink() const
{
    Ref<const DrinkSpec> cheapest;
    std::vector<Ref<const DrinkSpec>> pool;
    for (const auto& drink : getDrinksInfo()) {
        const double price = std::trunc(drink->price());
        if (!(price > 0))
            continue;
        if (!cheapest || price < std::trunc(cheapest->price()))
            cheapest = drink;
        if (canAfford(drink.get()))
            pool.push_back(drink);
    }
    return pool.empty() ? cheapest : pool[std::min(size_t(random().uniform() * double(pool.size())), pool.size() - 1)];
}

DrinksModel::Drink* DrinksModel::getDrink(const dataModel::StatefulInventoryReference& drink) const
{
    return drink.specClass
        ? dynamic_cast<Drink*>(_player->getFromStatefulInventory(*drink.specClass, drink.specId, drink.instanceId))
        : nullptr;
}

bool DrinksModel::isNewGift(int32_t instanceId)
{
    const double forgotten = now() - 15; // seconds
    std::erase_if(_gifts, [forgotten](const auto& gift) { return gift.second <= forgotten; });
    return _gifts.try_emplace(instanceId, now()).second;
}

void DrinksModel::playedRound(const Dictionary<std::string, Ref<const dataModel::DrinksData>>& drinks, bool hasNewDrinks)
{
    const int32_t seat = _player->seatNumber();
    std::vector<std::pair<const dataModel::DrinksData*, Ref<const dataModel::StatefulInventoryReference>>> known;
    for (const auto& [id, drink] : drinks) {
        const auto* spec = drink ? drink->specReference.get() : nullptr;
        if (spec && spec->specClass)
            known.emplace_back(drink.get(),
                make<dataModel::StatefulInventoryReference>(spec->specClass, spec->specId, int32_t(drink->instanceId)));
    }
    for (const auto& [drink, reference] : known)
        onDrinkTrigger.dispatch(seat, *reference, drink->grants, &drink->totalWinnings);
    _player->activeDrinks.clear();
    for (const auto& [drink, reference] : known) {
        if (drink->remaining == 0) {
            for (const auto& entry : _player->statefulInventory) {
                if (entry && entry->isOf(*reference->specClass, reference->specId))
                    entry->instances.remove(std::to_string(reference->instanceId));
            }
            onDrinkRemove.dispatch(seat);
        } else if (auto* glass = getDrink(*reference)) {
            glass->remainingActionCount = drink->remaining;
            _player->activeDrinks.push_back(glass->clone());
        }
    }
    std::ranges::stable_sort(_player->activeDrinks, {}, &Drink::remainingActionCount);
    if (hasNewDrinks)
        onDrinkAdd.dispatch(seat);
    onDrinkUpdate.dispatch(seat);
}

void DrinksModel::updateDrinkState(const DrinkSpec& drink, const DrinkKing& king)
{
    auto& state = drinkStates[drink.id];
    if (!state) {
        state = make<dataModel::DrinkState>();
        state->specId = uint32_t(drink.id);
    }
    auto& kings = state->kings[drink.defaultKingCurrency];
    if (kings.empty())
        kings.resize(1);
    kings.front() = &king;
}

Ref<const DrinksModel::DrinkKing> DrinksModel::getDrinkKingByDrinkSpec(const DrinkSpec& drink) const
{
    const auto* state = drinkStates.find(drink.id);
    const auto* kings = state && *state ? (*state)->kings.find(drink.defaultKingCurrency) : nullptr;
    return kings && !kings->empty() ? kings->front() : nullptr;
}

}
