#include "ui/controls/ControlCounters.h"
#include "display/Container.h"
#include "reflect/Class.h"
#include "server/StatsController.h"
#include "viewLayout/IView.h"

namespace ui::controls {

display::Container* enclosingView(const display::DisplayObject& control)
{
    display::Container* holder = control.parent();
    while (holder && !dynamic_cast<viewLayout::IView*>(holder))
        holder = holder->parent();
    return holder;
}

namespace {

// "view::LocaleSelectionDialogView", also where one class serves many dialogs or rows.
std::string printedName(const display::Container& container)
{
    const auto& view = dynamic_cast<const viewLayout::IView&>(container);
    const std::string name = view.viewName();
    if (container.exactClass().simpleName() == name)
        return container.exactClass().printedName();
    return (view.isRow() ? "ui.listItemRenderer::" : "view::") + name;
}

}

void ControlCounters::enter(display::DisplayObject& control, Naming naming)
{
    display::Container* view = _isRegistered ? nullptr : enclosingView(control);
    if (!view)
        return;
    _isRegistered = true;
    if (id.ends_with('-'))
        id += control.name();
    if (_stats)
        _stats->setupControlCounters(control, id, naming == WithView ? printedName(*view) : std::string(), view);
}

}
