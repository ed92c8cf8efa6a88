#include "time/AnimationSet.h"
#include "base/Error.h"

Ref<Animation> AnimationSet::add(const std::string& id, Ref<Animation> animation)
{
    auto found = std::ranges::find_if(_members, [&](const Member& member) { return member.isTracked && member.id == id; });
    if (found != _members.end() && animation && found->animation == animation)
        return animation;
    if (Ref<Animation> old = take(id)) {
        old->complete(Animation::Fire);
        try {
            onNameTaken(id);
        } catch (...) {
            report(std::current_exception(), "an animation's id in use");
        }
    }
    if (!animation)
        return nullptr;
    // A callback of the old animation may have used the id again: that animation stays in the set, but without the id.
    if (Ref<Animation> between = take(id))
        put({}, false, *between);
    put(id, true, *animation);
    return animation;
}

void AnimationSet::addUntracked(const Ref<Animation>& animation)
{
    if (animation && animation->_set != this)
        put({}, false, *animation);
}

bool AnimationSet::has(const std::string& id) const
{
    return std::ranges::any_of(_members, [&](const Member& member) { return member.isTracked && member.id == id; });
}

void AnimationSet::complete(const std::string& id, Animation::Events events)
{
    if (Ref<Animation> animation = take(id))
        animation->complete(events);
}

void AnimationSet::completeAll(Animation::Events events)
{
    for (const auto& animation : takeAll(false))
        animation->complete(events);
}

void AnimationSet::kill(const std::string& id)
{
    if (Ref<Animation> animation = take(id))
        animation->kill();
}

void AnimationSet::killAll()
{
    for (const auto& animation : takeAll(false))
        animation->kill();
}

void AnimationSet::purge()
{
    for (const auto& animation : takeAll(true))
        animation->kill();
}

void AnimationSet::pause()
{
    for (Member& member : _members) {
        if (std::exchange(member.isHeld, true))
            continue;
        member.kept = member.animation;
        member.animation->catchUp();
        member.animation->disturb();
        member.animation->leave();
    }
}

void AnimationSet::resume()
{
    // Keep the animations until the loop is over: without `kept` they may be freed, which removes them from _members.
    std::vector<Ref<Animation>> released;
    for (Member& member : _members) {
        if (std::exchange(member.isHeld, false))
            released.push_back(member.animation);
        if (!member.isTracked)
            member.kept = nullptr;
    }
    for (const auto& animation : released)
        animation->join();
}

bool AnimationSet::isHolding(const Animation& animation) const
{
    auto found = std::ranges::find(_members, &animation, &Member::animation);
    return found != _members.end() && found->isHeld;
}

Ref<Animation> AnimationSet::take(const std::string& id)
{
    for (const Member& member : _members) {
        if (!member.isTracked || member.id != id)
            continue;
        Ref<Animation> taken = member.animation;
        forget(*taken);
        return taken;
    }
    return nullptr;
}

std::vector<Ref<Animation>> AnimationSet::takeAll(bool alsoUntracked)
{
    std::vector<Ref<Animation>> taken;
    for (const Member& member : _members) {
        if (member.isTracked || alsoUntracked)
            taken.push_back(member.animation);
    }
    for (const auto& animation : taken)
        forget(*animation);
    return taken;
}

void AnimationSet::put(const std::string& id, bool isTracked, Animation& animation)
{
    Ref<Animation> kept(&animation);
    if (animation._set)
        animation._set->forget(animation);
    animation._set = this;
    _members.push_back({id, isTracked, &animation, isTracked ? kept : nullptr});
}

// Removes an animation from the set. This also ends the set's pause for it.
void AnimationSet::forget(Animation& animation)
{
    auto found = std::ranges::find(_members, &animation, &Member::animation);
    if (found == _members.end())
        return;
    Ref<Animation> kept(&animation);
    _members.erase(found);
    animation._set = nullptr;
    animation.join();
}
