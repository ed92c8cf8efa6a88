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

// Films of others, which the player watches for chips. On its own it has none.
class IV4VCService {
public:
    virtual ~IV4VCService() = default;
    virtual void displayVideo(const std::string& /*currency*/, Callback<> /*closed*/) { }
    virtual bool isVideoAvailable(const std::string& /*currency*/) { return false; } // one is ready
    virtual bool isGrantApproved() const { return true; } // false: chips for a film are still on their way
    virtual bool serviceAvailable() const { return false; }
};

// The network tells the game server who has watched a film, and that one gives the chips.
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
    std::string _user = NO_USER; // as the network knows him
    bool _isLoading = false;
    std::optional<double> _waitsSince; // for the chips of a film, in seconds
    Callback<> _closed;

    Inject<AdNetwork> _network;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<IPlayerService> _players;
    InjectOptional<IStatsController> _stats;
    InjectOptional<BaseSignal> _logout{"LogoutSignal"};
    InjectOptional<signals::PlayerEventCommandSignal> _granted{"ThirdPartyIncentiveGrant"};
};

// How many films a player may watch in a day.
int32_t videoQuota(model::IGameSpecs&);

}
