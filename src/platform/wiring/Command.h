#pragma once
#include "wiring/Scoped.h"

// One piece of work that a signal starts. A command says `execute` with the signal's values, or the first of them, and has the
// rest injected. It ends after execute together with all that it started, unless it says stay().
class Command : public Scoped {
protected:
    void stay() { _stays = true; } // it waits for an answer, until finish()
    void finish() { dispose(); }

private:
    friend class CommandMap;
    bool _stays = false;
};
