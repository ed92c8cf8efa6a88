#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {

class ExperimentModel;
class IGameSpecs;
class LoginModel;
class PlayerModel;

// Limits requests, posts and stories to friends who rarely react to them, for players in an experiment. Posts and stories also
// need a login at the social network, and the server can turn them off.
class CTRLimiterModel : public Scoped {
public:
    // outboundCTR: share of the player's requests that this friend has answered
    bool allowSendToRecipient(double outboundCTR) const;
    bool allowFeedPublish() const;
    bool allowOGPublish() const; // stories with a picture

private:
    bool isLimited(double rate, const char* kind, double threshold) const;

    Inject<ExperimentModel> _experiments;
    Inject<IGameSpecs> _specs;
    Inject<LoginModel> _login;
    Inject<PlayerModel> _player;
};

}
