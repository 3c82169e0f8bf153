#include "engine/text/label.h"
#include "game/core/text/fill.h"
#include "quest/map/TipsData.h"
#include "quest/map/TipsLayer.h"
#include "tests/engine/stage.h"

#include <gtest/gtest.h>

namespace {

TipsData read(const char* json)
{
    TipsData tips;
    tips.setHttpResponse(JSON::parse(json)->getRoot());
    return tips;
}

} // namespace

TEST(Tips, TheQuestsOwnTipGoesFirst)
{
    const TipsData tips = read(R"({"tips": [{"tips_id": 1, "kind": 2, "name": "防御"},
        {"tips_id": 2, "kind": 3, "name": "人物"}, {"tips_id": 3, "name": "攻撃"}]})");
    EXPECT_EQ(tips.getATipAtRandom(2)->name, "人物");
    EXPECT_EQ(tips.getATipAtRandom(2)->kind, 3);
    EXPECT_EQ(tips.mGetATipById(3)->kind, TipsData::kCommonPicture);
    for (const int32_t fixed : {0, 9}) {
        for (int i = 0; i < 50; ++i) {
            const auto tip = tips.getATipAtRandom(fixed);
            EXPECT_NE(tip->name, "人物");
            EXPECT_EQ(tip->kind, TipsData::kCommonPicture);
        }
    }
}

TEST(Tips, WithoutAChoice)
{
    EXPECT_FALSE(TipsData().getATipAtRandom());
    TipsData tips = read(R"({"tips": [{"kind": 3, "name": "一"}, {"kind": 3, "name": "二"}]})");
    EXPECT_EQ(tips.getATipAtRandom()->name, "一");
    tips.setHttpResponse(JSON::Value());
    EXPECT_TRUE(tips.getATipAtRandom()) << "no JSON";
    tips.setHttpResponse(JSON::parse("{}")->getRoot());
    EXPECT_FALSE(tips.getATipAtRandom());
}

class TipsPanel : public engine::StageTest {};

TEST_F(TipsPanel, LongTitlesAreSmaller)
{
    for (const auto& [letters, size] : {std::pair(15, 14.0f), {16, 13.0f}, {17, 12.0f}, {20, 11.0f}}) {
        std::string title;
        for (int i = 0; i < letters; ++i)
            title += "題";
        TipsData::sharedData().setHttpResponse(
            JSON::parse(fill(R"({"tips": [{"name": "%s"}]})", {title}))->getRoot());
        const auto panel = TipsLayer::create();
        panel->setFramePosition({160, 90});
        EXPECT_EQ(panel->child(1)->position().y, 90);
        EXPECT_EQ(panel->child(1)->child<engine::Label>(2)->fontSize(), size) << letters;
    }
    TipsData::sharedData().setHttpResponse(JSON::parse("{}")->getRoot());
    EXPECT_TRUE(TipsLayer::create()) << "without tips";
}
