#pragma once
#include "records/MessagePopupContent.h"

namespace games {

// What the player is told and asked in the same words at several games, for DisplayMessagePopupSignal.
Ref<dataModel::MessagePopupContent> failureNotice(const std::string& serversWords, BaseSignal& next);

}
