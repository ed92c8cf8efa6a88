#pragma once
#include "doors/Friends.h"
#include "map/LobbyMapSlotsView.h"

namespace dataModel::spec {
struct SlotsMapSpec;
}
namespace display {
class TouchEvent;
}
namespace model {
class IGameSpecs;
class LoginModel;
class PlayerModel;
}
namespace view {
class IInterstitialManager;
class PopupManager;
}

class Injector;

namespace mediator {

class MapScroll;

// The others on the map: who stands at which castle, and the ways to friends.
class MapCompany : public Scoped {
public:
    MapCompany(view::LobbyMapSlotsView&, const MapScroll&);
    void setUp(const dataModel::spec::SlotsMapSpec&); // with everybody who is there
    Signal<int> torchesTouched; // before that harbour
    void askForTorches(); // who has no friends here buys them

private:
    void postConstruct() override;
    void populationUpdated();
    void onSocialItemClick(int32_t index);
    void play(int32_t item, const char* animation) const;
    template <class F> void onTouch(display::DisplayObject*, F function); // not while the map moves
    void launchInvite();
    void showSendReceiveView(const char* tab);

    static constexpr int32_t none = -1;
    view::LobbyMapSlotsView& _view;
    const MapScroll& _scroll;
    Ref<const dataModel::spec::SlotsMapSpec> _spec;
    int32_t _openItem = none;

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::IMFSModel> _selector;
    InjectOptional<service::IFriendService> _friends;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<BaseSignal> _populationUpdated{"MapPopulationUpdatedSignal"};
};

}
