#pragma once
#include "Task.h"

// The steps of the game's content, each in the file of its name, in the order in which they run.
//
// What ships with the game is written to "app/", its pictures and sounds to "app/assets/". What comes from the content hosts
// goes to "served/" by the same paths: "served/images2/SlotThemes/<Theme>/..." and "served/sounds/SlotThemes/<Theme>/..." are
// gathered into the theme's bundles.
namespace pack {

extern const Step layouts;
extern const Step specs;
extern const Step texts;
extern const Step storeKey;
extern const Step copies; // small files that are used as they are
extern const Step sounds;
extern const Step fonts; // those whose letters are pictures, and the faces that display names
extern const Step sheets; // draws what is in art/
extern const Step films; // of drawings in which things move
extern const Step atlases; // brings the pictures of the sheets onto pages
extern const Step gathered; // in Assets.cpp: bundles, and which atlas holds which pictures
extern const Step assets; // the lists of all that is there; the last step

}
