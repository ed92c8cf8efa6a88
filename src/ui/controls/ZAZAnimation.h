#pragma once
#include "animations/FramePlayer.h"
#include "base/Dictionary.h"
#include "display/Container.h"
#include "ui/AnimationData.h"

namespace ui::controls {

// Moves, rotates and fades its children, with a value for each frame and child.
class ZAZAnimation : public display::Container, public animations::FramePlayer {
public:
    ZAZAnimation();

    // Settings are used when the animation is first played.
    using Data = Dictionary<std::string, Ref<dataModel::view::AnimationData>>;
    int numFrames = 0;
    double fps = 30;
    Data data; // by name of the child

    int currentFrame() const { return isReady() ? _frames.frame() : std::max(_firstFrame, 0); }
    void setCurrentFrame(int);

    void play() override; // starts at the first frame, unless it is already playing
    void playReverse();
    void stop(); // returns to the first frame
    static void describe(Describe<ZAZAnimation>&);

protected:
    void disposing() override;

private:
    struct Actor {
        Weak<display::DisplayObject> child;
        Ref<dataModel::view::AnimationData> record;
    };
    bool isReady() const override { return _isReady; }
    bool canBeReady() const { return numFrames > 0 && fps > 0 && parent(); }
    void prepare() override;
    void showFrame(int frame) override;
    void measure();

    std::vector<Actor> _actors;
    bool _isReady = false;
};

}
