#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>

namespace view {

using MakeUnlockThemeView = std::function<Ref<display::DisplayObject>(
    const std::string& theme, int32_t themeId, bool highLimit, const std::string& icon)>; // "UnlockThemeView"

}
