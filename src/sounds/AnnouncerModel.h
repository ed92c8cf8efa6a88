#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace sounds {
class SoundManager;
}

namespace model {

class ExperimentModel;

// A voice that comments on great moments, for players in an experiment.
class AnnouncerModel : public Scoped {
public:
    // A first and a second place, or five and four symbols; many places made good at once; out of a tournament. The others are
    // for whoever finds a moment for them.
    static constexpr const char *OUTSTANDING = "outstanding", *EXCELLENT = "excellent", *IMPRESSIVE = "impressive",
                                *DENIED = "denied", *UNSTOPPABLE = "unstoppable", *PAYBACK = "payback", *VENGEANCE = "vengeance",
                                *BLAZEOFGLORY = "blazeofglory";
    void playAnnouncerSound(const char* name) const;

private:
    Inject<ExperimentModel> _experiments;
    Inject<sounds::SoundManager> _sounds;
};

}
