#pragma once
#include "base/Callback.h"
#include "base/Object.h"

class Value;

namespace data::betable {
struct SlotsOutcome;
}
namespace dataModel::slots {
struct SlotMachineState;
}
namespace dataModel::spec {
struct SlotMachineSpec;
}

namespace view {

class BaseView;

// The games within slot machines.
class IBonusGames {
public:
    virtual ~IBonusGames() = default;

    // Plays what the server has decided, with the class and the layout that the machine names. None when nobody can: then the
    // machine goes on and pays. `finished` hears that the player has seen it all; a game of skill tells {"score", "signedData"}.
    // The machine takes the game away, and goes on as well when a game leaves the stage by itself.
    virtual Ref<BaseView> open(
        const dataModel::spec::SlotMachineSpec&, const data::betable::SlotsOutcome&, Callback<const Value&> finished) const = 0;

    // The game that the player has left in its middle, if the machine remembers one.
    virtual Ref<const data::betable::SlotsOutcome> unfinished(const dataModel::slots::SlotMachineState*) const = 0;
};

}
