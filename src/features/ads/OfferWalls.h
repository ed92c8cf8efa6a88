#pragma once
#include "device/OfferWall.h"
#include "doors/Ads.h"
#include "doors/HostPage.h"
#include "wiring/Inject.h"

namespace model {
class ExperimentModel;
class PlayerModel;
}

namespace service {

class IPlayerService;

// The offer wall of the device's kit. Its provider reports completed tasks to the game server, which then pays the reward.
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

// The offer wall that the web page opens above the game.
class WebTrialpayService : public Scoped, public IOfferWallService {
public:
    bool available() const override;
    void showChipsOfferwall(Callback<> closed) override { show("300", ":C", std::move(closed)); }
    void showZoltsOfferwall(Callback<> closed) override { show("301", ":B", std::move(closed)); }

private:
    void show(const std::string& touchpoints, const char* currency, Callback<> closed);

    Callback<> _closed;

    Inject<IHostPage> _page;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::PlayerModel> _player;
    Inject<std::string> _application{"appId"}, _server{"serverUrl"}, _account{"trialpayWebAccount"};
};

}
