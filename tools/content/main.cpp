#include "Packer.h"
#include <cstdio>

// pack CONTENT MADE: updates the packed content in MADE from its sources in CONTENT.
int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs("Usage: pack CONTENT MADE\n", stderr);
        return 2;
    }
    try {
        const pack::Outcome outcome = pack::packContent(arguments[1], arguments[2]);
        if (outcome.made)
            std::printf("%d %s of content packed.\n", outcome.made, outcome.made == 1 ? "piece" : "pieces");
        for (const std::string& error : outcome.errors)
            std::fprintf(stderr, "%s\n", error.c_str());
        return outcome.errors.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
