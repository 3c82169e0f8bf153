#include "game/core/app/AppStep.h"
#include "game/core/net/Prefetch.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/util/UtilFunc.h"

#include <gtest/gtest.h>

namespace {

void update(UnitCacheController& cache, const char* json)
{
    cache.updateCache(JSON::parse(json)->getRoot());
}

} // namespace

TEST(UnitCache, AsksForWhatHasChangedSinceTheLatestUnit)
{
    UnitCacheController cache;
    EXPECT_TRUE(cache.getNeedsUpdate());
    EXPECT_EQ(cache.getCache(), nullptr);
    EXPECT_TRUE(cache.getCacheUpdateRequest().path.ends_with("/user_cards/?since_update_at=0"));

    update(
        cache,
        R"({"user_cards": [{"user_card_id": 1, "updated_day": 250}, {"user_card_id": 2, "updated_day": 100}]})");
    update(cache, R"({"user_cards": [{"user_card_id": 2, "updated_day": 200, "level": 5}, null]})");
    EXPECT_FALSE(cache.getNeedsUpdate());
    EXPECT_TRUE(cache.getCacheUpdateRequest().path.ends_with("=250"));
    ASSERT_EQ(cache.getCache()->size(), 2u);
    EXPECT_EQ(cache.getCache()->at(2).level, 5);

    cache.deleteCache({1, 7});
    EXPECT_EQ(cache.getCache()->size(), 1u);

    cache.renewCache();
    EXPECT_TRUE(cache.getNeedsUpdate());
    EXPECT_TRUE(cache.getCacheUpdateRequest().path.ends_with("=0"));
    update(cache, "{}");
    EXPECT_TRUE(cache.find(2)) << "until a new list comes";
    update(cache, R"({"user_cards": [{"user_card_id": 3, "updated_day": 300}]})");
    EXPECT_FALSE(cache.find(2));
    EXPECT_TRUE(cache.find(3));

    cache.resetCache();
    EXPECT_FALSE(cache.hasCache());
    EXPECT_TRUE(cache.getNeedsUpdate());
    EXPECT_TRUE(cache.getCacheUpdateRequest().path.ends_with("=0"));
}

TEST(UnitCache, LabelsFollowTheLastAnswer)
{
    using Ids = UnitCacheController::Ids;
    UnitCacheController cache;
    update(cache, R"({"latest_card_ids": [1], "deck_user_card_ids": [2], "support_user_card_ids": [3],
        "link_slot_user_card_ids": [4], "imitate_support_user_card_ids": [5], "variable_ability_white_list": [6]})");
    EXPECT_EQ(cache.latestIds(), Ids{1});
    EXPECT_EQ(cache.supportIds(), (Ids{3, 4, 5}));

    update(cache, R"({"deck_user_card_ids": [7], "variable_ability_white_list": [8]})");
    EXPECT_EQ(cache.latestIds(), Ids{});
    EXPECT_EQ(cache.deckIds(), Ids{7});
    EXPECT_TRUE(cache.isIncludeWhiteList(6));
    EXPECT_FALSE(cache.isIncludeWhiteList(8));

    cache.setNeedsUpdate(true);
    cache.updateCache(JSON::Value());
    EXPECT_TRUE(cache.getNeedsUpdate()) << "no JSON";
    EXPECT_EQ(cache.deckIds(), Ids{7});
}

TEST(UnitCache, IsFilledAnewByALogin)
{
    UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    for (const int64_t id : {1, 2}) {
        const auto answer = JSON::parse(fill(R"({"user_cards": [{"user_card_id": %d}]})", {id}));
        AppStep::runAll(AppMoment::LoggedIn);
        Prefetch::keep("/user_cards/?since_update_at=0", answer->getRoot());
        EXPECT_EQ(cache.getCache()->size(), 1u);
        EXPECT_TRUE(UtilFunc::isContainUnitInCache(id));
        EXPECT_FALSE(cache.getNeedsUpdate());
    }
    AppStep::runAll(AppMoment::LoggedIn);
    Prefetch::keep("/user_cards/?since_update_at=0", JSON::parse(R"({"errors": {"code": 1}})")->getRoot());
    EXPECT_FALSE(UtilFunc::isContainUnitInCache(2));
    EXPECT_TRUE(cache.getNeedsUpdate()) << "a refusal doesn't mean that there are none";
}
