#include "languages/install.h"
#include "Kernel.h"
#include "doors/CommandSignals.h"
#include "languages/LanguageListItemRenderer.h"
#include "languages/LocaleSelectionDialogViewMediator.h"
#include "languages/ProfanityFilter.h"
#include "languages/SetLocaleCommand.h"
#include "languages/TranslationService.h"
#include "texts/I18NManager.h"

namespace util::i18n {

void installTranslations(Kernel& kernel)
{
    kernel.classes.add<dataModel::spec::ProfanityFilterSpec>();
    kernel.injector.singleton<I18NManager>();
    kernel.injector.singleton<BaseSignal>("TranslationsLoadedSignal");
    kernel.injector.bind<service::ITranslationService, service::TranslationService>();
    kernel.injector.singleton<ProfanityFilter>();
    kernel.commands.map<signals::command::SetLocaleCommandSignal, command::SetLocaleCommand>();
    kernel.classes.add<ui::listItemRenderer::LanguageListItemRenderer>();
    kernel.mediators.map<view::LocaleSelectionDialogView, mediator::LocaleSelectionDialogViewMediator>();
}

}
