#include "core/ConsoleModel.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Redact.h"
#include "core/FPSTracker.h"
#include "core/Pattern.h"
#include "core/StringUtil.h"
#include "device/NativeLog.h"
#include "time/MainLoop.h"
#include "time/Time.h"
#include "wiring/Injector.h"

namespace model {

namespace {

const char* colorOf(Level level)
{
    switch (level) {
    case Level::ERROR:
        return "#ff0000";
    case Level::WARNING:
        return "#ffd27f";
    case Level::DEBUG:
        return "#7f7f7f";
    case Level::TRACE:
        return "#81f1b9";
    default:
        return "#ffffff";
    }
}

// The log also contains texts that players have typed.
std::string escaped(std::string_view text)
{
    std::string safe;
    for (char letter : text)
        letter == '&' ? safe += "&amp;" : letter == '<' ? safe += "&lt;" : safe += letter;
    return safe;
}

std::string inQuotes(std::string_view text)
{
    return "\"" + std::string(text) + "\"";
}

void trim(ConsoleModel::History& history)
{
    while (history.size() >= ConsoleModel::MAX_LINES)
        history.pop_front();
}

}

ConsoleModel& ConsoleModel::instance()
{
    return KernelParts::current().injector.get<ConsoleModel>();
}

void ConsoleModel::postConstruct()
{
    mainLoop().on(MainLoop::Input, bind([this](const Frame& frame) { _frame = frame.number; }));
    setLogSink([this](Level level, std::string_view text) { log(level, text); });
}

void ConsoleModel::disposing()
{
    setLogSink(nullptr);
}

void ConsoleModel::log(Level level, std::string_view message)
{
    const bool isWanted = isTracked(level, message);
    History& history = isWanted ? _history : _untracked;
    const std::string begin = stamp(), safe = redact(message);
    const std::string behind = " " + std::string(nameOf(level)) + ": ";
    bool isLastKept = true;
    for (std::string_view line : util::StringUtil::split(safe, '\n')) {
        isLastKept = passesFilter(line);
        if (isLastKept)
            history.push_back({level, begin + behind + std::string(line)});
    }
    trim(history);
    if (!isWanted)
        return;
    if (isLastKept && _nativeLog && (level != Level::TRACE || _nativeLog->takesTraces))
        _nativeLog->write(begin + behind + safe);
    onLogChange.dispatch();
}

std::string ConsoleModel::stamp() const
{
    const Date now{epochNow()};
    const auto second = int64_t(now.milliseconds / 1000) + _time->zoneMinutes(now) * 60;
    char text[64];
    int length = std::snprintf(text, sizeof text, "%02d:%02d:%02d %4d %.0f", int(floorMod(second / 3600, 24)),
        int(floorMod(second / 60, 60)), int(floorMod(second, 60)), int(_frame % 1000), roundHalfUp(_fps->averageFps()));
    return {text, size_t(length)};
}

std::string ConsoleModel::currentLog() const
{
    std::string text;
    for (const Line& line : _history)
        text += "<font size=\"20pt\" color=" + inQuotes(colorOf(line.level)) + ">" + escaped(line.text) + "</font>\n";
    return text;
}

void ConsoleModel::clearLog()
{
    _history.clear();
    _untracked.clear();
    onLogChange.dispatch();
}

bool ConsoleModel::isTracked(Level level, std::string_view message) const
{
    if (_untrackedTypes.contains(util::StringUtil::lowerCase(nameOf(level))))
        return false;
    if (_untrackedLabels.empty())
        return true;
    const std::string lowered = util::StringUtil::lowerCase(message);
    return std::ranges::none_of(_untrackedLabels, [&](const std::string& label) { return lowered.find(label) != lowered.npos; });
}

bool ConsoleModel::passesFilter(std::string_view line) const
{
    return !_filter || _pattern->isFoundIn(line) != _filter->starts_with('!');
}

void ConsoleModel::filter(const std::string& pattern)
{
    _pattern = std::make_shared<util::Pattern>(pattern.substr(pattern.starts_with('!')));
    _filter = pattern;
}

void ConsoleModel::trackLogType(const std::string& level)
{
    _untrackedTypes.erase(util::StringUtil::lowerCase(level));
}

void ConsoleModel::untrackLogType(const std::string& level)
{
    _untrackedTypes.insert(util::StringUtil::lowerCase(level));
}

void ConsoleModel::trackLogLabel(const std::string& label)
{
    _untrackedLabels.erase(util::StringUtil::lowerCase(label));
}

void ConsoleModel::untrackLogLabel(const std::string& label)
{
    if (!label.empty())
        _untrackedLabels.insert(util::StringUtil::lowerCase(label));
}

void ConsoleModel::add(ConsoleCommand command)
{
    if (command.name.empty())
        logError("registerCommand: Command has no name!");
    if (command.name.find(' ') != command.name.npos)
        logError("registerCommand: Command " + inQuotes(command.name) + " has a space in it, it will not work.");
    if (auto known = findCommand(command.name); known != _commands.end()) {
        logWarning("registerCommand: Replacing existing command " + inQuotes(command.name) + ".");
        _commands.erase(known);
    }
    auto place = std::ranges::upper_bound(_commands, command.name, {}, &ConsoleCommand::name);
    _commands.insert(place, std::move(command));
}

std::vector<ConsoleCommand>::iterator ConsoleModel::findCommand(std::string_view name)
{
    using util::StringUtil::lowerCase;
    return std::ranges::find(_commands, lowerCase(name), [](const ConsoleCommand& command) { return lowerCase(command.name); });
}

void ConsoleModel::unregisterCommand(std::string_view name)
{
    if (auto known = findCommand(name); known != _commands.end())
        _commands.erase(known);
    else
        logWarning("unregisterCommand: Could not find command " + inQuotes(name) + " to unregister.");
}

const std::vector<ConsoleCommand>& ConsoleModel::getCommandList()
{
    if (findCommand("help") == _commands.end()) {
        registerCommand("help", bind(&ConsoleModel::help), "[prefix] - List known commands, optionally filtering by prefix.");
        registerCommand("trackLogLabel", bind(&ConsoleModel::trackLogLabel),
            "[label] - Track all logs in the console that has the matching log label.");
        registerCommand("untrackLogLabel", bind(&ConsoleModel::untrackLogLabel),
            "[label] - Untrack all logs in the console that has the matching log label.");
        registerCommand("trackLogType", bind(&ConsoleModel::trackLogType),
            "[type] - Track all logs in the console that has the matching log type.");
        registerCommand("untrackLogType", bind(&ConsoleModel::untrackLogType),
            "[type] - Untrack all logs in the console that has the matching type.");
    }
    return _commands;
}

void ConsoleModel::processLine(std::string_view line)
{
    std::vector<std::string> words;
    for (std::string_view word : util::StringUtil::split(line, ' '))
        words.emplace_back(word);
    getCommandList();
    auto command = findCommand(words[0]);
    if (command == _commands.end())
        return logWarning("processLine: No such command " + inQuotes(words[0]));
    if (util::StringUtil::lowerCase(words[0]) == "exception")
        throw Error("This is a test.");
    try {
        Callback<Words> callback = command->callback;
        callback(Words(words).subspan(1));
    } catch (...) {
        logError(words[0] + ": Error: " + messageOf(std::current_exception()));
    }
}

void ConsoleModel::checkCount(Words words, size_t least, size_t most)
{
    if (words.size() < least || words.size() > most)
        throw Error("Expected " + std::to_string(words.size() < least ? least : most) + " words, got "
            + std::to_string(words.size()) + ".");
}

void ConsoleModel::help(const std::optional<std::string>& prefix)
{
    logMessage("Keyboard shortcuts: ");
    logMessage("[SHIFT]-TAB - Cycle through autocompleted commands.");
    logMessage("Up/Down Arrow - Cycle through history.");
    logMessage("");
    logMessage("Commands:");
    for (const ConsoleCommand& command : getCommandList()) {
        if (command.name.starts_with(prefix.value_or("")))
            logMessage("   " + command.name + " - " + command.docs);
    }
}

}
