#include "quest/result/RewardViews.h"

#include "engine/text/label.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

class RewardViewsTest : public StageTest {
    PlayerFiles files;
};

} // namespace

TEST_F(RewardViewsTest, SoulPokerTellsApartWhatItPaysAgainAndAgain)
{
    const SoulPokerRewardInfo coins{80, true, 50, {{.text = "coins"}}}, gem{80, true, 100, {{.text = "gem"}}};
    const Ref<Node> view =
        RewardViews::createRewardView(RewardViews::SoulPoker::Chips, {coins, coins, coins, gem});
    std::string texts;
    visit(view, [&](Node* node) {
        if (const auto* label = as<Label>(node)) texts += label->text() + "|";
    });
    EXPECT_THAT(texts, testing::AllOf(testing::HasSubstr("coins  ×3"), testing::HasSubstr("gem  ×1")));
}
