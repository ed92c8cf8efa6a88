#include "languages/LocaleSelectionDialogViewMediator.h"
#include "doors/Accounts.h"
#include "texts/LocUtil.h"

namespace mediator {

void LocaleSelectionDialogViewMediator::viewLoaded()
{
    view().setSelectedLanguageIndex();
}

void LocaleSelectionDialogViewMediator::onCloseClick()
{
    const std::string chosen = view().getSelectedLanguage();
    if (!chosen.empty() && chosen != view().currentLanguage()) // whoever speaks another one may just have a look
        _players->setLocale(util::LocUtil::findLocaleIdForLanguage(chosen));
    closeDialog();
}

}
