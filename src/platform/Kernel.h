#pragma once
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

// What the whole game stands on. One per program; a test makes one, steps it and drops it. Its parts can be injected.
class Kernel {
    // There is a current kernel as long as any of the parts lives.
    struct Reign {
        explicit Reign(Kernel&);
        ~Reign();
        Kernel* const before;
    } _reign;

public:
    Kernel(Time&, uint64_t seed);
    static Kernel& current();

    Time& time;
    MainLoop loop;
    ::Timers timers;
    FrameClock clock;
    Animator animator;
    Random random;
    Registry classes;
    Injector injector;
    CommandMap commands;
    MediatorMap mediators;

    void endFrame(); // frees what was released

    // The one door for errors that are caught at a border. The game says who hears of them; until then they are printed.
    void report(std::exception_ptr, std::string_view where);
    std::function<void(std::exception_ptr, std::string_view where)> reporter;

private:
    Scope _scope;
};
