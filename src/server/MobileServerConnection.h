#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace service {

// Addresses of the game servers: each product has one for players and several for development.
struct MobileServerConnection {
    static constexpr const char *PROD = "PROD", *STAGING = "STAGING", *DEV_BLUE = "DEV_BLUE", *DEV_GREEN = "DEV_GREEN",
                                *DEV_ORANGE = "DEV_ORANGE", *DEV_BLACK = "DEV_BLACK";

    // The base address, such as "https://vsrstaging.game.example/". Nullopt for an unknown environment.
    static std::optional<std::string> connection(std::string_view prefix, std::string_view environment, std::string_view domain);
};

}
