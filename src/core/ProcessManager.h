#pragma once
#include "base/Date.h"
#include "time/AnimationSet.h"
#include "time/FrameClock.h"
#include "wiring/Scoped.h"

namespace processes {

// One clock with the animations that belong to it: they pause and end together. Who has a manager of its own answers its clock
// from Scoped::clock(), so that later() and every() wait there.
class BaseProcessManager : public Scoped {
public:
    BaseProcessManager();
    FrameClock& clock() override { return Scoped::clock(); }
    AnimationSet tweens;

    // Calls that somebody else may have to find: addNamed("tryStop", later(0.5, &Machine::tryStop)). Several may share a name.
    Call addNamed(std::string name, Call);
    void removeByName(std::string_view name); // the oldest one that still waits
    std::string profile() const; // the names of all that wait, a line each

    virtual void purge(); // ends all calls and kills all tweens

protected:
    void disposing() override;

private:
    struct Named {
        std::string name;
        Call call;
    };
    std::vector<Named> _calls;
};

// Whoever has a clock for all that lies in it: a view.
class IProcessOwner {
public:
    virtual ~IProcessOwner() = default;
    virtual BaseProcessManager& processManager() const = 0; // ends with the owner
};

// The clock of one view, state or control. It stands on the main clock and ends with its last holder.
class MiniProcessManager : public BaseProcessManager {
public:
    explicit MiniProcessManager(std::string id);
    const std::string& id() const { return _id; }
    FrameClock& clock() override { return _clock; }

    void pause(); // calls keep the time that has passed, tweens stay where they are
    void resume();
    bool isPaused() const { return _clock.isPaused(); }

protected:
    void disposing() override;

private:
    const std::string _id;
    FrameClock _clock;
};

// The main clock, the managers that stand on it, and the time of the game server.
class ProcessManager : public BaseProcessManager {
public:
    static ProcessManager& instance();

    // Whoever asks holds it. An id in use: one ERROR line, and the old manager ends.
    [[nodiscard]] Ref<MiniProcessManager> createMiniProcessManager(const std::string& id);
    MiniProcessManager* getMiniProcessManager(std::string_view id) const;
    void purge() override; // all managers too

    void setServerTime(Date); // what the server's clock shows at this moment
    double clientToServerTime(double milliseconds) const { return milliseconds - _serverTimeOffset; }
    double serverToClientTime(double milliseconds) const { return milliseconds + _serverTimeOffset; }
    Date serverNow() const;

private:
    std::vector<Weak<MiniProcessManager>> _managers;
    double _serverTimeOffset = 0;
};

}
