#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace sounds {
class SoundManager;
}

namespace model {

class ExperimentModel;

// A voice that cheers at great moments, for players in an experiment.
class AnnouncerModel : public Scoped {
public:
    static constexpr const char *OUTSTANDING = "outstanding", *EXCELLENT = "excellent";
    void playAnnouncerSound(const char* name) const;

private:
    Inject<ExperimentModel> _experiments;
    Inject<sounds::SoundManager> _sounds;
};

}
