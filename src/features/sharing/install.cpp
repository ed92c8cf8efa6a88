#include "Kernel.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "sharing/DisplayFacebookAppPermissionErrorPopup.h"
#include "sharing/ImageUploadService.h"
#include "sharing/KeyPlea.h"
#include "sharing/OpenGraphUtil.h"
#include "sharing/PublishFeedCommand.h"
#include "sharing/ViralCommands.h"
#include "sharing/ViralServiceSelector.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"

namespace {

// Shown when something needs friends, but the player isn't logged in with the social network. The network's login must start
// after the logout, because the logout would cancel it.
class FacebookRequiredDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("facebookLoginButton", [this] {
            _login->continuesWithNetwork = true;
            _logout->dispatch();
        });
    }

    Inject<model::LoginModel> _login;
    Inject<BaseSignal> _logout{"LogoutSignal"};
};

}

namespace features {

void installSharing(Kernel& k)
{
    using namespace service;
    k.classes.add<dataModel::AcceptPendingRewardResult>();
    k.injector.singleton<signals::PendingRewardResultSignal>();
    k.classes.add<dataModel::ViralRequestData, dataModel::AcceptRequestResult>();
    k.classes.add<dataModel::ViralFeedResponse, dataModel::ViralFeedAction, dataModel::ViralAction>();
    k.classes.add<dataModel::spec::ViralRequestSpec, dataModel::spec::ViralFeedSpec, dataModel::spec::ViralDynamicFeedSpec,
        dataModel::spec::BetaInviteSpec>();
    k.injector.singleton<BaseSignal>("ShowOGClaimPopupSignal");
    k.injector.singleton<signals::RequestSignal>();
    k.injector.singleton<signals::ViralServiceRequestSentSignal>("viral_request_result");
    k.injector.bind<IViralService, ViralServiceSelector>();
    k.injector.singleton<FacebookViralService>();
    k.injector.singleton<NullViralService>();
    k.injector.singleton<LinkedRequests>();
    k.injector.bind<IKeyPlea, KeyPlea>();
    view::offerDialog<FacebookRequiredDialogViewMediator>(
        k, "FacebookRequiredDialogView", "facebookRequiredDialogViewLayout.json");

    using namespace command;
    k.commands.map<BaseSignal, popup::DisplayFacebookAppPermissionErrorPopup>("FacebookAppPermissionErrorSignal");
    k.injector.singleton<OpenGraphUtil>();
    k.injector.singleton<ImageUploadService>();
    k.injector.bind<IImageUpload, ImageUploadService>();
    k.injector.bind<IProfilePicUpload, UploadProfilePicService>();
    k.injector.singleton<signals::SendRequestSignal>();
    k.injector.singleton<signals::PublishFeedSignal>();
    k.commands.map<signals::PublishFeedSignal, viral::PublishFeedCommand>();
    k.commands.map<signals::SendRequestSignal, viral::SendRequestCommand>();
    k.commands.map<signals::ViralServiceRequestSentSignal, viral::DisplayRequestSentToasterCommand>("viral_request_result");
    k.commands.map<signals::ViralServiceRequestSentSignal, viral::RecordRequestSentCommand>("viral_request_result");
}

}
