#include "base/Error.h"
#include "device/Script.h"
#include "server/CookieModel.h"
#include "server/MobileServerConnection.h"
#include "server/NetworkMonitorService.h"
#include "server/ServerUrlBuilder.h"
#include "sharing/MultipartFormDataRequestBuilder.h"
#include "support/game/ServerTest.h"

using namespace service;

namespace {

using AddressTest = ServerTest;

std::string written(const net::HttpRequest& request)
{
    std::string text = request.method + " " + request.address;
    for (const net::Header& header : request.headers)
        text += "|" + header.name + ": " + header.value;
    return text;
}

}

TEST_F(AddressTest, RequestsCarryWhatTheirServerMayKnow)
{
    auto& builder = get<ServerUrlBuilder>();
    auto& login = get<model::LoginModel>();
    const Value form = Value::map({{"a", 1}}), query = Value::map({{"specId", 7}, {"text", "a&b"}});
    const std::string version = "|RNX-Client-Version: 1.2.3";
    EXPECT_EQ(written(builder.buildUrlRequest("slots/sit", form, "POST", query)),
        "POST https://game.example/slots/sit?specId=7&text=a%26b" + version);
    EXPECT_EQ(builder.buildUrl("page?x=1", query), "https://game.example/page?x=1&specId=7&text=a%26b");

    login.parseSessionIdFromCookie("Path=/; JSESSIONID=abc; HttpOnly");
    EXPECT_EQ(written(builder.buildUrlRequest("x", form)), "GET https://game.example/x" + version) << "not on this platform";
    login.checkCookiePlatform({"IOS", "ANDROID"}, "ANDROID");
    EXPECT_EQ(written(builder.buildUrlRequest("x", Bytes(std::string("b")), "POST")),
        "POST https://game.example/x" + version + "|Content-Type: application/binary|Cookie: JSESSIONID=abc");
    EXPECT_EQ(written(builder.buildUrlRequest("https://game.example/y", form)),
        "GET https://game.example/y" + version + "|Cookie: JSESSIONID=abc");
    for (const char* other : {"https://game.example.evil/y", "https://game.example:81/y", "http://game.example/y"})
        EXPECT_EQ(written(builder.buildUrlRequest(other, form)), "GET " + std::string(other)) << "the session stays here";

    EXPECT_EQ(MobileServerConnection::connection("vsr", "PROD", "game.example"), "https://vsr.game.example/");
    EXPECT_EQ(MobileServerConnection::connection("vsr", "DEV_BLUE", "game.example"), "https://vsrdevblue.game.example/");
    EXPECT_EQ(MobileServerConnection::connection("vsr", "evil/", "game.example"), std::nullopt);
}

TEST_F(AddressTest, UploadsAreWrittenByteByByte)
{
    MultipartFormDataRequestBuilder upload("https://pictures.example/");
    upload.withFile("file", "a\"b.jpg", "image/jpeg", Bytes(std::string("\xFF\0\r\n", 4))).withField("a", "1");
    const net::HttpRequest request = upload.request(kernel.random);
    const std::string type = request.headers.at(0).value, boundary = "--" + type.substr(type.find('=') + 1);
    EXPECT_EQ(std::get<Bytes>(request.body).text(),
        boundary + "\r\nContent-Disposition: form-data; name=\"a\"\r\n\r\n1\r\n" + boundary
            + "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"a%22b.jpg\"\r\nContent-Type: image/jpeg\r\n\r\n"
            + std::string("\xFF\0\r\n", 4) + "\r\n" + boundary + "--");
    EXPECT_THROW(upload.withField("a\r\nX: 1", "1"), DataError);
}

TEST_F(AddressTest, CookiesStayOnTheDevice)
{
    {
        auto cookies = kernel.injector.make<model::CookieModel>("test");
        EXPECT_TRUE(cookies->firstVisit());
        cookies->setCookie("short", 5, 1);
        cookies->setCookie("long", "text");
        EXPECT_FALSE(cookies->setCookieDefault("long", "other"));
    }
    auto cookies = kernel.injector.make<model::CookieModel>("test");
    EXPECT_FALSE(cookies->firstVisit());
    kernel.seconds(0.9);
    EXPECT_EQ(cookies->getCookie("short"), 5);
    kernel.seconds(0.2);
    EXPECT_FALSE(cookies->hasCookie("short"));
    EXPECT_EQ(cookies->getCookie("long"), "text");
    EXPECT_EQ(cookies->getCookieIds().size(), 3u);
}

TEST_F(AddressTest, LostServersAreTriedAgain)
{
    auto& network = get<NetworkMonitorService>();
    Scope scope;
    int results = 0, tries = 0;
    network.onResult.add(scope.bind([&] { ++results; }));
    server->answerWith([](const net::WireRequest&) { return net::WireAnswer{{.end = net::HttpAnswer::NoConnection}}; });
    network.start("https://game.example/");
    EXPECT_FALSE(network.hasResult());
    kernel.seconds(3);
    EXPECT_TRUE(network.hasResult());
    EXPECT_FALSE(network.networkAvailable());

    network.showError(scope.bind([&] { ++tries; }));
    network.showError(scope.bind([&] { tries += 100; }));
    kernel.seconds(1);
    get<device::Script>().once("alert", Value::map({{"answer", 0}}));
    kernel.seconds(1);
    auto& journal = get<device::Script>().journal();
    EXPECT_EQ(std::ranges::count(journal, "alert", &device::Script::Entry::act), 1) << "one message at a time";
    EXPECT_EQ(tries, 101) << "and nobody who waits for its button is forgotten";
    server->answerWith([](const net::WireRequest&) { return says("{}"); });
    kernel.seconds(10);
    EXPECT_TRUE(network.networkAvailable());
    EXPECT_EQ(results, 2);
    network.showError(scope.bind([&] { ++tries; }));
    get<device::Script>().once("alert", Value::map({{"answer", 0}}));
    kernel.seconds(1);
    EXPECT_EQ(tries, 102);
}
