#pragma once
#include "base/Callback.h"
#include "display/Forward.h"
#include <functional>
#include <string>

class Value;

namespace dataModel::bonus {
struct BonusOutcome;
}
namespace dataModel::spec {
struct SlotMachineSpec;
}

namespace view {

// Makes the game within a slot machine, registered under the class that its spec names: "view.slots.SlotsTemplateSimplePickBonusGameView".
// What it pays is decided. `finished` hears that the player has seen it all; a game of skill tells its result. The machine then
// takes it away, and goes on as well when a game leaves the stage by itself.
using MakeBonusGame = std::function<Ref<display::DisplayObject>(const dataModel::spec::SlotMachineSpec&, const std::string& layout,
    const dataModel::bonus::BonusOutcome&, Callback<const Value&> finished)>;

}
