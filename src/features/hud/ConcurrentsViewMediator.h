#pragma once
#include "hud/ConcurrentsView.h"
#include "view/BaseViewMediator.h"

namespace dataModel {
struct GameMembership;
}
namespace model {
class IGameSpecs;
class LoginModel;
}
namespace view {
class PopupManager;
}

namespace mediator {

// Lists friends and other players who are online. The player can filter it by online players, friends, and a name or a kind of
// game.
class ConcurrentsViewMediator : public ViewMediatorOf<view::ConcurrentsView> {
    void registerListeners() override;

    void addFilter(const char* button, bool ConcurrentsViewMediator::*flag);
    void listenToSearchBox();
    void choose(); // shows the players of another choice, from the first one on
    void redraw();
    bool matches(const dataModel::GameMembership&) const;

    bool _onlineOnly = false, _friendsOnly = false, _isSearching = false;
    std::string _searchText;

    Inject<model::PlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<view::PopupManager> _popups;
};

}
