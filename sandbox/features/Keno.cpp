#include "Keno.h"
#include "Bar.h"
#include "Casino.h"
#include "Limits.h"
#include "base/Numbers.h"
#include <set>

namespace house {

namespace {

constexpr double cheapestDraw = 4; // chips

// The wished result of the next draw, or the planned one of a new guest.
Value kenoWish(Turn& turn)
{
    Value wish = Value::map();
    for (const char* kind : {"balls", "catch", "gold"}) {
        if (Value next = turn.casino.plan().next(kind); !next.isNone())
            wish.set(kind, std::move(next));
    }
    if (wish.size() || !turn.casino.rules.hasTour)
        return wish;
    const Value tour = turn.casino.shelf().json("tour.json")["keno"];
    const size_t draw = size_t(turn.guest.counters["kenoDraws"]);
    return draw < tour.size() ? tour[draw] : wish;
}

Answer drawKeno(Turn& turn)
{
    const Fields& form = turn.request.form;
    Guest& guest = turn.guest;
    const Value& spec = turn.casino.shelf().spec("KenoSpec", form.number("specId"));
    const double wager = form.number("wager"), now = turn.casino.now();

    std::vector<int> picks;
    const Value named = form.list("picks");
    for (const Value& pick : named.items())
        picks.push_back(pick.toInt32());
    const auto isNumber = [](int pick) { return pick >= 1 && pick <= keno::numbers; };
    if (!isOpenTo(guest, spec))
        return turn.fail("{UI.refused_closed}");
    if (int(picks.size()) < spec["minPicks"].toInt32() || int(picks.size()) > spec["maxPicks"].toInt32()
        || !std::ranges::all_of(picks, isNumber) || std::set(picks.begin(), picks.end()).size() != picks.size())
        return turn.fail("These numbers can't be played");
    const double bet = wager / double(picks.size());
    if (!isBetAt(spec, guest.level(), bet))
        return turn.fail("{UI.refused_now}");
    if (wager > guest.chips)
        return turn.fail("{UI.refused_price}");
    if (auto refused = refusePlay(turn, wager))
        return *refused;

    const std::vector<int> balls = keno::draw(picks, kenoWish(turn), guest.luck);
    const keno::Result result = keno::judge(spec, picks, balls);
    const auto listOf = [](const std::vector<int>& numbers) {
        Value list = Value::list();
        for (const int number : numbers)
            list.add(number);
        return list;
    };
    const double prize = result.pay * bet, experience = std::ceil(wager / 10);
    guest.chips += prize - wager;
    const double balance = guest.chips; // without winnings of drinks, which the client adds
    bar::clear(turn);
    const Value drinks = bar::sip(turn);
    ++guest.counters["kenoDraws"];
    guest.counters.countRound(prize > 0);
    guest.learn(experience, now);
    guest.nextRound = cheapestDraw;
    return Value::map({{"draws", listOf(balls)}, {"picks", listOf(picks)}, {"catches", listOf(result.catches)},
        {"multiplier", result.multiplier}, {"prizeAmount", prize}, {"perPickWager", bet}, {"totalWager", wager},
        {"newBalance", balance}, {"xp", experience}, {"endingXp", guest.xp}, {"drinkData", drinks},
        {"newDrinks", bar::begun(turn, drinks)}});
}

}

void serveKeno(Routes& routes)
{
    for (const char* path : {"keno/draw", "keno/test"})
        routes.post(path, drawKeno);
}

}
