#pragma once
#include "wiring/Signal.h"

namespace signals::command {

struct SetLocaleCommandSignal : Signal<const std::string&> { }; // "pt_BR"; reloads the game in that language

}

namespace service {

class ITranslationService {
public:
    virtual ~ITranslationService() = default;
    // Loads the texts of the current locale. "TranslationsLoadedSignal" is dispatched when they are loaded, and also after each
    // failed attempt, so that the game can start without them.
    virtual void loadTranslations() = 0;
};

}
