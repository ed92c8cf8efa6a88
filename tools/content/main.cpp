#include "Packer.h"
#include <chrono>
#include <cstdio>

// pack CONTENT MADE: brings what the game reads up to date with its sources.
int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs("Usage: pack CONTENT MADE\n", stderr);
        return 2;
    }
    try {
        // Pictures and tunes take minutes when there are none yet.
        constexpr std::chrono::seconds pause(5);
        auto told = std::chrono::steady_clock::now();
        const auto tell = [&](std::string_view step, size_t done, size_t all) {
            if (std::chrono::steady_clock::now() - told < pause)
                return;
            told = std::chrono::steady_clock::now();
            const char* what = step == "sounds" ? "Playing music"
                : step == "fonts"               ? "Drawing letters"
                : step == "sheets"              ? "Drawing pictures"
                                                : "Packing";
            std::printf("%s: %zu of %zu\n", what, done, all);
            std::fflush(stdout);
        };
        const pack::Outcome outcome = pack::packContent(arguments[1], arguments[2], tell);
        if (outcome.made)
            std::printf("%d pieces of content packed.\n", outcome.made);
        for (const std::string& error : outcome.errors)
            std::fprintf(stderr, "%s\n", error.c_str());
        return outcome.errors.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
