#pragma once
#include "base/Object.h"
#include "base/Scope.h"
#include "time/Call.h"
#include "wiring/Connection.h"

class FrameClock;
class MainLoop;
class Random;

// The base of objects that wait for signals, timers and answers: displayed objects, mediators, services, models, commands,
// states. All of that ends when the object is disposed of. The functions are member functions of the object itself or lambdas,
// and may omit trailing parameters.
class Scoped : public Object {
protected:
    // A callback for a function that answers later: pictures->pickFromLibrary(bind(&ProfileMediator::picked))
    template <class F> auto bind(F function) const { return _scope.bind(std::move(function)); }
    template <class T, class F> auto bind(F T::*method) { return _scope.bind(static_cast<T&>(*this), method); }

    // Signals: listen(player->changed, &ProfileMediator::refresh). Adding the same member function again has no effect.
    template <class S, class F> Connection listen(S& signal, F function) { return signal.add(bind(std::move(function))); }
    template <class S, class F> Connection listenOnce(S& signal, F function) { return signal.addOnce(bind(std::move(function))); }
    template <class S> void ignore(S& signal) { signal.remove(_scope); }

    // Events of the display tree: listen(*photoButton, "triggered", &ProfileMediator::choose)
    template <class T, class Type, class F> Connection listen(T& target, const Type& type, F function)
    {
        return target.on(type, bind(std::move(function)));
    }
    // The same for a control that may be missing; null is left out: listen(getButton("photoButton", true), "triggered", ...)
    template <class T, class Type, class F> Connection listen(T* target, const Type& type, F function)
    {
        return target ? listen(*target, type, std::move(function)) : Connection();
    }
    template <class T, class Type, class F> Connection listenOnce(T& target, const Type& type, F function)
    {
        return target.once(type, bind(std::move(function)));
    }
    template <class T, class Type> void ignore(T& target, const Type& type) { target.off(type, _scope); }

    // Timers on the object's clock. 0 seconds means its next advance, n frames the advance after n others.
    template <class F> Call later(double seconds, F function) { return wait(Seconds, seconds, bind(std::move(function))); }
    template <class F> Call afterFrames(int frames, F function) { return wait(Frames, frames, bind(std::move(function))); }
    template <class F> Call every(double seconds, F function) { return wait(Periods, seconds, bind(std::move(function))); }
    // Timers in real time, also while the object's clock is paused.
    template <class F> Call timeout(int milliseconds, F function)
    {
        return wait(Timeout, milliseconds, bind(std::move(function)));
    }

    Scope& scope() { return _scope; }
    virtual FrameClock& clock(); // the main clock; views and states override this with their own

    // The game's time and random numbers.
    double now() const; // seconds since the start; never goes back
    double epochNow() const; // milliseconds since 1970 in UTC; setting the clock doesn't change it
    Random& random() const;
    MainLoop& mainLoop() const; // the steps of each frame, and work for other threads

private:
    enum Measure { Seconds, Frames, Periods, Timeout };
    Call wait(Measure, double amount, Callback<>);
    void endWaiting() final { _scope.close(); }

    Scope _scope;
};
