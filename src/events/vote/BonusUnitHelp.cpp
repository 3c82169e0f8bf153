#include "events/vote/BonusUnitHelp.h"

#include "engine/director/view.h"
#include "events/rewards/PointEventData.h"
#include "framework/ui/GXListView.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kWidth = 280;
constexpr float kIconScale = 0.7f;
constexpr FontDefinition kText{.align = Align::Left};

Ref<Node> showSpecialAtkHelpDescription(const std::string& text)
{
    constexpr float kGap = 10;
    const Ref<Node> item = Node::create();
    const Ref<Sprite> picture = Sprite::createOrEmpty("image_help_bonusunitlist.png");
    const Size size = picture->contentSize();
    FontDefinition looks = kText;
    looks.box = {View::kDesign.width - size.width - 50, 0};
    const Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, looks);
    item->setContentSize({kWidth, std::max(size.height, label->contentSize().height)});
    put(item, picture, {0, item->contentSize().height}, Anchor::kUpperLeft);
    put(item, label, {size.width + kGap, item->contentSize().height}, Anchor::kUpperLeft);
    return item;
}

/// What the two marks mean, side by side.
Ref<Node> showSpecialAtkHelpIconDescription()
{
    constexpr FontDefinition kMuch{.size = 11, .align = Align::Left, .colour = {232, 165, 3}};
    constexpr FontDefinition kLittle{.size = 11, .align = Align::Left, .colour = {205, 205, 205}};
    const Ref<Node> item = Node::create();
    const float height =
        Sprite::createOrEmpty("special_atk_icon_0001.png")->contentSize().height * kIconScale;
    item->setContentSize({kWidth, height * 1.5f});
    float x = 0;
    const auto add = [&](const char* icon, const char* text, const FontDefinition& looks) {
        const float y = item->contentSize().height / 2;
        Sprite* mark = put(item, icon, {x, y}, Anchor::kLeft);
        mark->setScale(kIconScale);
        x += mark->contentSize().width * kIconScale + 3;
        KemoLabelTTF* label = put(item, KemoLabelTTF::create(text, looks), {x, y}, Anchor::kLeft);
        label->shortenWidth(104);
        x += label->bounds().width + 5;
    };
    add("special_atk_icon_0001.png", "追加ポイント獲得数大", kMuch);
    add("special_atk_icon_0002.png", "追加ポイント獲得数小", kLittle);
    return item;
}

Ref<Node> createUnitRow(const tEffectiveCardInfo& unit)
{
    constexpr Size kCoin{60, 60};
    const Ref<Node> item = Node::create();
    const float top = kCoin.height * 1.1f;
    item->setContentSize({kWidth, top});
    const Ref<Sprite> coin = UnitSpriteCreater(unit).getThumbnail();
    coin->setContentSize(kCoin);
    put(item, coin, {0, top}, Anchor::kUpperLeft);
    if (unit.eventPointCardType > 0)
        put(item, fill("special_atk_icon_%04d.png", {unit.eventPointCardType}), {0, top}, Anchor::kUpperLeft,
            1)
            ->setScale(kIconScale);
    const Point text{kCoin.width + 12, top - 13};
    FontDefinition looks = kText;
    looks.box = {kWidth - text.x, 0}; // a long name goes on below
    const KemoLabelTTF* name = put(item, KemoLabelTTF::create(unit.name, looks), text, Anchor::kUpperLeft);
    put(item, KemoLabelTTF::create(fill("ユニットボーナスPt　%s", {unit.eventPointBonusPoint}), kText),
        text - Point{0, name->contentSize().height + 5}, Anchor::kUpperLeft);
    return item;
}

} // namespace

void showSpecialAtkHelp(Node* screen, const tPointEventInfo& event)
{
    const Ref<GXListView> list = GXListView::create({25, 410}, {kWidth, 340});
    list->setItemIntervalV(5);
    list->setAllowVariableSizeItem(true);
    list->addItem(showSpecialAtkHelpDescription(event.effectiveCardHelpText));
    list->addItem(showSpecialAtkHelpIconDescription());
    for (const tEffectiveCardInfo& unit : event.effectiveCards)
        list->addItem(createUnitRow(unit));
    list->buildListView();
    HelpImageLayer::create("help_bonusunitlist.png")->showHelp(screen, list);
}
