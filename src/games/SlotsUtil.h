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
