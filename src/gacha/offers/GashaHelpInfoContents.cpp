#include "gacha/offers/GashaHelpInfoContents.h"

#include "engine/director/view.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Colour kYellow{233, 203, 3}, kPink{255, 0, 160};
constexpr float kRoomBelow = 100; // for the close button

Ref<Node> itemOf(Size size)
{
    const Ref<Node> item = Node::create();
    item->setContentSize(size);
    return item;
}

} // namespace

// --- Their parts

Ref<Node> GashaHelpInfoContents::createBlank(float height)
{
    return itemOf({View::kDesign.width, height});
}

Ref<Node> GashaHelpInfoContents::createPicture(const char* picture)
{
    const Ref<Sprite> sprite = Sprite::createOrEmpty(picture);
    const Ref<Node> item = itemOf(sprite->contentSize());
    put(item, sprite, {0, 0}, Anchor::kLowerLeft, 1);
    return item;
}

Ref<KemoLabelTTF> GashaHelpInfoContents::createNumberLabel(int64_t number, Colour colour)
{
    return KemoLabelTTF::create(std::to_string(number),
                                {.font = "TT_TelopMin-H", .size = 20, .colour = colour});
}

/// In which sets of draws it comes.
Ref<KemoLabelTTF> GashaHelpInfoContents::createSetLabel(const std::string& text)
{
    constexpr float kWidth = View::kDesign.width * 0.7f;
    const Ref<KemoLabelTTF> label =
        KemoLabelTTF::create(text, {.font = "TT_NewCezanne-B", .size = 14, .colour = kYellow});
    label->shortenWidth(kWidth);
    return label;
}

Ref<Node> GashaHelpInfoContents::createBonus(const Bonus& bonus, int64_t count, const std::string& condition,
                                             bool isFirst)
{
    constexpr float kHeaderHeight = 40;
    const Ref<Node> item = createPicture(bonus.picture);
    put(item, createNumberLabel(count, bonus.numberColour), bonus.number, Anchor::kLowerLeft, 2);
    put(item, createSetLabel(condition), {View::kCentre.x, bonus.conditionY}, Anchor::kCentre, 2);
    if (isFirst) {
        put(item, bonus.header.picture, {0, bonus.header.y}, Anchor::kLowerLeft);
        const Size size = item->contentSize();
        item->setContentSize({size.width, size.height + kHeaderHeight});
    }
    return item;
}

void GashaHelpInfoContents::addBonuses(GXListView& list, const Bonus& bonus,
                                       const std::vector<int64_t>& counts,
                                       const std::vector<std::string>& conditions)
{
    for (size_t i = 0; i < counts.size(); ++i)
        if (counts[i] > 0)
            list.addItem(createBonus(bonus, counts[i], i < conditions.size() ? conditions[i] : "", i == 0));
}

void GashaHelpInfoContents::addUnits(GXListView& list, const char* frame,
                                     const std::vector<std::string>& names)
{
    constexpr float kColumns[] = {View::kCentre.x - 133, View::kCentre.x + 3};
    constexpr float kLine = 12.5f, kWidth = 125;
    if (names.empty()) return;
    const Ref<Node> item = createPicture(frame);
    const float top = item->contentSize().height / 2 + 10.5f;
    for (size_t i = 0; i < names.size(); ++i)
        put(item, KemoLabelTTF::create(names[i], {.size = 10}),
            {kColumns[i % 2], top - kLine * static_cast<float>(i / 2)}, Anchor::kLowerLeft, 2)
            ->shortenWidth(kWidth);
    list.addItem(item);
}

// --- Each kind of gacha

void GashaHelpInfoAdventContents::addListView(GXListView& list, const PaymentGashaInfo& gasha) const
{
    constexpr Bonus kSsr{"gasha_help_ssrselected_text_10.png",
                         {92, 56},
                         kYellow,
                         24,
                         {"gasha_help_ssrselected_header.png", 110}};
    constexpr Bonus kChoice{"gasha_help_choiceselected_header_text_10.png", {175, 54}, kYellow, 22};

    addBonuses(list, kSsr, gasha.rarityBonusContentsCount, gasha.requiredFixRarityBonusCounts);
    if (gasha.eyeCatchBonusContentsCount > 0)
        list.addItem(createBonus(kChoice, gasha.eyeCatchBonusContentsCount, gasha.requiredEyeCatchBonusText));
    list.addItem(createPicture("gasha_help_ssrselected_attention_10.png"));
    addUnits(list, "gasha_help_choice_frame.png", gasha.eyeCatchUnit.labels);
    list.addItem(createBlank(kRoomBelow));
}

void GashaHelpInfoSuperAdventContents::addListView(GXListView& list, const PaymentGashaInfo& gasha) const
{
    constexpr Bonus kSsr{
        "gasha_help_ssr_text_10.png", {65, 55}, kYellow, 30, {"gasha_help_ssr_header_10.png", 15}};
    constexpr Bonus kPickUp{
        "gasha_help_pickup_text_10.png", {130, 55}, kPink, 30, {"gasha_help_pickup_header_10.png", 15}};
    constexpr Bonus kChoice{"gasha_help_choice_header_text_10.png", {130, 51}, kPink, 26};

    addBonuses(list, kSsr, gasha.rarityBonusContentsCount, gasha.requiredFixRarityBonusCounts);
    addBonuses(list, kPickUp, gasha.pickUpBonusContentsCount, gasha.requiredPickUpBonusCounts);
    if (gasha.eyeCatchBonusContentsCount > 0)
        list.addItem(createBonus(kChoice, gasha.eyeCatchBonusContentsCount, gasha.requiredEyeCatchBonusText));
    list.addItem(createBlank(10));
    list.addItem(createPicture("gasha_help_attention_text_10.png"));
    addUnits(list, "gasha_help_pickup_frame.png", gasha.pickUpUnit.labels);
    addUnits(list, "gasha_help_choice_frame.png", gasha.eyeCatchUnit.labels);
    list.addItem(createBlank(kRoomBelow));
}
