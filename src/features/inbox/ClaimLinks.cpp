#include "Kernel.h"
#include "base/Log.h"
#include "doors/Accounts.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "player/PlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "server/BaseService.h"

namespace {

// Claims a gift from a link that was published by a friend. Links that belong to another player are refused.
class ClaimService : public service::BaseService, public service::IClaimService {
public:
    void setAction(const std::string& action) override { _action = action; }
    bool hasAction() const override { return !_action.empty(); }
    void claimWithAccessToken(const std::string& action, const std::string& accessToken) override
    {
        setAction(action);
        _network->api("/me", bind([this](const Value& user) {
            const std::string id = user["id"].textOr("");
            if (service::IFacebookService::hasFailed(user) || id.empty() || id != _player->facebookId)
                log(Level::WARNING, "A link with a gift belongs to somebody else.");
            else
                claimWithFBUserId(id);
        }),
            Value::map({{"access_token", accessToken}}));
    }
    void claimWithFBUserId(const std::string& fbUserId) override
    {
        if (hasAction() && service::IFacebookService::isId(fbUserId))
            post("async/" + _action + "&fbUserId=" + fbUserId, &ClaimService::claimed, {.mayFail = true});
    }

private:
    void postConstruct() override
    {
        repeatsRequests = true; // the server pays only once, even if the request is sent again
        BaseService::postConstruct();
    }
    void onHttpStatus(int) override { } // no error message, because the link may be outdated
    void claimed(const Value& answer)
    {
        if (answer.has("message") && answer.has("congratText")) {
            log(Level::DEBUG, "ClaimService - queuing toaster.");
            _toasters->queueToaster({.viewLayoutUrl = "claimToasterLayout.json",
                .labels = {{.controlId = "title", .text = answer["congratText"].toText()},
                    {.controlId = "message", .text = answer["message"].toText()}}});
            _action.clear();
        }
        _players->forceUpdatePlayerData();
    }

    std::string _action; // from the link
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::PlayerModel> _player;
    Inject<service::IFacebookService> _network;
    Inject<service::IPlayerService> _players;
};

}

namespace features {

void installClaimLinks(Kernel& k)
{
    k.injector.bind<service::IClaimService, ClaimService>();
}

}
