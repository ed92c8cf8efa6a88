#include "view/BaseView.h"
#include "animations/AnimationUtil.h"
#include "base/Error.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "core/ProgressTrackerModel.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "player/PlayerModel.h"
#include "reflect/Describe.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "resources/resourceTypes/TextureResource.h"
#include "server/ExperimentModel.h"
#include "view/SharedContext.h"
#include "viewLayout/BaseViewUtil.h"

namespace view {

using display::DisplayObject;
using display::EventType;

namespace {

void invalidateAll(display::Container& container)
{
    for (int i = 0; i < container.numChildren(); ++i) {
        DisplayObject* child = container.childAt(i);
        if (auto* control = dynamic_cast<kit::Control*>(child))
            control->invalidate();
        if (auto* inner = dynamic_cast<display::Container*>(child))
            invalidateAll(*inner);
    }
}

// A name also matches objects with a prefix: "poker_chips" is found as "chips".
bool isCalled(const DisplayObject& object, std::string_view name)
{
    const std::string_view own = object.name();
    return own == name || (own.size() > name.size() + 1 && own.ends_with(name) && own[own.size() - name.size() - 1] == '_');
}

DisplayObject* findChild(std::string_view name, const display::Container& parent, int& index)
{
    for (int i = 0; i < parent.numChildren(); ++i) {
        if (isCalled(*parent.childAt(i), name) && index-- == 0)
            return parent.childAt(i);
    }
    for (int i = 0; i < parent.numChildren(); ++i) {
        auto* container = dynamic_cast<display::Container*>(parent.childAt(i));
        if (DisplayObject* found = container ? findChild(name, *container, index) : nullptr)
            return found;
    }
    return nullptr;
}

}

BaseView::BaseView(std::string viewLayoutUrl, display::Container* viewLayoutParent)
    : LayoutHost(viewLayoutUrl, viewLayoutUrl, viewLayoutParent)
    , _madeAt(now())
{
    setName(std::move(viewLayoutUrl));
}

BaseView::~BaseView() = default;

void BaseView::postConstruct()
{
    LayoutHost::postConstruct();
    layout().initialize(_viewContext);
    layout().setContextValues(_shared->values());
    listen(_shared->changed, [this](const std::string& name, const Value& value) { layout().setContextValue(name, value); });
    showActivity(_showActivity);
}

processes::BaseProcessManager& BaseView::processManager() const
{
    if (!_processes)
        throw std::logic_error("the view " + _viewLayoutUrl + " is not on the stage");
    return *_processes;
}

const std::string& BaseView::viewProcessManagerName() const
{
    return static_cast<const processes::MiniProcessManager&>(processManager()).id();
}

void BaseView::showActivity(bool isShown)
{
    if (isShown == _isActivityShown)
        return;
    _isActivityShown = isShown;
    const Size size = stage() ? stage()->size() : Size();
    _activityIndicator->dispatch(isShown, {std::floor(size.width / 2), std::floor(size.height / 2)});
}

void BaseView::takeProgressStep()
{
    if (trackProgress && _progress)
        _progress->incrementProgress();
}

// Loading

void BaseView::enterStage()
{
    static int number = 0;
    _processes = _processManager->createMiniProcessManager(name() + "_" + std::to_string(number++));
    if (_experiments)
        layout().context.setTags(_experiments->tags());
    if (_player)
        setContextValue("buyer", _player->buyer);
    LayoutHost::enterStage();
}

void BaseView::loadLayout()
{
    LayoutHost::loadLayout();
    if (removed())
        return;
    listen(stage(), EventType::Resize, [this] { invalidateAll(*this); });
    if (trackLoaderProgress && _progress)
        _progress->trackLoaderProgress(resources::ResourceManager::instance().onProgress);
    takeProgressStep();
    addedToStageSignal.dispatch();
}

void BaseView::layoutRead()
{
    _sounds = _soundManager->createMiniSoundManager(viewName());
    if (const Value sound = layout().sound(); !sound.isNone())
        _sounds->loadSoundListFromData(sound, [this](std::string_view text) { return layout().context.substitute(text); });
    if (_addIndividualSounds)
        _sounds->addSoundsToResourceBundle(resourceBundle());
}

void BaseView::filesLoaded()
{
    LayoutHost::filesLoaded();
    takeProgressStep();
}

void BaseView::controlsAdded()
{
    for (const auto& [name, resource] : resourceBundle().getResources()) {
        auto* sounds = dynamic_cast<resources::resourceTypes::SoundBundleResource*>(resource.get());
        if (sounds && _sounds)
            _sounds->addSoundBundleResource(*sounds);
    }
    LayoutHost::controlsAdded();
    if (removed())
        return;
    takeProgressStep();
    loadedSignal.dispatch();
}

bool BaseView::isMissingPictures() const
{
    using namespace resources::resourceTypes;
    return std::ranges::any_of(resourceBundle().getResources(), [](const auto& entry) {
        const BaseResource* resource = entry.value.get();
        const bool isPicture
            = dynamic_cast<const TextureResource*>(resource) || dynamic_cast<const TextureAtlasResource*>(resource);
        return isPicture && !resource->isLoaded() && !resource->didFail();
    });
}

void BaseView::finishLayout()
{
    constexpr double longestWait = 10; // seconds; then the view appears without the missing pictures
    if (_waitsForPictures && now() < _madeAt + longestWait && isMissingPictures()) {
        afterFrames(1, &BaseView::finishLayout);
        return;
    }
    LayoutHost::finishLayout();
    if (removed())
        return;
    showActivity(false);
    setVisible(true);
    std::string name = _viewLayoutUrl;
    std::ranges::replace_if(
        name, [](unsigned char c) { return !std::isalnum(c) && c != '-'; }, '_');
    _stats->event({"Performance", "load_time", "layout", name}, toUint32(now() - _madeAt));
    layoutCompleteSignal.dispatch();
}

void BaseView::leaveStage()
{
    if (removed())
        return;
    LayoutHost::leaveStage();
    for (auto& [style, pool] : std::exchange(_pools, {})) {
        for (auto* instances : {&pool.free, &pool.used}) {
            for (const Ref<DisplayObject>& instance : *instances)
                instance->dispose();
        }
    }
    if (_sounds)
        _soundManager->killMiniSoundManager(*std::exchange(_sounds, nullptr));
    _processes->tweens.completeAll();
    std::exchange(_processes, nullptr)->dispose();
}

void BaseView::disposing()
{
    LayoutHost::disposing();
    if (_isActivityShown)
        showActivity(false);
    onDispose();
}

// Values

Value BaseView::setContextValue(std::string_view name, const Value& value, bool alwaysTell)
{
    return layout().context.set(name, value, alwaysTell);
}

void BaseView::setContextValues(const Value& values)
{
    if (const Value& other = values["layout"]; !other.isNone()) {
        _viewLayoutUrl = layout().viewFilename = other.toText();
        setName(_viewLayoutUrl);
    }
    LayoutHost::setContextValues(values);
}

Value BaseView::incrementContextValue(std::string_view name, double amount)
{
    const Value now = getContextValue(name);
    const double before = now.toNumber(), sum = before + amount;
    const bool isWhole = now.kind() == Value::Kind::Number && before == std::trunc(before) && std::abs(sum) < 2147483648.;
    return setContextValue(name, isWhole ? std::trunc(sum) : sum);
}

// Layers

display::Container& BaseView::addLayer(std::string_view id)
{
    log(Level::DEBUG, "Add layer " + std::string(id));
    auto layer = make<display::Container>();
    layer->setName(std::string(id));
    addChild(layer);
    listenOnce(*layer, EventType::RemovedFromStage, [name = std::string(id)] { log(Level::DEBUG, "Removed layer " + name); });
    return *layer;
}

display::Container* BaseView::getLayer(std::string_view id) const
{
    return dynamic_cast<display::Container*>(childByName(id));
}

display::Container* BaseView::layerFor(std::string_view id, const std::string& purpose) const
{
    display::Container* layer = getLayer(id);
    if (!layer)
        log(Level::WARNING, name() + " has no layer " + std::string(id) + ": " + purpose);
    return layer;
}

// Animations

Ref<Animation> BaseView::playAnimation(std::string_view name, const animations::Vars& vars)
{
    return playAnimation(name, animations::Targets(*this), vars);
}

Ref<Animation> BaseView::playAnimation(std::string_view name, const animations::Targets& targets, const animations::Vars& vars)
{
    Ref<Animation> animation = layout().animation.playAnimation(name, targets, vars, layout());
    if (animation && _processes)
        _processes->tweens.addUntracked(animation);
    return animation;
}

// Sounds

void BaseView::playMusic(std::string_view id)
{
    if (_sounds)
        _sounds->playMusicFromList(id, 1);
}

void BaseView::playLoopSound(std::string_view id, double volume)
{
    if (_sounds)
        _sounds->playLoopSoundFromList(id, "_ALL_", volume);
}

void BaseView::setVolumeOnSound(std::string_view sound, double volume)
{
    if (_sounds)
        _sounds->setVolume(sound, volume);
}

void BaseView::fadeoutSound(std::string_view sound, double seconds)
{
    if (_sounds)
        _sounds->fadeOutTrack(sound, seconds);
}

void BaseView::whenTouched(DisplayObject* control, Callback<> touched)
{
    if (control)
        control->on(display::EventType::Touch, Bound{display::atTouchEnd(touched), touched.era()});
}

void BaseView::ignoreTaps(DisplayObject* control)
{
    constexpr double untilSeen = 1.2; // seconds
    if (!control)
        return;
    control->setTouchable(false);
    later(untilSeen, [control = Ref(control)] { control->setTouchable(true); });
}

// Styles

Ref<DisplayObject> BaseView::instantiateStyle(const std::string& name, display::Container* parent, bool useCache, bool autoReturn)
{
    if (!useCache)
        return layout().instantiateStyle(name, parent);
    Pool& pool = _pools[name];
    std::erase_if(pool.free, [](const Ref<DisplayObject>& instance) { return instance->isDisposed(); });
    Ref<DisplayObject> instance;
    if (pool.free.empty()) {
        instance = layout().instantiateStyle(name, parent);
        instance->setName(name);
    } else {
        instance = pool.free.back();
        pool.free.pop_back();
        if (parent)
            parent->addChild(instance);
    }
    if (autoReturn) {
        for (EventType end : {EventType::Complete, EventType::RemovedFromStage})
            listenOnce(*instance, end, [this, name, instance = Weak(instance)] {
                if (instance)
                    takeBack(name, *instance);
            });
    }
    pool.used.push_back(instance);
    return instance;
}

void BaseView::instantiateStyleAsChild(const std::string& name, const std::string& parent)
{
    if (auto* container = getControl<display::Container>(parent))
        instantiateStyle(name, container, false);
}

void BaseView::returnStyleInstance(DisplayObject& instance, std::string name)
{
    takeBack(name.empty() ? instance.name() : name, instance);
}

void BaseView::takeBack(const std::string& style, DisplayObject& instance)
{
    Ref<DisplayObject> held = &instance;
    for (EventType end : {EventType::Complete, EventType::RemovedFromStage})
        ignore(instance, end);
    if (auto pool = _pools.find(style); pool != _pools.end() && std::erase(pool->second.used, held) > 0)
        pool->second.free.push_back(held);
    animations::AnimationUtil::stop(&instance);
    held->removeFromParent();
}

void BaseView::returnAllStyleInstances(const std::string& name)
{
    while (!_pools[name].used.empty())
        takeBack(name, *Ref(_pools[name].used.back()));
}

void BaseView::initializeButton2(
    kit::Button& button, const std::string& name, const display::TextureAtlas* atlas, bool hasDisableState)
{
    util::BaseViewUtil::initializeButton2(layout(), button, name, atlas, hasDisableState);
}

// Searching

BaseView* BaseView::getViewForControl(DisplayObject* control)
{
    for (; control; control = control->parent()) {
        if (auto* view = dynamic_cast<BaseView*>(control))
            return view;
    }
    return nullptr;
}

DisplayObject* BaseView::findChildByNameR(std::string_view name, display::Container& parent, int index)
{
    if (name == "this")
        return &parent;
    if (name == "parent")
        return parent.parent();
    if (name == "view")
        return getViewForControl(&parent);
    index = std::max(0, index);
    return findChild(name, parent, index);
}

void BaseView::fadeOutAndDisposeChild(const std::string& name, double seconds)
{
    const Ref<DisplayObject> child = getChildByNameR(name);
    if (child)
        Tween::to(*child, seconds, {{"alpha", 0}}, {.onComplete = bind([child] { child->removeFromParent(true); })});
    else
        log(Level::WARNING, this->name() + " has no " + name + " that could fade out");
}

// Functions that the layout's timelines can call.
void BaseView::describe(Describe<BaseView>& c)
{
    using T = BaseView;
    c.base<ui::controls::LayoutGroup>();
    c.readOnly<&T::isLoaded>();
    c.readOnly<&T::removed>();
    c.readOnly<&T::viewLayoutUrl>();
    c.readOnly<&T::viewProcessManagerName>();
    c.fields<&T::trackProgress, &T::trackLoaderProgress>();
    c.operation("playAnimation", [](T& view, std::string_view name) { view.playAnimation(name); });
    c.operation("setContextValue", [](T& view, std::string_view name, const Value& value, bool alwaysTell) {
        view.setContextValue(name, value, alwaysTell);
    });
    c.operation<&T::setContextValues>();
    c.operation("incrementContextValue", [](T& view, std::string_view name, std::optional<double> amount) {
        view.incrementContextValue(name, amount.value_or(1));
    });
    c.operation<&T::playMusic>();
    c.operation("playLoopSound", [](T& view, std::string_view id, const Value& volume) {
        view.playLoopSound(id, volume.isNone() ? 0.7 : volume.toNumber());
    });
    c.operation<&T::setVolumeOnSound>();
    c.operation<&T::setVolumeOnSound>("setVolume");
    c.operation<&T::fadeoutSound>();
    c.operation("addLayer", [](T& view, std::string_view id) { view.addLayer(id); });
    c.operation("layerRemoveChildAt",
        [](T& view, std::string_view id, int index, bool dispose) { view.layerRemoveChildAt(id, index, dispose); });
    c.operation("layerRemoveChildren", [](T& view, std::string_view id, int begin, std::optional<int> end, bool dispose) {
        view.layerRemoveChildren(id, begin, end.value_or(-1), dispose);
    });
    c.operation<&T::layerSwapChildrenAt>();
    c.operation<&T::instantiateStyleAsChild>();
    c.operation<&T::returnAllStyleInstances>();
    c.operation<&T::fadeOutAndDisposeChild>();
}

}
