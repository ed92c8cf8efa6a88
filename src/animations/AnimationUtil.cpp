#include "animations/AnimationUtil.h"
#include "animations/Animated.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/ProcessManager.h"
#include "kit/Control.h"
#include "time/FrameClock.h"
#include <cmath>

namespace animations {

using display::Container;
using display::DisplayObject;

namespace {

struct Walk {
    const std::string& name;
    const Callback<>& onComplete;
    const bool all;

    // Whether anything has been started, here or before.
    bool visit(DisplayObject* node, bool isAnimated) const
    {
        const Ref<DisplayObject> held = node; // listeners of what starts may remove it
        if (auto* animated = dynamic_cast<Animated*>(node)) {
            const auto started = animated->startAnimation(name, onComplete);
            if (started == Animated::Started::Yes)
                return true;
            isAnimated |= started == Animated::Started::WithChildren;
        }
        auto* container = dynamic_cast<Container*>(node);
        const int count = container ? container->numChildren() : 0;
        for (int i = 0; i < count && i < container->numChildren(); ++i) {
            isAnimated = visit(container->childAt(i), isAnimated);
            if (isAnimated && !all)
                return true;
        }
        return isAnimated;
    }
};

Point placeIn(const DisplayObject& target, const DisplayObject& other)
{
    const Point place{other.x(), other.y()};
    const Point onStage = other.parent() ? other.parent()->toStage(place) : place;
    return target.parent() ? target.parent()->fromStage(onStage) : onStage;
}

double either(double variance)
{
    return variance == 0 ? 0 : (2 * KernelParts::current().random.uniform() - 1) * variance;
}

}

bool AnimationUtil::animate(DisplayObject* target, const std::string& name, const Callback<>& onComplete, bool all)
{
    if (all && onComplete)
        throw Error("Can't play multiple animations an supply an onComplete callback function.");
    const bool isAnimated = Walk{name, onComplete, all}.visit(target, false);
    if (!isAnimated && onComplete)
        KernelParts::current().clock.after(0, onComplete);
    return isAnimated;
}

void AnimationUtil::stop(DisplayObject* target)
{
    const Ref<DisplayObject> held = target;
    if (auto* animated = dynamic_cast<Animated*>(target))
        animated->stopAnimations();
    if (auto* container = dynamic_cast<Container*>(target)) {
        for (int i = 0; i < container->numChildren(); ++i)
            stop(container->childAt(i));
    }
}

Ref<Tween> AnimationUtil::arcTo(DisplayObject& target, double seconds, Point start, Point end, TweenSettings settings, Arc arc)
{
    const Point way = end - start;
    const double angle = std::atan2(way.y, way.x) + arc.initialAngleOffset + either(arc.initialAngleVariance);
    const double length = std::hypot(way.x, way.y) * (arc.curvePercent + either(arc.curvePercentVariance));
    Path path = Path::quadratic(start, start + Point{std::cos(angle) * length, std::sin(angle) * length}, end);
    path.turnsTarget = arc.autoRotate;
    path.ease = arc.easeType;
    settings.path = std::move(path);
    return Tween::to(target, seconds, std::move(arc.changes), std::move(settings));
}

Ref<Tween> AnimationUtil::arcToOther(
    DisplayObject& target, const DisplayObject& destination, double seconds, TweenSettings settings, Arc arc)
{
    return arcTo(target, seconds, {target.x(), target.y()}, placeIn(target, destination), std::move(settings), arc);
}

Ref<Tween> AnimationUtil::arcFromOther(
    DisplayObject& target, const DisplayObject& source, double seconds, TweenSettings settings, Arc arc)
{
    return arcTo(target, seconds, placeIn(target, source), {target.x(), target.y()}, std::move(settings), arc);
}

Ref<Tween> AnimationUtil::doSineWave(DisplayObject& target, double seconds, Point start, Point end, int arcs, double waveHeight,
    bool startPeak, TweenSettings settings, std::vector<Change> changes)
{
    std::vector<Point> points{start};
    const Point step = (end - start) * (1. / (std::max(arcs, 0) + 1));
    double height = (startPeak ? waveHeight : -waveHeight) / 2;
    for (int i = 1; i <= arcs; ++i, height = -height)
        points.push_back(start + step * i + Point{0, height});
    points.push_back(end);
    settings.path = Path::through(std::move(points));
    settings.path->ease = ease::linear;
    return Tween::to(target, seconds, std::move(changes), std::move(settings));
}

Point AnimationUtil::getTotalScale(const DisplayObject& object)
{
    Point scale{1, 1};
    for (const DisplayObject* each = &object; each; each = each->parent())
        scale = {scale.x * each->scaleX(), scale.y * each->scaleY()};
    return scale;
}

Point AnimationUtil::middleOf(const DisplayObject& object, const DisplayObject& space)
{
    const Rect box = object.bounds(&space);
    return {box.x + box.width / 2, box.y + box.height / 2};
}

DisplayObject& AnimationUtil::setPivotPoint(DisplayObject& object, double widthFraction, double heightFraction)
{
    double width = object.width(), height = object.height();
    if (auto* control = dynamic_cast<kit::Control*>(&object)) {
        width = control->actualWidth();
        height = control->actualHeight();
    }
    object.setPivotX(width * widthFraction);
    object.setPivotY(height * heightFraction);
    return object;
}

void AnimationUtil::moveTo(DisplayObject& target, const DisplayObject& destination, bool scale)
{
    const Point place = placeIn(target, destination);
    target.setX(place.x);
    target.setY(place.y);
    if (!scale || !target.parent())
        return;
    const Point wanted = getTotalScale(destination), around = getTotalScale(*target.parent());
    if (around.x != 0)
        target.setScaleX(wanted.x / around.x);
    if (around.y != 0)
        target.setScaleY(wanted.y / around.y);
}

processes::BaseProcessManager* AnimationUtil::getProcessManager(const std::string& name, DisplayObject* object)
{
    auto& root = processes::ProcessManager::instance();
    if (name == "global")
        return &root;
    if (name != "view")
        return root.getMiniProcessManager(name);
    auto complain = [&](const char* what) {
        log(Level::DEBUG,
            "ERROR! AnimationUtil::getProcessManager(view," + (object ? object->name() : "null") + "): " + std::string(what));
        return nullptr;
    };
    if (!object)
        return complain("given DisplayObject cannot be null!");
    if (!object->parent() || !object->stage()) // views only have a process manager while they are on the stage
        return nullptr;
    for (Container* each = object->parent(); each; each = each->parent()) {
        if (auto* view = dynamic_cast<processes::IProcessOwner*>(each))
            return &view->processManager();
    }
    return complain("could not find any parent that is a BaseView!");
}

}
