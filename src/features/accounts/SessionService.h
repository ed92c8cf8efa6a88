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

namespace service {

class StatsController;

// What the two ways to log in share: where the player comes from, the session's cookie, and who he is from now on.
class SessionService : public BaseService {
protected:
    std::string source() const; // "?zaz_source=android&subplatform=GOOGLE_PLAY"
    void onHttpResponseStatus(const std::vector<net::Header>&) override;
    void enter(const dataModel::LoginData&);

    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<Injector> _injector;
    Inject<std::string> _zazDevice{"zazDevice"};

private:
    Inject<std::string> _platform{"platform"};
    InjectOptional<std::string> _subPlatform{"subPlatform"};
    Inject<model::ExperimentModel> _experiments;
    Inject<StatsController> _stats;
};

// A text that the start has published, or a link that has opened the game: it may change at any time. Empty when there is none.
std::string startText(Injector&, std::string_view name);

}
