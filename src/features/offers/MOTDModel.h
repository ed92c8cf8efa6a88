#pragma once
#include "offers/MOTD.h"
#include "wiring/Inject.h"

namespace processes {
class ProcessManager;
}
namespace util {
class SlotsUtil;
}

namespace model {

class ExperimentModel;
class IGameSpecs;
class LoginModel;
class PlayerModel;

// The messages of the day for this player at this time.
class MOTDModel : public Object {
public:
    using MOTD = dataModel::spec::MOTD;
    void loadMOTDs(bool skipSeen = true); // the next player record contains the messages that the player has seen
    const std::vector<Ref<const MOTD>>& motds() const { return _motds; }

private:
    bool isFor(const MOTD&) const;
    bool isForVersion(const MOTD&) const;

    std::vector<Ref<const MOTD>> _motds;
    Inject<std::string> _appVersion{"appVersion"};
    Inject<ExperimentModel> _experiments;
    Inject<IGameSpecs> _specs;
    Inject<LoginModel> _login;
    Inject<PlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
    Inject<util::SlotsUtil> _machines;
};

}
