#pragma once
#include "display/Bitmap.h"
#include <string>

// Compares a picture with the stored one, tests/<room>/pictures/<name>.png. Small differences are forgiven, since drivers
// round in their own ways. A failing test leaves both and their difference in build/pictures; after a wanted change, copy the
// new one over the old.
void expectPicture(const display::Bitmap&, const std::string& name);
