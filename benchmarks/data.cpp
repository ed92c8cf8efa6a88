#include "SpinAnswer.h"
#include "base/Redact.h"
#include "data/Amf.h"
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

namespace {

void JsonDocument(benchmark::State& state)
{
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(answerText().data(), answerText().size());
        benchmark::DoNotOptimize(document);
    }
    state.SetBytesProcessed(int64_t(state.iterations() * answerText().size()));
}
BENCHMARK(JsonDocument);

void JsonRead(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(json::read(answerText()));
    state.SetBytesProcessed(int64_t(state.iterations() * answerText().size()));
}
BENCHMARK(JsonRead);

void AmfRead(benchmark::State& state)
{
    const Bytes answer = amf::write(spinAnswer());
    for (auto _ : state) {
        ByteReader reader(answer);
        benchmark::DoNotOptimize(amf::read(reader));
    }
    state.SetBytesProcessed(int64_t(state.iterations() * answer.size()));
}
BENCHMARK(AmfRead);

// A large answer, as it is written to a log.
const std::string& logText()
{
    static const std::string text = [] {
        std::string text;
        while (text.size() < 256 << 10)
            text += answerText();
        return text;
    }();
    return text;
}

// Searches for one key without regard to case, as redact() does for many.
void SearchKey(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(strcasestr(logText().c_str(), "securityToken"));
}
BENCHMARK(SearchKey);

void Redact(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(redact(logText()));
}
BENCHMARK(Redact);

}

BENCHMARK_MAIN();
