#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/crypto/RB159.h"
#include "game/core/json/JSON.h"
#include "game/core/json/kemoJsonWriter.h"

#include <benchmark/benchmark.h>
#include <yajl/yajl_tree.h>

#include <string>

// What a request costs beside the network: a body of 10 KB is built, wrapped and enciphered, an answer as
// large is opened and parsed. The yardstick does the same with the bare cipher and the bare parser, on texts
// that are ready.

namespace {

using gorvanBase::Data::JsonEnvelope;
using gorvanBase::Data::RB159;

constexpr size_t kSize = 10 * 1024;
const gorvanBase::Data::GX159::GorvanKey key("network00123456789abcdef");

std::string buildBody()
{
    kemoJson::kemoJsonWriter body;
    for (int i = 0; i < 290; ++i) {
        const std::string deck = "decks[" + std::to_string(i) + "].";
        body.set_value_num(deck + "user_card_id", 1'000'000 + i);
        body.set_value_bool(deck + "locked", i % 2);
    }
    return body.get_jsondata();
}

void bareCipherAndParser(benchmark::State& state)
{
    const std::string text = buildBody();
    for (auto _ : state) {
        const auto sent = RB159(key).encode(text);
        const auto received = RB159(key).decodeText(*sent);
        yajl_val tree = yajl_tree_parse(received->c_str(), nullptr, 0);
        benchmark::DoNotOptimize(tree);
        yajl_tree_free(tree);
    }
}

void wholePath(benchmark::State& state)
{
    if (buildBody().size() < kSize) return state.SkipWithError("the body is too small");
    for (auto _ : state) {
        const std::string sent = JsonEnvelope::close(buildBody(), key);
        const auto received = JsonEnvelope::open(sent, key);
        const auto answer = JSON::parse(*received);
        if (answer->getRoot().getValue("decks").getLength() != 290) state.SkipWithError("decks are missing");
    }
}

BENCHMARK(bareCipherAndParser)->Unit(benchmark::kMicrosecond);
BENCHMARK(wholePath)->Unit(benchmark::kMicrosecond);

} // namespace
