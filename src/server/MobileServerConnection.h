#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace service {

// Where the game servers are: each product has one for the players and some for its makers.
struct MobileServerConnection {
    static constexpr const char *PROD = "PROD", *STAGING = "STAGING", *DEV_BLUE = "DEV_BLUE", *DEV_GREEN = "DEV_GREEN",
                                *DEV_ORANGE = "DEV_ORANGE", *DEV_BLACK = "DEV_BLACK";

    // The base address, "https://vsrstaging.game.example/"; none for an environment that does not exist.
    static std::optional<std::string> connection(std::string_view prefix, std::string_view environment, std::string_view domain);
};

}
