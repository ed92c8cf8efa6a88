#pragma once
#include <optional>
#include <string>
#include <string_view>

// The protocol of web sockets (RFC 6455).
namespace net::websocket {

constexpr size_t longestText = 1 << 20;

enum Kind { More = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

// The codes with which a connection is closed.
enum Code {
    AsAsked = 1000,
    ProtocolBroken = 1002,
    NotAText = 1003,
    WithoutCode = 1005,
    ConnectionBroke = 1006,
    NotUtf8 = 1007,
    TooLarge = 1009
};

// The client's first request, and the check of the server's answer to it.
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

// Assembles the messages of a server.
class Reader {
public:
    // Removes the next message from the front of the bytes. Nothing while it is incomplete. Throws a Code if a rule is broken.
    std::optional<Message> take(std::string_view& bytes);

private:
    std::optional<std::string> _text; // the beginning of a text that comes in several pieces
};

}
