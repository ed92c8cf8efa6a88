#include "Neighbours.h"
#include "../People.h"
#include "../Shelf.h"
#include <algorithm>

namespace house::blackjack {

Neighbours::Neighbours(const Shelf& shelf, std::string_view friendId, uint64_t seed)
    : _shelf(shelf)
    , _friendId(friendId)
    , _dice(seed)
    , _people(playersOf(shelf, {"others", "people"}))
{
    std::rotate(_people.begin(), _people.begin() + ptrdiff_t(_dice.whole(0, int64_t(_people.size()) - 1)), _people.end());
    std::ranges::stable_partition(_people, [&](const Value& person) { return person["player"]["userId"].text() == friendId; });
}

void Neighbours::seat(Seat& seat, const std::vector<Seat>& table, const TableRules& rules)
{
    const auto isUnwanted = [&](const Value& person) {
        const Value& userId = person["player"]["userId"];
        return _shelf.isPlayed(person["id"].text()) || isMistakable(userId, person["picture"], table)
            || std::ranges::any_of(table, [&](const Seat& each) { return each.who["userId"] == userId; });
    };
    const auto next = std::ranges::find_if_not(_people, isUnwanted);
    if (next == _people.end())
        return;
    std::rotate(next, next + 1, _people.end()); // the last to leave are the last to return
    const Value& person = _people.back();
    const double level = person["player"]["level"].numberOr(5), atLeast = rules.minBet * double(_dice.whole(60, 200));
    seat = {.number = seat.number,
        .who = identity(person),
        .stack = std::max(chipsOf(person["player"]), atLeast),
        .xp = 40 * level * level,
        .habit = Seat::Habit(_dice.whole(0, 2)),
        .roundsLeft = int(_dice.whole(15, 40))};
}

bool Neighbours::isMistakable(const Value& userId, const Value& picture, const std::vector<Seat>& table) const
{
    return !picture.isNone() && userId.text() != _friendId && std::ranges::any_of(table, [&](const Seat& each) {
        return each.who["userId"] != userId && each.who["imageUrl"] == picture;
    });
}

double Neighbours::usualBet(const Seat& seat, const TableRules& rules)
{
    const double times = seat.habit == Seat::Careful ? double(_dice.whole(1, 2))
        : seat.habit == Seat::Lively                 ? double(_dice.whole(2, 6)) * (seat.hasJustWon ? 1.5 : 1)
                                                     : double(_dice.whole(1, 8));
    return std::floor(times) * rules.minBet;
}

bool Neighbours::isGenerous()
{
    constexpr double odds = 30; // once in so many rounds
    return _dice.uniform() * odds < 1;
}

}
