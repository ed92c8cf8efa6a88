#pragma once

class Animator;
class CommandMap;
class FrameClock;
class Injector;
class MainLoop;
class MediatorMap;
class Random;
class Registry;
class Time;
class Timers;

// What the whole game stands on, by name only: whoever needs one part includes that part. The kernel makes them.
//
// Objects ask their scope (wiring/Scoped.h), or have a part injected. This one global is behind both, and for those who can have
// neither: records and controls are made by data, at any depth, with nobody there to hand them anything.
struct KernelParts {
    static KernelParts& current();

    Time& time;
    MainLoop& loop;
    Timers& timers;
    FrameClock& clock;
    Animator& animator;
    Random& random;
    Registry& classes;
    Injector& injector;
    CommandMap& commands;
    MediatorMap& mediators;
};
