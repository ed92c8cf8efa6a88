#include "drinks/Glasses.h"
#include "drinks/DrinksModel.h"
#include "slots/SlotsBankModel.h"
#include "ui/controls/ZAZImage.h"

namespace mediator {

void Glasses::setUp()
{
    every(1, &Glasses::show);
}

void Glasses::show()
{
    for (int seat = 0; seat < view().getControlGroupLength("socialBarPlayerDrink"); ++seat) {
        auto* picture = view().getFromGroup<ui::controls::ZAZImage>("socialBarPlayerDrink", seat, true);
        const auto* player = _bank->playerAt(seat);
        Ref<const dataModel::spec::DrinkSpec> drink;
        for (const auto& each : player ? player->activeDrinks : std::vector<Ref<dataModel::Drink>>()) {
            if (!drink && each && each->remainingActionCount > 0 && each->specReference)
                drink = _drinks->getSpec(each->specReference->specId);
        }
        if (!picture)
            continue;
        picture->setVisible(bool(drink));
        if (const std::string url = drink ? drink->iconName : ""; picture->imageUrl() != url)
            picture->setImageUrl(url);
    }
}

}
