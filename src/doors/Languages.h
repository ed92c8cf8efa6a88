#pragma once

namespace service {

class ITranslationService {
public:
    virtual ~ITranslationService() = default;
    // Of the current locale. "TranslationsLoadedSignal" tells when they are there, and also of each failed attempt, so that the
    // game starts without them.
    virtual void loadTranslations() = 0;
};

}
