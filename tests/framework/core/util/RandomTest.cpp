/*
 * Checks that seeded numbers can be repeated while secrets and identifiers can't, and that
 * identifiers have fixed text forms. The generators are shared by the process, so a test that
 * expects a certain row seeds first.
 */
#include "framework/core/util/Random.h"
#include "framework/core/util/GX_UUID.h"

#include <gtest/gtest.h>

#include <set>
#include <vector>

namespace gorvanBase {
namespace {

using Data::GX_UUID;

TEST(Random, SeedRepeatsEverythingThatIsNotSecret)
{
    const auto draw = [] {
        std::vector<int> numbers;
        // Twenty numbers out of a million make an equal row by chance practically impossible.
        for (int i = 0; i < 20; ++i)
            numbers.push_back(Random::between(1, 1'000'000));
        return numbers;
    };
    Random::setSeed(5);
    const auto first = draw();
    const uint64_t secret = Random::secret64();
    EXPECT_NE(draw(), first);
    Random::setSeed(5);
    EXPECT_EQ(draw(), first);
    EXPECT_NE(Random::secret64(), secret);
}

TEST(Random, BetweenReachesBothEndsAndNothingElse)
{
    std::set<int> seen;
    // The bounds are given in reverse. A thousand draws over five values practically can't miss
    // one.
    for (int i = 0; i < 1000; ++i)
        seen.insert(Random::between(3, -1));
    EXPECT_EQ(seen, (std::set{-1, 0, 1, 2, 3}));
    EXPECT_EQ(Random::between(7, 7), 7);
    // This span holds 2^32 values, one more than 32 bits can count; the call just has to cope with
    // it.
    Random::between(INT32_MIN, INT32_MAX);
}

TEST(Identifiers, GeneratorsFollowTheirPublishedRows)
{
    GXUuidState state;
    GX_uuid_init(state, 1);
    EXPECT_EQ(GX_uuid_gen_int64(state), 15503804787016557143u);
    EXPECT_EQ(GX_uuid_gen_int64(state), 17280942441431881838u);

    GX_UUID generator;
    generator.seedInternal(99);
    EXPECT_EQ(generator.genSov32(), 3'701'687'786u) << "begins alike whatever the seed";
    generator.seedInternal();
    EXPECT_EQ(generator.genSov32(), 3'701'687'786u);
}

TEST(Identifiers, NoTwoAlike)
{
    std::set<std::string> ids;
    for (int i = 0; i < 1000; ++i) {
        ids.insert(GX_UUID::makeGuid());
        ids.insert(GX_UUID::makeGuid("order-" + std::to_string(i)));
        GX_UUID::self().seedInternal(); // as two devices that start at the same moment
        ids.insert(GX_UUID::uuid128ToString(GX_UUID::self().generate()));
    }
    // Three identifiers a round over 1000 rounds, so a single repeat makes the set smaller.
    EXPECT_EQ(ids.size(), 3000u);
}

TEST(Identifiers, HaveTwoTextForms)
{
    const Data::tagUUID128 id = {0x0123456789abcdef, 0xf};
    EXPECT_EQ(GX_UUID::uuid128ToString(id), "0123456789abcdef000000000000000f");
    EXPECT_EQ(GX_UUID::toGuidString(id), "01234567-89ab-cdef-0000-00000000000f");
}

} // namespace
} // namespace gorvanBase
