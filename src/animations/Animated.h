#pragma once
#include "base/Callback.h"
#include <string>

namespace animations {

// A control that AnimationUtil can start and stop without knowing its class.
class Animated {
public:
    virtual ~Animated() = default;
    enum class Started { No, Yes, WithChildren }; // what lies in it is started too
    // The callback hears the end of what this starts; an empty one is nobody.
    virtual Started startAnimation(const std::string& name, const Callback<>& onComplete) = 0;
    virtual void stopAnimations() = 0;
};

}
