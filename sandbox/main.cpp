#include "Casino.h"
#include "Doorway.h"
#include "base/Error.h"
#include "time/Time.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <pthread.h>

namespace {

struct Options {
    std::string content;
    int port = 0;

    static Options read(int count, char** arguments)
    {
        Options options;
        for (int at = 1; at + 1 < count; at += 2) {
            const std::string_view name = arguments[at];
            if (name == "--content")
                options.content = arguments[at + 1];
            else if (name == "--port")
                options.port = std::atoi(arguments[at + 1]);
            else
                throw Error("there is no option " + std::string(name));
        }
        if (options.content.empty() || count % 2 == 0)
            throw Error("Usage: sandbox --content DIR [--port N]");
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
        house::Casino casino(shelf, time);
        casino.plan().read(shelf.json("news.json"));
        const house::Doorway doorway(casino, options.port);
        std::printf("READY http://127.0.0.1:%d/\n", doorway.port());
        std::fflush(stdout);

        int signal = 0;
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
