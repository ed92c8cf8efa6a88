#include "languages/TranslationService.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "languages/ShippedTexts.h"
#include "reflect/Class.h"
#include "server/StatsController.h"
#include "texts/I18NManager.h"

namespace service {

void TranslationService::loadTranslations()
{
    _shipped->speak();
    std::string locale = _texts->getLocale().name();
    if (const size_t dash = locale.find('-'); dash != locale.npos)
        locale[dash] = '_';
    get("translations.json", {{"locale", locale}}, &TranslationService::translationsArrived);
}

// The server's texts may be newer than the installed ones, but incomplete. So load both.
void TranslationService::translationsArrived(const Value& bundles)
{
    _shipped->speak();
    _texts->setBundles(bundles);
    _loaded->dispatch();
    _preloader->incrementProgress();
    _stats->reached(StatsController::LOAD_FUNNEL_TRANSLATIONS);
    log(Level::DEBUG, " translations loaded time: " + numberText(now()));
}

void TranslationService::onLoadError(const net::HttpAnswer& answer)
{
    log(Level::ERROR, std::string(exactClass().simpleName()) + " load error: " + answer.errorText);
    _loaded->dispatch();
    BaseService::onLoadError(answer);
}

void TranslationService::onUnreadableAnswer()
{
    _loaded->dispatch();
}

}
