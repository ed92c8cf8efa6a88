#include "map/WaysToFriends.h"
#include "doors/Offers.h"
#include "records/FriendRequests.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator {

void WaysToFriends::postConstruct()
{
    onTouch(_map.getControl("inviteButton", true), [this] { invite(); });
    onTouch(_map.getControl("sendGiftsButton", true), [this] { giveGifts(); });
}

void WaysToFriends::invite()
{
    if (!_login->snSupportsFriends())
        _popups->open("FacebookRequiredDialogView", {.queueable = false});
    else if (_interstitials)
        _interstitials->showSpecificInterstitial("inviteFriends", true);
}

void WaysToFriends::giveGifts()
{
    open(make<dataModel::SendAndReceiveContainerData>());
}

bool WaysToFriends::canAsk() const
{
    return _login->snSupportsFriends() && _injector->has<view::MakeSendAndReceiveView>("SendAndReceiveContainerView");
}

void WaysToFriends::open(const Ref<dataModel::SendAndReceiveContainerData>& dialog)
{
    constexpr int32_t torchRequest = 24;
    if (!_login->snSupportsFriends())
        return _popups->open("FacebookRequiredDialogView", {.queueable = false});
    auto request = make<dataModel::MFSRequestData>();
    request->requestSpecId = torchRequest;
    dialog->mrd = request;
    if (const auto kind = _specs->getSpec<dataModel::spec::ViralRequestSpec>(torchRequest); kind && _selector)
        dialog->friends = _selector->getFriendListForRequest(*kind);
    _popups->open<view::MakeSendAndReceiveView>("SendAndReceiveContainerView", {}, *dialog);
}

}
