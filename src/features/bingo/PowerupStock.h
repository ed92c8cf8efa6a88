#pragma once
#include "bingo/BingoData.h"

namespace mediator {

// Shows how many of each powerup the player has. Owner is the mediator of the screen.
template <class Owner>
void showPowerups(
    const Owner& owner, model::IGameSpecs& specs, const dataModel::Inventory& inventory, const std::string& pictures)
{
    for (int i = 0; i < int(std::size(model::powerupKinds)); ++i) {
        const model::PowerupKind& kind = model::powerupKinds[i];
        const auto powerup = model::powerupOf(specs, kind.specId);
        auto* container = owner.getControlFromGroup("powerUpNumberContainer", i, true);
        if (!powerup || !container)
            continue;
        const int32_t count = inventory.count(kind.specClass, kind.specId);
        container->setVisible(count > 0);
        owner.write(owner.getControlFromGroup("powerUpNumber", i, true), std::to_string(count));
        owner.layout().skinDisplayObject(owner.getControlFromGroup("powerUpImage", i, true),
            pictures + powerup->imageUrl + (count > 0 ? "_NonFocus" : "_Disable"));
    }
}

}
