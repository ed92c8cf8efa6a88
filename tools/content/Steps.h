#pragma once
#include "Task.h"

// The steps that pack the game's content, in the order in which they run. Each is in the file of its name.
//
// Files that ship with the game are written to "app/", its pictures and sounds to "app/assets/". Files from the content hosts are
// written to "served/" with the same paths; those in "served/images2/SlotThemes/<Theme>/" and "served/sounds/SlotThemes/<Theme>/"
// are packed into bundles.
namespace pack {

extern const Step layouts;
extern const Step specs;
extern const Step texts;
extern const Step storeKey;
extern const Step copies; // small files that are only checked and copied
extern const Step sounds;
extern const Step fonts; // bitmap fonts, and the font files for other texts
extern const Step sheets; // draws the pictures in art/
extern const Step films; // animated drawings
extern const Step atlases; // packs the pictures of sheets into atlases
extern const Step gathered; // in Assets.cpp: bundles, and the list of atlases by folder
extern const Step assets; // the lists of all files; must be the last step

}
