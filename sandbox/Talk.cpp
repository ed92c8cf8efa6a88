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

// What a chat line calls for, found by its words. The first match counts.
struct Topic {
    const char* occasion;
    std::initializer_list<std::string_view> words;
};
const Topic topics[] = {{"luck", {"luck", "glück"}}, {"welcome", {"thank", "danke"}},
    {"flattered", {"well done", "well played", "nice hand", "congrat", "gut gemacht", "gut gespielt", "glückwunsch", "bravo"}},
    {"farewell", {" bye", "good night", "see you", "gute nacht", "tschüs", "bis bald"}},
    {"question", {"?", "\u061F", "\uFF1F"}}, // including the Arabic and the Japanese question mark
    {"greet",
        {"hello", " hi ", " hi!", " hi,", " hey", "ahoy", "good evening", "good morning", "hallo", "ahoi", "moin", "guten"}}};

// The client's quick messages, which it writes in the guest's language.
constexpr struct {
    const char *bundle, *key, *occasion;
} quickMessages[] = {{"Poker", "quickChat_1", "flattered"}, {"Poker", "quickChat_2", "flattered"},
    {"Poker", "quickChat_3", "luck"}, {"Poker", "quickChat_4", "welcome"}, {"Poker", "quickChat_5", "comfort"},
    {"Poker", "quickChat_6", "greet"}, {"Social", "floater_popup_thank_you", "welcome"}};

bool isSmiley(const Value& line)
{
    return line.text().starts_with(':');
}

}

Talk::Talk(const Shelf& shelf, std::string_view locale, double now, bool hasSmileys)
    : _shelf(shelf)
    , _hasSmileys(hasSmileys)
    , _dice(uint64_t(now) + 1)
{
    setLocale(locale);
}

void Talk::setLocale(std::string_view locale)
{
    if (_locale == locale && !_language.empty())
        return;
    _locale = locale;
    _language = locale.starts_with("de") ? "de" : "en";
    _lines = chatLines(_shelf, locale);
}

const char* Talk::occasionOf(std::string_view line) const
{
    for (const auto& [bundle, key, occasion] : quickMessages) {
        if (line == _shelf.text(bundle, key, _locale))
            return occasion;
    }
    const std::string text = " " + lowerCase(line) + " ";
    for (const Topic& topic : topics) {
        if (std::ranges::any_of(topic.words, [&](std::string_view word) { return text.find(word) != text.npos; }))
            return topic.occasion;
    }
    return "answer";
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
    std::deque<double>& heard = _heard[guest.who["userId"].toText()];
    while (!heard.empty() && now - heard.front() >= breath)
        heard.pop_front();
    if (heard.size() >= mostLines)
        return false;
    heard.push_back(now);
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

// With a delay, as if the neighbour was typing, one line at a time.
void Talk::answerLater(const Speaker& speaker, const char* occasion, double time)
{
    if (std::ranges::none_of(_replies, [&](const Reply& each) { return each.speaker.who["userId"] == speaker.who["userId"]; }))
        _replies.push_back({time + (2.5 + 3 * _dice.uniform()) * second, speaker, occasion});
}

void Talk::react(const Speaker& speaker, const char* occasion, const std::vector<Speaker>& others, double now)
{
    constexpr double chatty = 0.3;
    if (!happens(odds(speaker, occasion)) || !say(speaker, occasion, now))
        return;
    const Speaker& another = others[size_t(_dice.whole(0, int64_t(others.size()) - 1))];
    const std::string_view what = occasion;
    if (another.who["userId"] != speaker.who["userId"] && happens(chatty))
        answerLater(another, what == "win" ? "praise" : what == "hello" ? "greet" : "answer", now);
}

// Lines that nobody remembers come before those that were said some minutes ago, and personal ones before those that all share.
// Smileys may be repeated.
std::vector<Value> Talk::newLines(const Value& who, const char* occasion, double now) const
{
    constexpr double minutes = 60 * second;
    const Value character = characterOf(who);
    std::vector<Value> lines;
    for (const double memory : {double(INFINITY), 10 * minutes}) {
        const auto isSaid = [&](const Value& line) {
            const auto isSame
                = [&](const Value& each) { return each["message"] == line && now - each["time"].toNumber() < memory; };
            return isSmiley(line) ? !_hasSmileys
                                  : std::ranges::any_of(_said.events(), isSame) || std::ranges::any_of(_before.events(), isSame);
        };
        for (const Value* all : {&character["chat"][_language + "_" + occasion], &_lines[occasion]}) {
            if (lines.empty())
                std::ranges::remove_copy_if(all->items(), std::back_inserter(lines), isSaid);
        }
    }
    return lines;
}

bool Talk::say(const Speaker& speaker, const char* occasion, double now)
{
    const std::vector<Value> lines = newLines(speaker.who, occasion, now);
    if (!lines.empty())
        add(speaker, any(lines).text(), now);
    return !lines.empty();
}

std::string Talk::replyTo(std::string_view letter, const Value& who)
{
    const std::vector<Value> lines = newLines(who, occasionOf(letter), 0);
    return lines.empty() ? "" : any(lines).toText();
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
