/*
 * Compares two ways of turning the same JSON text into a tree: yajl's own tree functions and the
 * parser of the framework. Both get an identical generated answer, made outside the timed loop,
 * and report bytes per second.
 */
#include "framework/core/json/Parser.h"

#include <benchmark/benchmark.h>
#include <yajl/yajl_tree.h>

#include <string>

namespace {

/// A list of units as the server sends it.
std::string makeAnswer(int64_t units)
{
    std::string text = R"({"result": 0, "units": [)";
    for (int64_t i = 0; i < units; ++i) {
        const std::string number = std::to_string(i);
        // A comma before every unit but the first keeps the list valid; no units give an empty
        // list.
        text += i ? "," : "";
        // The number is appended to 10, so unit 7 has character_id 107. The mix covers strings
        // beyond ASCII, fractions, booleans, a nested list and null.
        text += R"({"id": )" + number + R"(, "character_id": 10)" + number + R"(, "name": "勇者)" + number +
                R"(", "level": 35, "rate": 1.25, "locked": false, "skills": [1, 2, 3], "partner": null})";
    }
    return text + "]}";
}

void yajlTree(benchmark::State& state)
{
    const std::string text = makeAnswer(state.range());
    for (auto _ : state) {
        yajl_val tree = yajl_tree_parse(text.c_str(), nullptr, 0);
        benchmark::DoNotOptimize(tree);
        // Freeing belongs to the measured work.
        yajl_tree_free(tree);
    }
    state.SetBytesProcessed(static_cast<int64_t>(text.size()) * state.iterations());
}

void ourTree(benchmark::State& state)
{
    const std::string text = makeAnswer(state.range());
    for (auto _ : state) {
        // A new parser for every round, so nothing is carried over from the last one.
        gorvanBase::Data::yajlJson::Parser parser;
        benchmark::DoNotOptimize(parser.parse(text));
    }
    state.SetBytesProcessed(static_cast<int64_t>(text.size()) * state.iterations());
}

BENCHMARK(yajlTree)->Arg(10)->Arg(1000)->Arg(20'000);
BENCHMARK(ourTree)->Arg(10)->Arg(1000)->Arg(20'000);

} // namespace
