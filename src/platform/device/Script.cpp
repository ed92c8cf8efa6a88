#include "device/Script.h"
#include "base/Error.h"
#include "base/Log.h"
#include "time/MainLoop.h"

namespace device {

namespace {
constexpr size_t longestJournal = 1000;
}

Script::Script()
{
    mainLoop().on(MainLoop::Input, bind(&Script::beginFrame));
}

void Script::once(std::string_view act, Value given)
{
    std::erase_if(_waiting, [](const Waiting& one) { return !one.answered; }); // forget requests whose owner has ended
    auto waiting = std::find_if(_waiting.begin(), _waiting.end(), [&](const Waiting& one) { return one.act == act; });
    if (waiting == _waiting.end()) {
        _answers[std::string(act)].once.push_back(std::move(given));
        return;
    }
    Callback<const Value&> answered = std::move(waiting->answered);
    _waiting.erase(waiting);
    answer(given, answered);
}

void Script::always(std::string_view act, Value given)
{
    while (std::any_of(_waiting.begin(), _waiting.end(), [&](const Waiting& one) { return one.act == act; }))
        once(act, given);
    _answers[std::string(act)].always = std::move(given);
}

void Script::usually(std::string_view act, Value given)
{
    if (_answers[std::string(act)].always.isNone())
        always(act, std::move(given));
}

bool Script::knows(std::string_view act) const
{
    const auto found = _answers.find(act);
    return found != _answers.end() && (!found->second.once.empty() || !found->second.always.isNone());
}

void Script::raise(std::string event, Value fields)
{
    _due.push_back({now(), std::move(fields), {}, std::move(event)});
}

void Script::load(const Value& script)
{
    double now = this->now();
    for (const auto& [name, entry] : script.entries()) {
        if (name == "at") {
            for (const Value& event : entry.items())
                _due.push_back({now + event["seconds"].numberOr(0), event, {}, event["raise"].textOr("")});
        } else if (entry.kind() == Value::Kind::List) {
            for (const Value& answer : entry.items())
                once(name, answer);
        } else if (entry.kind() == Value::Kind::Map) {
            always(name, entry);
        } else {
            log(Level::WARNING, "The script says nothing about \"" + std::string(name) + "\": it needs a map or a list of maps.");
        }
    }
}

void Script::write(std::string act, Value fields)
{
    if (_journal.size() == longestJournal)
        _journal.erase(_journal.begin());
    _journal.push_back({std::floor(now() * 1000), std::move(act), std::move(fields)});
}

void Script::ask(Act act, Callback<const Value&> answered)
{
    write(act.name, act.fields);
    Answers& scripted = _answers[act.name];
    if (!scripted.once.empty()) {
        Value given = std::move(scripted.once.front());
        scripted.once.erase(scripted.once.begin());
        answer(given, answered);
    } else if (!scripted.always.isNone()) {
        answer(scripted.always, answered);
    } else if (_panels && !act.answers.empty()) {
        auto pressed = [answers = std::move(act.answers), answered](int button, int choice) {
            Value given = button == Panels::Closed ? answers.back() : answers[button];
            given.set("choice", choice);
            answered(given);
        };
        _panels->show(std::move(act.panel), Bound{std::move(pressed), answered.era()}); // closes when the asking scope ends
    } else if (!act.usual.isNone()) {
        answer(act.usual, answered);
    } else {
        _waiting.push_back({std::move(act.name), std::move(answered)});
    }
}

void Script::show(Panel panel, double seconds, Callback<int> over)
{
    if (_panels)
        _panels->show(std::move(panel), Bound{[over](int button) { over(button); }, over.era()});
    else
        answer(Value::map({{"after", seconds}}), Bound{[over](const Value&) { over(0); }, over.era()});
}

void Script::answer(const Value& given, const Callback<const Value&>& answered)
{
    if (given["answer"] == Value("never"))
        return;
    if (double after = given["after"].numberOr(0); after > 0)
        _due.push_back({now() + after, given, answered, {}});
    else
        mainLoop().post([given, answered] { answered(given); });
}

void Script::beginFrame()
{
    // With a tolerance of a microsecond, so that sixty frames of 1/60 s are a second.
    double now = this->now() + 1e-6;
    std::vector<Due> due;
    std::erase_if(_due, [&](Due& one) {
        if (one.at > now)
            return false;
        due.push_back(std::move(one));
        return true;
    });
    std::stable_sort(due.begin(), due.end(), [](const Due& one, const Due& other) { return one.at < other.at; });
    for (Due& one : due) {
        if (one.event.empty()) {
            mainLoop().post([given = one.answer, answered = one.answered] { answered(given); });
            continue;
        }
        try {
            raised.dispatch(one.event, one.answer);
        } catch (...) {
            report(std::current_exception(), one.event);
        }
    }
}

}
