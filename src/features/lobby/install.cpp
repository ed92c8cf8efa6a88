#include "Kernel.h"
#include "doors/Bingo.h"
#include "doors/Blackjack.h"
#include "doors/Keno.h"
#include "doors/MakeView.h"
#include "doors/Map.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "doors/VideoPoker.h"
#include "games/MasterControlProgram.h"
#include "lobby/DisplayLobbyCommand.h"
#include "lobby/GetCurrentTournamentThemeCommand.h"
#include "lobby/LeaveCommands.h"
#include "lobby/LobbyButton2.h"
#include "lobby/LobbyService.h"
#include "lobby/LobbySlotsViewMediator2.h"
#include "lobby/LobbyViewMediator.h"
#include "lobby/ThemeService.h"
#include "popups/RewardNews.h"

namespace features {

void installLobby(Kernel& k)
{
    using namespace command::lobby;
    for (const char* signal : {"GameInteractiveSignal", "ShowLoadingViewSignal", "LoadingViewLoadedSignal", "HideLoginSignal",
             "GetTournamentThemeSignal", "UpdatedTournamentThemeSignal", "DailyPrizeWheelRequestCommandSignal",
             "InitializeLobbySignal", "RefreshLobbyData", "ShowLobbySignal", "HideLobbySignal", "LoadPlayerSignal",
             "PlayerDataLoadedSignal", "JackpotDataRecievedSignal", "AppBackgroundedSignal", "AppForegroundedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    using namespace signals::command;
    k.injector.singleton<PlaySlotsCommandSignal>("PlaySlotsCommandSignal");
    k.injector.singleton<SitAtThemeCommandSignal>();
    k.injector.singleton<PlayVideoPokerCommandSignal>();
    k.injector.singleton<PlayKenoCommandSignal>();
    k.injector.singleton<PlayBingoCommandSignal>("PlayBingoCommandSignal");
    k.injector.singleton<DisplayMapLobbyCommandSignal>();

    k.injector.bind<model::IMasterControlProgram, model::MasterControlProgram>();
    k.injector.bind<service::ILobbyService, service::LobbyService>();
    k.injector.singleton<service::ThemeService>();
    k.injector.singleton<GameLauncher>();
    k.injector.singleton<command::event::RewardNews>();
    k.injector.singleton<EntryRewards>();
    k.injector.singleton<LobbyVisits>();
    k.injector.singleton<LobbyPlace>();
    k.injector.singleton<GameExit>();
    k.commands.map<BaseSignal, DisplayLobbyCommand>("DisplayLobbySignal");
    k.commands.map<BaseSignal, GetCurrentTournamentThemeCommand>("GetTournamentThemeSignal");
    using LeaveTableCommand = CallCommand<&GameExit::leave>;
    k.commands.map<BaseSignal, LeaveTableCommand>("LeaveTableCommandSignal");
    k.commands.map<BaseSignal, ForceReturnToLobbyCommand>("ForceReturnToLobbySignal");

    using namespace view;
    k.injector.singleton<signals::DisplayInsufficientFundsSignal>();
    k.injector.singleton<mediator::LobbyBookmarks>();
    k.classes.add<ui::controls::LobbyButton2, ui::controls::LobbyBackgroundSlice, ui::controls::LobbyAnimationSlice>();
    k.injector.value(MakeView([] { return make<LobbyView>(); }), LobbyView::NAME);
    k.mediators.map<LobbyView, mediator::LobbyViewMediator>();
    k.injector.value(MakeView([] { return make<LobbySlotsView2>(); }), LobbySlotsView2::OFFERED);
    k.mediators.map<LobbySlotsView2, mediator::LobbySlotsViewMediator2>();
    installGameChooser(k);
}

}
