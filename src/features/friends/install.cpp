#include "Kernel.h"
#include "friends/FriendCommands.h"
#include "friends/FriendService.h"
#include "friends/MFSDialogView.h"
#include "friends/MFSModel.h"
#include "player/CTRLimiterModel.h"
#include "records/FreeChipSpec.h"
#include "records/MapPopulation.h"

namespace features {

void installFriends(Kernel& k)
{
    using namespace service;
    k.classes.add<dataModel::MapPopulation, dataModel::ChipAmountData, dataModel::spec::FreeChipSpec>();
    for (const char* signal :
        {"MapPopulationUpdatedSignal", "ShowFriendListSignal", "ReturnLivePlayersSignal", "InviteActionListItemCommandSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.bind<IFriendService, FriendService>();
    k.injector.singleton<model::CTRLimiterModel>();
    k.injector.singleton<model::MFSModel>();
    k.injector.bind<model::IMFSModel, model::MFSModel>();

    k.injector.singleton<signals::DisplayMFSPopupSignal>();
    using GetFriendsFromServerCommand = CallCommand<&IFriendService::getFriends>;
    using GetFacebookFriendsCommand = CallCommand<&IFacebookService::loadFriends>;
    using GetOnlineFriendsCommand = CallCommand<&IFriendService::getOnlineFriends>;
    k.commands.map<BaseSignal, GetFriendsFromServerCommand>("GetFriendsFromServerCommandSignal");
    k.commands.map<BaseSignal, GetFacebookFriendsCommand>("GetFacebookFriendsCommandSignal");
    k.commands.map<BaseSignal, GetOnlineFriendsCommand>("GetOnlineFriendsSignal");
    k.commands.map<BaseSignal, command::PostFriendsToServerCommand>("fb_friends_loaded");
    k.commands.map<signals::DisplayMFSPopupSignal, command::DisplayMFSViewCommand>();
    view::offerFriendSelector(k);
    view::offerFriends(k);
}

}
