#pragma once
#include "base/Date.h"
#include "records/GrantableGeneric.h"
#include "wiring/Signal.h"

namespace dataModel::spec {
struct ViralRequestSpec;
}

// What friends send each other through the social network. Its records keep the network's own keys.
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

// What the game server has put into a request. Nobody but the server can check it: it is shown, and never paid out.
struct ViralRecordData : Record {
    std::string type; // of its spec
    int32_t specId = 0;
    std::string senderId; // at the network
    Date created_ts; // unset: it is good for ever
    double appData = 0, appData2 = 0; // depend on the kind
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
    std::string data; // a part for the server, ".", the record in Base64
    Ref<const FacebookErrorData> error;
    std::string acceptButtonText, dismissButtonText;

    Ref<ViralRecordData> viralRecordData() const; // read once; DataError when it cannot be
    static void describe(Describe<ViralRequestData>&);

private:
    mutable Ref<ViralRecordData> _record;
};

struct AcceptRequestResult : Record {
    static constexpr const char* SUCCESS = "SUCCESS";
    Ref<const ViralRequestData> request;
    std::string result, message; // why not
    int32_t specId = 0; // the kind of request
    int32_t appData = 0; // chips
    static void describe(Describe<AcceptRequestResult>&);
};

// What became of a request that the player sends.
struct RequestSentInfo : Record {
    int32_t requestSpecId = 0;
    std::vector<std::string> recipientIds; // at the network
    bool facebookError = false; // nobody knows: the network's dialog has not answered
};

}

namespace signals {

struct RequestSignal : Signal<const dataModel::AcceptRequestResult&> { };
struct ViralServiceRequestSentSignal : Signal<const dataModel::RequestSentInfo&> { }; // "viral_request_result"

}
