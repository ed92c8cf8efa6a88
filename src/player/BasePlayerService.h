#pragma once
#include "player/ZAZSlotsPlayerModel.h"
#include "server/BaseService.h"

namespace service {

// Base of services that need the player model.
class BasePlayerService : public BaseService {
protected:
    Inject<model::ZAZSlotsPlayerModel> _playerModel;
};

}
