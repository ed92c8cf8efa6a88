#pragma once
#include "server/BaseService.h"
#include "wiring/Signal.h"

class Injector;

namespace dataModel {
struct LoginData;
}
namespace model {
class ExperimentModel;
class IGameSpecs;
class LoginModel;
class PlayerModel;
}

namespace processes {
class ProcessManager;
}

namespace service {

class StatsController;

// Base of the two login services: the player's origin, the session cookie, and the player's id after the login.
class SessionService : public BaseService {
protected:
    std::string source() const; // "?zaz_source=android&subplatform=GOOGLE_PLAY"
    void addOnlyGame(Fields&) const; // if this client offers only one game, the server gives only tasks for that one
    void onHttpResponseStatus(const std::vector<net::Header>&) override;
    void enter(const dataModel::LoginData&);

    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<Injector> _injector;
    Inject<std::string> _zazDevice{"zazDevice"};

private:
    InjectOptional<std::vector<std::string>> _games{"availableGames"};
    Inject<std::string> _platform{"platform"};
    InjectOptional<std::string> _subPlatform{"subPlatform"};
    Inject<model::ExperimentModel> _experiments;
    Inject<StatsController> _stats;
    Inject<processes::ProcessManager> _time;
};

// A text that the start or a link has published in the injector. Links can change it at any time, so don't store it. Empty if
// missing.
std::string startText(Injector&, std::string_view name);

}
