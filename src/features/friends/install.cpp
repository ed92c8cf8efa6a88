#include "friends/install.h"
#include "Kernel.h"
#include "friends/FriendCommands.h"
#include "friends/FriendService.h"
#include "lobby/GetTournamentThemeCommand.h"
#include "lobby/LobbyService.h"
#include "popups/FacebookRequiredDialogView.h"
#include "popups/FacebookRequiredDialogViewMediator.h"
#include "records/MapPopulation.h"
#include "records/ViralSpecs.h"
#include "sharing/DisplayFacebookAppPermissionErrorPopup.h"
#include "sharing/ImageUploadService.h"
#include "sharing/OpenGraphUtil.h"
#include "sharing/PublishFeedCommand.h"
#include "sharing/ViralCommands.h"
#include "sharing/ViralServiceSelector.h"

void service::installCompany(Kernel& k)
{
    k.classes.add<dataModel::MapPopulation>();
    for (const char* signal : {"MapPopulationUpdatedSignal", "RefreshLobbyData", "UpdatedTournamentThemeSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.bind<IFriendService, FriendService>();
    k.injector.bind<ILobbyService, LobbyService>();

    k.classes.add<dataModel::AcceptPendingRewardResult>();
    k.injector.singleton<signals::PendingRewardResultSignal>();
    k.classes.add<dataModel::ViralRequestData, dataModel::AcceptRequestResult>();
    k.classes.add<dataModel::spec::ViralRequestSpec, dataModel::spec::ViralFeedSpec>();
    k.injector.singleton<signals::RequestSignal>();
    k.injector.singleton<signals::ViralServiceRequestSentSignal>("viral_request_result");
    k.injector.bind<IViralService, ViralServiceSelector>();
    k.injector.singleton<FacebookViralService>();
    k.injector.singleton<NullViralService>();
    k.injector.singleton<LinkedRequests>();
    k.injector.bind<ILinkedRequests, LinkedRequests>();
    k.mediators.map<view::FacebookRequiredDialogView, mediator::FacebookRequiredDialogViewMediator>();

    using namespace command;
    k.commands.map<BaseSignal, popup::DisplayFacebookAppPermissionErrorPopup>("FacebookAppPermissionErrorSignal");
    k.commands.map<BaseSignal, GetFriendsFromServerCommand>("GetFriendsFromServerCommandSignal");
    k.commands.map<BaseSignal, GetFacebookFriendsCommand>("GetFacebookFriendsCommandSignal");
    k.commands.map<BaseSignal, PostFriendsToServerCommand>("fb_friends_loaded");
    k.commands.map<BaseSignal, GetOnlineFriendsCommand>("GetOnlineFriendsSignal");
    k.injector.singleton<OpenGraphUtil>();
    k.injector.singleton<ImageUploadService>();
    k.injector.bind<IProfilePicUpload, UploadProfilePicService>();
    k.injector.singleton<signals::SendRequestSignal>();
    k.injector.singleton<signals::PublishFeedSignal>();
    k.commands.map<signals::PublishFeedSignal, viral::PublishFeedCommand>();
    k.commands.map<signals::SendRequestSignal, viral::SendRequestCommand>();
    k.commands.map<signals::ViralServiceRequestSentSignal, viral::DisplayRequestSentToasterCommand>("viral_request_result");
    k.commands.map<signals::ViralServiceRequestSentSignal, viral::RecordRequestSentCommand>("viral_request_result");
    k.commands.map<BaseSignal, lobby::GetTournamentThemeCommand>("GetTournamentThemeSignal");
}
