#include "languages/TranslationService.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "data/Json.h"
#include "device/Files.h"
#include "reflect/Class.h"
#include "server/EncryptedStorage.h"
#include "server/StatsController.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "ui/theme/VuzoDesktopTheme.h"

namespace service {

void TranslationService::speak()
{
    if (const auto chosen = _storage->getString(util::i18n::I18NManager::CHOSEN_LOCALE_KEY)) {
        _texts->setLocale(util::i18n::Locale(*chosen));
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = !util::LocUtil::LocaleUsesSystemFont(*chosen);
    }
    _texts->clearAll(); // those of another language
    const std::string language = util::LocUtil::findLanguageForLocaleId(_texts->getLocale().name());
    for (const std::string& locale : {util::LocUtil::findLocaleIdForLanguage(language), std::string("en")}) {
        if (const auto shipped = _files->read(device::Place::App, "texts/" + locale + ".json")) {
            _texts->setBundles(json::read(shipped->text()));
            return;
        }
    }
}

void TranslationService::loadTranslations()
{
    speak();
    std::string locale = _texts->getLocale().name();
    if (const size_t dash = locale.find('-'); dash != locale.npos)
        locale[dash] = '_';
    get("translations.json", {{"locale", locale}}, &TranslationService::translationsArrived);
}

// They may be newer than what has shipped, and may lack some of it.
void TranslationService::translationsArrived(const Value& bundles)
{
    speak();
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
