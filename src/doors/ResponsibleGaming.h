#pragma once
#include "texts/Translation.h"
#include "wiring/Signal.h"

namespace dataModel {

// Which of the limits that the player has set himself is reached.
struct ResponsibleGamingDisplayContent {
    util::i18n::Translation displayType;
};

}

namespace signals {

struct ResponsibleGamingDisplaySignal : Signal<const dataModel::ResponsibleGamingDisplayContent&> { };

}
