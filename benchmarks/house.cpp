#include "Casino.h"
#include "Packer.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "slots/Judge.h"
#include "time/Time.h"
#include <benchmark/benchmark.h>

namespace {

const std::string& content()
{
    static const std::string folder = [] {
        pack::packContent("content", "build/content");
        return std::string("build/content");
    }();
    return folder;
}

// Reads the content's files without using them.
void ContentRead(benchmark::State& state)
{
    const std::string hashes = std::string(pack::readFile(content() + "/served/hashes.tsv").text());
    std::vector<std::string> places;
    for (std::string_view lines = hashes; !lines.empty(); lines.remove_prefix(lines.find('\n') + 1)) {
        const std::string path(lines.substr(33, lines.find('\n') - 33));
        const std::string served = content() + "/served/" + path;
        places.push_back(access(served.c_str(), R_OK) == 0 ? served : content() + "/app/assets/" + path);
    }
    for (auto _ : state) {
        for (const std::string& place : places)
            benchmark::DoNotOptimize(pack::readFile(place));
    }
}
BENCHMARK(ContentRead);

// Reads the specs and creates the server. At most 5 x ContentRead.
void HouseOpened(benchmark::State& state)
{
    const SystemTime time;
    for (auto _ : state) {
        const house::Shelf shelf(content());
        benchmark::DoNotOptimize(house::Casino(shelf, time).now());
    }
}
BENCHMARK(HouseOpened);

// Encodes a player's record, which most lobby requests return.
void AnswerEncoded(benchmark::State& state)
{
    const SystemTime time;
    const house::Shelf shelf(content());
    const Value record = house::Guest(shelf, "1001", "WEB", time.epochMilliseconds()).record();
    for (auto _ : state)
        benchmark::DoNotOptimize(json::write(record));
}
BENCHMARK(AnswerEncoded);

// At most 4 x AnswerEncoded.
void PlayerAnswered(benchmark::State& state)
{
    const SystemTime time;
    const house::Shelf shelf(content());
    house::Casino casino(shelf, time);
    const std::string session = casino.admit(casino.open());
    const auto request
        = house::Request::read("POST", "/vsr.vesperoll.example/common/playerData", {{"Cookie", "JSESSIONID=" + session}}, {});
    for (auto _ : state)
        benchmark::DoNotOptimize(casino.answer(request));
}
BENCHMARK(PlayerAnswered);

house::SlotBook harbourLights()
{
    return house::SlotBook(house::Shelf(content()).spec("SlotMachineSpec", 4101));
}

void SpinDrawn(benchmark::State& state)
{
    const house::SlotBook book = harbourLights();
    Random random(1);
    for (auto _ : state)
        benchmark::DoNotOptimize(draw(book, house::SpinKind::Bet, random));
}
BENCHMARK(SpinDrawn);

// With 20 lines. At most 8 x SpinDrawn.
void SpinJudged(benchmark::State& state)
{
    const house::SlotBook book = harbourLights();
    Random random(1);
    for (auto _ : state)
        benchmark::DoNotOptimize(
            judge(book, draw(book, house::SpinKind::Bet, random), {.lines = 20, .lineBet = 5}, house::SpinKind::Bet));
}
BENCHMARK(SpinJudged);

// A player at Harbour Lights who bets on all lines.
class Seat {
public:
    Seat()
        : _casino(_shelf, _time)
    {
        house::Guest& guest = _casino.open();
        const house::Headers headers
            = {{"Content-Type", "application/x-www-form-urlencoded"}, {"Cookie", "JSESSIONID=" + _casino.admit(guest)}};
        guest.chips = 1e12;
        _casino.answer(house::Request::read("POST", "/vsr/slots/sit?specId=4101", headers, {}));
        _bet = house::Request::read("POST", "/vsr/slots/dospin", headers,
            Bytes("wager=5&responseEncoding=application/x-amf&lines="
                + json::write(_shelf.spec("SlotMachineSpec", 4101)["paylines"])));
    }
    house::Reply spin() { return _casino.answer(_bet); }

private:
    const SystemTime _time;
    const house::Shelf _shelf{content()};
    house::Casino _casino;
    house::Request _bet;
};

void SpinEncoded(benchmark::State& state)
{
    ByteReader answer(Seat().spin().body);
    const Value tree = amf::read(answer);
    for (auto _ : state)
        benchmark::DoNotOptimize(amf::write(tree));
}
BENCHMARK(SpinEncoded);

// At most 3 x SpinEncoded.
void SpinAnswered(benchmark::State& state)
{
    Seat seat;
    for (auto _ : state)
        benchmark::DoNotOptimize(seat.spin());
}
BENCHMARK(SpinAnswered);

}

BENCHMARK_MAIN();
