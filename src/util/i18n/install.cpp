#include "Kernel.h"
#include "command/SetLocaleCommand.h"
#include "service/TranslationService.h"
#include "signals/command/CommandSignals.h"
#include "util/ProfanityFilter.h"
#include "util/i18n/I18NManager.h"
#include "util/i18n/Translation.h"

namespace util::i18n {

void installTranslations(Kernel& kernel)
{
    kernel.classes.add<dataModel::spec::ProfanityFilterSpec>();
    kernel.injector.singleton<I18NManager>();
    kernel.injector.singleton<BaseSignal>("TranslationsLoadedSignal");
    kernel.injector.bind<service::ITranslationService, service::TranslationService>();
    kernel.injector.singleton<ProfanityFilter>();
    kernel.commands.map<signals::command::SetLocaleCommandSignal, command::SetLocaleCommand>();
}

}
