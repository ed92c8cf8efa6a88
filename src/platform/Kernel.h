#pragma once
#include "base/KernelParts.h"
#include "base/Random.h"
#include "base/Scope.h"
#include "reflect/Registry.h"
#include "time/Animator.h"
#include "time/FrameClock.h"
#include "time/MainLoop.h"
#include "time/Timers.h"
#include "wiring/CommandMap.h"
#include "wiring/Injector.h"
#include "wiring/MediatorMap.h"

// Makes what the whole game stands on, and lets all that live in it. One per program; a test makes one, steps it and drops it.
// It and its parts can be injected. Features include it to install themselves; everybody else does without.
class Kernel : public KernelParts {
    // There are current parts as long as any of them lives.
    struct Reign {
        explicit Reign(Kernel&);
        ~Reign();
        Kernel* const before;
    } _reign;

public:
    Kernel(Time&, uint64_t seed);
    Kernel(const Kernel&) = delete;
    Kernel& operator=(const Kernel&) = delete;

    void endFrame(); // frees what was released

    // The one door for errors that are caught at a border. The game says who hears of them; until then they are printed.
    void report(std::exception_ptr, std::string_view where);
    std::function<void(std::exception_ptr, std::string_view where)> reporter;

private:
    MainLoop _loop;
    Timers _timers;
    FrameClock _clock;
    Animator _animator;
    Random _random;
    Registry _classes;
    Injector _injector;
    CommandMap _commands;
    MediatorMap _mediators;
    Scope _scope;
};
