#pragma once
#include "base/Callback.h"
#include "wiring/Signal.h"
#include <memory>
#include <string>

namespace view {

// The player's eyes. Whoever keeps it is looked at alone: reels that turn, a tour that speaks, a star that drifts by.
using Stage = std::shared_ptr<const void>;

// Whatever comes over the screen without being asked for waits here for its turn: one after the other, the greater first. The win
// comes before all of them: it belongs to the game, which keeps the stage until it has shown it.
class ICelebrations {
public:
    enum Rank { Level, Mission, Friends, Offer };
    virtual ~ICelebrations() = default;

    // `turn` runs once, with the stage, which is to be kept as long as there is something to see. Nothing comes below a modal
    // dialog, and nothing small until the player has let the game rest for a moment.
    virtual void ask(Rank, Callback<Stage> turn) = 0;
    // For games and tours: nothing comes meanwhile, and what can wait leaves.
    [[nodiscard]] virtual Stage take() = 0;
    void keep(Stage& stage, bool isBusy) // takes it, or lets go of it
    {
        if (isBusy != bool(stage))
            stage = isBusy ? take() : nullptr;
    }
    BaseSignal makeWay{"Celebrations_makeWay"};

    virtual void stayBusy() = 0; // the game rests for great things only, and goes on by itself
    virtual bool isWaiting() const = 0; // anything at all

    // News of this name came minutes ago at the latest: false. Otherwise it has come now.
    virtual bool isNew(const std::string& name) = 0;

    // A level or a mission, for which automatic spins wait.
    virtual bool isGreatDue() const = 0; // it comes as soon as the game rests
    virtual bool isGreatShown() const = 0; // or a dialog that wants an answer
};

}
