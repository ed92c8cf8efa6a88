#include "net/Loads.h"
#include "device/Script.h"
#include "net/Http.h"
#include "net/Net.h"
#include "net/Reachability.h"
#include "net/scripted/ScriptedTransport.h"
#include "support/TestDevice.h"

using namespace net;

namespace {

using Told = std::vector<std::string>;

class LoadsTest : public TestDevice {
protected:
    LoadsTest()
    {
        auto made = std::make_unique<ScriptedTransport>(kernel);
        transport = made.get();
        installNet(kernel, std::move(made));
    }
    // A load that records its name when it completes.
    Ref<Load> load(std::vector<std::string> addresses)
    {
        Ref<Load> load = make<Load>(std::move(addresses));
        std::string name = load->addresses()[0].substr(load->addresses()[0].rfind('/') + 1);
        load->completed.add(scope.bind([this, name] { told.push_back(name); }));
        load->failed.add(scope.bind([this, name] { told.push_back(name + " failed"); }));
        return load;
    }
    Told asked() const
    {
        Told paths;
        for (const WireRequest& request : transport->requests())
            paths.push_back(request.address.target.substr(1));
        return paths;
    }

    ScriptedTransport* transport;
    Scope scope;
    Told told;
};

WireAnswer file(std::string content, double after = 0)
{
    return {{.headers = {{"content-type", "image/webp"}}, .body = Bytes(std::move(content))}, after};
}

}

TEST_F(LoadsTest, NormalLoadsOvertakeLowOnes)
{
    LoadQueue& queue = get<LoadQueue>();
    transport->answerWith([](const WireRequest& request) { return file(request.address.target, 1); });
    for (int i = 0; i < 10; ++i)
        queue.add(load({"https://a.example/low" + std::to_string(i)}), Priority::Low);
    kernel.seconds(0.5);
    EXPECT_EQ(asked().size(), 8);
    EXPECT_EQ(told, Told());

    for (int i = 0; i < 10; ++i)
        queue.add(load({"https://a.example/screen" + std::to_string(i)}));
    queue.add(load({"https://b.example/other"}));
    EXPECT_EQ(asked().size(), 8 + 9) << "normal loads begin at once, eight at each host";
    EXPECT_EQ(queue.bytesLoaded(), 0);
    kernel.seconds(1.05);
    EXPECT_EQ(told.size(), 9);
    EXPECT_EQ(std::ranges::count_if(asked(), [](const std::string& path) { return path.starts_with("low"); }), 8 + 8)
        << "with the last normal ones on their way the low ones begin again";
    EXPECT_GT(queue.bytesLoaded(), 60);
    kernel.seconds(3);
    EXPECT_EQ(told,
        Told({"screen0", "screen1", "screen2", "screen3", "screen4", "screen5", "screen6", "screen7", "other", "screen8",
            "screen9", "low0", "low1", "low2", "low3", "low4", "low5", "low6", "low7", "low8", "low9"}));
}

TEST_F(LoadsTest, AFailureStopsNoLineAndMayBeTriedAgain)
{
    LoadQueue& queue = get<LoadQueue>();
    int attempts = 0;
    transport->answerWith([&](const WireRequest& request) {
        const std::string& path = request.address.target;
        if (path == "/silent")
            return WireAnswer{.after = INFINITY};
        if (path == "/page")
            return WireAnswer{{.headers = {{"Content-Type", "text/html"}}, .body = Bytes(std::string("oops"))}};
        if (path == "/second" && ++attempts < 3)
            return WireAnswer{{.status = 500}};
        return file(path);
    });
    home.write("app/assets/first", "from the disk");

    Ref<Load> pair = load({"app:/assets/first", "https://a.example/second"});
    pair->failed.add(scope.bind([&] {
        EXPECT_EQ(pair->state(), LoadState::Failed);
        EXPECT_EQ(pair->failedAddress(), "https://a.example/second");
        EXPECT_EQ(pair->httpStatus(), 500);
        pair->bypassCaches = attempts == 2;
        pair->start();
    }));
    Ref<Load> page = load({"https://a.example/page"});
    page->answered.add(scope.bind([&](int status, const std::vector<Header>& headers) {
        told.push_back("page " + std::to_string(status) + std::string(valueOf(headers, "content-type")));
        page->cancel();
    }));
    Ref<Load> silent = load({"https://a.example/silent"});
    Ref<Load> gone = load({"https://a.example/gone"});
    for (const Ref<Load>& one : {pair, page, silent, gone, load({"app:/assets/none"}), load({"app:/../data/install.id"})})
        queue.add(one);
    for (int i = 0; i < 8; ++i)
        queue.add(load({"https://a.example/more"}));
    gone->dispose();

    kernel.seconds(1);
    EXPECT_EQ(pair->state(), LoadState::Complete);
    EXPECT_EQ(pair->contents(), std::vector({Bytes(std::string("from the disk")), Bytes(std::string("/second"))}));
    EXPECT_EQ(valueOf(transport->requests().back().headers, "Cache-Control"), "no-cache");
    EXPECT_EQ(page->state(), LoadState::Waiting);
    EXPECT_EQ(std::ranges::count(told, "more"), 8);
    EXPECT_EQ(std::ranges::count(told, "none failed") + std::ranges::count(told, "install.id failed"), 2);
    EXPECT_EQ(std::ranges::count(told, "page 200text/html"), 1);
    EXPECT_EQ(std::ranges::count(told, "page") + std::ranges::count(told, "gone") + std::ranges::count(told, "gone failed"), 0);

    EXPECT_EQ(silent->state(), LoadState::Loading);
    kernel.seconds(30);
    EXPECT_EQ(silent->state(), LoadState::Failed);
    EXPECT_NEAR(silent->seconds(), 30, 0.1);
}

TEST_F(LoadsTest, OneFailedLookIsNoLoss)
{
    Reachability& reach = get<Reachability>();
    Told reports;
    reach.reported.add(scope.bind([&] { reports.push_back(reach.isAvailable() ? "there" : "lost"); }));
    HttpAnswer answer{.status = 204};
    transport->answerWith([&](const WireRequest&) { return WireAnswer{answer}; });
    auto look = [&](double seconds, HttpAnswer next) {
        answer = std::move(next);
        get<HttpClient>().send({.address = "https://game.example/something"});
        kernel.seconds(seconds);
        return std::exchange(reports, {});
    };
    const HttpAnswer there{.status = 204}, gone{.end = HttpAnswer::NoConnection};

    reach.start("https://game.example/");
    EXPECT_EQ(look(5, there), Told({"there"}));
    EXPECT_EQ(look(0.5, gone), Told());
    EXPECT_EQ(look(5, there), Told()) << "one failed look";
    EXPECT_EQ(look(1.5, gone), Told({"lost"}));
    size_t before = transport->requests().size();
    EXPECT_EQ(look(20, gone), Told());
    EXPECT_EQ(transport->requests().size(), before + 1 + 4) << "a look every five seconds, whatever else fails";
    EXPECT_EQ(look(6, there), Told({"there"}));
    EXPECT_EQ(look(5, {.status = 500}), Told()) << "an answer of any kind is a connection";

    // The network is switched off by the script.
    get<device::Script>().raise("network.lost");
    kernel.frames(1);
    EXPECT_EQ(look(2, there), Told({"lost"}));
    get<device::Script>().raise("network.back");
    EXPECT_EQ(look(6, there), Told({"there"}));

    reach.stop();
    transport->never("/");
    reach.start("https://game.example/");
    kernel.seconds(9);
    EXPECT_EQ(reports, Told());
    kernel.seconds(2);
    EXPECT_EQ(reports, Told({"lost"})) << "the first verdict comes in time, whatever the server does";
}
