#include "collections/CollectionButton.h"
#include "collections/Collected.h"
#include "display/Touch.h"
#include "doors/Collections.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"

namespace ui::listItemRenderer {

using Set = model::Collected::Spec;

CollectionButton::CollectionButton()
    : BaseListItemRenderer("collectionButtonLayout.json")
{
}

void CollectionButton::layoutComplete()
{
    listen(*this, display::EventType::Triggered, [this] {
        if (const auto set = data().as<const Set>())
            _popups->open<view::MakeCollectionsView>("CollectionDialogView", {.queueable = false}, set->id);
    });
    if (auto* button = getButton("viewButton", true)) // shows which collection the mouse is on
        listen(*this, display::EventType::Touch, [this, button](const display::TouchEvent& event) {
            button->setSelected(event.touch(this, display::TouchPhase::Hover) != nullptr);
        });
}

void CollectionButton::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const Ref<const Set> set = data.as<const Set>();
    if (!set)
        return;
    if (auto* icon = getZAZImage("icon"))
        icon->setImageUrl("images2/Collections/" + set->iconImage);
    layout().context.setUnread("title", set->title());
    refreshProgress(*set);
}

void CollectionButton::refreshProgress(const Set& set)
{
    constexpr double shortestBar = 70;
    const int found = _collected->numFound(set), all = int(set.collection.size());
    const bool isFull = _collected->isFull(set);
    layout().context.setUnread("progressText", _collected->progress(set));
    layout().setContextValue("completed", !isFull && _collected->numCompleted(set) > 0);
    const auto* base = getControl("progBase");
    const double longest = base ? base->width() : shortestBar;
    const double width = all ? std::min(longest, shortestBar + (longest - shortestBar) * found / all) : shortestBar;
    for (const char* id : {"progressBar", "progressBarFill"}) {
        if (auto* bar = getControl(id, true))
            bar->setWidth(width);
    }
    setShownIfThere("progressBar", found > 0);
    setShownIfThere("Completion_Stamp", isFull);
}

void CollectionButton::describe(Describe<CollectionButton>& c)
{
    c.base<BaseListItemRenderer>();
    c.alias("ui.controls.CollectionButton"); // its name in layouts
}

}
