#include "sounds/AnnouncerModel.h"
#include "server/ExperimentModel.h"
#include "sounds/SoundManager.h"

namespace model {

void AnnouncerModel::playAnnouncerSound(const char* name) const
{
    if (_experiments->variant("announcer_sounds"))
        _sounds->playSoundFromList(name);
}

}
