#include "viewLayout/LayoutHost.h"
#include "base/Error.h"
#include "base/Log.h"
#include "viewLayout/BaseViewUtil.h"
#include "viewLayout/BundleArt.h"
#include "viewLayout/ILayoutDataModel.h"

namespace viewLayout {

using display::EventType;

template <class C>
LayoutHost<C>::LayoutHost(std::string viewLayoutUrl, std::string viewLayoutId, display::Container* viewLayoutParent)
    : _viewLayoutUrl(std::move(viewLayoutUrl))
    , _layout(make<ViewLayout>(std::move(viewLayoutId), viewLayoutParent ? *viewLayoutParent : *this))
    , _resourceBundle(make<resources::ResourceBundle>())
    , _art(make<BundleArt>(_resourceBundle))
{
    awaitStage();
}

template <class C> LayoutHost<C>::~LayoutHost() = default;

template <class C> void LayoutHost<C>::awaitStage()
{
    this->listen(*this, EventType::AddedToStage, &LayoutHost::enterStage);
    this->listen(*this, EventType::RemovedFromStage, &LayoutHost::leaveStage);
}

template <class C> void LayoutHost<C>::disposing()
{
    C::disposing();
    _layout->dispose();
    _resourceBundle->dispose();
}

template <class C> void LayoutHost<C>::addTextureAtlasReferences(const std::vector<std::string>& textureIds) const
{
    util::BaseViewUtil::addTextureAtlasReferences(resourceBundle(), textureIds);
}

// Loading

template <class C> void LayoutHost<C>::enterStage()
{
    _phase = Loading;
    this->setVisible(false); // until all controls are placed
    addedToStage();
    if (_phase == Away)
        return;
    this->listenOnce(_layout->layoutCompleteSignal, &LayoutHost::finishLayout);
    attempt([this] { loadLayout(); });
}

template <class C> template <class F> void LayoutHost<C>::attempt(F step)
{
    try {
        step();
    } catch (...) {
        report(std::current_exception(), _viewLayoutUrl);
        giveUp("The layout " + _viewLayoutUrl + " can't be shown");
    }
}

template <class C> void LayoutHost<C>::giveUp(const std::string& why)
{
    log(Level::ERROR, why);
    layoutFailed();
}

// How many ancestors have the same layout. Limits rows that contain a list of the same rows, which would never end.
static int timesAround(const display::DisplayObject& host, const std::string& layout)
{
    int times = 0;
    for (const display::Container* each = host.parent(); each; each = each->parent()) {
        auto* view = dynamic_cast<const IView*>(each);
        times += view && view->layout().viewFilename == layout;
    }
    return times;
}

template <class C> void LayoutHost<C>::loadLayout()
{
    constexpr int mostTimes = 3;
    if (timesAround(*this, _layout->viewFilename) >= mostTimes) {
        giveUp("The layout " + _viewLayoutUrl + " lies in itself");
        return;
    }
    const Value data = _layouts->getLayoutData(_viewLayoutUrl);
    if (isRow()) // a row decides how its files load, also those that its layout names
        registerResources(*_resourceBundle);
    if (data.isNone() || !_layout->loadViewLayoutFromJson(data, _art.get(), *_layouts)) {
        giveUp("Layout data not ready in view " + _viewLayoutUrl);
        return;
    }
    layoutRead();
    if (!isRow())
        registerResources(*_resourceBundle);
    if (_phase != Away)
        _resourceBundle->load(this->bind([this] { filesLoaded(); }), this->bind([this] { _layout->applyDeferredTextures(); }),
            this->bind([this] { giveUp("view::" + viewName() + "::Failed to load resources"); }));
}

template <class C> void LayoutHost<C>::filesLoaded()
{
    _layout->addResourceBundle(_art);
    _layout->addOuterBundles(*this);
    this->listenOnce(_layout->viewResourcesLoadedSignal, &LayoutHost::controlsAdded);
    const auto addControls = [this] { attempt([this] { _layout->addControlsAsChildren(); }); };
    if (isRow()) { // a list shows its rows as soon as possible
        addControls();
        _layout->viewResourcesLoadedSignal.dispatch();
        return;
    }
    this->later(0, addControls);
    _layout->viewResourcesLoadedSignal.dispatchAsync();
}

template <class C> void LayoutHost<C>::controlsAdded()
{
    _phase = Built;
    viewLoaded(*_resourceBundle);
}

template <class C> void LayoutHost<C>::finishLayout()
{
    bool isShown = false;
    attempt([&] {
        layoutComplete();
        isShown = true;
    });
    if (!isShown) // the view has given up; as a hidden dialog it would block the game
        return;
    if (_phase == Away)
        return;
    if (_layout->context.hasControlBindings())
        this->every(0, [this] { _layout->context.updateControlBindings(); });
    _phase = Complete;
}

// Leaving the stage

template <class C> void LayoutHost<C>::leaveStage()
{
    if (std::exchange(_phase, Away) == Away)
        return;
    this->scope().clear();
    leavingStage();
    removeFromStage();
    this->removeChildren(0, -1, true);
    _resourceBundle->unload();
}

template class LayoutHost<ui::controls::LayoutGroup>;
template class LayoutHost<kit::ItemRenderer>;

}
