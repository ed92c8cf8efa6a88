#include "Casino.h"
#include "DoorSign.h"
#include "Doorway.h"
#include "GuestBook.h"
#include "base/Error.h"
#include "blackjack/Returns.h"
#include "slots/Returns.h"
#include "time/BootTime.h"
#include "time/Time.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <malloc.h>
#include <mutex>
#include <optional>
#include <pthread.h>
#include <random>

namespace {

constexpr const char* usage = "Usage: sandbox --content DIR [--guests FILE [--players FILE]] [--port N] [--seed N] [--no-tour]\n"
                              "       sandbox --content DIR --returns SPINS    prints what each machine pays back";

struct Options {
    int64_t spins = 0; // spins to try at each machine instead of serving; 0: serve
    std::string content, guests; // the file of guests; empty: they aren't stored
    std::string players; // the file that running clients lock: the server ends when no client is left
    int port = 0;
    house::HouseRules rules{.seed = std::random_device()(), .hasTour = true};

    static Options read(int count, char** arguments)
    {
        Options options;
        for (int at = 1; at < count; ++at) {
            const std::string_view name = arguments[at];
            if (name == "--no-tour") {
                options.rules.hasTour = false;
                continue;
            }
            if (++at == count)
                throw Error(usage);
            if (name == "--content")
                options.content = arguments[at];
            else if (name == "--guests")
                options.guests = arguments[at];
            else if (name == "--players")
                options.players = arguments[at];
            else if (name == "--port")
                options.port = std::atoi(arguments[at]);
            else if (name == "--seed")
                options.rules.seed = std::strtoull(arguments[at], nullptr, 10);
            else if (name == "--returns")
                options.spins = std::atoll(arguments[at]);
            else
                throw Error("there is no option " + std::string(name));
        }
        if (options.content.empty())
            throw Error(usage);
        return options;
    }
};

// Writes the file of guests whenever it has changed. An error is printed once, until writing works again.
class Keeper {
public:
    explicit Keeper(std::string path)
        : _path(std::move(path))
    {
    }

    // Several threads may call this. `written` gives the text in its turn, so that no older one replaces a newer one. False if it
    // can't be stored.
    bool keep(const std::function<std::string()>& written)
    {
        if (_path.empty())
            return true;
        std::lock_guard lock(_mutex);
        try {
            std::string text = written();
            if (text != _text)
                house::GuestBook::save(text, _path);
            _text = std::move(text);
            _hasFailed = false;
        } catch (const Error& error) {
            if (!std::exchange(_hasFailed, true))
                std::fprintf(stderr, "%s\n", error.what());
        }
        return !_hasFailed;
    }

private:
    const std::string _path;
    std::mutex _mutex; // guards the members below
    std::string _text;
    bool _hasFailed = false;
};

// Unlike the steady clock, this one goes on while the computer sleeps, so that the games of the house do, too.
class HouseTime : public SystemTime {
public:
    double now() const override { return secondsSinceBoot() - _start; }

private:
    const double _start = secondsSinceBoot();
};

// Waits a second. True when a signal asks the server to end, or all clients have ended.
bool closes(const sigset_t& ends, const house::Players& players)
{
    const timespec second{.tv_sec = 1, .tv_nsec = 0};
    return sigtimedwait(&ends, nullptr, &second) > 0 || players.haveLeft();
}

}

// The game server for players on this machine. Prints "READY <address>" and runs until it is told to end. If another server
// already uses the same file of guests, it prints that one's address and ends.
int main(int count, char** arguments)
{
    mallopt(M_ARENA_MAX, 1); // otherwise the allocator keeps a megabyte or more for each thread that has ever answered
    try {
        const Options options = Options::read(count, arguments);
        const HouseTime time;
        const auto say = [](const std::string& address) {
            std::printf("READY %s\n", address.c_str());
            std::fflush(stdout);
        };
        std::optional<house::DoorSign> sign;
        if (!options.guests.empty() && !sign.emplace(options.guests).other().empty()) {
            say(sign->other());
            return 0;
        }
        const house::Players players(options.players);
        const house::Shelf shelf(options.content);
        if (options.spins) {
            std::fputs(house::returnsShown(shelf, options.spins, options.rules.seed).c_str(), stdout);
            std::fputs(house::blackjack::returnsShown(shelf, options.spins, options.rules.seed).c_str(), stdout);
            return 0;
        }
        house::Casino casino(shelf, time, options.rules);
        casino.plan().read(shelf.json("news.json"));
        if (!options.guests.empty())
            house::GuestBook::read(casino, options.guests);
        Keeper book(options.guests);
        sigset_t ends;
        sigemptyset(&ends);
        for (int signal : {SIGTERM, SIGINT, SIGHUP})
            sigaddset(&ends, signal);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);
        {
            const auto keep = [&](house::Doorway& doorway) {
                return book.keep([&] {
                    std::string text;
                    doorway.alone([&] { text = house::GuestBook::text(casino); });
                    return text;
                });
            };
            house::Doorway doorway(casino, options.port, keep);
            const std::string address = "http://127.0.0.1:" + std::to_string(doorway.port()) + "/";
            if (sign)
                sign->hang(address);
            say(address);
            double next = 0;
            while (!closes(ends, players)) {
                const double begin = time.now();
                if (begin < next)
                    continue;
                keep(doorway);
                // With thousands of guests it takes long, and the players wait meanwhile. If the computer has slept in between,
                // it only seems long.
                constexpr double longestPause = 60; // seconds
                next = begin + std::min((time.now() - begin) * 20, longestPause);
            }
            if (sign)
                sign->takeDown();
        }
        return !book.keep([&] { return house::GuestBook::text(casino); });
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
