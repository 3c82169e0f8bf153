#include "battle/menus/SkillInfoView.h"

#include "battle/menus/Marquee.h"
#include "battle/menus/Parts.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/CharacterSkillInfo.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "engine/action/actions.h"

using namespace engine;

namespace Zyn {

namespace {

void describe(Node& popup, const ZynBattleData& unit, const BattleSkillData& skill)
{
    put(&popup, Marquee::create(), {73, 56}, Anchor::kLowerLeft)
        ->mRun(skill.name + skill.ruby, Font::kPlain, 10, {180, 10}, {});
    put(&popup, text(skill.getExponent(), Font::kPlain, 9, {185, 0}), {74, 46}, Anchor::kUpperLeft);
    if (unit.mUnitData)
        put(&popup, text(std::to_string(commandLevelOf(unit.card())), Font::kNumbers, 13), {304, 49},
            Anchor::kFoot);
    put(&popup, text(commandCostInBars(skill, &unit), Font::kNumbers, 11), {53, 7}, Anchor::kLowerLeft);
}

Ref<Sprite> portraitOf(const ZynBattleData& unit)
{
    if (globals().isDeckBattle() && unit.mUnitData) return unit.mUnitData->createOrderSprite();
    return gCreateOrderSprite(unit.mCardNumber, unit.mSide, 0, unit.mElement);
}

} // namespace

Ref<SkillInfoView> SkillInfoView::create(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    Ref<SkillInfoView> view = make<SkillInfoView>();
    view->mInit(unit, skill);
    return view;
}

void SkillInfoView::mInit(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    setTouchMode(TouchMode::Single);
    setTouchable(true);

    Node* container = put(this, Node::create(), {View::kDesign.width, 0}, Anchor::kLowerLeft);
    container->run(moveTo(1 / 3.0f, {0, 0}));
    Sprite* popup = put(container, "zyn_ui_skillpop.png", {}, Anchor::kLowerLeft);
    popupSize_ = popup->contentSize();
    describe(*popup, unit, skill.data());
    put(container, portraitOf(unit), {3, 19}, Anchor::kLowerLeft);

    const Node& menu =
        addButtons(unit.battle(), *container,
                   {{"zyn_ui_skillcancel.png", MenuButton::CancelSkill, {265, 45}, Anchor::kUpperLeft},
                    {"zyn_ui_statusbtn1.png", MenuButton::ShowStatus, {245, 67}, Anchor::kLowerLeft}});
    statusButton_ = as<MenuItemSpriteButton>(menu.children()[1])->mGetImageAsSprite();
    statusArrow_ = put(statusButton_, "zyn_menubtn_arrow.png",
                       {middleOf(statusButton_).x, statusButton_->contentSize().height - 8});
    mSetStatusButton(true);
}

void SkillInfoView::mSetStatusButton(bool on)
{
    statusButton_->setTexture(on ? "zyn_ui_statusbtn1.png" : "zyn_ui_statusbtn2.png");
    statusArrow_->setRotation(on ? 180 : 0);
}

bool SkillInfoView::touchBegan(Touch* touch)
{
    return Rect(toWorld({}), popupSize_).contains(touch->location());
}

} // namespace Zyn
