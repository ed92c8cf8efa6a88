#include "reels/Reels.h"
#include "Allocations.h"
#include "data/Amf.h"
#include "display/Quad.h"
#include "slots/Spin.h"

// A frame with all reels turning: at most 3 times the time to move as many pictures, and no allocations.
namespace {

void picturesMoved(benchmark::State& state)
{
    auto clip = make<display::Container>();
    for (int i = 0; i < 25; ++i)
        clip->addChild(make<display::Quad>(136, 134));
    double y = 0;
    for (auto _ : state) {
        y = y > 500 ? 0 : y + 1;
        for (int i = 0; i < clip->numChildren(); ++i) {
            clip->childAt(i)->setX(i % 5 * 142);
            clip->childAt(i)->setY(y + i / 5 * 134);
        }
    }
}
BENCHMARK(picturesMoved);

void reelsTurned(benchmark::State& state)
{
    Reels game("HarbourLights");
    game.reels->spin();
    game.seconds(20); // until all symbols have been created
    const size_t before = allocations;
    for (auto _ : state)
        game.reels->advanceTime(1. / 60);
    countAllocations(state, before);
}
BENCHMARK(reelsTurned);

// The answer to a spin with 20 lines. Converting it to records takes at most 2.5 times as long as reading it.
Bytes answer()
{
    const house::SlotBook book(packedShelf().spec("SlotMachineSpec", 4101));
    Random random(1);
    house::Spin spin{
        .kind = house::SpinKind::Bet, .window = draw(book, house::SpinKind::Bet, random), .stake = {.lines = 20, .lineBet = 5}};
    spin.judge(book, random);
    return amf::write(spin.record(book));
}

void answerRead(benchmark::State& state)
{
    const Bytes bytes = answer();
    for (auto _ : state) {
        ByteReader reader(bytes);
        benchmark::DoNotOptimize(amf::read(reader));
    }
}
BENCHMARK(answerRead);

void answerTyped(benchmark::State& state)
{
    Reels game("HarbourLights");
    const Bytes bytes = answer();
    for (auto _ : state) {
        ByteReader reader(bytes);
        benchmark::DoNotOptimize(game.serializer.fromObject<data::betable::SlotsBetResponse>(amf::read(reader)));
    }
}
BENCHMARK(answerTyped);

}

BENCHMARK_MAIN();
