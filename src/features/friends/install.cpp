#include "Kernel.h"
#include "friends/FriendCommands.h"
#include "friends/FriendService.h"
#include "records/MapPopulation.h"

namespace features {

void installFriends(Kernel& k)
{
    using namespace service;
    k.classes.add<dataModel::MapPopulation>();
    k.injector.singleton<BaseSignal>("MapPopulationUpdatedSignal");
    k.injector.bind<IFriendService, FriendService>();

    k.commands.map<BaseSignal, command::PostFriendsToServerCommand>("fb_friends_loaded");
}

}
