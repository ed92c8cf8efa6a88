#include "Casino.h"
#include "Limits.h"
#include "data/Json.h"
#include "slots/FlowerBed.h"
#include "slots/SlotBook.h"
#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Simulates thirty days of some dozen players against the real server code, and prints medians of their chips and progress. Run
// it after changing bets, prizes or the requirements of harbours.
namespace {

using namespace house;

constexpr int days = 30;
constexpr double minute = 60, hour = 60 * minute, wholeDay = 24 * hour; // seconds
constexpr double spinLasts = 10. / 3;

constexpr struct Habit {
    const char* name;
    double share; // of all chips: the most that is bet
    bool isHigh; // false: never bets more than the machine's default
    int visits = 2; // each day
    double visitLasts = 15 * minute;
} habits[] = {{"the usual bet", 1, false}, {"a hundredth of the purse", 0.01, true}, {"the highest bet", 1, true},
    {"ten minutes a day, the usual bet", 1, false, 1, 10 * minute},
    {"two hours a day, a hundredth of the purse", 0.01, true, 2, hour}};

struct Day { // the state at the end of a day
    double chips;
    int level, harbours, quietDays, longestQuiet; // days so far without anything new: all, and most in a row
    bool wasBroke;
};
using Month = std::array<Day, days>;

class Player {
public:
    Player(const Shelf& shelf, const Habit& habit, int number)
        : _shelf(shelf)
        , _habit(habit)
        , _dice(uint64_t(number) + 99)
        , _casino(shelf, _time, {.seed = uint64_t(number) * 7919 + 1, .hasTour = true})
        , _guest(_casino.open())
    {
        _casino.plan().read(shelf.json("news.json"));
        const Value startup = shelf.json("startup.json");
        for (const Value& machine : startup["slotsMapSpecs"][0]["machineSpecIds"].items())
            _road.push_back(machine.toInt32());
        for (const char* kind : {"SlotMachineSpec", "TableSpec", "BingoLocationSpec", "KenoSpec", "VideoPokerSpec"}) {
            for (const Value& spec : shelf.specs(kind))
                _doors.insert(spec["minLevel"].toInt32());
        }
    }

    Month play()
    {
        Month month;
        int known = news(), quietDays = 0, inRow = 0, longest = 0;
        for (int day = 0; day < days; ++day) {
            _isBroke = false;
            for (int number = 0; number < _habit.visits; ++number) {
                const double at = number ? 20 : 12.5, due = day * wholeDay + (at + _dice.uniform() * 2 - 1) * hour;
                _time.step(std::max(0., due - _time.now()));
                visit(_habit.visitLasts);
            }
            const bool isQuiet = std::exchange(known, news()) == known && day > 0;
            quietDays += isQuiet;
            inRow = isQuiet ? inRow + 1 : 0;
            longest = std::max(longest, inRow);
            month[size_t(day)] = {_guest.chips, _guest.level(), numOpen(), quietDays, longest, _isBroke};
        }
        return month;
    }

private:
    void ask(const std::string& path, const std::string& form = {})
    {
        _casino.answer(Request::read("POST", "/vsr/" + path,
            {{"Content-Type", "application/x-www-form-urlencoded"}, {"Cookie", "JSESSIONID=" + _session}}, Bytes(form)));
    }

    void visit(double seconds)
    {
        const double end = _time.now() + seconds;
        _session = _casino.admit(_guest);
        _guest.missions.areOn = _guest.datesKnown(_casino.now()) % 2 == 0;
        if (!_guest.missions.areOn)
            ask("common/vipPrizeWheel");
        takeGifts();
        sit();
        for (int spins = 1; _time.now() < end && canPlay(); ++spins) {
            spin();
            if (spins % 30 == 0)
                takeGifts();
            if (spins % 90 == 0 || isFull(_guest.slots.machine))
                sit();
        }
        takeGifts();
    }

    void takeGifts()
    {
        if (timeToFreeChips(_guest, _casino.shelf(), _casino.now()) <= 0)
            ask("common/claimFreeChips");
        // Rewards may bring a new level with further rewards.
        for (int round = 0; round < 10 && !_guest.inbox.rewards.empty(); ++round) {
            Value claims = Value::list();
            for (const Value& reward : _guest.inbox.rewards)
                claims.add(Value::map({{"rewardType", reward["_type"]}, {"created", reward["created"]}}));
            ask("common/acceptReward", "pendindRewardClaims=" + json::write(claims));
        }
    }

    bool hasCollected(int machine) const { return _guest.count("CompleteCollectionSpec", machine) > 0; }
    bool isFull(int machine) const
    {
        const Value& pieces = _shelf.spec("CompleteCollectionSpec", machine)["collection"];
        return std::ranges::all_of(
            pieces.items(), [&](const Value& piece) { return _guest.count("CollectibleSpec", piece.toInt32()) > 0; });
    }
    int numOpen() const
    {
        return int(std::ranges::count_if(_road, [this](int machine) { return isReached(_guest, _shelf, machine); }));
    }
    void sit()
    {
        for (const int machine : _road) {
            if (hasCollected(machine))
                ask("common/awardcollectible", "collectionId=" + std::to_string(machine));
        }
        const int open = numOpen(), last = _road[size_t(open - 1)];
        const int machine = hasCollected(last) ? _road[size_t(_dice.whole(0, open - 1))] : last;
        if (isFull(machine))
            ask("common/collectibles", "collectionSpecId=" + std::to_string(machine)); // starts the collection again
        ask("slots/sit?specId=" + std::to_string(machine));
        _time.step(minute / 4);
    }

    // The number of things the player has reached: open harbours, complete collections, quests and more. It only grows.
    int news() const
    {
        int count = numOpen() + _guest.club.tier;
        for (const int machine : _road)
            count += hasCollected(machine);
        for (const auto& [id, quest] : _guest.quests.begun)
            count += quest["state"] == Value("ACHIEVED");
        return count + int(std::ranges::count_if(_doors, [this](int level) { return level <= _guest.level(); }));
    }

    const SlotBook& book()
    {
        const int machine = _guest.slots.machine;
        return _books.try_emplace(machine, _shelf.spec("SlotMachineSpec", machine)).first->second;
    }
    double bet() // for each line; 0: too few chips
    {
        const Value bets = book().lineBets(_guest.level());
        const double lines = double(book().paylines.size());
        double chosen = bets[0].toNumber() * lines <= _guest.chips ? bets[0].toNumber() : 0;
        for (size_t at = 1; at < bets.size() && (_habit.isHigh || at <= 2); ++at) {
            if (bets[at].toNumber() * lines <= _guest.chips * _habit.share)
                chosen = bets[at].toNumber();
        }
        return chosen;
    }
    bool canPlay()
    {
        if (_guest.slots.freeSpins[_guest.slots.machine].spins > 0 || bet() > 0)
            return true;
        _isBroke = true;
        ask("bj/claimBustOutChips");
        return bet() > 0;
    }
    void spin()
    {
        const int machine = _guest.slots.machine;
        Value lines = Value::list();
        for (const Value& line : book().paylines)
            lines.add(line);
        const std::string stake = _guest.slots.freeSpins[machine].spins > 0 ? "free=true"
            : _guest.slots.socialSpins[machine] > 0                         ? "social=true"
                                                                            : "wager=" + Value(bet()).toText();
        ask("slots/dospin", stake + "&lines=" + json::write(lines));
        if (const auto bed = _guest.slots.flowerBeds.find(machine); bed != _guest.slots.flowerBeds.end()) {
            _guest.chips += carefulAward(bed->second);
            _guest.slots.flowerBeds.erase(bed);
        }
        _time.step(spinLasts);
    }

    const Shelf& _shelf;
    const Habit& _habit;
    SteppedTime _time;
    Random _dice;
    Casino _casino;
    Guest& _guest;
    std::string _session;
    std::vector<int> _road; // machines of the map in their order
    std::set<int> _doors; // levels at which something opens
    std::map<int, SlotBook> _books;
    bool _isBroke = false; // today
};

// Uses a process for each core, because content may only be read by one thread.
std::vector<Month> playAll(const Shelf& shelf, const Habit& habit, int players)
{
    std::vector<int> pipes;
    const int workers = std::min(players, int(std::max(1u, std::thread::hardware_concurrency())));
    for (int worker = 0; worker < workers; ++worker) {
        int ends[2];
        if (pipe(ends) != 0)
            std::abort();
        if (fork() == 0) {
            for (int number = worker; number < players; number += workers) {
                const Month month = Player(shelf, habit, number).play();
                if (write(ends[1], &month, sizeof month) != sizeof month)
                    _exit(1);
            }
            _exit(0);
        }
        close(ends[1]);
        pipes.push_back(ends[0]);
    }
    std::vector<Month> all;
    for (const int end : pipes) {
        for (Month month; read(end, &month, sizeof month) == sizeof month;)
            all.push_back(month);
        close(end);
        wait(nullptr);
    }
    return all;
}

void print(const char* what, const std::vector<Month>& months, auto figure)
{
    std::printf("  %-28s", what);
    for (const size_t day : {0, 6, 13, 29}) {
        std::vector<double> figures;
        for (const Month& month : months)
            figures.push_back(double(figure(month, day)));
        std::ranges::nth_element(figures, figures.begin() + ptrdiff_t(figures.size() / 2));
        std::printf("%14.0f", figures[figures.size() / 2]);
    }
    std::puts("");
}

}

int main(int count, char** arguments)
{
    const int players = count > 2 ? std::atoi(arguments[2]) : 24;
    if (count < 2 || players < 1) {
        std::fputs("Usage: month CONTENT [PLAYERS]    thirty days at the machines, twice a day a quarter of an hour unless it "
                   "says more\n",
            stderr);
        return 1;
    }
    try {
        const Shelf shelf(arguments[1]);
        std::printf("%d players each, medians %19s%14s%14s%14s\n", players, "day 1", "day 7", "day 14", "day 30");
        for (const Habit& habit : habits) {
            std::fflush(stdout);
            const std::vector<Month> months = playAll(shelf, habit, players);
            std::printf("%s\n", habit.name);
            print("chips", months, [](const Month& month, size_t day) { return month[day].chips; });
            print("level", months, [](const Month& month, size_t day) { return month[day].level; });
            print("harbours open", months, [](const Month& month, size_t day) { return month[day].harbours; });
            print("days without news so far", months, [](const Month& month, size_t day) { return month[day].quietDays; });
            print("most of them in a row", months, [](const Month& month, size_t day) { return month[day].longestQuiet; });
            print("days without chips so far", months, [](const Month& month, size_t day) {
                return std::ranges::count_if(month.begin(), month.begin() + ptrdiff_t(day) + 1, &Day::wasBroke);
            });
        }
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
