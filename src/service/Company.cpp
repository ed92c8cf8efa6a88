#include "Kernel.h"
#include "command/FriendCommands.h"
#include "command/lobby/GetTournamentThemeCommand.h"
#include "command/popup/DisplayFacebookAppPermissionErrorPopup.h"
#include "command/viral/PublishFeedCommand.h"
#include "command/viral/ViralCommands.h"
#include "dataModel/MapPopulation.h"
#include "dataModel/spec/ViralSpecs.h"
#include "mediator/FacebookRequiredDialogViewMediator.h"
#include "service/Forward.h"
#include "service/FriendService.h"
#include "service/ImageUploadService.h"
#include "service/LobbyService.h"
#include "service/OpenGraphUtil.h"
#include "service/ViralServiceSelector.h"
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
