#pragma once
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace ui::listItemRenderer {

// A language by its picture, so that everybody finds his own. The item is its name in LocUtil.
class LanguageListItemRenderer : public BaseListItemRenderer {
public:
    LanguageListItemRenderer();
    static void describe(Describe<LanguageListItemRenderer>&);

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
    void drawSelectionChange(resources::ResourceBundle&) override;
};

}
