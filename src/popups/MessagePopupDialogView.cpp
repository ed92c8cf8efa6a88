#include "popups/MessagePopupDialogView.h"
#include "display/Filters.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"

namespace view {

MessagePopupDialogView::MessagePopupDialogView(Ref<dataModel::MessagePopupContent> content, bool useKes)
    : BaseDialog2View(useKes ? "messagePopupWithKesLayout.json" : "messagePopup2ViewLayout.json")
    , content(std::move(content))
{
}

void MessagePopupDialogView::layoutComplete()
{
    using ui::controls::text::ZAZTextFieldTextRenderer;
    kit::Label* title = getLabel("titleLabel");
    auto* renderer = title ? dynamic_cast<ZAZTextFieldTextRenderer*>(&title->textRenderer()) : nullptr;
    if (!renderer)
        return;
    std::vector<Value> filters = renderer->nativeFilters(); // of the layout: they colour the letters
    filters.push_back(make<display::BevelFilter>(3, 45, 0xFFFFFF, 0.8, 0x000000, 0.8));
    filters.push_back(make<display::GlowFilter>(0x88FF00, 1, 8, 8, 12, 1));
    renderer->setNativeFilters(std::move(filters));
}

}
