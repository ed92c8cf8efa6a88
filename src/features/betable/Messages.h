#pragma once
#include "base/Value.h"
#include "betable/Account.h"

// The messages on the socket of the real-money service. Each is sent as one text.
namespace data::betable {

namespace body {

struct BaseMessageBody : Record {
    // The class of a message's body, for example WalletGet for "wallet.get". Null for unknown types.
    static const Class* getBodyType(const Value& message);
    static void describe(Describe<BaseMessageBody>&);
};

struct SessionCreate : BaseMessageBody {
    std::string session_id, user_id;
    static void describe(Describe<SessionCreate>&);
};

struct WalletGet : BaseMessageBody {
    Ref<const WalletEntry> real, sandbox;
    static void describe(Describe<WalletGet>&);
};

}

struct BaseMessage : Record {
    std::string type;
    static Ref<BaseMessage> createFromData(std::string_view json); // throws DataError for an invalid message
    static void describe(Describe<BaseMessage>&);
};

struct SequencedMessage : BaseMessage {
    int32_t seq = 0;
    Ref<const body::BaseMessageBody> body;
    static void describe(Describe<SequencedMessage>&);
};

struct ValidationError : BaseMessage {
    std::string description;
    static void describe(Describe<ValidationError>&);
};

// A message that the game sends.
struct ClientMessage {
    std::string type;
    int32_t ack; // number of the last message that was received
    std::string nonce; // a random number between 0 and 1
    Value body = nullptr;

    static ClientMessage create(std::string type, int32_t ack);
    std::string toJson() const;
};

}
