#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// Makes the animations that data name, with settings by the names of their fields. They run at once.
struct AnimationFactory {
    // None for a name or class that is no animation.
    static Ref<BaseAnimation> CreateAnimationFromTypeName(std::string_view name, const Value& settings,
        Callback<> onComplete = {}, processes::BaseProcessManager* = nullptr); // "animations.WinChipsAnimation"
    static Ref<BaseAnimation> CreateAnimationFromClass(
        const Class*, const Value& settings, Callback<> onComplete = {}, processes::BaseProcessManager* = nullptr);
};

}
