#pragma once
#include "time/Animation.h"
#include <string>
#include <vector>

// The animations of one process manager: by an id, or only remembered. Scopes of views, states and mediators get at their
// animations through it.
class AnimationSet {
public:
    AnimationSet() = default;
    ~AnimationSet() { purge(); }
    AnimationSet(const AnimationSet&) = delete;
    AnimationSet& operator=(const AnimationSet&) = delete;

    // An id in use: the old animation completes, with its callbacks, and onNameTaken runs. Without a new one that is all. The id
    // is free again before the animation's onComplete runs.
    Ref<Animation> add(const std::string& id, Ref<Animation>);
    void addUntracked(const Ref<Animation>&); // held weakly
    bool has(const std::string& id) const;
    void complete(const std::string& id, Animation::Events = Animation::Silent);
    void completeAll(Animation::Events = Animation::Silent); // what the set has now; what callbacks add meanwhile stays
    void kill(const std::string& id);
    void purge(); // kills those without an id too

    // Holds everything that is in the set now, and keeps it alive meanwhile. What is added later runs. An animation that was
    // paused by itself stays so afterwards.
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
        Ref<Animation> kept; // tracked or held
        bool isHeld = false; // by a pause of the set
    };

    Ref<Animation> take(const std::string& id);
    std::vector<Ref<Animation>> takeAll(bool alsoUntracked);
    void put(const std::string& id, bool isTracked, Animation&);
    void forget(Animation&);
    bool isHolding(const Animation&) const;

    std::vector<Member> _members; // in order of adding
};
