#pragma once
#include "base/Callback.h"
#include "wiring/Signal.h"
#include <memory>
#include <string>

namespace view {

// A lock on the player's attention. While anybody holds a Stage (turning reels, a tour, a drifting star), the queue below shows
// nothing else.
using Stage = std::shared_ptr<const void>;

// The queue of everything that appears on the screen without the player asking for it: new levels, missions, messages, offers.
// They are shown one after the other, in the order of Rank. Wins aren't in the queue: the game holds a Stage until it has shown
// them.
class ICelebrations {
public:
    enum Rank { Level, Mission, Friends, Offer };
    virtual ~ICelebrations() = default;

    // Queues something. `turn` is called once, with a Stage to hold as long as it is visible, but not if the player logs out
    // before. Nothing is shown while a modal dialog is open; Friends and Offer also wait until the game has been idle for a
    // moment.
    virtual void ask(Rank, Callback<Stage> turn) = 0;
    // For games and tours: holds back the queue until the Stage is released. `makeWay` asks what is visible now to leave.
    [[nodiscard]] virtual Stage take() = 0;
    void keep(Stage& stage, bool isBusy) // holds `stage` while isBusy
    {
        if (isBusy != bool(stage))
            stage = isBusy ? take() : nullptr;
    }
    BaseSignal makeWay{"Celebrations_makeWay"};
    // A game that hardly ever rests lets one toaster in, and goes on below it.
    BaseSignal letIn{"Celebrations_letIn"};

    virtual void stayBusy() = 0; // restarts the idle time, so that only Level and Mission are shown (automatic spins)
    virtual bool isWaiting() const = 0; // the queue isn't empty

    // False if the same news was shown within the last minutes. Otherwise remembers it as shown now.
    virtual bool isNew(const std::string& name) = 0;

    // Automatic spins wait for a level or a mission.
    virtual bool isGreatDue() const = 0; // one is shown as soon as the game is idle
    virtual bool isGreatShown() const = 0; // one is visible, or a modal dialog
};

}
