#pragma once
#include "animations/Animated.h"
#include "animations/AnimationManager.h"
#include "animations/ManagerChoice.h"
#include "kit/Control.h"

namespace view {
class BaseView;
}

namespace ui::controls {

// Contains controls of a layout and plays named animations on them: on request, when a value of the view's context changes, when
// a control is touched, or as soon as it appears. Targets are searched among its own children first, then in the rest of the
// view.
class AnimatedDisplayObjectContainer : public kit::Control, public animations::Animated, public validator::IEvaluator {
public:
    const Value& animation() const { return _section; }
    void setAnimation(const Value& section); // by name; each says with "tweenType" what it is
    std::string startPlaying; // starts three frames after the container is added to the stage, and ends what was played before
    std::string processManagerName() const { return _manager.name(); }
    void setProcessManagerName(const std::string& name) { _manager.choose(name, *this); }
    const std::string& when() const { return _when; }
    void setWhen(const std::string&);

    // Plays an animation by name; without a name the first one, and "(expression)" is evaluated to a name. A running animation
    // starts again. At the end, the callback in Vars is called, or "complete" is sent. Animations are created once and kept with
    // their first callback, unless they depend on current values. Throws Error for an unknown name. Does nothing while the
    // container isn't on the stage.
    void play(std::string_view name = {}, bool stopCurrent = true, const animations::Vars& = {});
    void stop(std::string_view name = {}); // without a name, all of them; they jump to their ends without events
    bool isPlaying(std::string_view name = {}) const; // stays true after its end, until something stops it
    bool hasAnimation(std::string_view name = {}) const;
    const std::vector<std::string>& animationNames() const { return _animations.animationNames(); }
    void onComplete(); // sends "complete"
    void playAll(); // plays all animated objects in the container
    Ref<display::DisplayObject> instantiateAnimatedChild(const std::string& style, const std::string& animation);
    display::DisplayObject* getChildByNameR(std::string_view name, int index = 0);

    // For calls in timelines; controls are given by their ids.
    void move(const std::string& control, const std::string& target);
    Ref<display::DisplayObject> AdoptChild(const std::string& parent, const std::string& child, bool maintainPosition = true);
    void setContext(const Value& values);
    void broadcastContext(const std::string& name);
    Ref<display::DisplayObject> instantiateStyle(
        const std::string& style, const Value& context = {}, const std::string& onTopOf = {});
    void modifyControl(const std::string& control, const Value& properties);

    Value evaluate(const Value&) override;
    Value setVariable(std::string_view name, const Value&) override;
    Value getVariables() const override;

    Started startAnimation(const std::string& name, const Callback<>& onComplete) override;
    void stopAnimations() override { stop(); }
    static void describe(Describe<AnimatedDisplayObjectContainer>&);

    AnimatedDisplayObjectContainer();

protected:
    void disposing() override;

private:
    enum class Way { There, Back };
    void enter();
    void playNamed(std::string name, bool stopCurrent, const animations::Vars&);
    void stopOne(const std::string& name);
    const std::string& idOf(const std::string& name);
    template <class F> void guard(F) const;
    void registerTriggers();
    void registerTrigger(const std::string& animation, const std::string& when);
    void listenTo(display::DisplayObject& touched, const std::string& animation);
    Object* find(std::string id); // throws Error if there is none
    display::DisplayObject* findControl(const std::string& id) { return dynamic_cast<display::DisplayObject*>(find(id)); }
    animations::Targets targets();
    void arc(Way, const std::string& control, const std::string& other, const Value& seconds, const Value& vars,
        std::span<const Value> rest);

    const uint32_t _instanceId;
    Weak<view::BaseView> _view;
    animations::ManagerChoice _manager;
    animations::AnimationManager _animations;
    Value _section;
    std::string _when;

    std::vector<std::pair<std::string, std::string>> _whens; // names of animations, and the expressions that start them
    std::map<const display::DisplayObject*, std::string> _touched; // animations for touched controls
    Scope _triggers;

    std::map<std::string, Ref<Animation>> _kept;
    std::map<std::string, std::string> _ids; // with the process manager
    std::vector<std::string> _playing;
    std::map<std::string, double, std::less<>> _indexes; // evaluated for the current animation
    bool _isKeepable = true;
    Call _start;
};

}
