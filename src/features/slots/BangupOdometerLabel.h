#pragma once
#include "sounds/BaseSoundManager.h"
#include "time/Animation.h"
#include "ui/controls/OdometerLabel.h"
#include "wiring/Inject.h"

namespace sounds {
class MiniSoundManager;
}

namespace ui::controls {

// How long a win is counted, and to which sound.
struct BangupSoundGroup : Record {
    std::string soundGroup; // of the machine's sounds; empty: it is counted in silence
    double percentageOfBet = 0; // for wins below so many total bets
    double duration = 0; // seconds
    static void describe(Describe<BangupSoundGroup>&);
};

// A machine's win counter: the more a win is worth, the longer it counts, and the next spin cuts it short. It plays the sounds of
// the view around it.
class BangupOdometerLabel : public OdometerLabel {
public:
    std::vector<Ref<BangupSoundGroup>> bangupSounds; // the longest is for all that no other is for
    void setBet(double lineBet, double lines);

    double targetValue() const override { return value(); } // as it is shown
    void setTargetValue(double) override; // it sets off at once
    void forceValue(double) override; // and nobody is told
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
