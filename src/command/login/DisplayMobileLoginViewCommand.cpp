#include "command/login/DisplayMobileLoginViewCommand.h"
#include "view/MobileLoginView2.h"

namespace command::login {

using view::Layer;

void DisplayMobileLoginViewCommand::execute()
{
    remove(Layer::GAME, "LobbyView");
    remove(Layer::HUD, "HUD");
    remove(Layer::HUD, "TournamentManagerView");
    remove(Layer::POPUP, "GenericToasterView");
    remove(Layer::FLOATER, "GenericFloaterView");

    display::Container& game = _layers->layer(Layer::GAME);
    for (int i = 0; i < game.numChildren(); ++i) {
        if (dynamic_cast<view::MobileLoginView2*>(game.childAt(i)))
            return;
    }
    game.addChild(make<view::MobileLoginView2>());
}

void DisplayMobileLoginViewCommand::remove(const char* layer, const char* view)
{
    if (!_layers->hasLayer(layer))
        return;
    if (auto* child = _layers->layerGetChildByName(layer, view))
        _layers->layerRemoveChild(layer, *child, true);
}

}
