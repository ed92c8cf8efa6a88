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

// Creates the basic services of the game and runs them in each frame. A program has one kernel; each test creates its own. The
// kernel and its parts can be injected. Only the install functions of features need this header.
class Kernel : public KernelParts {
    // Makes this kernel the current one. It is the first member, so KernelParts::current() works until all others are destroyed.
    struct Reign {
        explicit Reign(Kernel&);
        ~Reign();
        Kernel* const before;
    } _reign;

public:
    Kernel(Time&, uint64_t seed);
    Kernel(const Kernel&) = delete;
    Kernel& operator=(const Kernel&) = delete;

    void endFrame(); // frees released objects

    // Receives the errors that the platform catches. They go to `reporter`, or to the standard error output if there is none.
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
