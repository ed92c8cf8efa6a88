#include "betable/Messages.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Random.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"

namespace data::betable {

namespace {

bool isLower(char c)
{
    return c >= 'a' && c <= 'z';
}
bool isLetterOrDigit(char c)
{
    return isLower(c) || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}
char upper(char c)
{
    return isLower(c) ? char(c - 'a' + 'A') : c;
}

// "session.create" becomes "SessionCreate".
std::string className(std::string_view type)
{
    std::string name;
    for (size_t i = 0; i < type.size(); ++i) {
        if (i > 0 && !isLetterOrDigit(type[i]) && i + 1 < type.size() && isLower(type[i + 1]))
            name += upper(type[++i]);
        else
            name += i == 0 ? upper(type[i]) : type[i];
    }
    return name;
}

}

const Class* body::BaseMessageBody::getBodyType(const Value& message)
{
    return KernelParts::current().classes.find<BaseMessageBody>(className(message["type"].text()), "data.betable.body");
}

void body::BaseMessageBody::describe(Describe<BaseMessageBody>&) { }

void body::SessionCreate::describe(Describe<SessionCreate>& c)
{
    using T = SessionCreate;
    c.base<BaseMessageBody>();
    c.fields<&T::session_id, &T::user_id>();
}

void body::WalletGet::describe(Describe<WalletGet>& c)
{
    using T = WalletGet;
    c.base<BaseMessageBody>();
    c.fields<&T::real, &T::sandbox>();
}

Ref<BaseMessage> BaseMessage::createFromData(std::string_view text)
{
    const Value data = json::read(text);
    if (data.kind() != Value::Kind::Map)
        throw DataError("The real-money service sent no message");
    Ref<BaseMessage> message;
    if (data["type"] == "validation_error")
        message = make<ValidationError>();
    else
        message = make<SequencedMessage>();
    util::Serialization(util::Serialization::Lenient).copyFields(data, *message);
    return message;
}

void BaseMessage::describe(Describe<BaseMessage>& c)
{
    c.field<&BaseMessage::type>();
}

void SequencedMessage::describe(Describe<SequencedMessage>& c)
{
    c.base<BaseMessage>();
    c.field<&SequencedMessage::seq>();
    c.field<&SequencedMessage::body>().typedBy(&body::BaseMessageBody::getBodyType);
}

void ValidationError::describe(Describe<ValidationError>& c)
{
    c.base<BaseMessage>();
    c.field<&ValidationError::description>();
}

ClientMessage ClientMessage::create(std::string type, int32_t ack)
{
    const uint64_t chance = uint64_t(ByteReader(secureBytes(8)).i64());
    return {std::move(type), ack, numberText(double(chance >> 11) * 0x1p-53)};
}

std::string ClientMessage::toJson() const
{
    return json::write(Value::map({{"type", type}, {"ack", ack}, {"nonce", nonce}, {"body", body}}));
}

}
