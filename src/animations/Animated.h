#pragma once
#include "base/Callback.h"
#include <string>

namespace animations {

// A control that AnimationUtil can start and stop without knowing its class.
class Animated {
public:
    virtual ~Animated() = default;
    enum class Started { No, Yes, WithChildren }; // WithChildren: animated children were started too
    // onComplete is called at the end of the started animation.
    virtual Started startAnimation(const std::string& name, const Callback<>& onComplete) = 0;
    virtual void stopAnimations() = 0;
};

}
