#include "Kernel.h"
#include "languages/LanguageListItemRenderer.h"
#include "languages/LocaleSelectionDialogViewMediator.h"
#include "languages/ProfanityFilter.h"
#include "languages/TranslationService.h"
#include "texts/I18NManager.h"

namespace features {

void installLanguages(Kernel& kernel)
{
    using namespace util::i18n;
    kernel.classes.add<dataModel::spec::ProfanityFilterSpec>();
    kernel.injector.singleton<I18NManager>();
    kernel.injector.singleton<BaseSignal>("TranslationsLoadedSignal");
    kernel.injector.bind<service::ITranslationService, service::TranslationService>();
    kernel.injector.singleton<util::ProfanityFilter>();
    kernel.classes.add<ui::listItemRenderer::LanguageListItemRenderer>();
    kernel.mediators.map<view::LocaleSelectionDialogView, mediator::LocaleSelectionDialogViewMediator>();
}

}
