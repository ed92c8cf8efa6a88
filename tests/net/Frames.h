#pragma once
#include "data/Hash.h"
#include "net/Servers.h"
#include <openssl/sha.h>

// The server's side of a web socket.

inline std::string greeting(const std::string& request)
{
    size_t key = request.find("Sec-WebSocket-Key: ") + 19;
    std::string accepted = request.substr(key, request.find('\r', key) - key) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    uint8_t digest[20];
    SHA1(reinterpret_cast<const uint8_t*>(accepted.data()), accepted.size(), digest);
    return "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: "
        + hash::base64(Bytes(std::vector<uint8_t>(std::begin(digest), std::end(digest)))) + "\r\n\r\n";
}

enum Opcode { More = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

inline std::string frame(int opcode, const std::string& content, bool isLast = true)
{
    std::string head{char(opcode | (isLast ? 0x80 : 0))};
    if (content.size() < 126)
        head += char(content.size());
    else
        head += {127, 0, 0, 0, 0, char(content.size() >> 24), char(content.size() >> 16), char(content.size() >> 8),
            char(content.size())};
    return head + content;
}

// The next frame of a client, as "opcode content"; "-" when the connection has ended.
inline std::string heard(Guest& guest)
{
    std::string head = guest.bytes(2);
    if (head.size() < 2 || !(head[1] & 0x80))
        return "-";
    size_t size = head[1] & 0x7F;
    if (size >= 126) {
        std::string length = guest.bytes(size == 126 ? 2 : 8);
        size = 0;
        for (uint8_t byte : length)
            size = size << 8 | byte;
    }
    std::string mask = guest.bytes(4), content = guest.bytes(size);
    for (size_t i = 0; i < content.size(); ++i)
        content[i] ^= mask[i % 4];
    return std::to_string(head[0] & 0xF) + " " + content;
}
