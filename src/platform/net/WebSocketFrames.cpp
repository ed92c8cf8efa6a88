#include "net/WebSocketFrames.h"
#include "base/Random.h"
#include "base/Text.h"
#include "data/Hash.h"
#include "net/WireText.h"
#include <openssl/sha.h>

namespace net::websocket {

namespace {

constexpr uint8_t isLastBit = 0x80, reservedBits = 0x70, isMaskedBit = 0x80;
// The second byte is the length itself, up to shortLength. The next two values say how many bytes with the length follow.
constexpr size_t shortLength = 125, twoBytesFollow = 126, eightBytesFollow = 127;

struct Head {
    Kind kind;
    bool isLast;
    size_t size; // of the head itself
    size_t length; // of the content
};

std::optional<Head> readHead(std::string_view bytes)
{
    auto byte = [&](size_t place) { return uint8_t(bytes[place]); };
    if (bytes.size() < 2)
        return {};
    Head head{Kind(byte(0) & 0xF), (byte(0) & isLastBit) != 0, 2, size_t(byte(1) & 0x7F)};
    const bool isText = head.kind <= Binary, isControl = head.kind >= Close && head.kind <= Pong;
    if ((byte(0) & reservedBits) || (byte(1) & isMaskedBit) || (!isText && !isControl)
        || (isControl && (!head.isLast || head.length > shortLength)))
        throw ProtocolBroken;
    if (head.length > shortLength) {
        head.size += head.length == twoBytesFollow ? 2 : 8;
        if (bytes.size() < head.size)
            return {};
        head.length = 0;
        for (size_t place = 2; place < head.size; ++place)
            head.length = head.length << 8 | byte(place);
    }
    if (head.length > longestText)
        throw TooLarge;
    return head;
}

}

Greeting::Greeting(std::string_view host, std::string_view target, std::string_view origin)
    : key(hash::base64(secureBytes(16)))
{
    request.append("GET ").append(target).append(" HTTP/1.1\r\nHost: ").append(host);
    if (!origin.empty())
        request.append("\r\nOrigin: ").append(origin);
    request.append("\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ")
        .append(key)
        .append("\r\n\r\n");
}

bool Greeting::isAnsweredBy(std::string_view head) const
{
    const std::string answer = key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    std::vector<uint8_t> digest(SHA_DIGEST_LENGTH);
    SHA1(reinterpret_cast<const uint8_t*>(answer.data()), answer.size(), digest.data());
    return head.starts_with("HTTP/1.1 101") && valueOf(readHeaders(head), "Sec-WebSocket-Accept") == hash::base64(Bytes(digest));
}

std::string clientFrame(Kind kind, std::string_view content)
{
    const size_t size = content.size();
    std::string frame{char(isLastBit | kind)};
    const int lengthBytes = size <= shortLength ? 0 : size <= UINT16_MAX ? 2 : 8;
    frame += char(isMaskedBit | (lengthBytes == 0 ? size : lengthBytes == 2 ? twoBytesFollow : eightBytesFollow));
    for (int i = lengthBytes; i-- > 0;)
        frame += char(size >> 8 * i);
    const Bytes mask = secureBytes(4);
    frame += mask.text();
    for (size_t i = 0; i < size; ++i)
        frame += char(content[i] ^ mask[i % 4]);
    return frame;
}

std::optional<Message> Reader::take(std::string_view& bytes)
{
    while (std::optional<Head> head = readHead(bytes)) {
        if (bytes.size() - head->size < head->length)
            return {};
        std::string_view content = bytes.substr(head->size, head->length);
        bytes.remove_prefix(head->size + head->length);
        if (head->kind >= Close)
            return Message{head->kind, std::string(content)};
        if (head->kind == Binary)
            throw NotAText;
        if ((head->kind == More) != _text.has_value())
            throw ProtocolBroken;
        if (!_text)
            _text.emplace();
        if (_text->append(content).size() > longestText)
            throw TooLarge;
        if (!head->isLast)
            continue;
        if (!isUtf8(*_text))
            throw NotUtf8;
        return Message{Text, *std::exchange(_text, std::nullopt)};
    }
    return {};
}

}
