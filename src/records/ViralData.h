#pragma once
#include "base/Date.h"
#include "records/GrantableGeneric.h"
#include "wiring/Signal.h"

namespace dataModel::spec {
struct ViralRequestSpec;
}

// Requests between friends through the social network. The field names are those of the network.
namespace dataModel {

struct FacebookApplicationData : Record {
    std::string name, canvas_name, _namespace, id;
    static void describe(Describe<FacebookApplicationData>&);
};

struct FacebookUserData : Record {
    std::string id, name;
    static void describe(Describe<FacebookUserData>&);
};

struct FacebookErrorData : Record {
    std::string message, type;
    uint32_t code = 0;
    static void describe(Describe<FacebookErrorData>&);
};

// Data that the game server has put into a request. The client can't verify them, so it only displays them; the server pays.
struct ViralRecordData : Record {
    // The kinds of its grants, GrantableGeneric::_t.
    static constexpr const char *DRINK = "dr", *COLLECTABLE = "cl", *COMPLETE_COLLECTABLE = "cc", *ZOL_TS = "zl", *CHIPS = "cp",
                                *INVENTORY_GRANT = "ig", *REWARD_SPEC = "rs", *SMART_SOCIAL_SPIN = "us", *SOCIAL_SPIN = "ss",
                                *TOURNAMENT_ENTRY = "te", *VICTORY_TOKEN = "vt", *VIP = "vip", *XP = "xp", *SOCIAL_BET = "sb";

    std::string type; // of its spec
    int32_t specId = 0;
    std::string senderId; // user id at the network
    Date created_ts; // unset: the request never expires
    double appData = 0, appData2 = 0; // meaning depends on the type
    std::vector<Ref<const GrantableGeneric>> r; // grants
    Ref<const spec::ViralRequestSpec> spec;
    static void describe(Describe<ViralRecordData>&);
};

// A request that a friend, or the game, has sent to the player.
struct ViralRequestData : Record {
    std::string id;
    Ref<const FacebookApplicationData> application;
    Ref<const FacebookUserData> to, from;
    std::string message, created_time, action_type, object_id;
    std::string type; // of its spec
    std::string data; // "<signature for the server>.<ViralRecordData in Base64>"
    Ref<const FacebookErrorData> error;
    std::string acceptButtonText, dismissButtonText;

    Ref<ViralRecordData> viralRecordData() const; // decoded on the first call; DataError if that fails
    static void describe(Describe<ViralRequestData>&);

private:
    mutable Ref<ViralRecordData> _record;
};

struct AcceptRequestResult : Record {
    static constexpr const char *SUCCESS = "SUCCESS", *FAIL = "FAIL";
    Ref<const ViralRequestData> request;
    std::string result, message; // message: the reason of a failure
    int32_t specId = 0; // spec of the request
    int32_t appData = 0; // chips
    static void describe(Describe<AcceptRequestResult>&);
};

// The result of sending a request.
struct RequestSentInfo : Record {
    int32_t requestSpecId = 0;
    std::vector<std::string> recipientIds; // user ids at the network
    bool facebookError = false; // the network's dialog has not answered, so the result is unknown
    // May be missing.
    std::vector<std::string> recipientNames;
    std::string title, message, signedData;
};

struct ViralFeedAction : Record {
    std::string link, name;
    static void describe(Describe<ViralFeedAction>&);
};

// A post that the game server has created for the network's dialog.
struct ViralFeedResponse : Record {
    std::vector<Ref<const ViralFeedAction>> actions; // links below the post
    std::string caption, description, link, name, picture, ref;
    int32_t specId = 0; // of its ViralFeedSpec
    std::string to; // user ids at the network, separated by ","
    static void describe(Describe<ViralFeedResponse>&);
};

// What a request or post brings to its receivers.
struct ViralAction : Record {
    static constexpr const char *GIVE = "GIVE", *CHIPS = "CHIPS", *XP = "XP", *PRODUCT = "PRODUCT"; // values of type
    std::string type, item;
    int32_t productId = 0;
    double amount = 0;
    static void describe(Describe<ViralAction>&);
};

}

namespace signals {

struct RequestSignal : Signal<const dataModel::AcceptRequestResult&> { };
struct ViralServiceRequestSentSignal : Signal<const dataModel::RequestSentInfo&> { }; // "viral_request_result"

}
