#pragma once

namespace service {

class ITranslationService {
public:
    virtual ~ITranslationService() = default;
    // Speaks what the player has chosen on this device, or else what the device speaks, with the texts that ship with the game.
    virtual void speak() = 0;
    // Of the current locale. "TranslationsLoadedSignal" tells when they are there, and also of each failed attempt, so that the
    // game starts without them.
    virtual void loadTranslations() = 0;
};

}
