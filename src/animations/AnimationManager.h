#pragma once
#include "animations/AnimationTween.h"
#include <map>

namespace animations {

// The named animations of one layout or container.
class AnimationManager {
public:
    void initialize(const Value& section, const Evaluator&); // throws Error for duplicate names
    bool isInitialized() const { return _isInitialized; }
    void clear() { _animations.clear(); } // names, their number and the default stay until initialize()

    // Null for an unknown name.
    Ref<Animation> create(std::string_view name, const Targets& = {}, const Vars& = {}, const Evaluator& = {}) const;
    Ref<Animation> playAnimation(std::string_view name, const Targets&, const Vars& = {}, const Evaluator& = {}) const;

    bool hasAnimation(std::string_view name) const { return _animations.contains(name); }
    Ref<const AnimationData> getAnimation(std::string_view name) const;
    const std::vector<std::string>& animationNames() const { return _names; } // sorted
    size_t numAnimations() const { return _names.size(); }
    const std::string& defaultAnimation() const { return _default; } // the first one of the section

private:
    std::map<std::string, Ref<const AnimationTween>, std::less<>> _animations;
    std::vector<std::string> _names;
    std::string _default;
    bool _isInitialized = false;
};

}
