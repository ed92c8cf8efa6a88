#pragma once
#include "doors/Ads.h"
#include "server/BaseService.h"

namespace dataModel {
struct User;
}
namespace model {
class ExperimentModel;
class IGameSpecs;
class LoginModel;
class PlayerModel;
}

namespace dataModel {

struct HandOffTicketResponse : Response {
    Dictionary<std::string, std::string> handOffTickets; // by name of the campaign
    static void describe(Describe<HandOffTicketResponse>&);
};

}

namespace service {

class CrossPromoService : public BaseService, public ICrossPromoService {
public:
    using Spec = dataModel::spec::CrossPromoSpec;

    void init() override;
    void requestHandOffTickets() override;
    bool elligible() const override { return !_campaigns.empty(); }

    Campaign nextInterstitial() override;
    Campaign nextInboxItem() override { return anyOf(_inboxCampaigns); }
    const Campaign& currentSpec() const { return _current; }
    std::string currentVariantName() const { return _current ? getCampaignVariantName(*_current) : std::string(); }
    std::string getCampaignVariantName(const Spec&) const override;
    Variant getCampaignVariantSpec(const Spec&) const override;
    bool hasTicket(const Spec&) const override;
    void recordLastSeenPromotion(const std::string& campaignName) override;
    std::string replaceClickURL(const Spec&, std::string_view channel) const override;

protected:
    void postConstruct() override;

private:
    void forget();
    bool isForPlayer(const Spec&, bool hasPaidLately) const;
    Campaign anyOf(const std::vector<Campaign>&) const;
    void ticketsArrived(const dataModel::HandOffTicketResponse&);

    bool _isInitialized = false;
    std::vector<Campaign> _campaigns, _inboxCampaigns;
    Campaign _current;

    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<dataModel::User> _user;
    Inject<ServerUrlBuilder> _urls;
    Inject<std::string> _platform{"platform"}, _subPlatform{"subPlatform"}, _product{"product"};
};

}
