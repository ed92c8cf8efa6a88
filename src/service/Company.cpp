#include "Kernel.h"
#include "command/FriendCommands.h"
#include "command/lobby/GetTournamentThemeCommand.h"
#include "command/popup/DisplayFacebookAppPermissionErrorPopup.h"
#include "dataModel/MapPopulation.h"
#include "mediator/FacebookRequiredDialogViewMediator.h"
#include "service/Forward.h"
#include "service/FriendService.h"
#include "service/LobbyService.h"
#include "service/NullViralService.h"
#include "view/FacebookRequiredDialogView.h"

void service::installCompany(Kernel& k)
{
    k.classes.add<dataModel::MapPopulation>();
    for (const char* signal : {"MapPopulationUpdatedSignal", "RefreshLobbyData", "UpdatedTournamentThemeSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.bind<IFriendService, FriendService>();
    k.injector.bind<ILobbyService, LobbyService>();

    k.classes.add<dataModel::AcceptPendingRewardResult>();
    k.injector.singleton<signals::PendingRewardResultSignal>();
    k.injector.bind<IViralService, NullViralService>();
    k.mediators.map<view::FacebookRequiredDialogView, mediator::FacebookRequiredDialogViewMediator>();

    using namespace command;
    k.commands.map<BaseSignal, popup::DisplayFacebookAppPermissionErrorPopup>("FacebookAppPermissionErrorSignal");
    k.commands.map<BaseSignal, GetFriendsFromServerCommand>("GetFriendsFromServerCommandSignal");
    k.commands.map<BaseSignal, GetFacebookFriendsCommand>("GetFacebookFriendsCommandSignal");
    k.commands.map<BaseSignal, PostFriendsToServerCommand>("fb_friends_loaded");
    k.commands.map<BaseSignal, GetOnlineFriendsCommand>("GetOnlineFriendsSignal");
    k.commands.map<BaseSignal, lobby::GetTournamentThemeCommand>("GetTournamentThemeSignal");
}
