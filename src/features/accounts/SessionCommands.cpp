#include "accounts/SessionCommands.h"
#include "accounts/ILoginService.h"
#include "accounts/IQLVService.h"
#include "accounts/MobileLoginView2.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "games/IMasterControlProgram.h"
#include "games/Travel.h"
#include "player/PlayerModel.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "view/PopupManager.h"

namespace command::session {

using model::LoginModel;
using view::Layer;

void LogoutCommand::execute()
{
    if (_services->areStopped())
        _mcp->reset(); // a game can't be left properly then
    if (_mcp->isCurrentStateLobby()) {
        logout();
        return;
    }
    stay();
    listenOnce(*_showLobby, &LogoutCommand::stayInGame); // the game itself may return to the lobby during the question
    const auto leave = [this] {
        ignore(*_showLobby);
        _login->isLeaving = true;
        listenOnce(*_showLobby, &LogoutCommand::logout);
    };
    _travel->leave(bind(leave), bind(&LogoutCommand::stayInGame));
}

void LogoutCommand::stayInGame()
{
    _login->isLeaving = _login->continuesWithNetwork = false;
    finish();
}

void LogoutCommand::logout()
{
    if (_viral)
        _viral->setCheckAppRequestInterval(-1);
    _hideLobby->dispatch();
    if (_login->sn() == LoginModel::SN_FACEBOOK && _network)
        _network->logout();
    else if (_login->sn() == LoginModel::SN_ZAZ || _login->sn() == LoginModel::SN_GUEST)
        _accounts->clearStoredLogin();
    _loginService->logout();
    _player->clear();
    _login->logout();
    _mcp->reset();
    _services->stopAllServices(); // the logout request is completed nevertheless
    _popups->clearAllPopups(true);
    if (_layers->hasLayer(Layer::POPUP)) // a letter that the player was writing lies there, too
        _layers->layerRemoveChildren(Layer::POPUP, 0, -1, true);
    _displayLogin->dispatch();
    if (*_resetInitSignals)
        (*_resetInitSignals)();
    _hideLoading->dispatch();
    finish();
}

void DisplayMobileLoginViewCommand::execute()
{
    if (!_login->userId.empty()) // the player is still logged in; only a renewal of the login has failed
        return;
    for (const auto& [layer, name] : {std::pair(Layer::HUD, "HUD"), {Layer::HUD, "TournamentManagerView"},
             {Layer::POPUP, "GenericToasterView"}, {Layer::POPUP, "AppEntryPopupsView"}}) {
        display::DisplayObject* child = _layers->hasLayer(layer) ? _layers->layerGetChildByName(layer, name) : nullptr;
        if (child)
            child->removeFromParent(true);
    }
    if (_layers->hasLayer(Layer::FLOATER)) // including the dialogs that floaters have opened
        _layers->layerRemoveChildren(Layer::FLOATER, 0, -1, true);
    // Keep a login screen that is open already. The screens below stay visible until it has loaded, but ignore the player.
    const display::Container& game = _layers->layer(Layer::GAME);
    for (int i = 0; i < game.numChildren(); ++i) {
        if (dynamic_cast<const view::MobileLoginView2*>(game.childAt(i)))
            return;
        game.childAt(i)->setTouchable(false);
    }
    _layers->layerAddChild(Layer::GAME, make<view::MobileLoginView2>());
}

}
