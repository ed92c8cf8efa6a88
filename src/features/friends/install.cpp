#include "friends/install.h"
#include "Kernel.h"
#include "friends/FriendCommands.h"
#include "friends/FriendService.h"
#include "records/MapPopulation.h"

void service::installFriends(Kernel& k)
{
    k.classes.add<dataModel::MapPopulation>();
    k.injector.singleton<BaseSignal>("MapPopulationUpdatedSignal");
    k.injector.bind<IFriendService, FriendService>();

    using namespace command;
    k.commands.map<BaseSignal, GetFriendsFromServerCommand>("GetFriendsFromServerCommandSignal");
    k.commands.map<BaseSignal, GetFacebookFriendsCommand>("GetFacebookFriendsCommandSignal");
    k.commands.map<BaseSignal, PostFriendsToServerCommand>("fb_friends_loaded");
    k.commands.map<BaseSignal, GetOnlineFriendsCommand>("GetOnlineFriendsSignal");
}
