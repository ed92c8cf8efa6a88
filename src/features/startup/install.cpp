#include "Kernel.h"
#include "doors/Blackjack.h"
#include "startup/DeviceCommands.h"
#include "startup/LoadingViewMediator.h"
#include "startup/LobbyCommands.h"
#include "startup/StartupCommands.h"

namespace features {

void installStartup(Kernel& k)
{
    using namespace command::startup;
    for (const char* signal : {"ReauthSuccessSignal", "StartupDataLoadedSignal", "GameSpecsLoadedSignal", "HideLoginSignal",
             "AppBackgroundedSignal", "AppForegroundedSignal", "LoadingViewLoadedSignal", "InitializeGameCompleteSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.singleton<signals::command::SitAtTournamentTableCommandSignal>();
    k.mediators.map<view::LoadingView, mediator::LoadingViewMediator>();

    k.commands.map<BaseSignal, InitializeGameCommand>("InitializeGameSignal");
    k.commands.map<BaseSignal, InitializeStartupDataCommand>("InitializeStartupDataSignal");
    k.commands.map<BaseSignal, InitializeGameSpecsCommand>("InitializeGameSpecsSignal");
    k.commands.map<BaseSignal, PreloadMobileAssetsCommand>("InitializeGameAssetsSignal");
    k.commands.map<BaseSignal, InitializeGameAssetsCommand>("InitializeGameAssetsSignal");
    k.commands.map<BaseSignal, LoadPlayerCommand>("LoadPlayerSignal");
    k.commands.map<BaseSignal, InitializePlayerSettingsCommand>("InitializePlayerSettingsSignal");
    k.commands.map<BaseSignal, InitializeLobbyCommand>("InitializeLobbySignal");
    k.commands.map<BaseSignal, HandleMobileGameInteractiveCommand>("GameInteractiveSignal");
    k.commands.map<BaseSignal, ShowMobileLoadingViewCommand>("ShowLoadingViewSignal");
    k.commands.map<BaseSignal, HideMobileLoadingViewCommand>("HideLoadingViewSignal");

    k.commands.map<BaseSignal, HandleContextLostCommand>("ContextLostSignal");
    k.commands.map<signals::DisplayNativePopupCommandSignal, DisplayNativePopupCommand>();
    k.commands.map<signals::NativeLogSignal, NativeLogCommand>();
    k.commands.map<signals::VibrateSignal, VibrateCommand>();
    k.commands.map<signals::LowMemorySignal, LowMemoryCommand>();
    k.commands.map<BaseSignal, PendingResetCommand>("PendingResetSignal");
    k.commands.map<BaseSignal, ReloadClientCommand>("ReloadClientSignal");
}

}
