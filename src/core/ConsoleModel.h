#pragma once
#include "base/Log.h"
#include "reflect/Names.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <memory>
#include <set>
#include <span>

template <> inline constexpr auto Names<Level> = texts("ERROR", "WARNING", "MESSAGE", "DEBUG", "INFO", "TRACE");

class Time;

namespace device {
class NativeLog;
}
namespace util {
class FPSTracker;
class Pattern;
}

namespace model {

using Words = std::span<const std::string>;
template <class T> inline constexpr bool isOptionalWord = false;
template <class T> inline constexpr bool isOptionalWord<std::optional<T>> = true;

// A command that can be typed into the console window.
struct ConsoleCommand {
    std::string name, docs;
    Callback<Words> callback;
};

// The game's log. Keeps the last lines for the console window and for error reports, with secrets removed, and runs the commands
// that are typed into that window.
class ConsoleModel : public Scoped {
public:
    static constexpr size_t MAX_LINES = 1000;
    struct Line {
        Level level;
        std::string text; // starts with the time, the frame number and the frame rate
    };
    using History = std::deque<Line>;

    static ConsoleModel& instance();

    void log(Level, std::string_view message);
    void logError(std::string_view message) { log(Level::ERROR, message); }
    void logWarning(std::string_view message) { log(Level::WARNING, message); }
    void logMessage(std::string_view message) { log(Level::MESSAGE, message); }
    void logDebug(std::string_view message) { log(Level::DEBUG, message); }
    void logTrace(std::string_view message) { log(Level::TRACE, message); }

    const History& consoleHistory() const { return _history; }
    const History& untrackedHistory() const { return _untracked; } // lines of types and labels that are switched off
    std::string currentLog() const; // the history as rich text, coloured by level
    Signal<> onLogChange;
    void clearLog();

    // Only lines that match the pattern are kept; with "!" in front of it, only lines that don't match.
    void filter(const std::string& pattern);
    void unfilter() { _filter.reset(); }
    const std::optional<std::string>& getFilter() const { return _filter; }
    void trackLogType(const std::string& level);
    void untrackLogType(const std::string& level);
    void trackLogLabel(const std::string& label); // a label is any part of a message
    void untrackLogLabel(const std::string& label);

    // The function's parameters are the words after the command's name: texts, whole numbers, or an optional last one. A wrong
    // number of words is logged as an error.
    template <class F> void registerCommand(std::string name, Bound<F> function, std::string docs = {})
    {
        auto takeWords = takingWords(ParametersOf<F>(), std::move(function.function));
        add({std::move(name), std::move(docs), Bound<decltype(takeWords)>{std::move(takeWords), std::move(function.era)}});
    }
    void unregisterCommand(std::string_view name);
    const std::vector<ConsoleCommand>& getCommandList(); // by name
    void processLine(std::string_view line);

    bool consoleVisible = false; // while true, other screens ignore the keyboard

protected:
    void postConstruct() override;
    void disposing() override;

private:
    template <class... P, class F> static auto takingWords(Parameters<P...>, F function)
    {
        return [function = std::move(function)](Words words) mutable {
            checkCount(words, (0 + ... + !isOptionalWord<std::remove_cvref_t<P>>), sizeof...(P));
            [&]<size_t... I>(std::index_sequence<I...>)
            {
                function(wordAs<std::remove_cvref_t<P>>(words, I)...);
            }
            (std::index_sequence_for<P...>());
        };
    }
    template <class T> static T wordAs(Words words, size_t place)
    {
        if constexpr (isOptionalWord<T>)
            return place < words.size() ? T(wordAs<typename T::value_type>(words, place)) : T();
        else if constexpr (std::is_arithmetic_v<T>)
            return T(toInt32(readNumber(words[place])));
        else
            return words[place];
    }
    static void checkCount(Words, size_t least, size_t most);

    bool isTracked(Level, std::string_view message) const;
    bool passesFilter(std::string_view line) const;
    std::string stamp() const;
    void add(ConsoleCommand);
    std::vector<ConsoleCommand>::iterator findCommand(std::string_view name);
    void help(const std::optional<std::string>& prefix);

    Inject<Time> _time;
    Inject<util::FPSTracker> _fps;
    InjectOptional<device::NativeLog> _nativeLog;
    History _history, _untracked;
    std::optional<std::string> _filter;
    std::shared_ptr<const util::Pattern> _pattern; // of the filter
    std::set<std::string> _untrackedTypes, _untrackedLabels; // in lower case
    std::vector<ConsoleCommand> _commands;
    uint64_t _frame = 0;
};

}
