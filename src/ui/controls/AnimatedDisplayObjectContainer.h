#pragma once
#include "animations/AnimationTween.h"
#include "kit/Control.h"

namespace processes {
class BaseProcessManager;
}

namespace ui::controls {

// Holds controls of a layout and plays named animations on them. They reach its own children first, then the rest of the view.
class AnimatedDisplayObjectContainer : public kit::Control {
public:
    const Value& animation() const { return _section; }
    void setAnimation(const Value& section); // by name; each says with "tweenType" what it is
    std::string startPlaying; // three frames after it comes to the stage

    // One that runs already begins anew. At its end it tells whoever asked, or sends "complete". Error for an unknown one.
    void play(std::string_view name = {}, bool stopCurrent = true, Callback<> onComplete = {});
    void stop(std::string_view name = {}); // all without a name; they jump to their ends, silently
    bool isPlaying(std::string_view name) const;
    bool hasAnimation(std::string_view name) const { return _animations.contains(name); }
    std::vector<std::string> animationNames() const;
    static void describe(Describe<AnimatedDisplayObjectContainer>&);

    AnimatedDisplayObjectContainer();

protected:
    void disposing() override;

private:
    void enter();
    Object* findTarget(const std::string& name);

    Value _section;
    std::string _first; // in the section: what plays when nobody says what
    std::map<std::string, Ref<animations::AnimationTween>, std::less<>> _animations;
    std::map<std::string, Ref<Animation>, std::less<>> _playing;
};

}
