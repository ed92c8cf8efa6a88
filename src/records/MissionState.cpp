#include "records/MissionState.h"
#include "reflect/Describe.h"

namespace dataModel {

void mission::MissionState::describe(Describe<MissionState>& c)
{
    using T = MissionState;
    c.alias("SingleProgressMissionState");
    c.fields<&T::expiration, &T::rewards, &T::missionSpecId, &T::missionId, &T::progressFraction>();
}

void MissionData::describe(Describe<MissionData>& c)
{
    c.field<&MissionData::activeMissions>().family("dataModel.mission").elseDeclared();
}

void MissionReference::describe(Describe<MissionReference>& c)
{
    c.fields<&MissionReference::specId, &MissionReference::missionId>();
}

}
