#include "Plan.h"
#include "base/Error.h"
#include "base/Numbers.h"

namespace house {

namespace {

constexpr std::string_view kinds[] = {"Status", "Fail", "Bare", "Silence", "HangUp", "Slow", "Trickle", "Cut", "Html", "Garbled",
    "Short", "Holes", "Reopened", "Release", "Banned", "TooOld"};

bool isMeant(std::string_view pattern, std::string_view path)
{
    return pattern.ends_with('*') ? path.starts_with(pattern.substr(0, pattern.size() - 1)) : path == pattern;
}

}

Mishap Mishap::read(const Value& row)
{
    const auto kind = std::ranges::find(kinds, row["kind"].text());
    if (kind == std::end(kinds) || row["path"].kind() != Value::Kind::Text)
        throw DataError("a mishap has a path and a kind", row);
    const Mishap usual;
    return {.path = row["path"].toText(),
        .kind = Kind(kind - kinds),
        .times = toInt32(row["times"].numberOr(usual.times)),
        .after = toInt32(row["after"].numberOr(usual.after)),
        .status = toInt32(row["status"].numberOr(usual.status)),
        .seconds = row["seconds"].numberOr(usual.seconds),
        .message = row["message"].textOr(usual.message),
        .code = row["code"]};
}

News News::read(const Value& row)
{
    News news{.after = row["after"].numberOr(0), .event = row["event"], .reward = row["reward"], .daily = row["daily"]};
    const Value& first = news.daily.size() ? news.daily[0] : news.event.isNone() ? news.reward : news.event;
    if (first["_type"].text().empty())
        throw DataError("news are an event or a reward with its _type", row);
    return news;
}

Mishap Plan::strike(std::string_view path)
{
    for (auto mishap = _mishaps.begin(); mishap != _mishaps.end(); ++mishap) {
        if (!isMeant(mishap->path, path) || (mishap->after > 0 && mishap->after--))
            continue;
        Mishap due = *mishap;
        if (mishap->times > 0 && --mishap->times == 0)
            _mishaps.erase(mishap);
        return due;
    }
    return {.kind = Mishap::None};
}

std::optional<Wish> Plan::nextSpin()
{
    if (_spins.empty())
        return {};
    Wish wish = std::move(_spins.front());
    _spins.pop_front();
    return wish;
}

Value Plan::next(std::string_view kind)
{
    const auto wishes = _wishes.find(kind);
    if (wishes == _wishes.end() || wishes->second.empty())
        return {};
    Value wish = std::move(wishes->second.front());
    wishes->second.pop_front();
    return wish;
}

void Plan::read(const Value& plan)
{
    for (const auto& [kind, wished] : plan.entries()) {
        if (kind == "mishaps" || kind == "spins" || kind == "news" || kind == "tags")
            continue;
        if (wished.kind() != Value::Kind::List)
            wish(kind, wished);
        for (const Value& each : wished.items())
            wish(kind, each);
    }
    std::vector<News> news;
    for (const Value& row : plan["news"].items())
        news.push_back(News::read(row));
    std::vector<Wish> spins;
    for (const Value& wish : plan["spins"].items())
        spins.push_back(Wish::read(wish));
    std::vector<Mishap> mishaps;
    for (const Value& row : plan["mishaps"].items())
        mishaps.push_back(Mishap::read(row));
    if (plan.has("cheats"))
        allowsCheats = plan["cheats"].truth();
    if (mishaps.empty())
        clearMishaps();
    std::ranges::move(mishaps, std::back_inserter(_mishaps));
    std::ranges::move(spins, std::back_inserter(_spins));
    std::ranges::move(news, std::back_inserter(_news));
    for (const Value& tag : plan["tags"].items())
        _tags.push_back(tag.toText());
}

}
