#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "records/GrantableGeneric.h"
#include <vector>

namespace dataModel {

namespace mission {

// The player's progress in one mission.
struct MissionState : Record {
    Date expiration;
    std::vector<Ref<const GrantableGeneric>> rewards;
    double missionSpecId = 0;
    int32_t missionId = 0;
    std::vector<int32_t> progressFraction; // {done, needed}
    static void describe(Describe<MissionState>&);
};

}

struct MissionData : Record {
    Dictionary<int32_t, Ref<const mission::MissionState>> activeMissions; // by mission id
    static void describe(Describe<MissionData>&);
};

struct MissionReference : Record {
    double specId = 0;
    int32_t missionId = 0;
    static void describe(Describe<MissionReference>&);
};

}
