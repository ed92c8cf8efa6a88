#include "app/Features.h"
#include "base/Error.h"
#include "core/ErrorManager.h"
#include "core/ProcessManager.h"
#include "display/Quad.h"
#include "display/Stage.h"
#include "display/Texture.h"
#include "net/Net.h"
#include "server/IsInteractive.h"
#include "server/ServiceHub.h"
#include "server/StatsController.h"
#include "server/VersionModel.h"
#include "support/TestScreen.h"
#include "support/game/ServerTest.h"

using namespace service;

namespace {

using TelemetryTest = ServerTest;

size_t countOf(const std::vector<std::string>& asked, std::string_view path)
{
    return size_t(std::ranges::count_if(asked, [&](const std::string& each) { return each.starts_with(path); }));
}

}

TEST_F(TelemetryTest, MeasuresGoOutTogether)
{
    auto& stats = get<StatsController>();
    server->answer("/common/stats", says(R"({"status":"OK"})", 0.5));
    server->answer("/time", says("1600000100000", 0.2));
    stats.event({"Client", "early"}, 3, stats.startTime - 5);
    kernel.seconds(10);
    EXPECT_TRUE(asked().empty()) << "nothing before the first login";

    stats.startReports();
    stats.reached(StatsController::LOAD_FUNNEL_LOGIN);
    kernel.seconds(0.4);
    ASSERT_EQ(asked().size(), 1u);
    EXPECT_NE(asked()[0].find("early"), std::string::npos);
    EXPECT_NE(asked()[0].find("%22time%22%3A0%2C%22value%22%3A3"), std::string::npos) << asked()[0];
    kernel.seconds(1);
    ASSERT_EQ(countOf(asked(), "/time"), 1u) << "the time is still due, and comes behind the report";
    EXPECT_NEAR(stats.latency(), 100, 20);
    EXPECT_NEAR(get<processes::ProcessManager>().serverNow().milliseconds, 1600000100000, 1000);
    kernel.seconds(5);
    EXPECT_EQ(countOf(asked(), "/common/stats"), 2u);
    EXPECT_NE(asked().back().find("client_embed"), std::string::npos);
}

TEST_F(TelemetryTest, AsksAgainForATimeThatHasWaited)
{
    const auto error
        = [this] { return get<processes::ProcessManager>().serverNow().milliseconds - kernel.time.epochMilliseconds(); };
    server->answerWith([this](const net::WireRequest&) { return says(numberText(kernel.time.epochMilliseconds()), 0.1); });
    get<StatsController>().startReports();
    kernel.frames(5);
    kernel.frames(1, 3); // the device stands still while the answer comes
    EXPECT_NEAR(error(), -3000, 100);
    kernel.seconds(6);
    EXPECT_NEAR(error(), -100, 50);

    server->answerWith([this](const net::WireRequest&) { return says(numberText(kernel.time.epochMilliseconds()), 1.5); });
    const size_t before = countOf(asked(), "/time");
    kernel.seconds(600);
    EXPECT_LE(countOf(asked(), "/time") - before, 11u) << "a slow line stays slow: once a minute is enough";

    // The clock is right now. An answer that waits while the device sleeps doesn't set it back, also if the next one gets lost.
    const size_t asks = countOf(asked(), "/time");
    while (countOf(asked(), "/time") == asks)
        kernel.frames(1);
    server->never("/time");
    kernel.frames(1, 1300);
    kernel.seconds(10);
    EXPECT_NEAR(error(), -100, 50);
}

TEST_F(TelemetryTest, GoesOnAfterFailures)
{
    auto& stats = get<StatsController>();
    server->answer("/time", fails(500));
    server->never("/common/stats");
    stats.startReports();
    stats.event({"Client", "first"});
    kernel.seconds(60);
    EXPECT_EQ(countOf(asked(), "/common/stats"), 1u);
    stats.event({"Client", "second"});
    kernel.seconds(20);
    EXPECT_EQ(countOf(asked(), "/common/stats"), 2u);

    server->answer("/common/stats", fails(503));
    for (int i = 0; i < 5; ++i) {
        stats.event({"Client", "more"});
        kernel.seconds(10);
    }
    EXPECT_TRUE(popups.empty());
}

TEST_F(TelemetryTest, RestsOnlyWhileTheServicesDo)
{
    auto& stats = get<StatsController>();
    server->answerWith([](const net::WireRequest&) { return says("{}"); });
    stats.event({"Client", "early"});
    get<ServiceHub>().startAllServices();
    kernel.seconds(20);
    EXPECT_TRUE(asked().empty()) << "nobody has logged in";
    stats.startReports();
    kernel.seconds(10);
    get<ServiceHub>().stopAllServices();
    kernel.seconds(10);
    const size_t before = asked().size();
    get<ServiceHub>().startAllServices();
    stats.event({"Client", "after a reload"});
    kernel.seconds(70);
    std::vector<std::string> later = asked();
    later.erase(later.begin(), later.begin() + long(before));
    EXPECT_NE(countOf(later, "/common/stats"), 0u);
    EXPECT_NE(countOf(later, "/time"), 0u);
}

TEST_F(TelemetryTest, AGpuWithoutBuffersGetsANewContext)
{
    auto& errors = get<util::ErrorManager>();
    int renewed = 0;
    errors.renewContext = [&] { ++renewed; };
    for (auto code : {display::GpuError::OutOfMemory, display::GpuError::BufferFailed})
        errors.reportError(std::make_exception_ptr(display::GpuError(code, "refused")), "drawing");
    EXPECT_EQ(renewed, 1);
}

TEST_F(TelemetryTest, ErrorsAreReportedOnce)
{
    auto& errors = get<util::ErrorManager>();
    server->answerWith([](const net::WireRequest&) { return says("{}"); });
    errors.reportClientError({.name = "early", .stackTrace = "abc"});
    EXPECT_TRUE(asked().empty());
    errors.reportURL = "https://game.example/common/reportError";
    const struct {
        util::ClientError error;
        const char* sent; // the beginning of the form; null: the error is only counted
    } cases[] = {
        {{.name = "Error #1009", .message = "Error #2032", .stackTrace = "abc"},
            "trace_code=17862&errorname=Error+%231009&message=Error+%232032&code=1009&stacktrace=abc&consoletrace="},
        {{.name = "again", .stackTrace = "abc"}, nullptr},
        {{.name = "forced", .stackTrace = "abc", .forceLog = true}, "trace_code=17862&errorname=forced&message=forced&code=0&"},
        {{.name = "no trace"}, nullptr},
        {{.name = "a", .message = "b", .stackTrace = "x", .details = Value::map({{"message", "other"}, {"sessionId", "12345"}})},
            "trace_code=78&errorname=a&message=other&"},
    };
    size_t sent = 0;
    for (const auto& each : cases) {
        errors.reportClientError(each.error);
        kernel.frames(1);
        sent += each.sent != nullptr;
        ASSERT_EQ(asked().size(), sent) << each.error.name;
        if (each.sent) {
            EXPECT_TRUE(asked().back().starts_with("/common/reportError " + std::string(each.sent))) << asked().back();
        }
    }
    EXPECT_EQ(asked().back().find("12345"), std::string::npos) << "secrets stay here";

    errors.catchErrors();
    report(std::make_exception_ptr(DataError("broken")), "a test");
    kernel.frames(1);
    EXPECT_EQ(kernel.takeReported().size(), 1u);
    EXPECT_NE(asked().back().find("errorname=DataError&message=broken"), std::string::npos);
}

// After a new release of the server, the game continues until a safe moment, then tells the player and reloads.
TEST_F(TelemetryTest, ReleasesReloadTheClientOnce)
{
    auto& versions = get<model::VersionModel>();
    auto& hub = get<ServiceHub>();
    const auto logInAgain = [&] {
        hub.startAllServices();
        kernel.injector.get<BaseSignal>("ReauthSuccessSignal").dispatch();
    };
    count("ReloadClientSignal");
    count("PendingResetSignal");
    versions.setSessionVersion(dataModel::Version("1.2.3"));
    versions.setSessionVersion(dataModel::Version("1.2.3"));
    EXPECT_FALSE(versions.pendingReset());
    versions.setSessionVersion(dataModel::Version("2"));
    EXPECT_EQ(count("PendingResetSignal"), 1);
    EXPECT_EQ(versions.sessionVersion()->toString(), "2.0.0");
    hub.pauseAllServices();
    logInAgain();
    EXPECT_TRUE(versions.resetCountdown()) << "the player is still in the game";
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(versions.pendingReset());
        kernel.seconds(3);
    }
    EXPECT_EQ(popups.size(), 1u);
    EXPECT_FALSE(popups.at(0)->button);
    EXPECT_EQ(count("ReloadClientSignal"), 0);
    kernel.seconds(50);
    EXPECT_EQ(count("ReloadClientSignal"), 1);
    EXPECT_TRUE(versions.pendingReset());
    logInAgain();
    EXPECT_FALSE(versions.pendingReset()) << "spins are allowed again";
    versions.setSessionVersion(dataModel::Version("3"));
    EXPECT_FALSE(versions.resetCountdown()) << "the login was to a newer server already";

    get<model::IsInteractive>().loading = true;
    versions.setSessionVersion(dataModel::Version("4"));
    EXPECT_TRUE(versions.pendingReset());
    EXPECT_EQ(count("ReloadClientSignal"), 2) << "at once behind a loading view";
    EXPECT_EQ(popups.size(), 1u);
}

TEST(ControlCounters, CountTouchesAndRest)
{
    TestScreen screen;
    auto transport = std::make_unique<net::ScriptedTransport>(screen);
    auto* server = transport.get();
    server->answerWith([](const net::WireRequest&) { return net::WireAnswer{{.body = Bytes(std::string("{}"))}}; });
    net::installNet(screen, std::move(transport));
    features::installCore(screen);
    screen.injector.value("https://game.example/", "serverUrl");
    screen.injector.value("1", "appVersion");
    screen.injector.value(0.0, "gameStartTime");
    features::installServer(screen);

    auto& stats = screen.injector.get<StatsController>();
    auto button = make<display::Quad>(100, 100);
    screen.stage().addChild(button);
    stats.setupControlCounters(*button, "ok", "LobbyView");
    stats.startReports();
    const Point on{50, 50}, beside{300, 50};
    for (double seconds : {1.5, 2.5}) { // only the second one is long enough to count
        screen.hand.move(on);
        screen.seconds(seconds);
        screen.hand.move(beside);
        screen.seconds(1);
    }
    screen.hand.tap(beside);
    screen.hand.tap(on);
    button->removeFromParent();
    screen.stage().addChild(button);
    screen.hand.tap(on);
    screen.seconds(6);

    std::string sent;
    for (const net::WireRequest& request : server->requests())
        sent += request.body.text();
    auto count = [&](std::string_view action) {
        const std::string key = "%22action%22%3A%22" + std::string(action) + "%22%2C%22label%22%3A%22ok%22";
        int found = 0;
        for (size_t at = sent.find(key); at != sent.npos; at = sent.find(key, at + 1))
            ++found;
        return found;
    };
    EXPECT_EQ(count("hover"), 1);
    EXPECT_EQ(count("touch"), 1);
}
