#include "doors/Keno.h"
#include "Kernel.h"
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "keno/KenoMediator.h"
#include "lobby/SoloGames.h"

namespace {

using dataModel::spec::KenoSpec;
using model::MasterControlProgram;
using signals::command::PlayKenoCommandSignal;

class KenoLobbyView : public view::SoloLobbyView {
public:
    KenoLobbyView()
        : SoloLobbyView("kenoLobbyViewLayout.json")
    {
    }
};

class KenoLobbyViewMediator : public mediator::SoloLobbyMediator {
    void setupList() override { listGames<KenoSpec>("images2/LobbyIcons/Keno/keno_"); }

    void enter(const Tile& tile) override
    {
        _mcp->setState(MasterControlProgram::STATE_KENO_GAME);
        _play->dispatch(tile.specId());
    }

    Inject<PlayKenoCommandSignal> _play;
};

}

namespace features {

void installKeno(Kernel& k)
{
    k.classes.add<KenoSpec, dataModel::KenoDrawResponse>();
    k.injector.singleton<service::KenoDrawn>("KenoDrawResponse");
    k.injector.singleton<service::KenoFailed>("KenoFailureResponse");
    k.injector.bind<service::IKenoService, service::KenoService>();
    k.commands.map<PlayKenoCommandSignal, command::lobby::PlayAloneCommand<view::KenoView>>();
    k.mediators.map<view::KenoView, mediator::KenoMediator>();
    k.injector.value(view::MakeView([] { return make<KenoLobbyView>(); }), "KenoLobbyView");
    k.mediators.map<KenoLobbyView, KenoLobbyViewMediator>();
}

}
