#include "units/custom/UnitCustomLeaderSkillLayer.h"

#include "framework/ui/CXToast.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/custom/CustomTexts.h"

using namespace engine;

namespace {

constexpr Colour kWarningColour{255, 0, 0}, kClosedColour{153, 153, 153};

const char* getRowBgFileName(const UnitCustomLeaderSkill& row, bool isChosen)
{
    if (isChosen) return "cpn_customunit_link_skill_select.png";
    const bool isOwned = row.status != kSkillNotOwned;
    if (row.info.isLinkSkill)
        return isOwned ? "cpn_customunit_link_skill.png" : "cpn_customunit_link_skill_lock.png";
    return isOwned ? "cpn_customunit_leader_skill_on.png" : "cpn_customunit_leader_skill_off.png";
}

Colour getTextColor(const UnitCustomLeaderSkill& row)
{
    if (row.status != kSkillNotOwned) return kWhite;
    return row.info.isLinkSkill ? Colour{178, 178, 178} : Colour{128, 128, 128};
}

} // namespace

bool UnitCustomLeaderSkillLayer::init()
{
    showContents();
    return UnitCustomBaseLayer::init();
}

void UnitCustomLeaderSkillLayer::refresh(bool isNew)
{
    if (isNew)
        showContents();
    else
        showCost();
}

void UnitCustomLeaderSkillLayer::showContents()
{
    constexpr float kRoomForArrow = 32;
    rows_ = model().info().leaderSkills;
    rows_.insert(rows_.end(), model().info().linkSkills.begin(), model().info().linkSkills.end());
    rowNodes_.assign(rows_.size(), {});
    showListView(rows_.size(), {.item = {306, 54},
                                .view = {320, 670},
                                .place = {0, -336},
                                .rowGap = model().isEquipLeaderSkill() ? kRoomForArrow : 4,
                                .bottom = 460,
                                .scrolls = false});

    if (panel_) panel_->remove();
    const Ref<Node> panel = Node::create();
    addChild(panel, kPanelZ);
    panel_ = panel;
    if (model().isEquipLeaderSkill())
        UIAnimation::keepJumping(put(panel, "cpn_customunit_skill_arrow.png", {160, 260}));
    put(panel,
        KemoLabelTTF::create(customText("link_skill_warning"),
                             {.font = "TT_NewCezanne-B", .size = 10, .colour = kWarningColour}),
        {160, 126})
        ->setStroke(kWhite, KemoLabelTTF::kStrokeSize);
    showCost();
}

void UnitCustomLeaderSkillLayer::showCost()
{
    if (!panel_) return;
    if (cost_) cost_->remove();
    const bool isOpen = model().isOpenLinkSkill();
    const int32_t cost = model().getLinkSkillCost();
    Sprite* ground =
        put(panel_, isOpen ? "cpn_customunit_skill_energy_bg.png" : "cpn_customunit_skill_energy_bg_off.png",
            {160, 165});
    cost_ = ground;
    const Colour colour = !isOpen                            ? kClosedColour
                          : model().getUsableEnergy() < cost ? kWarningColour
                                                             : kWhite;
    put(ground, KemoLabelTTF::create(std::to_string(cost), {.size = 13, .colour = colour}), {123, 12},
        Anchor::kLowerLeft);
}

void UnitCustomLeaderSkillLayer::requestedShowItem(List*, size_t index, Node* node)
{
    constexpr float kRoom = 266;
    const UnitCustomLeaderSkill& row = rows_.at(index);
    const int32_t chosen = model().info().selectedLinkSkillId;
    const float raised = row.info.isLinkSkill ? 2 : 0;
    const FontDefinition name{.size = 12, .colour = getTextColor(row)};
    const FontDefinition text{.size = 11, .colour = getTextColor(row)};

    node->removeAllChildren();
    const Ref<ColorBlendSpriteKemo> ground =
        ColorBlendSpriteKemo::create(getRowBgFileName(row, chosen > 0 && chosen == row.info.skillId));
    put(ground, KemoLabelTTF::create(row.info.getName(), name), {87, 31 + raised}, Anchor::kLowerLeft);
    put(ground, KemoLabelTTF::create(row.info.getExponent(), text), {9, 10 + raised}, Anchor::kLowerLeft)
        ->shortenWidth(kRoom);
    rowNodes_.at(index) = put(node, ground, {0, 0}, Anchor::kLowerLeft);
}

void UnitCustomLeaderSkillLayer::itemTouchSelected(List* list,
                                                   gorvanApp::ui::CXVirtualListViewEventArgs* args)
{
    const size_t index = args->index;
    const UnitCustomLeaderSkill& row = rows_.at(index);
    if (!row.info.isLinkSkill || !model().isEquipLeaderSkill()) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    if (row.status == kSkillNotOwned)
        return refuse(index, "no_link_skill_item", "\n　リンクスキルを　\n　所持していません　\n");

    const bool wasChosen = model().info().selectedLinkSkillId == row.info.skillId;
    UnitCustomDataModel choice = model();
    choice.updateSkillId(wasChosen ? 0 : row.info.skillId);
    if (!choose(choice))
        return refuse(index, "energy_shortage", "　エネルギーが不足しているため　\n　選択できません　");
    list->start();
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(rowNodes_[index]);
    delegate().didUpdateCustom();
}

void UnitCustomLeaderSkillLayer::refuse(size_t index, const char* text, const char* otherwise)
{
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(rowNodes_[index]);
    gorvanApp::ui::CXToast::showMessage(customText(text, otherwise), 1, 0);
}
