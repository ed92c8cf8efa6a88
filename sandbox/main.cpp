#include "Casino.h"
#include "Doorway.h"
#include "GuestBook.h"
#include "base/Error.h"
#include "blackjack/Returns.h"
#include "slots/Returns.h"
#include "time/Time.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <pthread.h>
#include <random>

namespace {

constexpr const char* usage = "Usage: sandbox --content DIR [--guests FILE] [--port N] [--seed N] [--no-tour]\n"
                              "       sandbox --content DIR --returns SPINS    prints what each machine pays back";

struct Options {
    int64_t spins = 0; // tried at each machine, instead of opening
    std::string content, guests; // the file that keeps them; none: they are forgotten at the end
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

}

// The game's servers, for players on this machine. Says where on its first line, and runs until it is told to end.
int main(int count, char** arguments)
{
    try {
        const Options options = Options::read(count, arguments);
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGTERM);
        sigaddset(&ends, SIGINT);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);

        const SystemTime time;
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
        {
            const house::Doorway doorway(casino, options.port);
            std::printf("READY http://127.0.0.1:%d/\n", doorway.port());
            std::fflush(stdout);
            int signal = 0;
            sigwait(&ends, &signal);
        }
        if (!options.guests.empty())
            house::GuestBook::write(casino, options.guests);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
