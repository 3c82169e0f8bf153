/*
 * Lists the skills of a whole team in a popup. open() wraps a new layer in the popup's frame, the
 * constructor walks through the members and adds a row for each unit, and makeUnitSkillSprite()
 * draws a single row from the card and its label alone. A member's row is followed directly by
 * those of its supporters.
 */
#include "units/teamedit/UnitSkillListLayer.h"

#include "framework/ui/GXListView.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/layer/put.h"
#include "units/list/UnitCoinMarks.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

void UnitSkillListLayer::open(Node* screen, const UserDeckInfo& team)
{
    constexpr float kHeight = 242;
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("使用可能スキル一覧");
    popup->setLayer(make<UnitSkillListLayer>(team), kHeight, {0, -18});
    popup->showPopup(screen);
}

UnitSkillListLayer::UnitSkillListLayer(const UserDeckInfo& team)
{
    const Ref<GXListView> list = GXListView::create({10, 395}, {315, 276});
    list->setMargin(10, 0, 0, 0);
    for (const UserDeckInfo::Member& member : team.members) {
        // A card id of 0 marks an empty place. Skipping it passes over its attachments too.
        if (member.card.userCardId == 0) continue;
        // The leader is recognised by address, as the first element of `members`. This works only
        // while the loop variable is a reference; a copy would never match.
        list->addItem(makeUnitSkillSprite(member.card, &member == &team.members[0] ? kLeader : kMember));
        for (const UserCardInfo& supporter : member.attachments)
            if (supporter.userCardId != 0) list->addItem(makeUnitSkillSprite(supporter, kSupporter));
    }
    list->buildListView();
    addChild(list);
}

Ref<Sprite> UnitSkillListLayer::makeUnitSkillSprite(const UserCardInfo& unit, kUnitLabel label)
{
    constexpr float kGaugeWidth = 108, kGap = 8;
    const bool isSupporter = label == kSupporter;
    // A supporter lends its support skill; leader and member both show their command skill.
    const SkillInfo& skill = isSupporter ? unit.supportSkill : unit.commandSkill;
    const Ref<Sprite> ground =
        Sprite::createOrEmpty(isSupporter ? "unit_box_supportskill.png" : "unit_box_spskill.png");
    const Size size = ground->contentSize();

    using Label = UnitCoinMarks::Label;
    Sprite* coin = put(ground, UnitSpriteCreater(unit).getThumbnail(), {0, 0}, Anchor::kLowerLeft);
    UnitCoinMarks::showLabel(*coin, isSupporter        ? Label::Support
                                    : label == kLeader ? Label::Deck
                                                       : Label::None);
    put(ground, fill("unit_skillcolor_%s.png", {unit.mainElement}), {8, size.height - 5}, Anchor::kUpperLeft);

    const float lineY = size.height - 5;
    put(ground, KemoLabelTTF::create(std::to_string(skill.level), {.size = 12}), {161, lineY}, Anchor::kTop);
    // Experience is counted from the start of the current level: 250 in all, with a level that
    // began at 200 and needs 100, reads "50/100". Without any experience it is 0, so that the
    // level's start can't make it negative.
    const int32_t gained = skill.exp > 0 ? skill.exp - skill.currentLevelStartExp : 0;
    put(ground, KemoLabelTTF::create(fill("%d/%d", {gained, skill.levelUpNeedExp}), {.size = 12}),
        {258, lineY}, Anchor::kTop);
    // Anchored at its left end, so scaling the width makes the bar grow to the right.
    put(ground, "unit_gauge_spskill.png", {173, size.height - 6}, Anchor::kLeft)
        ->setScaleX(UnitSkillIconCreater::calcGaugeScale(skill.exp, skill.currentLevelStartExp,
                                                         skill.levelUpNeedExp, kGaugeWidth));

    // A unit without the skill still gets its row, with "なし" in place of a name.
    ground->addChild(UnitLooks::textAt(skill.isPresent() ? skill.getName() : "なし",
                                       {.size = 11, .box = {size.width - 16, 0}}, {65, size.height - 14}));
    ground->addChild(UnitLooks::textAt(skill.getExponent(), {.size = 11, .box = {size.width - 32, 0}},
                                       {74, size.height - 34}));

    // The row is 8 higher than its picture, which hangs from the top edge. That leaves the gap to
    // the next row underneath.
    const Ref<Sprite> row = Sprite::create();
    row->setContentSize({size.width, size.height + kGap});
    put(row, ground, {0, size.height + kGap}, Anchor::kUpperLeft);
    return row;
}
