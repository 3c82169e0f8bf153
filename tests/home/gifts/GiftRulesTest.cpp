#include "home/gifts/PresentInfo.h"
#include "home/gifts/ReceiveResult.h"

#include <gmock/gmock.h>

TEST(PresentInfo, SortsByAgeOrByWhatCanBeReceived)
{
    PresentIndexInfo gifts = readPresentInfo(JSON::parse(R"({"gifts": [
        {"gift_id": 1, "receivable": true, "content_type": "GiftItem::Money", "reception_at": "きのう"},
        {"gift_id": 3, "receivable": true, "content_type": "GiftItem::Empty"},
        {"gift_id": 4000000000, "receivable": false, "content_type": "Card"}]})")
                                                 ->getRoot());
    const auto ids = [&] {
        std::vector<int64_t> ids;
        for (const PresentInfo& gift : gifts)
            ids.push_back(gift.giftId);
        return ids;
    };
    EXPECT_EQ(gifts[0].receptionAt, "きのう");
    EXPECT_EQ(gifts[1].receptionAt, "10時間前");

    sortPresentInfo(gifts, PresentSort::New);
    EXPECT_THAT(ids(), testing::ElementsAre(4'000'000'000, 3, 1));
    EXPECT_EQ(std::ranges::count_if(gifts, &PresentInfo::isWaitingGift), 1);
    sortPresentInfo(gifts, PresentSort::Receivable);
    EXPECT_THAT(ids(), testing::ElementsAre(3, 1, 4'000'000'000));
}

TEST(ReceiveResult, ListsOnlyUnitsWhoseSkillsHaveChanged)
{
    const tagReceiveResultInfo result = tagReceiveResultInfo::read(JSON::parse(R"({
        "received_count": 2, "status": 1, "received_gifts": ["a", "b"], "user_get_cards": [
            {"name": "frog", "support_skill": null, "link_skill": null},
            {"name": "fox", "number": 2, "support_skill": {"name": "s"}, "change_support_skill_level": [3, 4]}]})")
                                                                       ->getRoot());
    EXPECT_EQ(result.receivedGifts.size(), 2u);
    ASSERT_EQ(result.changedUnits.size(), 1u);
    EXPECT_EQ(result.changedUnits[0].unit.number, 2);
    EXPECT_EQ(result.changedUnits[0].ability.before, 3);
    EXPECT_EQ(result.changedUnits[0].ability.after, 4);
    EXPECT_EQ(result.changedUnits[0].linkSkill.name, "");
}
