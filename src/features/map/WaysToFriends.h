#pragma once
#include "doors/Friends.h"
#include "map/MapScroll.h"
#include "view/BaseView.h"

namespace dataModel {
struct SendAndReceiveContainerData;
}
namespace model {
class IGameSpecs;
class LoginModel;
}
namespace view {
class IInterstitialManager;
class PopupManager;
}

namespace mediator {

// The map's buttons for inviting friends and sending gifts.
class WaysToFriends : public Scoped {
public:
    WaysToFriends(view::BaseView& map, const MapScroll& scroll)
        : _map(map)
        , _scroll(scroll)
    {
    }

protected:
    void postConstruct() override;
    virtual void giveGifts();
    bool canAsk() const; // the player's network has friends, and the dialog for them exists
    void open(const Ref<dataModel::SendAndReceiveContainerData>&);

    // Ignores touches that have dragged the map.
    template <class F> void onTouch(display::DisplayObject* control, F function)
    {
        _map.whenTouched(control, bind([this, function] {
            if (!_scroll.isMoving())
                function();
        }));
    }

private:
    void invite();

    view::BaseView& _map;
    const MapScroll& _scroll;

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::IMFSModel> _selector;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

}
