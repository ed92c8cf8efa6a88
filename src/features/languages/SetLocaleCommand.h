#pragma once
#include "doors/IPlayerService.h"
#include "wiring/Command.h"

namespace command {

class SetLocaleCommand : public Command {
public:
    void execute(const std::string& localeId) { _player->setLocale(localeId); }

private:
    Inject<service::IPlayerService> _player;
};

}
