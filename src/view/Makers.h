#pragma once
#include "display/DisplayObject.h"
#include <functional>

namespace dataModel {
struct PendingReward;
}

namespace view {

// Views that somebody shows without knowing their feature; that one registers them as named values.
using MakeView = std::function<Ref<display::DisplayObject>()>; // "LobbyView"
using MakeRewardView = std::function<Ref<display::DisplayObject>(const dataModel::PendingReward&)>; // by the reward's class

}
