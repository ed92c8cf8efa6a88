#include "drinks/DrinkCounter.h"
#include "doors/Store.h"
#include "drinks/DrinkStoreService.h"
#include "drinks/DrinksModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"

namespace model {

DrinkCounter::Company DrinkCounter::company() const
{
    Company all;
    if (_player->identity())
        all.emplace_back(_player->identity());
    if (!_bank->isAtSlotMachine())
        return all;
    for (const auto& neighbour : _bank->players()) {
        if (neighbour && neighbour->playerId != _player->playerId && !neighbour->isBot())
            all.emplace_back(neighbour.get());
    }
    return all;
}

void DrinkCounter::order(const dataModel::spec::DrinkSpec& drink)
{
    if (!(drink.price() > 0))
        return;
    if (!_drinks->canAfford(&drink))
        return _insufficientFunds->dispatch(drink.preferredCurrency);
    if (recipient)
        _store->treat(drink, *recipient);
    else
        _store->buyDrink(drink.id, drink.preferredCurrency);
    _ordered->dispatch(drink);
}

}
