#include "support/game/TestGame.h"
#include "Packer.h"
#include "core/ConsoleModel.h"
#include "data/Json.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include <chrono>
#include <thread>

namespace {

constexpr const char* contentFolder = "build/content";

// Fails if code and layouts don't fit together: it has asked for a control or has moved a property that isn't there.
void checkLayouts(Injector& injector)
{
    const auto* console = injector.find<model::ConsoleModel>();
    if (!console)
        return;
    for (const auto& line : console->consoleHistory()) {
        for (const char* lack : {"No control named ", "that a tween can move"})
            EXPECT_EQ(line.text.find(lack), line.text.npos) << line.text << " (dontWarn is for what layouts may do without)";
    }
}

std::string sessionIn(const net::HttpAnswer& answer) // the session cookie that the answer to a login sets, or empty
{
    const std::string_view cookie = net::valueOf(answer.headers, "Set-Cookie");
    const size_t at = cookie.find('=');
    return at == cookie.npos ? "" : std::string(cookie.substr(at + 1, cookie.find(';') - at - 1));
}

}

const std::string& packedContent()
{
    static const std::string folder = [] {
        const pack::Outcome outcome = pack::packContent("content", contentFolder);
        for (const std::string& error : outcome.errors)
            ADD_FAILURE() << error;
        return std::string(contentFolder);
    }();
    return folder;
}

const house::Shelf& packedShelf()
{
    static const house::Shelf shelf(packedContent());
    return shelf;
}

net::WireAnswer answerOf(house::Casino& casino, const net::WireRequest& wire)
{
    house::Headers headers;
    for (const net::Header& header : wire.headers)
        headers.emplace_back(header.name, header.value);
    const house::Reply reply
        = casino.answer(house::Request::read(wire.method, "/" + wire.address.host + wire.address.target, headers, wire.body));

    if (reply.ending == house::Reply::Ending::Silence)
        return {.after = INFINITY};
    const bool hangsUp = reply.ending == house::Reply::Ending::HangUp;
    if (hangsUp && !reply.lasts)
        return {{.end = net::HttpAnswer::Broken, .errorText = "the server hung up"}, reply.after};
    net::HttpAnswer answer{
        .end = hangsUp ? net::HttpAnswer::Broken : net::HttpAnswer::Complete, .status = reply.status, .body = reply.body};
    for (const auto& [name, value] : reply.headers())
        answer.headers.push_back({name, value});
    return {std::move(answer), reply.after, reply.lasts};
}

TestGame::TestGame(Line line, const TestHome* device, device::StartOptions given)
    : options(std::move(given))
    , _line(line)
{
    options.home = device ? device->path : home.path;
    options.content = packedContent() + "/app";
    options.offscreen = true;
    if (options.games.empty())
        options.games = {"map:4001"}; // most tests use the map of slot machines
    openHouse();
    options.sandbox = _doorway ? _doorway->port() : 0;
    device::installDevice(*this, options);
    if (_line == Sockets) {
        net::installNet(*this);
        return;
    }
    auto transport = std::make_unique<net::ScriptedTransport>(*this);
    transport->answerWith([this](const net::WireRequest& request) {
        net::WireAnswer answer = answerOf(casino(), request);
        if (std::string given = sessionIn(answer.answer); !given.empty())
            _newest = std::move(given);
        return answer;
    });
    net::installNet(*this, std::move(transport));
}

TestGame::~TestGame()
{
    injector.get<net::HttpClient>().dispose(); // otherwise the server's destructor would wait for open connections
    checkFaults();
    checkLayouts(injector);
}

void TestGame::openHouse()
{
    _casino.emplace(packedShelf(), time);
    if (_line == Sockets)
        _doorway.emplace(*_casino, options.sandbox);
    _takenFaults = 0;
}

void TestGame::openHarbours()
{
    casino().find([this](const house::Guest& each) {
        casino().guest(each.id)->unlockedThemes.insert({4102, 4103, 4104, 4105});
        return false; // all of them
    });
}

void TestGame::reopenHouse()
{
    checkFaults();
    _doorway.reset();
    openHouse();
}

std::optional<net::HttpAnswer> TestGame::send(net::HttpRequest request, double seconds)
{
    std::optional<net::HttpAnswer> answer;
    Scope scope;
    injector.get<net::HttpClient>().send(
        std::move(request), {.end = scope.bind([&](const net::HttpAnswer& ended) { answer = ended; })});
    waitFor([&] { return answer.has_value(); }, seconds);
    return answer;
}

void TestGame::frames(int count, double elapsed)
{
    for (int i = 0; i < count; ++i) {
        if (_line == Sockets)
            std::this_thread::sleep_for(std::chrono::duration<double>(elapsed));
        TestKernel::frames(1, elapsed);
    }
}

bool TestGame::waitFor(const std::function<bool()>& isThere, double seconds)
{
    for (const double until = now() + seconds; !isThere();) {
        if (now() >= until)
            return false;
        frames(1, _line == Sockets ? 0.002 : 0.1);
    }
    return true;
}

Value TestGame::ask(const std::string& path, net::Form form)
{
    net::HttpRequest request{.address = server + path, .method = "POST", .body = std::move(form)};
    if (const std::string& known = session.empty() ? _newest : session; !known.empty())
        request.headers.push_back({"Cookie", "JSESSIONID=" + known});
    const std::optional<net::HttpAnswer> answer = send(std::move(request));
    if (!answer || answer->end != net::HttpAnswer::Complete)
        return {};
    if (std::string given = sessionIn(*answer); !given.empty())
        session = std::move(given);
    const std::string_view type = net::valueOf(answer->headers, "Content-Type");
    return type == "application/json" ? json::read(answer->body.text())
        : type == "text/plain"        ? Value(answer->body.text())
                                      : Value(answer->body);
}

int TestGame::asked(std::string_view path, std::string_view fields)
{
    return int(std::ranges::count_if(casino().visits(),
        [&](const house::Visit& visit) { return visit.path == path && visit.fields.find(fields) != std::string::npos; }));
}

std::vector<std::string> TestGame::takeFaults()
{
    const std::vector<std::string>& all = _casino->faults();
    std::vector<std::string> taken(all.begin() + long(_takenFaults), all.end());
    _takenFaults = all.size();
    return taken;
}

void TestGame::checkFaults()
{
    for (const std::string& fault : takeFaults())
        ADD_FAILURE() << "the house: " << fault;
}
