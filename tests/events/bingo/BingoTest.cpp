#include "events/bingo/BingoCells.h"
#include "events/bingo/BingoEventRushLayer.h"

#include "tests/framework/animation/Stage.h"

#include <gmock/gmock.h>

namespace {

/// Column by column, each from its top.
BingoInfo cardOf(std::string_view cells)
{
    BingoInfo card{.current = true};
    for (; !cells.empty(); cells.remove_prefix(BingoCells::kSide))
        for (std::vector<int32_t>& column = card.status.emplace_back(); column.size() < BingoCells::kSide;)
            column.push_back(cells[column.size()] - '0');
    return card;
}

TEST(BingoCells, CallWhenALineLacksOneCell)
{
    struct Case {
        const char* name;
        const char* cells;
        bool isCalling;
    };
    constexpr Case kCases[] = {
        {"a column, one of it due", "0000011231000000000000000", true},
        {"a row", "0001000010000100000000010", true},
        {"one diagonal", "1000001000002000001000000", true},
        {"the other", "0000000010002000100010000", true},
        {"a whole line calls no more", "0000011111000000000000000", false},
        {"three", "1110000000000000000000000", false},
    };
    for (const Case& each : kCases) {
        BingoInfo card = cardOf(each.cells);
        EXPECT_EQ(BingoCells::mCheckCallBingo(card), each.isCalling) << each.name;
        card.current = false;
        EXPECT_FALSE(BingoCells::mCheckCallBingo(card)) << each.name << ", over";
    }
}

class BingoRush : public AnimationTest, protected BingoRushObserver {
protected:
    BingoRush() { rush_ = BingoEventRushLayer::open(scene_, 1, {{0, 0}, {1, 0}, {2, 0}, {3, 0}}, *this); }

    void bingoRushBrokeCallback(const stBreakBlock& block, BingoEventRushLayer* rush) override
    {
        broken_.emplace_back(block.column, rush->getRemainBreakCount());
    }
    bool canBreakNextBlock() override { return isReady_; }

    void touch(int frames)
    {
        rush_->touchBegan(nullptr);
        steps(frames);
        rush_->touchEnded(nullptr);
    }

    engine::Ref<BingoEventRushLayer> rush_;
    std::vector<std::pair<int, int>> broken_; ///< column, and how many were left then
    bool isReady_ = true;
};

TEST_F(BingoRush, ATapBreaksOneAndAHeldFingerOneInSixFrames)
{
    touch(3);
    EXPECT_THAT(broken_, testing::ElementsAre(testing::Pair(0, 3)));
    touch(14);
    EXPECT_THAT(broken_, testing::SizeIs(3)) << "the release breaks no more";
    touch(1);
    touch(1);
    EXPECT_THAT(broken_, testing::SizeIs(4));
    EXPECT_EQ(broken_.back(), std::pair(3, 0));
}

TEST_F(BingoRush, HitsWaitUntilTheScreenIsReady)
{
    isReady_ = false;
    touch(1);
    touch(1);
    steps(10);
    EXPECT_THAT(broken_, testing::IsEmpty());
    EXPECT_EQ(rush_->getRemainBreakCount(), 4);
    isReady_ = true;
    steps(3);
    EXPECT_THAT(broken_, testing::ElementsAre(testing::Pair(0, 3), testing::Pair(1, 2)));
}

} // namespace
