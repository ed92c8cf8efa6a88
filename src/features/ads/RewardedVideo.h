#pragma once
#include "ads/AdNetwork.h"
#include "doors/Events.h"
#include "wiring/Scoped.h"

namespace model {
class IGameSpecs;
class PlayerModel;
}

namespace service {

class IPlayerService;
class IStatsController;

// Videos of advertisers that the player can watch for chips.
class IV4VCService {
public:
    virtual ~IV4VCService() = default;
    virtual void displayVideo(const std::string& /*currency*/, Callback<> /*closed*/) { }
    virtual bool isVideoAvailable(const std::string& /*currency*/) { return false; } // a video is loaded
    virtual bool isGrantApproved() const { return true; } // false: the chips for the last video haven't arrived yet
    virtual bool serviceAvailable() const { return false; }
};
class NullV4VCService : public IV4VCService { };

// The network reports each watched video to the game server, which then pays the chips.
class AppLovinV4VCService : public Scoped, public IV4VCService {
public:
    void displayVideo(const std::string& currency, Callback<> closed) override;
    bool isVideoAvailable(const std::string& currency) override;
    bool isGrantApproved() const override;
    bool serviceAvailable() const override { return true; }

protected:
    void postConstruct() override;

private:
    void preload();
    void tellUser();
    void displayed(device::AdKind, device::AdDisplay);
    void loaded(device::AdKind, bool isLoaded, int code, bool hadNothing);
    void rewarded(device::Reward, const std::string& currency, double amount, int code);
    void accept(double amount);
    void leave();

    static constexpr const char* NO_USER = "NO_USER";
    std::string _user = NO_USER; // the player's id that was sent to the network
    bool _isLoading = false;
    std::optional<double> _waitsSince; // when the last video was watched, in seconds; unset: its chips have arrived
    Callback<> _closed;

    Inject<AdNetwork> _network;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<IPlayerService> _players;
    Inject<IStatsController> _stats;
    InjectOptional<BaseSignal> _logout{"LogoutSignal"};
    InjectOptional<signals::PlayerEventCommandSignal> _granted{"ThirdPartyIncentiveGrant"};
};

// The number of videos that a player may watch per day.
int32_t videoQuota(model::IGameSpecs&);

}
