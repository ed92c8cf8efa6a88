#pragma once
#include "inbox/InboxLooks.h"
#include "kit/ListSource.h"
#include "records/PendingRewardClaim.h"
#include "records/PlayerIdentity.h"
#include "wiring/Scoped.h"
#include <map>
#include <set>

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

// The content of the inbox. Answered rows disappear at once. The answers are sent to the server once a second, the last ones even
// if the dialog was closed meanwhile.
class Inbox : public Scoped {
public:
    using Item = dataModel::InboxDialogItemData;

    // Lists the content, and what arrives until close(). Stops updates of the player record until close(), because they would
    // bring back answered rows.
    void open();
    void close();
    const Ref<kit::ListCollection> rows = make<kit::ListCollection>();

    void answer(const Item&); // accepts the item, and does what its main button says: thanks the sender, or tells friends
    void take(const Item&); // only accepts the item
    void dismiss(const Item&); // refuses the requests
    void takeAll(); // except items that need a dialog of their own
    bool isSending() const { return _sending.isPending() || _isAnswerDue; } // onReceived still tells what has come of it
    void seen(const Item&); // records that the player has seen a campaign
    void rewardClaimed(const dataModel::AcceptPendingRewardResult&); // also in a dialog, before the inbox was ever opened

    Signal<const std::string&, double> onReceived{"Inbox_onReceived"}; // kind, and the total amount since the dialog was opened
    BaseSignal onAnsweredElsewhere{"Inbox_onAnsweredElsewhere"}; // asks the dialog to close, because another one opens

protected:
    void postConstruct() override;

private:
    using Request = dataModel::ViralRequestData;
    using PendingReward = dataModel::PendingReward;
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;

    void addRewards(std::vector<Value>& rows) const;
    void addCampaign(std::vector<Value>& rows) const;
    void addRequests(std::vector<Value>& rows);
    bool remove(const Item&); // returns false if the item was answered before
    void accept(const Request&);
    void thank(const Request&);
    void claim(const PendingReward&);
    void share(const PendingReward&);
    bool openElsewhere(const PendingReward&);
    void update();

    void sendSoon();
    void send();
    void forget();
    void requestAccepted(const dataModel::AcceptRequestResult&);
    void receiveSpins(const PendingReward&); // does nothing unless it is a friend's gift of spins
    void receiveSpins(const dataModel::GrantableGeneric&);
    void receive(const std::string& kind, double amount);
    void logRunningTotals() const;

    bool _isOpen = false;
    std::set<std::string> _listed; // ids of the requests that have had a row since the inbox was opened
    size_t _numAtStart = 0, _numSent = 0;
    std::vector<Ref<const Request>> _accepts;
    std::vector<Ref<const PendingReward>> _claims;
    std::vector<Ref<const PendingReward>> _taken; // since the inbox was opened: answers on their way may still contain them
    std::vector<Ref<const PendingReward>> _paid; // by the server: a notice that comes late would list them again
    std::map<std::pair<int32_t, int32_t>, Friends> _gifts; // the friends who get something, by kind of request and product
    std::map<std::string, double> _received;
    // Requests that exceed the daily limit of free chips. The player's record, which counts the accepted ones, may be updated
    // later than the inbox is opened again, so remember them here.
    std::vector<Ref<const Request>> _tooMuch;
    double _lastAnswer = 0; // seconds
    Call _sending, _refreshing;
    bool _isAnswerDue = false;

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
    Inject<signals::RequestSignal> _requestAccepted;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<signals::SendRequestSignal> _sendRequest;
    Inject<BaseSignal> _changed{"viral_requests_loaded"}, _refreshLobby{"RefreshLobbyData"},
        _torchArrived{"MapTicketNextStageSignal"};
};

}
