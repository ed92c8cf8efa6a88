#pragma once
#include "time/Animation.h"
#include <string>
#include <vector>

// A group of animations that are paused, completed or killed together. They can have ids.
class AnimationSet {
public:
    AnimationSet() = default;
    ~AnimationSet() { purge(); }
    AnimationSet(const AnimationSet&) = delete;
    AnimationSet& operator=(const AnimationSet&) = delete;

    // If the id is in use, the old animation is completed with its callbacks and onNameTaken is called; without a new animation
    // nothing else happens. The id is free again before the old animation's onComplete runs.
    Ref<Animation> add(const std::string& id, Ref<Animation>);
    void addUntracked(const Ref<Animation>&); // without an id; the set doesn't keep it alive
    bool has(const std::string& id) const;
    void complete(const std::string& id, Animation::Events = Animation::Silent);
    void completeAll(Animation::Events = Animation::Silent); // those with an id; what callbacks add meanwhile stays
    void kill(const std::string& id);
    void killAll(); // those with an id
    void purge(); // kills all, also those without an id

    // Pauses all animations that are in the set now, and keeps them alive. Animations that are added later run. resume() doesn't
    // start those that were paused individually.
    void pause();
    void resume();

    Callback<const std::string&> onNameTaken;

private:
    friend class Animation;
    friend class Timeline;
    struct Member {
        std::string id; // empty: untracked
        bool isTracked;
        Animation* animation;
        Ref<Animation> kept; // set if tracked or held
        bool isHeld = false; // paused by pause() of the set
    };

    Ref<Animation> take(const std::string& id);
    std::vector<Ref<Animation>> takeAll(bool alsoUntracked);
    void put(const std::string& id, bool isTracked, Animation&);
    void forget(Animation&);
    bool isHolding(const Animation&) const;

    std::vector<Member> _members; // in order of adding
};
