#include "net/WebSocket.h"
#include "Frames.h"
#include "net/Address.h"

using namespace net;

namespace {

using Told = std::vector<std::string>;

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

    // Closing works even if the server never answers.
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
