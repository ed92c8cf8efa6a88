#pragma once
#include "base/Dictionary.h"
#include "records/PlayerEvent.h"
#include "records/SocialEvent.h"
#include "records/Version.h"
#include <optional>

namespace dataModel {

// The fields that every answer of the game server can contain. Classes of answers derive from it.
struct Response : Record {
    static constexpr const char *OK_STATUS = "OK", *RETRY_STATUS = "RETRY", *FAIL_STATUS = "FAIL",
                                *UNCHANGED_STATUS = "UNCHANGED";

    std::string status, message;
    std::string systemNotice; // message about the whole system, only written to the log; "NONE": there is none any more
    std::string contextId; // identifies this run of the client at the server
    std::vector<Ref<const event::socialEvents::SocialEvent>> events;
    std::vector<Ref<const event::playerEvents::PlayerEvent>> playerEvents;
    std::string version;
    std::optional<Version> sessionVersion; // version of the server
    bool banned = false; // the player's account is suspended

    bool isOk() const { return status == OK_STATUS; }
    static void describe(Describe<Response>&);
};

// The answer to leaving a game: the player's new balances by currency.
struct LeaveResponse : Response {
    Dictionary<std::string, double> currencies;
    static void describe(Describe<LeaveResponse>&);
};

}
