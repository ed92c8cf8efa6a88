#include "Kernel.h"
#include "command/FriendCommands.h"
#include "command/lobby/GetTournamentThemeCommand.h"
#include "dataModel/MapPopulation.h"
#include "service/Forward.h"
#include "service/FriendService.h"
#include "service/LobbyService.h"

void service::installCompany(Kernel& k)
{
    k.classes.add<dataModel::MapPopulation>();
    for (const char* signal : {"MapPopulationUpdatedSignal", "RefreshLobbyData", "UpdatedTournamentThemeSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.bind<IFriendService, FriendService>();
    k.injector.bind<ILobbyService, LobbyService>();

    using namespace command;
    k.commands.map<BaseSignal, GetFriendsFromServerCommand>("GetFriendsFromServerCommandSignal");
    k.commands.map<BaseSignal, GetFacebookFriendsCommand>("GetFacebookFriendsCommandSignal");
    k.commands.map<BaseSignal, PostFriendsToServerCommand>("fb_friends_loaded");
    k.commands.map<BaseSignal, GetOnlineFriendsCommand>("GetOnlineFriendsSignal");
    k.commands.map<BaseSignal, lobby::GetTournamentThemeCommand>("GetTournamentThemeSignal");
}
