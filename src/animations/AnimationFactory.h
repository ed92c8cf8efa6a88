#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// Creates and starts the animations that data name. Settings are the names and values of their fields.
struct AnimationFactory {
    // Null if the name or class isn't an animation.
    static Ref<BaseAnimation> CreateAnimationFromTypeName(std::string_view name, const Value& settings,
        Callback<> onComplete = {}, processes::BaseProcessManager* = nullptr); // "animations.WinChipsAnimation"
    static Ref<BaseAnimation> CreateAnimationFromClass(
        const Class*, const Value& settings, Callback<> onComplete = {}, processes::BaseProcessManager* = nullptr);
};

}
