#include "display/Painter.h"
#include "display/text/Face.h"
#include "display/text/TextField.h"
#include "support/Fonts.h"
#include "support/TestKernel.h"
#include <benchmark/benchmark.h>
#include <harfbuzz/hb.h>

using namespace display;

namespace {

constexpr const char* family = "MyriadProCondensed";

std::string digits(uint64_t number)
{
    std::string text = std::to_string(100'000'000'000 + number * 7919 % 900'000'000'000);
    return text;
}

// The baseline: shaping a new text.
void ShapeDigits(benchmark::State& state)
{
    TestKernel kernel;
    addTestFonts(Fonts::current());
    hb_font_t* font = Fonts::current().face({family}).shaper();
    hb_buffer_t* buffer = hb_buffer_create();
    uint64_t number = 0;
    for (auto _ : state) {
        std::string text = digits(++number);
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, -1);
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(font, buffer, nullptr, 0);
        benchmark::DoNotOptimize(hb_buffer_get_glyph_positions(buffer, nullptr));
    }
    hb_buffer_destroy(buffer);
}
BENCHMARK(ShapeDigits);

// A counter that changes in each frame, measured and drawn. At most 3 x ShapeDigits.
void CounterLabel(benchmark::State& state)
{
    TestKernel kernel;
    addTestFonts(Fonts::current());
    auto field = make<TextField>();
    field->setFormat(TextSettings{.font = family, .size = 24, .color = 0xFFFFFF});
    DrawList list;
    uint64_t number = 0;
    for (auto _ : state) {
        field->setText(digits(++number));
        benchmark::DoNotOptimize(field->textWidth());
        list.clear();
        Painter painter(list, {0, 0, 1280, 720}, {});
        field->paint(painter);
    }
}
BENCHMARK(CounterLabel);

// The same text at fractional positions: it mustn't be shaped or laid out again.
void MovingLabel(benchmark::State& state)
{
    TestKernel kernel;
    addTestFonts(Fonts::current());
    auto field = make<TextField>();
    field->setFormat(TextSettings{.font = family, .size = 24, .color = 0xFFFFFF});
    field->setText(digits(1));
    DrawList list;
    double x = 0;
    for (auto _ : state) {
        list.clear();
        Painter painter(list, {0, 0, 1280, 720}, Transform::moved(x += 0.3, 0));
        field->paint(painter);
    }
}
BENCHMARK(MovingLabel);

}

BENCHMARK_MAIN();
