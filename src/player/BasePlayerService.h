#pragma once
#include "player/ZAZSlotsPlayerModel.h"
#include "server/BaseService.h"

namespace service {

// A service that deals with the player.
class BasePlayerService : public BaseService {
protected:
    Inject<model::ZAZSlotsPlayerModel> _playerModel;
};

}
