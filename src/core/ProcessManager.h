#pragma once
#include "base/Date.h"
#include "time/AnimationSet.h"
#include "time/FrameClock.h"
#include "wiring/Scoped.h"

namespace processes {

// A clock and the animations that run with it; both pause and end together. Owners of a manager return its clock from
// Scoped::clock(), so that their later() and every() use it.
class BaseProcessManager : public Scoped {
public:
    BaseProcessManager();
    FrameClock& clock() override { return Scoped::clock(); }
    AnimationSet tweens;

    // Gives a call a name, so that others can cancel it: addNamed("tryStop", later(0.5, &Machine::tryStop)). Names may repeat.
    Call addNamed(std::string name, Call);
    void removeByName(std::string_view name); // cancels the oldest pending call of that name
    std::string profile() const; // names of all pending calls, one per line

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

// Something with a clock for everything within it, such as a view.
class IProcessOwner {
public:
    virtual ~IProcessOwner() = default;
    virtual BaseProcessManager& processManager() const = 0; // disposed with the owner
};

// The clock of one view, state or control. It runs on the main clock and ends when its last Ref is released.
class MiniProcessManager : public BaseProcessManager {
public:
    explicit MiniProcessManager(std::string id);
    const std::string& id() const { return _id; }
    FrameClock& clock() override { return _clock; }

    void pause(); // calls keep their remaining time, tweens their position
    void resume();
    bool isPaused() const { return _clock.isPaused(); }

protected:
    void disposing() override;

private:
    const std::string _id;
    FrameClock _clock;
};

// The main clock, the managers that run on it, and the conversion between the client's and the game server's time.
class ProcessManager : public BaseProcessManager {
public:
    static ProcessManager& instance();

    // The caller must keep the Ref. If the id is already in use, an error is logged and the old manager is disposed.
    [[nodiscard]] Ref<MiniProcessManager> createMiniProcessManager(const std::string& id);
    MiniProcessManager* getMiniProcessManager(std::string_view id) const;
    void killMiniProcessManager(std::string_view id);
    void pauseMiniProcessManagers();
    void resumeMiniProcessManagers();
    void purge() override; // also disposes all managers

    void setServerTime(Date); // the current time on the server
    // The same, from an answer about something else. One that has waited while the player was away brings an old time, and
    // doesn't count. If the next one seems old, too, the player has set the device's clock.
    void hearServerTime(Date);
    Date serverTime() const { return _serverTime; } // as it was last set
    double serverTimeOffset() const { return _serverTimeOffset; } // the client's clock minus the server's, in milliseconds
    double clientToServerTime(double milliseconds) const { return milliseconds - _serverTimeOffset; }
    double serverToClientTime(double milliseconds) const { return milliseconds + _serverTimeOffset; }
    Date serverNow() const;

private:
    std::vector<Weak<MiniProcessManager>> _managers;
    Date _serverTime;
    Date _oldTime; // heard last, and didn't count
    double _serverTimeOffset = 0;
};

}
