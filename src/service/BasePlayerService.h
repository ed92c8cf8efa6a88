#pragma once
#include "model/ZAZSlotsPlayerModel.h"
#include "service/BaseService.h"

namespace service {

// A service that deals with the player.
class BasePlayerService : public BaseService {
protected:
    Inject<model::ZAZSlotsPlayerModel> _playerModel;
};

}
