#pragma once
#include "display/DisplayObject.h"
#include "display/TextureAtlas.h"
#include "media/SkeletonPose.h"
#include "time/FrameClock.h"
#include "wiring/Signal.h"

namespace media {

// A skeleton file with its pictures. Any number of views can show it.
class SkeletonData : public Object {
public:
    // DataError for a broken file. A picture that the atlas lacks is left out, with a warning.
    static Ref<SkeletonData> read(const Value& json, const display::TextureAtlas&, const std::string& name);

    std::span<const SkeletonAnimation> animations() const { return _parts.animations; } // in the file's order
    const SkeletonAnimation* find(std::string_view name) const;
    bool hasSkin(std::string_view name) const { return skin(name); }
    const SkeletonParts::Skin* skin(std::string_view name) const;
    const SkeletonParts& parts() const { return _parts; }

    explicit SkeletonData(SkeletonParts parts)
        : _parts(std::move(parts))
    {
    }

private:
    const SkeletonParts _parts;
};

// Shows a skeleton: pictures on bones, which animations move. It also advances while it is invisible, because code may wait for
// the end of an animation.
class SkeletonView : public display::DisplayObject, public Animatable {
public:
    const Ref<SkeletonData>& data() const { return _data; }
    void setData(Ref<SkeletonData>); // in its setup pose, without an animation
    void setSkin(std::string_view name); // also resets the slots; an unknown name gives "default"
    void resetPose();

    // Starts an animation from its beginning. If it doesn't loop, its last pose stays.
    void setAnimation(const SkeletonAnimation&, bool loop);
    void clearAnimation(); // the pose stays
    bool isPlaying() const { return _isPlaying; }
    double timeScale = 1;
    Signal<int, int> onCompleted; // the track, always 0, and the cycles done; once a cycle

    Color tint() const { return _tint; } // multiplied with the colours of all slots
    void setTint(Color);

    void advanceTime(double seconds) override;
    // The size that the file gives, otherwise that of the setup pose. It doesn't change with the movement.
    Rect boundsThrough(const display::Transform&) const override;
    void paint(display::Painter&) override;
    static void describe(Describe<SkeletonView>&);

protected:
    void disposing() override;

private:
    void show();
    void measure();

    Ref<SkeletonData> _data;
    SkeletonPose _pose;
    const SkeletonAnimation* _animation = nullptr; // belongs to _data
    double _time = 0;
    int _cycles = 0;
    uint32_t _run = 0; // changes with each animation that is set or cleared
    bool _loops = false, _isPlaying = false;
    Color _tint = 0xFFFFFF;
    Rect _box;
};

}
