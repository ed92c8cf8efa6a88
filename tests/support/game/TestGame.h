#pragma once
#include "Casino.h"
#include "Doorway.h"
#include "desktop/Device.h"
#include "net/Http.h"
#include "net/scripted/ScriptedTransport.h"
#include "support/TestDevice.h"
#include <optional>

// What the packer makes of the game's content, brought up to date before its first use.
const std::string& packedContent();
const house::Shelf& packedShelf();

// What the sockets carry, without them.
net::WireAnswer answerOf(house::Casino&, const net::WireRequest&);

// The game and its house in one process, on a clock stepped by hand: what takes a minute in the game takes no time here. With
// sockets the same requests go through the real network, and frames take their time. A fault of the house that the test does not
// take fails it.
class TestGame : public TestKernel {
public:
    enum Line { InProcess, Sockets };
    // On a device that has had the game before, and one of that screen and language.
    explicit TestGame(Line = InProcess, const TestHome* device = nullptr, device::StartOptions = {});
    ~TestGame();

    static constexpr const char* server = "https://vsr.vesperoll.example/";

    // Asks as the game does and gives the answer; one that has not come after so many seconds is undefined.
    std::optional<net::HttpAnswer> send(net::HttpRequest, double seconds = 5);
    void frames(int count, double elapsed = 1.0 / 60) override; // in true time where there are sockets
    bool waitFor(const std::function<bool()>& isThere, double seconds = 5);
    // A form to the game's server, with this session's cookie; while there is none, as whoever has logged in last.
    Value ask(const std::string& path, net::Form = {});
    std::string session;

    void reopenHouse(); // as after a restart of the server: all guests are forgotten
    void playAt(house::Casino& other) { _other = &other; } // which stays when this game ends
    house::Casino& casino() { return _other ? *_other : *_casino; }
    int asked(std::string_view path, std::string_view fields = {}); // requests to this path whose form contains these fields
    std::vector<std::string> takeFaults();

    TestHome home; // this player's files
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
    Scope _scope;
};
