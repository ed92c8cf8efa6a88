#include "Talk.h"
#include "People.h"
#include "Shelf.h"
#include "base/Text.h"
#include <algorithm>

namespace house {

namespace {

constexpr double second = 1000; // milliseconds
constexpr size_t mostLines = 4; // lines that a guest may write within `breath`
constexpr double breath = 6 * second;

// The occasion of a chat line, found by its words, which include those of the client's quick messages. The first match counts.
struct Topic {
    const char* occasion;
    std::initializer_list<std::string_view> words;
};
const Topic topics[] = {{"luck", {"luck", "glück"}}, {"welcome", {"thank", "danke", "well done", "gut gemacht", "bravo"}},
    {"question", {"?", "\u061F", "\uFF1F"}}, // including the Arabic and the Japanese question mark
    {"greet", {"hello", " hi ", " hey", "ahoy", "good evening", "hallo", "ahoi", "moin", "guten"}}};

const char* occasionOf(std::string_view line)
{
    const std::string text = " " + lowerCase(line) + " ";
    for (const Topic& topic : topics) {
        if (std::ranges::any_of(topic.words, [&](std::string_view word) { return text.find(word) != text.npos; }))
            return topic.occasion;
    }
    return "answer";
}

}

Talk::Talk(const Shelf& shelf, std::string_view locale, double now)
    : _shelf(shelf)
    , _language(locale.starts_with("de") ? "de" : "en")
    , _lines(chatLines(shelf, locale))
    , _dice(uint64_t(now) + 1)
{
}

// Some neighbours have a character of their own; the others share four.
Value Talk::characterOf(const Value& who) const
{
    constexpr int shared = 4, figure = 5;
    const std::string id = who["userId"].toText();
    for (int i = figure + 1;; ++i) {
        const Value& own = _shelf.spec("ChattyPersonality", i);
        if (own.isNone())
            break;
        if (std::ranges::find(own["players"].items(), Value(id)) != own["players"].items().end())
            return own;
    }
    return _shelf.spec("ChattyPersonality", id.starts_with('-') ? figure : 1 + who["userId"].toInt32() % shared);
}

double Talk::odds(const Speaker& speaker, const char* occasion) const
{
    return characterOf(speaker.who)["chatProbabilty"][occasion].numberOr(0.5);
}

bool Talk::hear(const Speaker& guest, std::string_view line, const std::vector<Speaker>& others, double now)
{
    while (!_heard.empty() && now - _heard.front() >= breath)
        _heard.pop_front();
    if (_heard.size() >= mostLines)
        return false;
    _heard.push_back(now);
    add(guest, line, now);
    if (others.empty())
        return true;
    const std::string text = lowerCase(line);
    const auto named = std::ranges::find_if(others, [&](const Speaker& each) {
        const std::string name = lowerCase(each.who["firstName"].toText());
        return !name.empty() && text.find(name) != text.npos;
    });
    const size_t anybody = size_t(_dice.whole(0, int64_t(others.size()) - 1));
    const char* occasion = occasionOf(line);
    answerLater(named == others.end() ? others[anybody] : *named, occasion, now);
    if (const Speaker& another = others[(anybody + 1) % others.size()];
        others.size() > 1 && named == others.end() && happens(odds(another, "answer") / 3))
        answerLater(another, occasion, now + 2 * second);
    return true;
}

void Talk::repeat(const Speaker& guest, std::string_view line, double now)
{
    add(guest, line, now);
}

void Talk::admire(const std::vector<Speaker>& others, double now)
{
    if (others.empty())
        return;
    const size_t first = size_t(_dice.whole(0, int64_t(others.size()) - 1));
    for (size_t i = 0; i < others.size(); ++i) {
        const Speaker& each = others[(first + i) % others.size()];
        if (i == 0 || happens(odds(each, "praise") / 2))
            answerLater(each, "praise", now + (2 + 3 * double(i)) * second);
    }
}

// With a delay, as if the neighbour was typing.
void Talk::answerLater(const Speaker& speaker, const char* occasion, double time)
{
    _replies.push_back({time + (2.5 + 3 * _dice.uniform()) * second, speaker, occasion});
}

void Talk::react(const Speaker& speaker, const char* occasion, const std::vector<Speaker>& others, double now)
{
    constexpr double chatty = 0.3;
    if (!happens(odds(speaker, occasion)))
        return;
    say(speaker, occasion, now);
    const Speaker& another = others[size_t(_dice.whole(0, int64_t(others.size()) - 1))];
    const std::string_view what = occasion;
    if (another.who["userId"] != speaker.who["userId"] && happens(chatty))
        answerLater(another, what == "win" ? "praise" : what == "hello" ? "greet" : "answer", now);
}

void Talk::say(const Speaker& speaker, const char* occasion, double now)
{
    const Value character = characterOf(speaker.who);
    const Value& own = character["chat"][_language + "_" + occasion];
    const Value& lines = own.size() ? own : _lines[_lines.has(occasion) ? occasion : "answer"];
    std::vector<std::string_view> fresh;
    for (const Value& line : lines.items()) {
        if (std::ranges::none_of(_said.events(), [&](const Value& each) { return each["message"] == line; }))
            fresh.push_back(line.text());
    }
    if (fresh.empty()) {
        for (const Value& line : lines.items())
            fresh.push_back(line.text());
    }
    if (!fresh.empty())
        add(speaker, fresh[size_t(_dice.whole(0, int64_t(fresh.size()) - 1))], now);
}

void Talk::add(const Speaker& speaker, std::string_view message, double now)
{
    _said.add(Value::map({{"type", "Chat"}, {"sender", speaker.who}, {"seatNumber", speaker.seat}, {"message", message}}), now);
}

void Talk::leave(const Value& userId)
{
    std::erase_if(_replies, [&](const Reply& each) { return each.speaker.who["userId"] == userId; });
}

void Talk::playOn(double now)
{
    std::ranges::sort(_replies, {}, &Reply::time);
    const auto due = std::ranges::upper_bound(_replies, now, {}, &Reply::time);
    const std::vector<Reply> said(_replies.begin(), due);
    _replies.erase(_replies.begin(), due);
    for (const Reply& each : said)
        say(each.speaker, each.occasion, each.time);
}

}
