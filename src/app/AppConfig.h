#pragma once
#include <string_view>

class Injector;
class Value;

namespace app {

// The app stores that the game is built for, as named in the configuration.
inline constexpr const char *PLATFORM_IOS = "ios", *PLATFORM_GOOGLE_PLAY = "google_play", *PLATFORM_AMAZON = "amazon";

// Publishes the configuration in the injector: each key of the section "common", then of the platform's section, becomes a named
// value of the type that it has there: Inject<std::string> product{"product"}. Lists become std::vector<std::string>.
void readAppConfig(Injector&, const Value& config, std::string_view platform);

}
