#include "ui/controls/VAVIvade.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "reflect/Describe.h"
#include "time/FrameClock.h"
#include "ui/controls/support/SkeletonStore.h"
#include "wiring/Injector.h"

namespace ui::controls {

using support::SkeletonChoice;
using support::SkeletonStore;

namespace {

SkeletonChoice readChoice(const Value& data)
{
    SkeletonChoice choice{data["name"].textOr(""), {}};
    for (const Value& text : data["substitute"].items())
        choice.substitute.push_back(text.toText());
    return choice;
}

}

VAVIvade::VAVIvade()
{
    setTouchable(false);
    listen(onCompleted, &VAVIvade::timedCompleted);
}

void VAVIvade::disposing()
{
    _timed = nullptr;
    _manager.reset();
    _atlas = nullptr;
    SkeletonView::disposing();
}

void VAVIvade::clearCache()
{
    KernelParts::current().injector.get<SkeletonStore>().clear();
}

// Skeleton

void VAVIvade::setTextureAtlas(Ref<display::TextureAtlas> atlas)
{
    _atlas = std::move(atlas);
    init();
}

void VAVIvade::setLayoutName(std::string name)
{
    _layoutName = std::move(name);
    init();
}

void VAVIvade::setLayoutData(Value data)
{
    _layoutData = std::move(data);
    init();
}

void VAVIvade::setData(const Value& skeleton)
{
    if (_atlas && !skeleton.isNone())
        show(media::SkeletonData::read(skeleton, *_atlas, name()));
}

void VAVIvade::init()
{
    if (!_atlas || isDisposed())
        return;
    SkeletonStore& store = KernelParts::current().injector.get<SkeletonStore>();
    if (!_layoutName.empty())
        show(store.find(_layoutName, _atlas));
    else if (!_layoutData.isNone())
        show(store.find(readChoice(_layoutData).withTheme(theme), _atlas));
}

void VAVIvade::show(Ref<media::SkeletonData> skeleton)
{
    if (!skeleton)
        return;
    endTimed();
    SkeletonView::setData(std::move(skeleton));
    if (!_skin.empty() && _skin[0] != '{') // the context key was replaced by a value
        setSkin(_skin);
    if (const std::string awaited = std::exchange(_awaited, NOTHING); hasAnimation(awaited))
        _play = awaited;
    if (_play != NOTHING)
        begin();
    if (!_manager.chooseAgain(*this) && !_manager.get())
        _manager.choose("global", *this);
    joinClock();
}

void VAVIvade::setSkin(const std::string& name)
{
    _skin = data() && !data()->hasSkin(name) ? "default" : name;
    SkeletonView::setSkin(_skin);
}

// Playing

bool VAVIvade::hasAnimation(const std::string& name) const
{
    return data() && (name.empty() ? !data()->animations().empty() : data()->find(name) != nullptr);
}

std::vector<std::string> VAVIvade::animationNames() const
{
    std::vector<std::string> names;
    if (data()) {
        for (const media::SkeletonAnimation& animation : data()->animations())
            names.push_back(animation.name);
    }
    return names;
}

void VAVIvade::playAnimation(const std::string& name, std::optional<bool> loops)
{
    if (!skipRestAnim || name != _play)
        start(name, loops);
}

void VAVIvade::start(const std::string& name, std::optional<bool> loops)
{
    _play = name;
    _awaited = NOTHING;
    loop = loops.value_or(loop);
    if (!data())
        return;
    endTimed();
    resetPose();
    begin();
    joinClock();
    setVisible(true);
}

void VAVIvade::begin()
{
    if (_play.empty() && hasAnimation(_play))
        _play = data()->animations()[0].name;
    if (const media::SkeletonAnimation* animation = data()->find(_play))
        return setAnimation(*animation, loop);
    clearAnimation();
    log(Level::WARNING, "There is no animation " + _play + " for " + this->name());
}

void VAVIvade::playTimedAnimation(const std::string& name, double seconds, Callback<> ended)
{
    if (name.empty() || !hasAnimation(name))
        return;
    endTimed();
    const double before = timeScale;
    start(name, false); // also if it is the selected animation, because a listener waits for the end
    timeScale = data()->find(name)->seconds / std::max(seconds, 0.001);
    _timed = make<Timed>();
    _timed->timeScaleBefore = before;
    _timed->ended = std::move(ended);
}

void VAVIvade::timedCompleted()
{
    const Ref<Timed> timed = _timed;
    if (!timed)
        return;
    if (timed->ended)
        timed->ended();
    if (_timed == timed) // nothing else was started meanwhile
        endTimed();
}

void VAVIvade::endTimed()
{
    if (const Ref<Timed> timed = std::exchange(_timed, nullptr))
        timeScale = timed->timeScaleBefore;
}

void VAVIvade::stop()
{
    _awaited = NOTHING;
    _play.clear();
    if (data()) {
        clearAnimation();
        resetPose();
    }
    leaveClocks();
    endTimed();
}

void VAVIvade::joinClock()
{
    _manager.chooseAgain(*this);
    if (processes::BaseProcessManager* manager = _manager.get())
        manager->clock().add(*this);
}

void VAVIvade::setProcessManagerName(const std::string& name)
{
    processes::BaseProcessManager* before = _manager.get();
    if (!_manager.choose(name, *this))
        return;
    if (before)
        before->clock().remove(*this);
    joinClock();
}

VAVIvade::Started VAVIvade::startAnimation(const std::string& name, const Callback<>& onComplete)
{
    if (!data())
        _awaited = name;
    if (!hasAnimation(name))
        return Started::No;
    if (onComplete)
        onCompleted.add(Bound<Callback<>>{onComplete, onComplete.era()});
    playAnimation(name);
    return Started::Yes;
}

void VAVIvade::describe(Describe<VAVIvade>& c)
{
    using T = VAVIvade;
    c.base<SkeletonView>();
    c.fields<&T::theme, &T::loop, &T::skipRestAnim>();
    c.property<&T::textureAtlas, &T::setTextureAtlas>();
    c.property<&T::layoutName, &T::setLayoutName>();
    c.property<&T::layoutData, &T::setLayoutData>();
    c.writeOnly<&T::setData>("data");
    c.writeOnly<&T::setSkin>("skin");
    c.property<&T::play, &T::setPlay>();
    c.property<&T::processManagerName, &T::setProcessManagerName>();
    c.operation("playAnimation", [](T& figure, const Value& name, const Value& loops) {
        figure.playAnimation(name.textOr(""), loops.isNone() ? std::nullopt : std::optional(loops.truth()));
    });
    c.operation("playTimedAnimation",
        [](T& figure, const std::string& name, double seconds) { figure.playTimedAnimation(name, seconds); });
    c.operation<&T::setSkin>();
    c.operation<&T::init>();
    c.operation<&T::setTint>("tint");
    c.operation<&T::stop>();
}

}
