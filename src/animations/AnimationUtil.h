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

// A curved path: the object first flies towards a point beside the straight line.
struct Arc {
    double curvePercent = 0.5; // position of that point, as a share of the way
    double curvePercentVariance = 0.1;
    double initialAngleOffset = 0; // radians
    double initialAngleVariance = 1.5;
    bool autoRotate = false; // the object turns in the direction of its flight
    std::optional<Ease> easeType = {};
    std::vector<Change> changes = {}; // other properties that change on the way
};

// Starts, stops and moves objects in the display tree.
struct AnimationUtil {
    // Starts the first animated object in the target, or all of them: containers and skeletons if they have an animation of that
    // name, clips and particles always. If there is none, returns false and calls onComplete in the next frame.
    static bool animate(
        display::DisplayObject* target, const std::string& name = {}, const Callback<>& onComplete = {}, bool all = false);
    static void stop(display::DisplayObject* target); // stops all animations in it

    // These movements start immediately and belong to no process manager.
    static Ref<Tween> arcTo(display::DisplayObject& target, double seconds, Point start, Point end, TweenSettings = {}, Arc = {});
    static Ref<Tween> arcToOther(
        display::DisplayObject& target, const display::DisplayObject& destination, double seconds, TweenSettings = {}, Arc = {});
    static Ref<Tween> arcFromOther( // flies to the target's current position
        display::DisplayObject& target, const display::DisplayObject& source, double seconds, TweenSettings = {}, Arc = {});
    static Ref<Tween> doSineWave(display::DisplayObject& target, double seconds, Point start, Point end, int arcs,
        double waveHeight, bool startPeak = true, TweenSettings = {}, std::vector<Change> changes = {});

    static Point getTotalScale(const display::DisplayObject&); // including the scale of all ancestors
    static Point middleOf(const display::DisplayObject&, const display::DisplayObject& space); // in the coordinates of `space`
    static display::DisplayObject& setPivotPoint(display::DisplayObject&, double widthFraction, double heightFraction);
    // Moves an object to the position of another one, in any container, and gives it the same scale on the screen.
    static void moveTo(display::DisplayObject& target, const display::DisplayObject& destination, bool scale = true);

    // "global", "view" for the view that contains the object, or the id of a mini process manager.
    static processes::BaseProcessManager* getProcessManager(const std::string& name, display::DisplayObject* = nullptr);
};

}
