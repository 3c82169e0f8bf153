// What a new filter costs with a full box of 2,000 units of 200 kinds. Which groups a character belongs to
// stands in a data file of its own; the yardstick reads that file for every unit.

#include "game/core/text/fill.h"
#include "tests/game/ui/PlayerFiles.h"
#include "units/filter/UnitTableFilter.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int kUnits = 2'000, kKinds = 200;
using Filter = UnitTableFilter;

struct FullBox {
    PlayerFiles files;
    MemoryAssets groups{MemoryAssets::Files{}};
    std::vector<UserCardInfo> units;

    FullBox()
    {
        for (int kind = 0; kind < kKinds; ++kind)
            groups.add(fill("attribute_%05d.json", {kind}),
                       kind % 9 ? R"({"ripple": true})" : R"({"vampire": true})");
        for (int i = 0; i < kUnits; ++i) {
            UserCardInfo& unit = units.emplace_back();
            unit.userCardId = i;
            unit.mainElementNumber = 1 + i % 5;
            unit.character.characterId = i % kKinds;
        }
    }
};

void filter(benchmark::State& state, int bit)
{
    FullBox box;
    auto* filter = Filter::getInstance();
    for (auto _ : state) {
        filter->initUnitFilter(Filter::kUnits); // as when a list is opened: it knows no groups yet
        filter->onFilterFlag(Filter::flag(bit));
        filter->executeFilter(box.units);
    }
}
BENCHMARK_CAPTURE(filter, byElement, Filter::kRed)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(filter, byGroup, Filter::kVampire)->Unit(benchmark::kMillisecond);

void aFileForEveryUnit(benchmark::State& state)
{
    FullBox box;
    for (auto _ : state)
        for (const UserCardInfo& unit : box.units)
            benchmark::DoNotOptimize(CharacterGroups::ofCharacter(unit.character.characterId));
}
BENCHMARK(aFileForEveryUnit)->Unit(benchmark::kMillisecond);

} // namespace
