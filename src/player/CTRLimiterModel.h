#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {

class ExperimentModel;
class IGameSpecs;
class LoginModel;
class PlayerModel;

// Whether friends are to be bothered: players in an experiment write less to those who hardly ever look.
class CTRLimiterModel : public Scoped {
public:
    bool allowSendToRecipient(double outboundCTR) const; // how often the friend answers the player's requests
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
