#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace sounds {
class ISoundManager;
}

namespace model {

class ExperimentModel;

// A voice that comments on great moments, for players in an experiment.
class AnnouncerModel : public Scoped {
public:
    // OUTSTANDING and EXCELLENT: first and second place, or five and four equal symbols. IMPRESSIVE: many places gained at once.
    // DENIED: out of a tournament. The others are unused.
    static constexpr const char *OUTSTANDING = "outstanding", *EXCELLENT = "excellent", *IMPRESSIVE = "impressive",
                                *DENIED = "denied", *UNSTOPPABLE = "unstoppable", *PAYBACK = "payback", *VENGEANCE = "vengeance",
                                *BLAZEOFGLORY = "blazeofglory";
    void playAnnouncerSound(const char* name) const;

private:
    Inject<ExperimentModel> _experiments;
    Inject<sounds::ISoundManager> _sounds;
};

}
