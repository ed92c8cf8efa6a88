#include "device/Browser.h"
#include "base/Log.h"
#include "device/Clipboard.h"
#include "device/Script.h"
#include "net/Address.h"
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace device {

bool Browser::open(const std::string& address, bool sameWindow)
{
    if (address.starts_with("market:")) {
        openStorePage(address);
        return true;
    }
    std::optional<net::Address> page = _addresses->admit(address);
    if (!page) {
        log(Level::WARNING, "Not opened, no address of the web: " + address);
        return false;
    }
    constexpr double doubleClick = 0.5; // seconds
    if (address == _latest && now() - _latestAt < doubleClick)
        return true;
    _latest = address;
    _latestAt = now();
    Value fields = Value::map({{"address", address}, {"sameWindow", sameWindow}});
    _script->ask({.name = "browser.open", .fields = fields, .usual = outcome("opened")},
        bind([this, text = page->text, wire = _addresses->wire(*page)](const Value& answer) {
            if (answer["answer"] == Value("opened") && _script->hasPlayer())
                launch(text, wire);
        }));
    return true;
}

void Browser::openStorePage(const std::string& address)
{
    Act act{.name = "browser.open", .fields = Value::map({{"address", address}}), .usual = outcome("opened")};
    act.panel = {.title = "Store", .text = "The page of this game.", .buttons = {"Rate", "Close"}};
    act.answers = {outcome("rated"), outcome("closed")};
    _script->ask(std::move(act), bind([] {}));
}

void Browser::launch(const std::string& address, const std::string& wire)
{
    // The sound of a browser that starts now would crackle with the short reserve that suits the game.
    std::string words[] = {"env", "-u", "PULSE_LATENCY_MSEC", "-u", "PIPEWIRE_LATENCY", "xdg-open", wire};
    char* arguments[std::size(words) + 1] = {};
    std::ranges::transform(words, arguments, [](std::string& word) { return word.data(); });
    pid_t process = 0;
    if (posix_spawnp(&process, "env", nullptr, nullptr, arguments, environ) == 0)
        watch(process, address);
    else
        show(address);
}

// xdg-open may run as long as the browser. If it fails, a panel shows the address.
void Browser::watch(int process, const std::string& address)
{
    timeout(500, [this, process, address] {
        int status = 0;
        if (waitpid(process, &status, WNOHANG) == 0)
            watch(process, address);
        else if (!WIFEXITED(status) || WEXITSTATUS(status) != 0)
            show(address);
    });
}

void Browser::show(const std::string& address)
{
    _script->show({.title = "Web page", .text = address, .buttons = {"Copy", "Close"}}, 0, bind([this, address](int button) {
        if (button == 0)
            _clipboard->set(address);
    }));
}

}
