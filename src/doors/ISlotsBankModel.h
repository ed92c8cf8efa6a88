#pragma once
#include "records/PlayerIdentity.h"
#include "wiring/Signal.h"
#include <vector>

namespace model {

// What friends leave for the player at the slot machines, by machine.
class ISlotsBankModel {
public:
    using Donors = std::vector<Ref<const dataModel::PlayerIdentity>>;
    virtual ~ISlotsBankModel() = default;
    virtual Donors& getSocialSpinDonors(int32_t specId) = 0; // whose spins the player has not seen yet
    virtual void incrementSocialSpinCount(int32_t specId, int32_t amount = 1) = 0;
    BaseSignal onUpdateSocialSpinCount{"SlotsBankModel_onUpdateSocialSpinCount"}; // for whoever has changed a count to tell
};

}
