#include "lobby/install.h"
#include "Kernel.h"
#include "doors/Makers.h"
#include "games/MasterControlProgram.h"
#include "lobby/DisplayLobbyCommand.h"
#include "lobby/GetTournamentThemeCommand.h"
#include "lobby/LeaveCommands.h"
#include "lobby/LobbyService.h"
#include "lobby/LobbyViewMediator.h"
#include "popups/RewardNews.h"

void command::lobby::installNavigation(Kernel& k)
{
    for (const char* signal : {"GameInteractiveSignal", "ShowLoadingViewSignal", "LoadingViewLoadedSignal", "NativeLogSignal",
             "HideLoginSignal", "GetTournamentThemeSignal", "UpdatedTournamentThemeSignal", "DailyPrizeWheelRequestCommandSignal",
             "InitializeLobbySignal", "RefreshLobbyData"})
        k.injector.singleton<BaseSignal>(signal);
    using namespace signals::command;
    k.injector.singleton<PlaySlotsCommandSignal>("PlaySlotsCommandSignal");
    k.injector.singleton<SitAtThemeCommandSignal>();
    k.injector.singleton<PlayVideoPokerCommandSignal>();
    k.injector.singleton<DisplayMapLobbyCommandSignal>();

    k.injector.bind<model::IMasterControlProgram, model::MasterControlProgram>();
    k.injector.bind<service::ILobbyService, service::LobbyService>();
    k.injector.singleton<GameLauncher>();
    k.injector.singleton<event::RewardNews>();
    k.injector.singleton<EntryRewards>();
    k.injector.singleton<LobbyVisits>();
    k.injector.singleton<GameExit>();
    k.commands.map<BaseSignal, DisplayLobbyCommand>("DisplayLobbySignal");
    k.commands.map<BaseSignal, GetTournamentThemeCommand>("GetTournamentThemeSignal");
    k.commands.map<BaseSignal, LeaveTableCommand>("LeaveTableCommandSignal");
    k.commands.map<BaseSignal, ForceReturnToLobbyCommand>("ForceReturnToLobbySignal");
}

void view::installLobby(Kernel& k)
{
    for (const char* signal : {"ShowLobbySignal", "HideLobbySignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.value(MakeView([] { return make<LobbyView>(); }), LobbyView::NAME);
    k.mediators.map<LobbyView, mediator::LobbyViewMediator>();
}
