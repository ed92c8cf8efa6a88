#pragma once
#include <string_view>

class Injector;
class Value;

namespace app {

// The stores that the game is made for, as the configuration calls them.
inline constexpr const char *PLATFORM_IOS = "ios", *PLATFORM_GOOGLE_PLAY = "google_play", *PLATFORM_AMAZON = "amazon";

// Each key of the section "common", then of the store's, becomes a value of the injector, of the type that it has there:
// Inject<std::string> product{"product"}; lists are lists of texts.
void readAppConfig(Injector&, const Value& config, std::string_view platform);

}
