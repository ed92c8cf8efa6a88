#pragma once
#include "base/Value.h"
#include "betable/Account.h"

// What goes over the socket of the real-money service, one message a text.
namespace data::betable {

namespace body {

struct BaseMessageBody : Record {
    // "wallet.get" has a WalletGet. None for a type that no class of this package stands for.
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
    static Ref<BaseMessage> createFromData(std::string_view json); // DataError for what is no message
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

// Of the game.
struct ClientMessage {
    std::string type;
    int32_t ack; // the last message that came
    std::string nonce; // a fraction that nobody can guess
    Value body = nullptr;

    static ClientMessage create(std::string type, int32_t ack);
    std::string toJson() const;
};

}
