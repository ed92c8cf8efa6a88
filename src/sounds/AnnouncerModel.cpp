#include "sounds/AnnouncerModel.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include "sounds/ISoundManager.h"

namespace model {

void AnnouncerModel::playAnnouncerSound(const char* name) const
{
    if (_experiments->variant(enums::ActiveExperiments::ANNOUNCER_SOUNDS))
        _sounds->playSoundFromList(name);
}

}
