#include "server/data/Tables.h"

#include "framework/core/io/File.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace server {
namespace {

TEST(MasterTables, EveryUnitIsWhole)
{
    const Tables tables("content/data");
    ASSERT_GT(tables.get("units").getValue("units").getLength(), 0u);
    for (const ValueMediator entry : tables.get("units").getValue("units")) {
        const UnitKind* kind = tables.unit(entry.getValue("number").asInteger());
        ASSERT_TRUE(kind);
        for (const int value : {kind->elementNumber, kind->hitPoint, kind->attack, kind->reach,
                                kind->tapActionRange, kind->cost, kind->maxLevel, kind->price})
            EXPECT_GT(value, 0) << kind->name;
    }
}

TEST(MasterTables, UnitsThatTheyNameExist)
{
    const Tables tables("content/data");
    std::vector<int64_t> named;
    for (const ValueMediator unit : tables.get("newcomer").getValue("units"))
        named.push_back(unit.getValue("number").asInteger());
    for (const char* kind : {"adventurers", "guests"})
        for (const ValueMediator supporter : tables.get("supporters").getValue(kind))
            named.push_back(supporter.getValue("unit").asInteger());
    for (const ValueMediator campaign : tables.get("login_bonuses").getValue("campaigns"))
        for (const ValueMediator day : campaign.getValue("bonus_items"))
            for (const ValueMediator item : day)
                if (item.getValue("content_type").asString() == "Card")
                    named.push_back(item.getValue("content_id").asInteger());
    ASSERT_FALSE(named.empty());
    for (const int64_t number : named)
        EXPECT_TRUE(tables.unit(number)) << number;
}

TEST(MasterTables, ABrokenOneIsEmpty)
{
    const TemporaryFolder folder;
    gorvanBase::IO::File::write(folder / "units.json", R"({"units": [{"number": )");
    gorvanBase::IO::File::write(folder / "tips.json", R"({"tips": []})");
    const Tables tables(folder.path());
    EXPECT_FALSE(tables.get("units"));
    EXPECT_TRUE(tables.get("tips"));
    EXPECT_FALSE(tables.get("nothing"));
    EXPECT_EQ(tables.unit(1), nullptr);
}

} // namespace
} // namespace server
