#pragma once
#include "device/OfferWall.h"
#include "doors/Ads.h"
#include "wiring/Inject.h"

namespace model {
class PlayerModel;
}

namespace service {

class IPlayerService;

// The wall of the device's kit. Whoever runs it tells the game server what the player has done there, and that one pays.
class NativeTrialpayService : public Scoped, public IOfferWallService {
public:
    bool available() const override { return true; }
    void showChipsOfferwall(Callback<> closed) override { show(*_chipsName, ":C", std::move(closed)); }
    void showZoltsOfferwall(Callback<> closed) override { show(*_zoltsName, ":B", std::move(closed)); }

protected:
    void postConstruct() override;

private:
    void show(const std::string& name, const char* currency, Callback<> closed);

    Callback<> _closed;

    Inject<device::OfferWall> _wall;
    Inject<model::PlayerModel> _player;
    Inject<IPlayerService> _players;
    Inject<std::string> _chipsName{"trialpayCoinsTouchpointName"}, _chipsCode{"trialpayCoinsTouchpointVIC"},
        _zoltsName{"trialpayZoltsTouchpointName"}, _zoltsCode{"trialpayZoltsTouchpointVIC"};
};

}
