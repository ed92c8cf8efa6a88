#pragma once
#include "wiring/Scoped.h"

// A piece of work that a signal starts. Subclasses define `execute`, which takes the signal's values or the first of them;
// everything else is injected. After execute() the command is disposed of, with its listeners and timers, unless it calls stay().
class Command : public Scoped {
protected:
    // Keeps the command until finish(), for example to wait for an answer. Clearing its scope ends it, too.
    void stay() { _stays = true; }
    void finish() { dispose(); }

private:
    friend class CommandMap;
    bool _stays = false;
};
