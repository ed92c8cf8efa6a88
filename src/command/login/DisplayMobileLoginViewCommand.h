#pragma once
#include "view/ViewLayerManager.h"
#include "wiring/Command.h"

namespace command::login {

// Takes the player back to the login screen. One that is there stays, with what he has typed.
class DisplayMobileLoginViewCommand : public Command {
public:
    void execute();

private:
    void remove(const char* layer, const char* view);

    Inject<view::ViewLayerManager> _layers;
};

}
