#pragma once
#include "view/BaseView.h"

namespace service {
class IPlayerService;
}

namespace view {

// The frame of the casino's lobbies. Its mediator adds the current lobby to the layer "lobby".
class LobbyView : public BaseView {
public:
    static constexpr const char *NAME = "LobbyView", *BACKGROUND = "background", *LOBBY = "lobby";
    LobbyView();

protected:
    void addedToStage() override;
    void registerResources(resources::ResourceBundle&) override;

private:
    Inject<service::IPlayerService> _player;
};

}
