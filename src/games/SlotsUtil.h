#pragma once
#include "games/LobbyButtonData2.h"
#include "machines/SlotMachineSpec.h"
#include "wiring/Inject.h"

namespace model {
class ExperimentModel;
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
    // As a lobby shows it to this player. Whoever shows it says what a tap does.
    Ref<dataModel::LobbyButtonData2> buildSlotsLobbyButtonData(const SlotMachineSpec&, const std::string& lobbyIconUrl) const;
    bool isLocked(const SlotMachineSpec&) const;
    bool isComingSoon(const SlotMachineSpec&) const; // or this client is too old for it

private:
    void addBadges(dataModel::LobbyButtonData2&, const SlotMachineSpec&) const;

    Inject<std::string> _appVersion{"appVersion"};
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
};

}
