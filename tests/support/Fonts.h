#pragma once
#include "display/text/Fonts.h"

// Registers the fonts of the game's content, from the folder in CASINO_FONTS or from the system's fonts.
void addTestFonts(display::Fonts&);
