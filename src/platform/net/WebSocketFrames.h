#pragma once
#include <optional>
#include <string>
#include <string_view>

// How texts travel on a web socket (RFC 6455).
namespace net::websocket {

constexpr size_t longestText = 1 << 20;

enum Kind { More = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

// With these a connection closes.
enum Code {
    AsAsked = 1000,
    ProtocolBroken = 1002,
    NotAText = 1003,
    WithoutCode = 1005,
    ConnectionBroke = 1006,
    NotUtf8 = 1007,
    TooLarge = 1009
};

// What a client begins with, and whether the head of the answer fits it.
struct Greeting {
    Greeting(std::string_view host, std::string_view target, std::string_view origin);
    bool isAnsweredBy(std::string_view head) const;

    const std::string key;
    std::string request;
};

std::string clientFrame(Kind, std::string_view content);

struct Message {
    Kind kind; // Text, Close, Ping or Pong
    std::string content;
};

// Puts together what a server sends.
class Reader {
public:
    // Takes the next message off the front of the bytes; none while something is missing. Throws the Code of a broken rule.
    std::optional<Message> take(std::string_view& bytes);

private:
    std::optional<std::string> _text; // what has come of one in pieces
};

}
