#pragma once
#include "sounds/ISoundManager.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace sounds {

// Each press is heard: by the sound of what it does, or else by a click. Buttons and rows of lists tell of their presses, and
// sound managers of the effects that begin.
class Presses : public Scoped {
public:
    static void pressed(); // also called for touches on other controls
    static void answered(); // also called for presses that are meant to be silent
    static bool hasClicked(); // a moment ago: then a dialog that closes by this press doesn't click again

private:
    Call _answer; // the click that is due, or the rest of a frame in which an effect has begun
    Call _echo; // pending for a moment after a click
    Inject<ISoundManager> _sounds;
};

}
