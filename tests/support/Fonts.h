#pragma once
#include "display/text/Fonts.h"

// The faces of the sample content, taken from the folder in the setting CASINO_FONTS or from the machine's own fonts.
void addTestFonts(display::Fonts&);
