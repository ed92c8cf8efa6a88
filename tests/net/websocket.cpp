#include "net/WebSocket.h"
#include "Servers.h"
#include "data/Hash.h"
#include "net/Address.h"
#include <openssl/sha.h>

using namespace net;

namespace {

using Told = std::vector<std::string>;

std::string greeting(const std::string& request)
{
    size_t key = request.find("Sec-WebSocket-Key: ") + 19;
    std::string accepted = request.substr(key, request.find('\r', key) - key) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    uint8_t digest[20];
    SHA1(reinterpret_cast<const uint8_t*>(accepted.data()), accepted.size(), digest);
    return "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: "
        + hash::base64(Bytes(std::vector<uint8_t>(std::begin(digest), std::end(digest)))) + "\r\n\r\n";
}

enum Opcode { More = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

std::string frame(int opcode, const std::string& content, bool isLast = true)
{
    std::string head{char(opcode | (isLast ? 0x80 : 0))};
    if (content.size() < 126)
        head += char(content.size());
    else
        head += {127, 0, 0, 0, 0, char(content.size() >> 24), char(content.size() >> 16), char(content.size() >> 8),
            char(content.size())};
    return head + content;
}

// Of a client, whose frames are masked: "opcode content"; "-" when it has gone.
std::string heard(Guest& guest)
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

class WebSocketTest : public NetTest {
protected:
    void SetUp() override
    {
        socket->opened.add(scope.bind([&] { told.push_back("opened"); }));
        socket->received.add(scope.bind([&](const std::string& text) { told.push_back(text); }));
        socket->closed.add(scope.bind([&](int code) { told.push_back("closed " + std::to_string(code)); }));
        socket->failed.add(scope.bind([&] { told.push_back("failed"); }));
    }
    Ref<WebSocket> socket = kernel.injector.make<WebSocket>();
    Told told;
};

}

TEST_F(WebSocketTest, TextsGoBothWays)
{
    const std::string large(900'000, 'x'), tooLarge((1 << 20) + 1, 'x');
    std::string asked;
    Told heardThere;
    std::atomic<bool> isOver = false;
    RawServer server([&](Guest& guest) {
        asked = guest.request();
        guest.say(greeting(asked) + frame(Text, "hello") + frame(Text, "in ", false) + frame(Ping, "?") + frame(More, "p", false)
            + frame(More, "ieces") + frame(Text, large));
        for (std::string text; !text.starts_with("8") && text != "-"; heardThere.push_back(text))
            text = heard(guest);
        guest.say(frame(Close, "\x03\xE8"));
        isOver = true;
    });
    Online online = use(server.port);

    EXPECT_FALSE(socket->send("too early"));
    socket->connect("wss://play.example/1.0/websocket?access_token=t", "*");
    EXPECT_TRUE(waitUntil([&] { return told.size() == 4; }));
    EXPECT_EQ(told, Told({"opened", "hello", "in pieces", large}));
    EXPECT_TRUE(asked.starts_with("GET /play.example/1.0/websocket?access_token=t HTTP/1.1\r\n")) << asked;
    EXPECT_NE(asked.find("Origin: *\r\n"), asked.npos) << asked;

    told.clear();
    EXPECT_TRUE(socket->send("Grüße"));
    EXPECT_TRUE(socket->send(large));
    EXPECT_FALSE(socket->send(tooLarge));
    socket->close();
    EXPECT_TRUE(waitUntil([&] { return !told.empty() && isOver; }));
    EXPECT_EQ(told, Told({"closed 1000"}));
    EXPECT_EQ(heardThere, Told({"10 ?", "1 Grüße", "1 " + large, "8 \x03\xE8"}));
    EXPECT_FALSE(socket->send("too late"));
}

TEST_F(WebSocketTest, EachConnectionEndsOnce)
{
    const struct {
        const char* name;
        std::function<void(Guest&)> serve;
        Told told;
    } cases[] = {
        {"the server leaves", [](Guest& guest) { guest.say(greeting(guest.request()) + frame(Close, "\x03\xE9")), heard(guest); },
            {"opened", "closed 1001"}},
        {"the line breaks", [](Guest& guest) { guest.say(greeting(guest.request())); }, {"opened", "closed 1006"}},
        {"a text without end",
            [](Guest& guest) {
                guest.say(greeting(guest.request()));
                for (int i = 0; i < 20; ++i)
                    guest.say(frame(i ? More : Text, std::string(100'000, 'x'), false));
                heard(guest);
            },
            {"opened", "closed 1009"}},
        {"no such thing here",
            [](Guest& guest) { guest.request(), guest.say("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n"); }, {"failed"}},
        {"elsewhere",
            [](Guest& guest) {
                guest.request(), guest.say("HTTP/1.1 302 Found\r\nLocation: http://127.0.0.1:1/\r\nContent-Length: 0\r\n\r\n");
            },
            {"failed"}},
        {"a wrong greeting", [](Guest& guest) { guest.request(), guest.say(greeting("Sec-WebSocket-Key: x\r")); }, {"failed"}},
    };
    for (const auto& one : cases) {
        RawServer server(one.serve);
        get<AddressBook>().useSandbox(server.port);
        told.clear();
        socket->connect("wss://play.example/");
        EXPECT_TRUE(waitUntil([&] { return told.size() == one.told.size(); })) << one.name;
        kernel.frames(5);
        EXPECT_EQ(told, one.told) << one.name;
    }

    told.clear();
    for (const char* address : {"ws://play.example/", "wss://me@play.example/", "https://play.example/"}) {
        socket->connect(address);
        kernel.frames(2);
    }
    EXPECT_EQ(told, Told(3, "failed"));

    // A server that says nothing holds up nobody who leaves.
    RawServer server([](Guest& guest) { guest.request(), guest.request(); });
    get<AddressBook>().useSandbox(server.port);
    told.clear();
    socket->connect("wss://play.example/");
    socket->close();
    EXPECT_TRUE(waitUntil([&] { return !told.empty(); }));
    EXPECT_EQ(told, Told({"failed"}));
    socket->connect("wss://play.example/");
    kernel.frames(1);
    socket->dispose();
}
