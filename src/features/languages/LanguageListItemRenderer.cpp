#include "languages/LanguageListItemRenderer.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZButton.h"

namespace ui::listItemRenderer {

LanguageListItemRenderer::LanguageListItemRenderer()
    : BaseListItemRenderer("languageListItemLayout.json", "languageListItemRenderer")
{
}

void LanguageListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const bool isLanguage = !data.isNone();
    for (const char* id : {"languageButton", "languageLabel"}) {
        if (auto* control = getControl(id))
            control->setVisible(isLanguage);
    }
    for (const char* id : {"checkMark", "frameforselecterobject"}) {
        if (auto* control = getControl(id))
            control->setVisible(isLanguage && isSelected());
    }
    if (isLanguage)
        layout().skinControl("languageLabel", "Settings/" + data.toText() + "Label");
}

void LanguageListItemRenderer::drawSelectionChange(resources::ResourceBundle&)
{
    if (auto* button = getButton("languageButton"))
        button->setSelected(isSelected());
    for (const char* id : {"checkMark", "frameforselecterobject"}) {
        if (auto* control = getControl(id))
            control->setVisible(isSelected());
    }
    for (const char* id : {"languagebox", "checkMark", "languageLabel"}) {
        if (auto* control = getControl(id))
            control->setAlpha(isSelected() ? 1 : 0.5);
    }
}

void LanguageListItemRenderer::describe(Describe<LanguageListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

}
