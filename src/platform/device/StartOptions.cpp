#include "device/StartOptions.h"
#include <stdexcept>

namespace device {

const char* const StartOptions::usage = R"(Options:
  --home DIR              keep this player's files in DIR: another folder is another device
  --screen 1136x640@326   size in pixels and density of the device's screen
  --locale xx             language of the device
  --games slots,keno      offer only these games
  --sandbox PORT          send all requests to the loopback server at PORT
  --open ADDRESS          start through a link
  --notification TEXT     start through a push notice
  --script FILE           answers of store, ads, social network and the like
  --no-panels             let these answer by themselves
  --offscreen             play without a window
  --trace                 print the log, in every detail
  --help                  show this
)";

namespace {

int readWhole(std::string_view text, int least, int most)
{
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < least || number > most)
        throw std::invalid_argument(
            "\"" + std::string(text) + "\" is not a number from " + std::to_string(least) + " to " + std::to_string(most) + ".");
    return number;
}

Screen readScreen(std::string_view text)
{
    size_t times = text.find('x'), at = text.find('@');
    if (times == text.npos || at == text.npos || at < times)
        throw std::invalid_argument("A screen is given like 1136x640@326, not \"" + std::string(text) + "\".");
    return {readWhole(text.substr(0, times), 320, 8192), readWhole(text.substr(times + 1, at - times - 1), 320, 8192),
        readWhole(text.substr(at + 1), 50, 1000)};
}

std::vector<std::string> readList(std::string_view text)
{
    std::vector<std::string> names;
    for (size_t end = 0; end != text.npos; text.remove_prefix(end == text.npos ? 0 : end + 1)) {
        end = text.find(',');
        names.emplace_back(text.substr(0, end));
        if (names.back().empty())
            throw std::invalid_argument("Names are given like slots,keno, with a comma between them.");
    }
    return names;
}

bool isAddress(std::string_view text)
{
    size_t colon = text.find(':');
    return colon != text.npos && colon > 0 && std::isalpha(uint8_t(text[0]))
        && std::all_of(text.begin(), text.begin() + colon,
            [](char c) { return std::isalnum(uint8_t(c)) || c == '+' || c == '-' || c == '.'; });
}

}

StartOptions StartOptions::read(std::span<const char* const> arguments)
{
    StartOptions options;
    for (size_t at = 0; at < arguments.size(); ++at) {
        std::string_view name = arguments[at];
        auto value = [&]() -> std::string {
            if (at + 1 == arguments.size())
                throw std::invalid_argument(std::string(name) + " needs a value.");
            return arguments[++at];
        };
        if (name == "--sandbox")
            options.sandbox = readWhole(value(), 1, 65535);
        else if (name == "--home")
            options.home = value();
        else if (name == "--screen")
            options.screen = readScreen(value());
        else if (name == "--locale")
            options.locale = value();
        else if (name == "--games")
            options.games = readList(value());
        else if (name == "--open")
            options.invocation = {"openUrl", {value()}};
        else if (name == "--notification")
            options.invocation = {"notification", {value()}};
        else if (name == "--script")
            options.script = value();
        else if (name == "--no-panels")
            options.panels = false;
        else if (name == "--offscreen")
            options.offscreen = true;
        else if (name == "--trace")
            options.trace = true;
        else if (name.starts_with("--"))
            throw std::invalid_argument("There is no option " + std::string(name) + ".");
        else
            options.invocation.arguments.emplace_back(name);
    }
    Invocation& start = options.invocation;
    if (start.reason == "standard" && !start.arguments.empty() && isAddress(start.arguments[0]))
        start.reason = "openUrl";
    return options;
}

}
