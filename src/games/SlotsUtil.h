#pragma once
#include "machines/SlotMachineSpec.h"
#include "wiring/Inject.h"

namespace model {
class IGameSpecs;
class ZAZSlotsPlayerModel;
}
namespace processes {
class ProcessManager;
}

namespace util {

// What can be said of slot machines before the player opens one.
class SlotsUtil : public Object {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    Ref<const SlotMachineSpec> getStartupDataSlotsSpec(int32_t specId) const; // none when it is not on offer
    Ref<const SlotMachineSpec> getSlotsSpec(int32_t specId) const; // with all its details; none while it is not loaded
    Value getSpecDataObj(int32_t specId) const; // by which the server is asked for those details
    static std::string getSplashLayoutPath(const SlotMachineSpec&);

    // The bets on a line that a player may choose; none below the lowest level.
    static std::vector<int32_t> getValidLineBetsByLevel(int32_t level, const SlotMachineSpec&);
    static bool hasNewValidLineBets(int32_t level, const SlotMachineSpec&); // with just this level
    bool isAvailable(const SlotMachineSpec&) const; // now, to players of its level
    bool isLocked(const SlotMachineSpec&) const; // for this player, in the lobby
    bool isComingSoon(const SlotMachineSpec&) const;

private:
    Inject<std::string> _appVersion{"appVersion"};
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
};

}
