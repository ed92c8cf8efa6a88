#pragma once
#include "kit/ListSource.h"
#include "view/BaseDialog2View.h"

namespace view {

// Offers the languages that the game speaks, by their names in LocUtil.
class LocaleSelectionDialogView : public BaseDialog2View {
public:
    LocaleSelectionDialogView(const std::vector<std::string>& languages, std::string current);

    const std::string& currentLanguage() const { return _currentLanguage; } // when the dialog was opened
    void setSelectedLanguageIndex(); // marks that one, if it is offered
    std::string getSelectedLanguage() const; // empty: none

protected:
    void viewLoaded(resources::ResourceBundle&) override;

private:
    const Ref<kit::ListCollection> _localeList;
    const std::string _currentLanguage;
};

}
