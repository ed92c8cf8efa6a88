#include "device/DeviceInfo.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "device/Files.h"
#include <SDL.h>
#include <sys/utsname.h>

namespace device {

namespace {

constexpr const char* identifierFile = "install.id";

ApplicationInfo readApplication(const Files& files)
{
    std::optional<Bytes> text = files.read(Place::App, "application.json", 64 << 10);
    if (!text)
        return {};
    try {
        Value facts = json::read(text->text());
        return {facts["name"].textOr(""), facts["version"].textOr(""), facts["label"].textOr(""), facts["id"].textOr(""),
            facts["description"].textOr(""), facts["domain"].textOr(""), facts["icon"].textOr("")};
    } catch (const DataError& error) {
        log(Level::WARNING, std::string("application.json: ") + error.what());
        return {};
    }
}

// "en_US" becomes "en". Only Chinese keeps a country, because it is written in two ways.
std::string shortened(std::string_view language, std::string_view country)
{
    std::string name(language);
    if (name == "zh")
        name += country == "TW" || country == "HK" || country == "MO" ? "-TW" : "-CN";
    return name;
}

std::vector<std::string> preferredLanguages(std::string_view wanted)
{
    std::vector<std::string> languages;
    if (!wanted.empty()) {
        size_t end = std::min(wanted.find_first_of("-_"), wanted.size());
        languages.push_back(shortened(wanted.substr(0, end), wanted.substr(std::min(end + 1, wanted.size()))));
        return languages;
    }
    SDL_Locale* locales = SDL_GetPreferredLocales();
    for (SDL_Locale* at = locales; at && at->language; ++at) {
        std::string name = shortened(at->language, at->country ? at->country : "");
        if (name.size() >= 2 && std::find(languages.begin(), languages.end(), name) == languages.end())
            languages.push_back(name);
    }
    SDL_free(locales);
    return languages;
}

std::string systemName()
{
    utsname name;
    if (uname(&name) != 0)
        return "Linux";
    std::string release = name.release; // 6.1.0-18-amd64
    size_t dot = release.find('.');
    size_t end = dot == release.npos ? dot : release.find_first_not_of("0123456789", dot + 1);
    return std::string(name.sysname) + " " + release.substr(0, end);
}

bool isIdentifier(std::string_view text)
{
    return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

}

DeviceInfo::DeviceInfo(const StartOptions& options, Files& files)
    : screen(options.screen)
    , languages(preferredLanguages(options.locale))
    , system(systemName())
    , application(readApplication(files))
{
    language = languages.empty() ? "xu" : languages[0];
    if (languages.empty())
        languages.push_back("en");
    runtime = application.version.empty() ? "Desktop" : "Desktop " + application.version;
    capabilities = "OS=" + replaced(system, " ", "%20") + "&R=" + std::to_string(screen.width) + "x"
        + std::to_string(screen.height) + "&DP=" + std::to_string(screen.dpi) + "&V=" + replaced(runtime, " ", "%20");

    // The identifier isn't in the encrypted store, so it survives when the player's data are erased.
    if (std::optional<Bytes> known = files.read(Place::Data, identifierFile, 1024); known && isIdentifier(known->text())) {
        identifier = known->text();
        return;
    }
    identifier = hash::hexadecimal(secureBytes(16));
    isNewInstall = files.write(Place::Data, identifierFile, Bytes(identifier));
}

}
