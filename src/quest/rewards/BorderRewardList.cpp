#include "quest/rewards/BorderRewardList.h"

#include "game/ui/gift/RewardRow.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

Ref<Node> BorderRewardList::createListViewItemLayer(const std::vector<Border>& borders, float height)
{
    constexpr float kFirstRow = 55, kRowHeight = 45, kLineHeight = 25;
    const Ref<Node> item = Node::create();
    item->setContentSize({kWidth, height});
    float y = height - kFirstRow;
    for (const Border& border : borders) {
        put(item, border.line, {kWidth / 2 - 0.5f, y + kLineHeight}, Anchor::kFoot, 13);
        for (const Ref<Node>& row : border.rows) {
            put(item, row, {kWidth / 2, y}, Anchor::kCentre, 13);
            y -= kRowHeight;
        }
        y -= kLineHeight;
    }
    return item;
}

Ref<Sprite> BorderRewardList::createBorderPointItem(const std::vector<Word>& words)
{
    const Ref<Node> text = Node::create();
    float width = 0;
    for (const Word& word : words) {
        const FontDefinition looks{.font = "TT_TelopMin-B",
                                   .size = word.size,
                                   .shadow =
                                       FontDefinition::Shadow{.offset = {1, -1}, .opacity = 1, .blur = 1}};
        width +=
            put(text, KemoLabelTTF::create(word.text, looks), {width, 0}, Anchor::kLeft)->contentSize().width;
    }
    const Ref<Sprite> line = Sprite::createOrEmpty("soulpoker_result_number_line.png");
    put(line, text, middleOf(line) + Point{-width / 2, 1});
    return line;
}

Ref<Node> BorderRewardList::createRewardItem(const RewardInfo& reward)
{
    return RewardRow::create(GiftUtil::giftOf(reward), reward.text);
}

std::vector<Ref<Node>> BorderRewardList::createRewardItems(const std::vector<RewardInfo>& rewards)
{
    std::vector<Ref<Node>> rows;
    for (const RewardInfo& reward : rewards)
        rows.push_back(createRewardItem(reward));
    return rows;
}
