#pragma once
#include "inbox/InboxLooks.h"
#include "kit/ListSource.h"
#include "records/PendingRewardClaim.h"
#include "records/PlayerIdentity.h"
#include "wiring/Scoped.h"
#include <map>

namespace dataModel {
struct AcceptRequestResult;
}
namespace model {
class GenericFloaterModel;
class ISlotsBankModel;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace device {
class Browser;
}
namespace service {
class ICrossPromoService;
class IPlayerService;
class IStatsController;
class IStatsService;
class IViralService;
}
namespace signals {
struct PublishFeedSignal;
struct RequestSignal;
struct SendRequestSignal;
}
namespace view {
class PopupManager;
}

namespace model {

// What waits for the player. A row goes as soon as he answers it; the server hears of all answers of one second together, and of
// the last ones also when the dialog has gone meanwhile.
class Inbox : public Scoped {
public:
    using Item = dataModel::InboxDialogItemData;

    void open(); // lists what there is. Until it closes no record of the player brings it back
    void close();
    const Ref<kit::ListCollection> rows = make<kit::ListCollection>();

    void answer(const Item&); // accepts it, and thanks or tells friends as its main button says
    void take(const Item&); // only accepts it
    void takeAll(); // but for what is answered elsewhere
    void seen(const Item&); // whoever promotes another game wants to know

    Signal<const std::string&, double> onReceived{"Inbox_onReceived"}; // by kind, all of it since the dialog opened
    BaseSignal onAnsweredElsewhere{"Inbox_onAnsweredElsewhere"}; // the dialog makes room for another one

protected:
    void postConstruct() override;

private:
    using Request = dataModel::ViralRequestData;
    using PendingReward = dataModel::PendingReward;
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;

    void addRewards(std::vector<Value>& rows) const;
    void addCampaign(std::vector<Value>& rows) const;
    void addRequests(std::vector<Value>& rows);
    bool remove(const Item&); // false: it was answered before
    void accept(const Request&);
    void thank(const Request&);
    void claim(const PendingReward&);
    void share(const PendingReward&);
    bool openElsewhere(const PendingReward&);
    void dropTurnedWheels();

    void sendSoon();
    void send();
    void forget();
    void requestAccepted(const dataModel::AcceptRequestResult&);
    void rewardClaimed(const dataModel::AcceptPendingRewardResult&);
    void receive(const std::string& kind, double amount);
    void logRunningTotals() const;

    bool _isOpen = false;
    size_t _numAtStart = 0, _numSent = 0;
    std::vector<Ref<const Request>> _accepts;
    std::vector<Ref<const PendingReward>> _claims;
    std::map<std::pair<int32_t, int32_t>, Friends> _gifts; // by the kinds of request and product
    std::map<std::string, double> _received;
    // Since the requests were loaded: the player's record, which counts them, may come later than his next look into the inbox.
    std::vector<Ref<const Request>> _tooMuch;
    Call _sending, _refreshing;

    Inject<model::IGameSpecs> _specs;
    Inject<GenericFloaterModel> _floaters;
    Inject<InboxLooks> _looks;
    Inject<LoginModel> _login;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
    Inject<service::IPlayerService> _players;
    Inject<service::IViralService> _viral;
    Inject<device::Browser> _browser;
    Inject<service::IStatsController> _stats;
    InjectOptional<service::ICrossPromoService> _campaigns;
    InjectOptional<service::IStatsService> _profiles;
    InjectOptional<ISlotsBankModel> _bank;
    Inject<signals::PendingRewardResultSignal> _rewardClaimed;
    Inject<signals::RequestSignal> _requestAccepted;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<signals::SendRequestSignal> _sendRequest;
    Inject<BaseSignal> _changed{"viral_requests_loaded"}, _refreshLobby{"RefreshLobbyData"},
        _torchArrived{"MapTicketNextStageSignal"};
};

}
