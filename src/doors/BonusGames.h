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

// The bonus games of slot machines.
class IBonusGames {
public:
    virtual ~IBonusGames() = default;

    // Opens the bonus game of a spin, with the class and layout that the machine's spec names. The server has already decided the
    // result. Null if no such class exists: the machine then pays at once. `finished` is called when the player has seen
    // everything; skill games pass {"score", "signedData"}. The machine removes the view; it also goes on if the view leaves the
    // stage by itself.
    virtual Ref<BaseView> open(
        const dataModel::spec::SlotMachineSpec&, const data::betable::SlotsOutcome&, Callback<const Value&> finished) const = 0;

    // A bonus game that the player has left unfinished at this machine, or null.
    virtual Ref<const data::betable::SlotsOutcome> unfinished(const dataModel::slots::SlotMachineState*) const = 0;
};

}
