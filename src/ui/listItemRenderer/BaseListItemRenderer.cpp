#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "display/Touch.h"
#include "reflect/Describe.h"
#include "sounds/Presses.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItem/MultiSelectListItem.h"

namespace ui::listItemRenderer {

using display::EventType;
using kit::Dirty;
using listItem::MultiSelectListItem;

namespace {

constexpr int untilVisible = 2; // frames from the first drawing of a row

}

BaseListItemRenderer::BaseListItemRenderer(std::string viewLayoutUrl)
    : LayoutHost(viewLayoutUrl, viewLayoutUrl)
{
}

BaseListItemRenderer::~BaseListItemRenderer() = default;

void BaseListItemRenderer::postConstruct()
{
    LayoutHost::postConstruct();
    layout().initialize(Value::map({{"item", {}}, {"selected", false}}));
}

processes::BaseProcessManager& BaseListItemRenderer::processManager() const
{
    for (const display::Container* each = parent(); each; each = each->parent()) {
        if (auto* view = dynamic_cast<const IView*>(each))
            return view->processManager();
    }
    return *_processManager;
}

void BaseListItemRenderer::loadLayout()
{
    LayoutHost::loadLayout();
    if (phase() != Away)
        addedToStageSignal.dispatch();
}

void BaseListItemRenderer::controlsAdded()
{
    LayoutHost::controlsAdded();
    if (phase() != Away)
        loadedSignal.dispatch();
}

void BaseListItemRenderer::finishLayout()
{
    LayoutHost::finishLayout();
    if (phase() != Complete)
        return;
    invalidate();
    tellOwner();
}

// A row without a layout fails before its list is known.
void BaseListItemRenderer::tellOwner()
{
    afterFrames(untilVisible, [this] {
        if (auto* list = dynamic_cast<controls::ZAZList*>(owner()))
            list->onItemRendererLoaded(*this);
    });
}

// A list that returns to the stage uses its rows again, which then start from the beginning.
void BaseListItemRenderer::leaveStage()
{
    LayoutHost::leaveStage();
    awaitStage();
    if (kit::List* list = owner()) { // which it still has to hear
        setOwner(nullptr);
        setOwner(list);
    }
    removeFromStageSignal.dispatch();
}

// Items

void BaseListItemRenderer::draw()
{
    if (!isLoaded())
        return;
    if (isInvalid(Dirty::Data)) {
        layout().context.setUnread("item", data(), true);
        layout().skinFromContext();
        drawDataChange(data(), resourceBundle());
        if (!visible()) {
            _showing = afterFrames(untilVisible, &BaseListItemRenderer::makeVisible);
        }
    }
    if (isInvalid(Dirty::Selected)) {
        layout().context.setUnread("selected", isSelected());
        setShownIfThere("selectedFrame", isSelected());
        drawSelectionChange(resourceBundle());
    }
}

void BaseListItemRenderer::setOwner(kit::List* list)
{
    if (list == owner())
        return;
    if (owner())
        ignore(*owner(), EventType::Scroll);
    ItemRenderer::setOwner(list);
    listen(list, EventType::Scroll, [this] { _hasScrolled = true; });
}

void BaseListItemRenderer::setSelected(bool selected)
{
    if (selected == isSelected() || isDisposed())
        return;
    const Ref<MultiSelectListItem> item = data().as<MultiSelectListItem>();
    if (selected && item)
        item->selected = !item->selected;
    ItemRenderer::setSelected(selected);
    if (item && owner()) // the row already shows its tick; deselect it, so that the next tap is a change again
        owner()->setSelectedIndex(-1);
}

void BaseListItemRenderer::touched(const display::TouchEvent& event)
{
    if (event.touch(this, display::TouchPhase::Began))
        _hasScrolled = false;
    ItemRenderer::touched(event);
}

void BaseListItemRenderer::tapped()
{
    // Only rows that do something are heard: most others are there to be read.
    if (hasListeners(EventType::Triggered) || (owner() && owner()->hasListeners(EventType::Change)))
        sounds::Presses::pressed();
    ItemRenderer::tapped();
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
