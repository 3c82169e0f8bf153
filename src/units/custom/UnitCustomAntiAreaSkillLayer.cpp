#include "units/custom/UnitCustomAntiAreaSkillLayer.h"

#include "framework/ui/CXToast.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/custom/CustomTexts.h"
#include "units/sprite/UnitAntiAreaSkillCommon.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"

using namespace engine;

namespace {

constexpr Colour kTooDearColour{255, 0, 0}, kLockedColour{166, 166, 166};
constexpr FontDefinition::Shadow kShadow{.offset = {1, -1}, .opacity = 1, .blur = 2};

/// Where the parts of a slot stand on the panel.
struct SlotPlaces {
    float name, level, cost, button;
};
constexpr SlotPlaces kPlaces[] = {{37, 85, 86, 140}, {240, 287, 286, 181}};

const char* getRowBgFileName(const UnitCustomAntiAreaSkill& row, bool isChosen)
{
    if (isChosen) return "cpn_customunit_breakskill_select.png";
    return row.status == kSkillNotOwned ? "cpn_customunit_breakskill_lock.png"
                                        : "unit_frame_antiareaskill.png";
}

/// Without what all these names end in.
std::string shortName(const std::string& name)
{
    return name.substr(0, name.find("耐性"));
}

} // namespace

int32_t UnitCustomAntiAreaSkillLayer::skillIn(const UnitCustomDataModel& model, int slot)
{
    const UnitCustomInfo& info = model.info();
    if (const int32_t chosen = info.selectedAntiAreaSkillIds.at(static_cast<size_t>(slot)); chosen > 0)
        return chosen;
    const int32_t equipped = slot == 0 ? info.cardInfo.antiAreaSkillId1 : info.cardInfo.antiAreaSkillId2;
    return equipped > 0 ? UnitAntiAreaSkillCommon::getLv1AntiAreaSkillId(equipped) : 0;
}

bool UnitCustomAntiAreaSkillLayer::init()
{
    showContents();
    return UnitCustomBaseLayer::init();
}

void UnitCustomAntiAreaSkillLayer::refresh(bool isNew)
{
    if (isNew)
        showContents();
    else
        showSlots();
}

void UnitCustomAntiAreaSkillLayer::showContents()
{
    const size_t count = model().info().antiAreaSkills.size();
    rowNodes_.assign(count, {});
    showListView(count, {.item = {310, 60}, .view = {320, 620}, .place = {0, -341}, .bottom = 460});
    showSlots();
}

// --- The slots

void UnitCustomAntiAreaSkillLayer::showSlots()
{
    if (panel_) panel_->remove();
    panel_ = put(this, "cpn_customunit_breakskill_slot.png", {160, 300}, Anchor::kCentre, kPanelZ);
    for (int slot = 0; slot < kSlots; ++slot)
        showSlot(slot);
}

void UnitCustomAntiAreaSkillLayer::showSlot(int slot)
{
    const SlotPlaces& places = kPlaces[slot];
    const int32_t cost = model().info().antiAreaSkillCost;
    const int32_t id = skillIn(model(), slot);
    const int most = UnitAntiAreaSkillCommon::getAntiAreaSkillMaxLv(model().info().cardInfo.cardId, id);
    const std::string level =
        most > 0 ? fill("%d/%d", {model().slotLevel(slot), most}) : fill("%d/-", {model().slotLevel(slot)});
    put(panel_, KemoLabelTTF::create(level, {.font = "Formal436BT-Regular", .size = 12, .shadow = kShadow}),
        {places.level, 50});
    put(panel_,
        KemoLabelTTF::create(std::to_string(cost),
                             {.size = 10,
                              .colour = cost > model().getUsableEnergy() ? kTooDearColour : kWhite,
                              .shadow = kShadow}),
        {places.cost, 19}, Anchor::kLowerLeft);

    const Ref<MenuItem> button = MenuItem::create("cpn_customunit_breakskill_slot_btn.png");
    if (slot == currentSlot_)
        put(button, "cpn_customunit_breakskill_icon_select_grow.png", middleOf(button), Anchor::kCentre, 3);
    if (id > 0) {
        const AntiAreaSkillInfo skill(id);
        put(button, UnitAntiAreaSkillIconCreater::createIcon(skill), middleOf(button), Anchor::kCentre, 4);
        put(panel_,
            KemoLabelTTF::create(shortName(skill.name),
                                 {.font = "TT_TelopMin-B", .size = 12, .shadow = kShadow}),
            {places.name, 49}, Anchor::kCentre, 4)
            ->shortenWidth(62);
    }
    button->onTap(bind(this, [this, slot] { tapSlot(slot); }));
    button->setPosition(places.button, 38);
    panel_->addChild(MenuSpriteButtonKemo::create({button}));
}

void UnitCustomAntiAreaSkillLayer::tapSlot(int slot)
{
    currentSlot_ = slot;
    listView()->start(); // the rows have other levels there
    showSlots();
}

// --- The skills

void UnitCustomAntiAreaSkillLayer::requestedShowItem(List*, size_t index, Node* node)
{
    const UnitCustomAntiAreaSkill& row = model().info().antiAreaSkills.at(index);
    AntiAreaSkillInfo skill(row.id + model().slotLevel(currentSlot_) - 1);
    if (row.status == kSkillNotOwned) skill.valid = false;

    node->removeAllChildren();
    const Ref<ColorBlendSpriteKemo> ground =
        ColorBlendSpriteKemo::create(getRowBgFileName(row, skillIn(model(), currentSlot_) == row.id));
    put(ground, UnitAntiAreaSkillIconCreater::createIcon(skill), {25, 35});
    put(ground, KemoLabelTTF::create(skill.name, {.font = "TT_TelopMin-H", .size = 12}), {52, 41},
        Anchor::kLowerLeft);
    put(ground,
        KemoLabelTTF::create(skill.exponent,
                             {.size = 11, .colour = row.status == kSkillNotOwned ? kLockedColour : kWhite}),
        {54, 23}, Anchor::kLowerLeft);
    rowNodes_.at(index) = put(node, ground, {0, 0}, Anchor::kLowerLeft);
}

void UnitCustomAntiAreaSkillLayer::itemTouchSelected(List* list,
                                                     gorvanApp::ui::CXVirtualListViewEventArgs* args)
{
    const size_t index = args->index;
    const UnitCustomAntiAreaSkill row = model().info().antiAreaSkills.at(index);
    const int otherSlot = 1 - currentSlot_;
    const int32_t current = skillIn(model(), currentSlot_);
    if (row.status == kSkillNotOwned || row.id == current) return;

    // A skill that's in the other slot changes places with this one's, if there is one.
    const bool isSwap = skillIn(model(), otherSlot) == row.id;
    if (isSwap && current == 0) {
        SoundManager::getAudio()->playSE(SOUND_SE::kCancel);
        return refuse(index, "already_Equipped", "すでに装備されています");
    }
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    UnitCustomDataModel choice = model();
    if (isSwap) choice.updateAntiAreaSkill(otherSlot, current);
    choice.updateAntiAreaSkill(currentSlot_, row.id);
    if (!choose(choice))
        return refuse(index, "energy_shortage", "　エネルギーが不足しているため　\n　選択できません　");
    list->start();
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(rowNodes_[index]);
    delegate().didUpdateCustom();
}

void UnitCustomAntiAreaSkillLayer::refuse(size_t index, const char* text, const char* otherwise)
{
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(rowNodes_[index]);
    gorvanApp::ui::CXToast::showMessage(customText(text, otherwise), 1, 0);
}
