#include "languages/LocaleSelectionDialogView.h"
#include "languages/LanguageListItemRenderer.h"
#include "ui/controls/ZAZTiledList.h"

namespace view {

LocaleSelectionDialogView::LocaleSelectionDialogView(const std::vector<std::string>& languages, std::string current)
    : BaseDialog2View("localeSelectionDialogViewLayout.json")
    , _localeList(make<kit::ListCollection>(std::vector<Value>(languages.begin(), languages.end())))
    , _currentLanguage(std::move(current))
{
}

void LocaleSelectionDialogView::viewLoaded(resources::ResourceBundle&)
{
    auto* list = getTiledRowsList("languageList");
    if (!list)
        return;
    list->setItemRendererType(classOf<ui::listItemRenderer::LanguageListItemRenderer>());
    list->setDataProvider(_localeList);
}

void LocaleSelectionDialogView::setSelectedLanguageIndex()
{
    if (auto* list = getTiledRowsList("languageList"))
        list->setSelectedIndex(_localeList->indexOf(_currentLanguage));
}

std::string LocaleSelectionDialogView::getSelectedLanguage() const
{
    auto* list = getTiledRowsList("languageList");
    return list ? list->selectedItem().textOr("") : "";
}

}
