#pragma once
#include "records/MessagePopupContent.h"

namespace games {

// Messages that several games share, for DisplayMessagePopupSignal. `next` is dispatched when the player confirms.
Ref<dataModel::MessagePopupContent> failureNotice(const std::string& serversWords, BaseSignal& next);

}
