#include "media/SkeletonPose.h"

namespace media {

using display::Transform;

namespace {

double mix(double from, double to, double share)
{
    return from + (to - from) * share;
}
Point mix(Point from, Point to, double share)
{
    return from + (to - from) * share;
}
Color mix(Color from, Color to, double share)
{
    auto channel = [&](uint8_t a, uint8_t b) { return uint8_t(std::clamp(mix(double(a), double(b), share) + 0.5, 0., 255.)); };
    return Color::of(channel(from.red(), to.red()), channel(from.green(), to.green()), channel(from.blue(), to.blue()));
}

// The last key frame that the time has reached, or the first one before that.
template <class T> const KeyFrame<T>& reached(const KeyFrames<T>& frames, double time)
{
    auto next = std::upper_bound(frames.begin(), frames.end(), time, [](double t, const KeyFrame<T>& f) { return t < f.time; });
    return next == frames.begin() ? *next : *(next - 1);
}

template <class T> T valueAt(const KeyFrames<T>& frames, double time)
{
    const KeyFrame<T>& from = reached(frames, time);
    const KeyFrame<T>* to = &from + 1;
    if (time <= from.time || to == frames.data() + frames.size() || to->holds)
        return from.value;
    return mix(from.value, to->value, to->ease((time - from.time) / (to->time - from.time)));
}

}

SkeletonPose::SkeletonPose(const SkeletonParts& parts)
    : _parts(&parts)
    , _skin(&parts.skins.front())
    , _places(parts.bones.size())
    , _bones(parts.bones.size())
    , _slots(parts.slots.size())
{
    reset();
}

void SkeletonPose::reset()
{
    if (!_parts)
        return;
    for (size_t i = 0; i < _places.size(); ++i)
        _places[i] = _parts->bones[i].place;
    place();
    resetSlots();
}

void SkeletonPose::resetSlots()
{
    for (size_t i = 0; i < _slots.size(); ++i) {
        _slots[i].look = _parts->slots[i].look;
        attach(i, _slots[i].look.attachment);
    }
    bringToTop(nullptr);
}

void SkeletonPose::setSkin(const SkeletonParts::Skin& skin)
{
    _skin = &skin;
    resetSlots();
}

void SkeletonPose::attach(size_t slot, int name)
{
    Slot& changed = _slots[slot];
    changed.look.attachment = name;
    changed.shown = nullptr;
    for (const SkeletonParts::Skin* skin : {_skin, &_parts->skins.front()})
        if (auto found = skin->attachments.find({int(slot), name}); found != skin->attachments.end()) {
            changed.shown = &found->second;
            return;
        }
}

void SkeletonPose::bringToTop(const std::vector<int>* top)
{
    if (top == _top && !_order.empty())
        return;
    _top = top;
    _order.clear();
    for (int slot = 0; slot < int(_slots.size()); ++slot)
        if (!top || std::find(top->begin(), top->end(), slot) == top->end())
            _order.push_back(slot);
    if (top)
        _order.insert(_order.end(), top->begin(), top->end());
}

void SkeletonPose::apply(const SkeletonAnimation& animation, double time)
{
    for (const SkeletonAnimation::Bone& moved : animation.bones) {
        const BonePlace& setup = _parts->bones[size_t(moved.bone)].place;
        BonePlace& place = _places[size_t(moved.bone)];
        if (!moved.rotation.empty())
            place.rotation = setup.rotation + valueAt(moved.rotation, time);
        if (!moved.position.empty()) {
            const Point by = valueAt(moved.position, time);
            place.x = setup.x + by.x;
            place.y = setup.y + by.y;
        }
        if (!moved.scale.empty()) {
            const Point by = valueAt(moved.scale, time);
            place.scaleX = setup.scaleX * by.x;
            place.scaleY = setup.scaleY * by.y;
        }
    }
    place();
    for (const SkeletonAnimation::Slot& changed : animation.slots) {
        SlotLook& look = _slots[size_t(changed.slot)].look;
        if (!changed.color.empty())
            look.color = valueAt(changed.color, time);
        if (!changed.alpha.empty())
            look.alpha = std::clamp(valueAt(changed.alpha, time), 0., 1.);
        if (!changed.attachment.empty())
            if (int name = reached(changed.attachment, time).value; name != look.attachment)
                attach(size_t(changed.slot), name);
    }
    if (!animation.order.empty())
        bringToTop(time < animation.order.front().time ? nullptr : &reached(animation.order, time).value);
}

void SkeletonPose::place()
{
    for (size_t i = 0; i < _bones.size(); ++i) {
        const BonePlace& p = _places[i];
        const double sine = p.rotation == 0 ? 0 : std::sin(p.rotation), cosine = p.rotation == 0 ? 1 : std::cos(p.rotation);
        const Transform own{p.scaleX * cosine, p.scaleX * sine, -p.scaleY * sine, p.scaleY * cosine, p.x, p.y};
        const int parent = _parts->bones[i].parent;
        _bones[i] = parent < 0 ? own : own * _bones[size_t(parent)];
    }
}

const display::Texture* SkeletonPose::picture(size_t slot, std::span<display::Vertex, 4> corners) const
{
    const SkeletonParts::Attachment* shown = _slots[slot].shown;
    if (!shown || !shown->picture)
        return nullptr;
    const Transform& bone = _bones[size_t(_parts->slots[slot].bone)];
    for (size_t i = 0; i < 4; ++i) {
        const Point at = bone.apply(shown->corners[i]);
        corners[i] = {float(at.x), float(at.y), float(i % 2), float(i / 2)};
    }
    return shown->picture.get();
}

}
