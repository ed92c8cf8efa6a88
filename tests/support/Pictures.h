#pragma once
#include "display/Bitmap.h"
#include <string>

// Compares a picture with tests/<room>/pictures/<name>.png. Small differences are allowed, because graphics drivers round
// differently. A failing test writes both pictures and their difference to build/pictures. After an intended change, replace the
// stored picture by the new one. Newer fonts have slightly other letters: pictures that show many have a second one for them,
// <name>.newer-fonts.png.
void expectPicture(const display::Bitmap&, const std::string& name);
