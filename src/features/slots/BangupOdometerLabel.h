#pragma once
#include "sounds/BaseSoundManager.h"
#include "time/Animation.h"
#include "ui/controls/OdometerLabel.h"
#include "wiring/Inject.h"

namespace sounds {
class MiniSoundManager;
}

namespace ui::controls {

// How long wins of one size are counted, and with which sound.
struct BangupSoundGroup : Record {
    std::string soundGroup; // one of the machine's sounds; empty: silent
    double percentageOfBet = 0; // for wins below this many total bets (not a percentage)
    double duration = 0; // seconds
    static void describe(Describe<BangupSoundGroup>&);
};

// The win counter of a machine: the larger the win, the longer it counts. The next spin ends the count at once. The label plays
// sounds of the view that contains it.
class BangupOdometerLabel : public OdometerLabel {
public:
    std::vector<Ref<BangupSoundGroup>> bangupSounds; // wins above all limits use the group with the longest duration
    void setBet(double lineBet, double lines);

    double targetValue() const override { return value(); } // the shown value, also during a count
    void setTargetValue(double) override; // starts to count at once
    void forceValue(double) override; // doesn't dispatch onTargetReached
    void setPaused(bool) override;
    static void describe(Describe<BangupOdometerLabel>&);

protected:
    void postConstruct() override;

private:
    const BangupSoundGroup* groupFor(double increase);
    sounds::MiniSoundManager* sounds();
    void stopSound();
    void finishCount();

    double _lineBet = 0, _lines = 0;
    Ref<Animation> _count;
    sounds::BaseSoundManager::Name _sound;
    InjectOptional<BaseSignal> _reelsStarted{"SlotsReelsStarted"};
};

}
