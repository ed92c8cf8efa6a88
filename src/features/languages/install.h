#pragma once

class Kernel;

namespace util::i18n {

// Texts in the player's language, their loading, the choice of the language, and the filter for what players write.
void installTranslations(Kernel&);

}
