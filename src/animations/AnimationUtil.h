#pragma once
#include "base/Callback.h"
#include "base/Geometry.h"
#include "base/Value.h"
#include "time/Tween.h"

namespace display {
class DisplayObject;
}
namespace processes {
class BaseProcessManager;
}

namespace animations {

// How something flies: not straight, but towards a point beside the way.
struct Arc {
    double curvePercent = 0.5; // of the way, where it bends
    double curvePercentVariance = 0.1;
    double initialAngleOffset = 0; // radians
    double initialAngleVariance = 1.5;
    bool autoRotate = false; // it looks where it flies
    std::optional<Ease> easeType = {};
    std::vector<Change> changes = {}; // of other properties, on the way
};

// Starts, stops and moves whatever lies in the display tree.
struct AnimationUtil {
    // Starts the first animated thing in the target, or all of them: containers and skeletons that have an animation of that
    // name, clips and particles whatever the name. False: there was none, and onComplete runs in the next frame.
    static bool animate(
        display::DisplayObject* target, const std::string& name = {}, const Callback<>& onComplete = {}, bool all = false);
    static void stop(display::DisplayObject* target); // all of them

    // The movement runs at once and belongs to no process manager.
    static Ref<Tween> arcTo(display::DisplayObject& target, double seconds, Point start, Point end, TweenSettings = {}, Arc = {});
    static Ref<Tween> arcToOther(
        display::DisplayObject& target, const display::DisplayObject& destination, double seconds, TweenSettings = {}, Arc = {});
    static Ref<Tween> arcFromOther( // to where the target is now
        display::DisplayObject& target, const display::DisplayObject& source, double seconds, TweenSettings = {}, Arc = {});
    static Ref<Tween> doSineWave(display::DisplayObject& target, double seconds, Point start, Point end, int arcs,
        double waveHeight, bool startPeak = true, TweenSettings = {}, std::vector<Change> changes = {});

    static Point getTotalScale(const display::DisplayObject&); // its own and those of all around it
    static Point middleOf(const display::DisplayObject&, const display::DisplayObject& space); // in the coordinates of `space`
    static display::DisplayObject& setPivotPoint(display::DisplayObject&, double widthFraction, double heightFraction);
    // To the place of the other one, wherever that lies, and to its size.
    static void moveTo(display::DisplayObject& target, const display::DisplayObject& destination, bool scale = true);

    // "global", "view" for that of the view around the object, or the id of a mini process manager.
    static processes::BaseProcessManager* getProcessManager(const std::string& name, display::DisplayObject* = nullptr);
};

}
