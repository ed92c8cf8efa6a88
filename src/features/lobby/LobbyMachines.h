#pragma once
#include "games/LobbyButtonData2.h"
#include "wiring/Inject.h"
#include <vector>

namespace model {
class ExperimentModel;
class IGameSpecs;
class SlotsLobbyModel;
}
namespace util {
class SlotsUtil;
}

namespace model {

// The slot machines that have a place in the slots lobby: all that aren't on the map.
class LobbyMachines : public Object {
public:
    std::vector<Ref<dataModel::LobbyButtonData2>> tiles() const; // sorted by level, with this player's locks and badges

private:
    Inject<std::string> _appVersion{"appVersion"};
    Inject<ExperimentModel> _experiments;
    Inject<IGameSpecs> _specs;
    Inject<SlotsLobbyModel> _pictures;
    Inject<util::SlotsUtil> _machines;
};

}
