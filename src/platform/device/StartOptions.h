#pragma once
#include "device/LifeCycle.h"
#include <span>

namespace device {

struct Screen {
    int width = 1280, height = 720, dpi = 160;
};

// What the command line may say.
struct StartOptions {
    int sandbox = 0; // port of the loopback server that gets all requests
    std::string content = {}; // folder of what ships with the game; beside the program unless given
    std::string home = {}; // folder for this player's files: another one is another device
    Screen screen = {};
    std::string locale = {};
    std::vector<std::string> games = {}; // that are on offer instead of those of the configuration
    Invocation invocation = {};
    std::string script = {}; // file with the answers of the stand-ins
    bool panels = true; // false: the stand-ins answer by themselves
    bool offscreen = false;
    bool trace = false; // the log tells every detail

    static StartOptions read(std::span<const char* const> arguments); // throws std::invalid_argument with a text for the player
    static const char* const usage;
};

}
