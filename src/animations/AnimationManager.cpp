#include "animations/AnimationManager.h"
#include "base/Error.h"
#include <algorithm>

namespace animations {

void AnimationManager::initialize(const Value& section, const Evaluator& evaluator)
{
    _isInitialized = true;
    _names.clear();
    _default.clear();
    for (const auto& [key, definition] : section.entries()) {
        const std::string name{std::string_view(key)};
        if (hasAnimation(name))
            throw Error("Duplicate animation name: " + name);
        _animations[name] = make<AnimationTween>(definition, evaluator);
        if (_names.empty())
            _default = name;
        _names.push_back(name);
    }
    std::ranges::sort(_names);
}

Ref<Animation> AnimationManager::create(
    std::string_view name, const Targets& targets, const Vars& vars, const Evaluator& evaluator) const
{
    const auto found = _animations.find(name);
    return found == _animations.end() ? nullptr : found->second->createTween(targets, vars, evaluator);
}

Ref<Animation> AnimationManager::playAnimation(
    std::string_view name, const Targets& targets, const Vars& vars, const Evaluator& evaluator) const
{
    Ref<Animation> animation = create(name, targets, vars, evaluator);
    if (animation)
        animation->play();
    return animation;
}

Ref<const AnimationData> AnimationManager::getAnimation(std::string_view name) const
{
    const auto found = _animations.find(name);
    return found == _animations.end() ? nullptr : Ref<const AnimationData>(found->second);
}

}
