#include "languages/ShippedTexts.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "server/EncryptedStorage.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "ui/theme/VuzoDesktopTheme.h"

namespace service {

void ShippedTexts::speakAsDevice()
{
    const bool isUnknown = _device->language == "xu" && !_device->languages.empty();
    _texts->setLocale(util::i18n::Locale(isUnknown ? _device->languages[0] : _device->language));
    speak();
}

void ShippedTexts::speak()
{
    _texts->localizes = _localize->empty() || *_localize == "true";
    if (!_texts->localizes) {
        _texts->setLocale(util::i18n::Locale("en-us"));
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = true;
    } else if (const auto chosen = _storage->getString(util::i18n::I18NManager::CHOSEN_LOCALE_KEY)) {
        _texts->setLocale(util::i18n::Locale(*chosen));
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = !util::LocUtil::LocaleUsesSystemFont(*chosen);
    }
    _texts->clearAll(); // removes the texts of the previous language
    const std::string language = util::LocUtil::findLanguageForLocaleId(_texts->getLocale().name());
    for (const std::string& locale : {util::LocUtil::findLocaleIdForLanguage(language), std::string("en")}) {
        if (const auto shipped = _files->read(device::Place::App, "texts/" + locale + ".json")) {
            _texts->setBundles(json::read(shipped->text()));
            return;
        }
    }
}

}
