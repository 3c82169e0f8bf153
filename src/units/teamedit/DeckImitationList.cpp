#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "units/teamedit/DeckEquipmentList.h"
#include "units/teamedit/MemberAttachments.h"
#include "units/teamedit/UnitDeckEditScene.h"
#include "units/teamedit/UnitSupportImitateLayer.h"

using namespace engine;

namespace {

/// Whose ability is copied by the member itself, or by the unit in one of its slots.
class DeckImitationList : public DeckEquipmentList {
public:
    explicit DeckImitationList(UnitDeckEditScene& screen)
        : DeckEquipmentList(screen), slot_(UnitSkillAbilityPopupLayer::sSelectedImitateSlot)
    {
    }

    void show() override
    {
        changeNaviSettingForAbilityImitateUnitList();
        const Ref<UnitSupportImitateLayer> panel =
            make<UnitSupportImitateLayer>(giver(), bind(this, &DeckImitationList::tapSupportImitateOk));
        panel_ = panel;
        createUnitTableForAbilityImitateUnit();
        addChild(panel, 1);
        UIAnimation::grow(panel);
    }

private:
    void changeNaviSettingForAbilityImitateUnitList()
    {
        MainFrame::showTitle(&screen_, "変化アビリティ選択");
        BottomNavibarLayer* foot = MainFrame::showBareFoot(&screen_);
        foot->showBackButton(bind(&screen_, &UnitDeckEditScene::backToOverviewButtonCallback));
        foot->removeBackGround(); // the panel brings a higher one
    }

    /// The unit whose ability copies.
    const UserCardInfo& giver() const
    {
        const UserCardInfo* inSlot = member().card.unitInSlot(slot_, member().attachments);
        return inSlot ? *inSlot : member().card;
    }

    ImitateUserCardInfo getCurrentSelectedImitateUserCardInfo() const
    {
        if (slot_ == 0) return member().imitateCard;
        const std::vector<ImitateUserCardInfo>& all = member().imitateAttachments;
        return slot_ > 0 && slot_ <= std::ssize(all) ? all[static_cast<size_t>(slot_ - 1)]
                                                     : ImitateUserCardInfo();
    }

    void createUnitTableForAbilityImitateUnit()
    {
        const ImitateUserCardInfo current = getCurrentSelectedImitateUserCardInfo();
        const Ref<UnitTableAbilityImitateMode> mode = UnitTableAbilityImitateMode::create();
        addTable(UnitTableFilter::kImitation, mode,
                 [this](const UserCardInfo& unit) { tapImitateCallback(unit); });
        UnitTableFilter::getInstance()->offFilterAllFlag();
        listUnits(DeckNomination::sortUnitTableForAbilityImitateUnit(
            nomination().createImitateNomination(screen_.getDeckPosition(), current.userCardId),
            panel_->capacity(), current.userCardId));
        mode->setGrayOutMoreAbilityCost(panel_->capacity());
        choose(current);
    }

    void choose(const ImitateUserCardInfo& imitation)
    {
        table().removeAllSelectedMark();
        chosen_ = std::max(imitation.userCardId, MemberAttachments::kNobody);
        if (chosen_ > 0) table().setSelectedMark(chosen_);
        panel_->updateImitateUnit(imitation);
    }

    void tapImitateCallback(const UserCardInfo& unit)
    {
        const SkillInfo& skill = unit.supportSkill;
        if (unit.userCardId == chosen_) return choose({});
        if (skill.getCost() > panel_->capacity()) return tellCapacityShortage();
        choose({.userCardId = unit.userCardId, .skillId = skill.skillId, .cost = skill.getCost()});
    }

    void tapSupportImitateOk()
    {
        MemberAttachments attachments(member());
        attachments.setImitation(slot_, chosen_);
        screen_.changeAttachments(attachments);
    }

    const int slot_;                           ///< 0 is the member's own ability
    int64_t chosen_ = 0;                       ///< 0 for nobody
    UnitSupportImitateLayer* panel_ = nullptr; // child
};

const RegisteredDeckEditList<DeckImitationList> registered(DeckEditList::kImitation);

} // namespace
