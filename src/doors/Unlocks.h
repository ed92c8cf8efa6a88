#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>

namespace view {

using MakeUnlockThemeView = std::function<Ref<display::DisplayObject>(
    const std::string& name, int32_t themeId, bool highLimit, const std::string& icon)>; // "UnlockThemeView"

}
