#pragma once
#include "device/LifeCycle.h"
#include <span>

namespace device {

struct Screen {
    int width = 1280, height = 720, dpi = 160;
};

// The options of the command line.
struct StartOptions {
    int sandbox = 0; // port of the loopback server that gets all requests
    std::string content = {}; // folder with the game's packed content; if empty, the one beside the program
    std::string home = {}; // folder for this player's files; another folder acts as another device
    Screen screen = {};
    std::string locale = {};
    std::vector<std::string> games = {}; // of those in the configuration, only these are offered
    Invocation invocation = {};
    std::string script = {}; // file with scripted answers, see Script.h
    bool panels = true; // false: the player isn't asked to answer for the store, ads and so on
    bool offscreen = false;
    bool trace = false; // logs every detail

    static StartOptions read(std::span<const char* const> arguments); // throws std::invalid_argument with a text for the player
    static const char* const usage;
};

}
