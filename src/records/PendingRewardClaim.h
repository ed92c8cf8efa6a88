#pragma once
#include "records/PendingReward.h"
#include "wiring/Signal.h"

namespace dataModel {

// A request to claim a reward: which one, and where the player has found it.
struct PendingRewardClaim {
    static constexpr const char *INBOX = "inbox", *FLOATER = "floater", *MYSTERY_CHEST_OPEN = "mysteryChestOpen";
    explicit PendingRewardClaim(const PendingReward&, std::string source = INBOX);
    std::string rewardType, source;
    Date created; // identifies the reward together with its type
    bool isAutomatic = false; // the player hasn't asked for it, and isn't told about a refusal
    Value data() const;
};

struct AcceptPendingRewardResult : Record {
    static constexpr const char *SUCCESS = "SUCCESS", *FAIL = "FAIL";
    Ref<const PendingReward> reward;
    std::string result;
    Value grants; // by kind
    static void describe(Describe<AcceptPendingRewardResult>&);
};

}

namespace signals {

struct PendingRewardResultSignal : Signal<const dataModel::AcceptPendingRewardResult&> { };

}
