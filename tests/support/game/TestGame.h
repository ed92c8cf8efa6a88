#pragma once
#include "Casino.h"
#include "Doorway.h"
#include "desktop/Device.h"
#include "net/Http.h"
#include "net/scripted/ScriptedTransport.h"
#include "support/TestDevice.h"
#include <optional>

// The folder of the packed content, which is updated on the first call.
const std::string& packedContent();
const house::Shelf& packedShelf();

// Passes a request to the server directly, without a network.
net::WireAnswer answerOf(house::Casino&, const net::WireRequest&);

// The game's services and a server in one process. By default time is stepped by the test, so a minute of the game takes no time.
// With Sockets, requests use the real network and time is real. An error that the server reports fails the test unless it calls
// takeFaults().
class TestGame : public TestKernel {
public:
    enum Line { InProcess, Sockets };
    // device: files of an earlier start of the game, or null.
    explicit TestGame(Line = InProcess, const TestHome* device = nullptr, device::StartOptions = {});
    ~TestGame();

    static constexpr const char* server = "https://vsr.vesperoll.example/";

    // Sends a request and waits for its answer, at most so many seconds.
    std::optional<net::HttpAnswer> send(net::HttpRequest, double seconds = 5);
    void frames(int count, double elapsed = 1.0 / 60) override; // in real time with Sockets
    bool waitFor(const std::function<bool()>& isThere, double seconds = 5);
    // Sends a form to the game server with `session` as cookie; if that is empty, with the session of the last login.
    Value ask(const std::string& path, net::Form = {});
    std::string session;

    void reopenHouse(); // restarts the server without its guests
    void openHarbours(); // all machines on the map, for everybody who has an account
    void playAt(house::Casino& other) { _other = &other; } // uses another server, which must outlive this game
    house::Casino& casino() { return _other ? *_other : *_casino; }
    int asked(std::string_view path, std::string_view fields = {}); // requests to this path with these fields
    std::vector<std::string> takeFaults();

    TestHome home; // this player's files, unless a device was given
    device::StartOptions options;

private:
    void openHouse();
    void checkFaults();

    const Line _line;
    std::string _newest; // session
    std::optional<house::Casino> _casino;
    house::Casino* _other = nullptr;
    std::optional<house::Doorway> _doorway;
    size_t _takenFaults = 0;
};
