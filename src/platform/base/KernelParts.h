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

// The kernel's services, only declared here: include the header of the one that you use.
// Objects get them from their scope (wiring/Scoped.h) or by injection. current() is for classes that can have neither: records
// and controls, which data create.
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
