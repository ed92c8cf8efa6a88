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

// Facts about slot machines that lobbies need before the player opens one.
class SlotsUtil : public Object {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    // From the startup data, without details; null if the machine isn't offered.
    Ref<const SlotMachineSpec> getStartupDataSlotsSpec(int32_t specId) const;
    Ref<const SlotMachineSpec> getSlotsSpec(int32_t specId) const; // with all details; null until they are loaded
    bool isSlotsSpec(int32_t specId) const { return getSlotsSpec(specId) || getStartupDataSlotsSpec(specId); }
    Value getSpecDataObj(int32_t specId) const; // the request parameter that loads the details
    static std::string getSplashLayoutPath(const SlotMachineSpec&);

    // The bets per line that a player of this level may choose. Empty below the lowest level.
    static std::vector<int32_t> getValidLineBetsByLevel(int32_t level, const SlotMachineSpec&);
    static bool hasNewValidLineBets(int32_t level, const SlotMachineSpec&); // true if exactly this level adds bets
    bool isAvailable(const SlotMachineSpec&) const; // for players who have reached its level
    // The tile for a lobby, with this player's locks and badges. The caller sets onClick.
    Ref<dataModel::LobbyButtonData2> buildSlotsLobbyButtonData(const SlotMachineSpec&, const std::string& lobbyIconUrl) const;
    bool isLocked(const SlotMachineSpec&) const;
    bool isComingSoon(const SlotMachineSpec&) const; // also true if this client is too old for the machine

private:
    bool isBlackjack(int32_t specId) const; // only the full spec has a class of its own
    void addBadges(dataModel::LobbyButtonData2&, const SlotMachineSpec&) const;

    Inject<std::string> _appVersion{"appVersion"};
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
};

}
