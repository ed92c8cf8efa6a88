#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "base/Error.h"
#include "display/Touch.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItem/MultiSelectListItem.h"
#include "viewLayout/BundleArt.h"
#include "viewLayout/ILayoutDataModel.h"

namespace ui::listItemRenderer {

using display::EventType;
using kit::Dirty;
using listItem::MultiSelectListItem;

BaseListItemRenderer::BaseListItemRenderer(std::string viewLayoutUrl, std::string viewLayoutId)
    : _viewLayoutUrl(std::move(viewLayoutUrl))
    , _layout(make<viewLayout::ViewLayout>(std::move(viewLayoutId), *this))
    , _resourceBundle(make<resources::ResourceBundle>())
    , _art(make<viewLayout::BundleArt>(_resourceBundle))
{
    awaitStage();
}

BaseListItemRenderer::~BaseListItemRenderer() = default;

void BaseListItemRenderer::awaitStage()
{
    listen(*this, EventType::AddedToStage, &BaseListItemRenderer::enter);
    listen(*this, EventType::RemovedFromStage, &BaseListItemRenderer::leave);
}

void BaseListItemRenderer::postConstruct()
{
    ItemRenderer::postConstruct();
    _layout->initialize();
}

void BaseListItemRenderer::disposing()
{
    ItemRenderer::disposing();
    _layout->dispose();
    _resourceBundle->dispose();
}

processes::BaseProcessManager& BaseListItemRenderer::processManager() const
{
    for (const display::Container* each = parent(); each; each = each->parent()) {
        if (auto* view = dynamic_cast<const IView*>(each))
            return view->processManager();
    }
    return *_processManager;
}

// Coming to the stage

void BaseListItemRenderer::enter()
{
    setVisible(false); // until it has drawn an item
    addedToStage();
    listenOnce(_layout->layoutCompleteSignal, &BaseListItemRenderer::complete);
    try {
        load();
    } catch (...) {
        report(std::current_exception(), _viewLayoutUrl);
        tellOwner(); // which waits for no row that never comes
    }
}

void BaseListItemRenderer::load()
{
    registerResources(*_resourceBundle);
    if (!_layout->loadViewLayoutFromJson(_layouts->getLayoutData(_viewLayoutUrl), _art.get(), *_layouts)) {
        tellOwner();
        return;
    }
    _resourceBundle->load(bind(&BaseListItemRenderer::resourcesLoaded), bind([this] { _layout->applyDeferredTextures(); }));
    addedToStageSignal.dispatch();
}

void BaseListItemRenderer::resourcesLoaded()
{
    _isLoaded = true;
    _layout->addResourceBundle(_art);
    _layout->addOuterBundles(*this);
    _layout->addControlsAsChildren();
    viewLoaded(*_resourceBundle);
    _layout->viewResourcesLoadedSignal.dispatch();
    loadedSignal.dispatch();
}

void BaseListItemRenderer::complete()
{
    if (!stage())
        return;
    invalidate();
    layoutComplete();
    tellOwner();
}

void BaseListItemRenderer::tellOwner()
{
    if (auto* list = dynamic_cast<controls::ZAZList*>(owner()))
        list->onItemRendererLoaded(*this);
}

// Leaving it. A list that comes back brings its rows, which begin anew.

void BaseListItemRenderer::leave()
{
    _isLoaded = false;
    onRemoveFromStage();
    scope().clear();
    awaitStage();
    removeChildren(0, -1, true);
    _resourceBundle->unload();
    removeFromStageSignal.dispatch();
    if (kit::List* list = owner()) { // which it still has to hear
        setOwner(nullptr);
        setOwner(list);
    }
}

// Items

void BaseListItemRenderer::draw()
{
    if (!_isLoaded)
        return;
    if (isInvalid(Dirty::Data)) {
        drawDataChange(data(), *_resourceBundle);
        if (!visible()) {
            _showing.cancel();
            _showing = afterFrames(2, &BaseListItemRenderer::makeVisible);
        }
    }
    if (isInvalid(Dirty::Selected))
        drawSelectionChange(*_resourceBundle);
}

void BaseListItemRenderer::setOwner(kit::List* list)
{
    if (list == owner())
        return;
    if (owner())
        ignore(*owner(), EventType::Scroll);
    ItemRenderer::setOwner(list);
    if (list)
        listen(*list, EventType::Scroll, [this] { _hasScrolled = true; });
}

void BaseListItemRenderer::setSelected(bool selected)
{
    if (selected == isSelected() || isDisposed())
        return;
    const Ref<MultiSelectListItem> item = data().as<MultiSelectListItem>();
    if (selected && item)
        item->selected = !item->selected;
    ItemRenderer::setSelected(selected);
    if (item && owner()) // the tick says it all, and the next tap must be another change
        owner()->setSelectedIndex(-1);
}

void BaseListItemRenderer::touched(const display::TouchEvent& event)
{
    if (event.touch(this, display::TouchPhase::Began))
        _hasScrolled = false;
    ItemRenderer::touched(event);
}

controls::ZAZImage* BaseListItemRenderer::getImage(std::string_view id) const
{
    return getZAZImage(id, true);
}

bool BaseListItemRenderer::hasParentScrolled(const display::DisplayObject& control)
{
    for (const display::Container* each = control.parent(); each; each = each->parent()) {
        auto* row = dynamic_cast<const BaseListItemRenderer*>(each);
        if (row && row->hasScrolled())
            return true;
    }
    return false;
}

void BaseListItemRenderer::describe(Describe<BaseListItemRenderer>& c)
{
    c.base<ItemRenderer>();
}

}
