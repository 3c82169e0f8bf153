// Units as the server sends them, in everything that draws one.

#include "engine/director/director.h"
#include "game/core/net/Fresh.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/GXScene.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "tests/play/gallery/Exhibits.h"
#include "units/detail/PlayerPlate.h"
#include "units/detail/UnitAbilityDescriptionLayer.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/detail/UnitSkillAbilityPopupLayer.h"
#include "units/list/UnitCoinMarks.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitAntiAreaSkillSpriteCreater.h"
#include "units/sprite/UnitCoinMenu.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

/// The unit after a long life: with all that can be had.
UserCardInfo grown(UserCardInfo unit)
{
    // The unit came in by value, so the caller's own stays as it was and both can be shown side by
    // side.
    unit.rarity = 400;
    unit.level = unit.maxLevel = 80;
    unit.rank = 5;
    unit.attack = 12'345;
    unit.hitPoint = 23'456;
    // Three of four limit breaks are done, which leaves one open.
    unit.limitBreakCount = unit.supportLimit = 3;
    unit.limitBreakMaxCount = 4;
    unit.supportSkill.enabled = true;
    unit.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotOpen;
    unit.isVariableChanged = true;
    // The slots differ on purpose: the first also names the unit's own id, the last sets a flag,
    // and the two between hold just a pair of numbers.
    unit.abilitySlots = {{1, {10, 30, unit.userCardId}}, {2, {4, 12}}, {3, {1, 5}}, {4, {7, 20, 0, true}}};
    unit.antiAreaSkillId1 = 10100002;
    unit.antiAreaSkillId2 = 10500000;
    return unit;
}

// One scene for all three pages. It asks for the player's units first, and once they are there
// showPage() picks one and calls the method in sPage. It is also the owner that the skill popup
// reports to.
class UnitScene : public gorvanBase::GXScene<UnitScene>,
                  public HttpJsonloaderDelegate<UnitScene>,
                  private UnitSkillAbilityPopupLayer::Owner {
public:
    using Page = void (UnitScene::*)();
    // Static, because scene() takes no arguments. It must be set before the scene is pushed, since
    // showPage() calls through it without a check for null.
    static inline Page sPage = nullptr;

    /// A tap on a coin opens the detail; below it lie the buttons for the popups.
    void showBox()
    {
        Ref<UnitCoinMenu> menu = UnitCoinMenu::create();
        addChild(menu);
        const auto add = [&](const Ref<Node>& image, Point place, const Callback& tapped) {
            put(menu, MenuItemSpriteButton::create(image, tapped), place);
        };
        float x = 40;
        // The first column, at x 40, shows the unit as it is, the second, at 120, the grown one.
        // The callbacks copy the unit, as these temporaries end with the loop.
        for (const UserCardInfo& unit : {unit_, grown(unit_)}) {
            add(UnitSpriteCreater::createLevelThumbnail(unit), {x, 430},
                bind(this, [this, unit] { UnitInfoLayer::open(this, unit, {}, {.isShowFavorite = true}); }));
            // The pointer and the count of 1 hand over unit_ as the only attached unit;
            // showSkills() attaches a copy of the same one.
            add(UnitSpriteCreater(unit).getSkillAbilitySlot({&unit_, 1}, true), {x, 350},
                bind(this, [this, unit] { showSkills(unit); }));
            x += 80;
        }
        // The coin for a new unit takes the third column, at x 200, where the loop above left off.
        const Ref<Sprite> fresh = UnitSpriteCreater::createLevelThumbnail(unit_);
        UnitCoinMarks::showLabel(*fresh, UnitCoinMarks::Label::New);
        add(fresh, {200, 430}, bind(this, [this] {
                UnitInfoLayer::open(this, unit_, {},
                                    {.isShowNewEffect = true, .custom = {.attackBonus = 300}});
            }));
        add(Sprite::createOrEmpty("cmn_btn_help.png"), {280, 430},
            bind(this, [this] { UnitAbilityDescriptionLayer::open(this); }));
        menu->setUnitLongTouchCallback(bind(this, [this] { said_->setText("held"); }));
        showBlocks();
    }

    void showRows()
    {
        using Abilities = UnitAbilitySpriteCreater;
        using BreakSkills = UnitAntiAreaSkillSpriteCreater;
        // The first row uses the unit as it is and the others the grown one, which has the slots
        // and skills they draw.
        const UserCardInfo old = grown(unit_);
        Ref<Sprite> limitBreak = Abilities::createAbilityForLimitBreakUnitSelect(unit_);
        Abilities::appendAbilityDetailForLimitBreakUnitSelect(limitBreak, unit_);
        Ref<Sprite> breakSkill = BreakSkills::createAntiAreaSkillUnitSelect(old);
        BreakSkills::appendcreateAntiAreaSkillDetailUnitSelect(breakSkill, old, {.canGrow = true});
        showColumn({limitBreak, Abilities::createAbilityForEquipment(old, 1, 2),
                    Abilities::createLinkSkillForEquipment(old, 1, false), breakSkill,
                    BreakSkills::createAntiAreaSkill(old.antiAreaSkillId2, false)});
    }

    void showPlayers()
    {
        SupporterInfo guest{
            .nickname = "たびのアオイ", .level = 27, .addPoint = 5, .friendly = false, .card = unit_};
        // Set before the guest is copied below, so that both players carry it.
        guest.honor = {1, 2, "かけだしの ぼうけんしゃ"};
        SupporterInfo best = guest;
        best.favorite = true;
        best.card = grown(unit_);
        const auto row = [](const SupporterInfo& player) {
            return PlayerPlate::withHonor(PlayerPlate::createSupporter(player, {}), player.honor,
                                          PlayerPlate::kSupporterOverlap);
        };
        showColumn({PlayerPlate::withHonor(PlayerPlate::createFriend("ゆうき", 132, unit_), guest.honor,
                                           PlayerPlate::kFriendOverlap),
                    row(guest), row(best)});
    }

private:
    void initScene() override
    {
        put(this, "cmn_bg_0002.png", {160, 240});
        said_ = put(this, KemoLabelTTF::create(), {240, 350});
        setHearsBackKey(true);
        // Comes last, since the pages write to said_, which has to exist by the time showPage()
        // runs.
        Fresh::units(*this, &UnitScene::showPage);
    }
    bool backKey() override
    {
        popScene();
        return true;
    }

    void showPage()
    {
        // Keeps the rarest unit. The comparison is strict, so among equals the first one met
        // stays. With an empty cache unit_ keeps its default values, and the pages draw that.
        for (const auto& [id, unit] : *UnitCacheController::getUnitCacheController().getCache())
            if (unit.rarity > unit_.rarity) unit_ = unit;
        (this->*sPage)();
    }

    // Stacks the rows downwards from 465, each hung by its top edge with a gap of 20 below it. A
    // first row 60 high puts the second at 385.
    void showColumn(const std::vector<Ref<Sprite>>& rows)
    {
        float top = 465;
        for (const Ref<Sprite>& row : rows)
            top -= put(this, row, {160, top}, Anchor::kTop)->contentSize().height + 20;
    }

    void showBlocks()
    {
        UnitSpriteCreater creater(grown(unit_));
        put(this, creater.getMultiParam(), {45, 260});
        put(this, creater.getParamHpAtk(), {125, 260});
        put(this, creater.getMultiParamForLimitbreak(70, 12'000, 23'000), {165, 275});
        put(this, creater.getMultiParamsLabelForCompConfirm(3, 1), {275, 260});
        put(this, creater.getSupporterSlot({.slot2 = true}), {50, 200});
        put(this, creater.getLimitBreakCountGauge(), {180, 210});
        put(this, UnitSpriteCreater::createSortTypeOptionButtonImage(3, true), {270, 195});
        // These two settings act on the same creater, so they count for the images made from here
        // on and not for those above. The flag is added to the ones already set.
        creater.pointingType = UnitSpriteCreater::kAttack;
        creater.displayFlags |= UnitSpriteCreater::kAntiAreaSkills;
        put(this, creater.getThumbnail(), {40, 130});
        put(this, creater.createSupportSkillInfo(), {200, 130});
        put(this, creater.createSupportSkillCostLabel(), {200, 80});
    }

    void showSkills(const UserCardInfo& unit)
    {
        // The popup wants an attached unit with a support skill, so a copy of unit_ gets one
        // switched on.
        UserCardInfo giver = unit_;
        giver.supportSkill.enabled = true;
        UnitSkillAbilityPopupLayer::open(this,
                                         {.member = {.card = unit, .attachments = {giver}}, .owner = this});
    }
    // From here on come the answers to the skill popup. Just the choice of a slot has a visible
    // effect: it writes the slot's number, read from the popup's static field, into the label.
    bool getIsOwn() const override { return true; }
    void setDeckPosition(int) override {}
    void abilitySelectButtonCallBack() override
    {
        said_->setText(fill("slot %d", {UnitSkillAbilityPopupLayer::sSelectedSlot}));
    }
    void abilityImitateButtonCallBack() override {}

    UserCardInfo unit_; ///< the player's rarest
    KemoLabelTTF* said_ = nullptr;
};

Exhibit page(const char* name, UnitScene::Page show)
{
    return {name, [show](Node*) {
                // Set on the tap and not when the list of exhibits is built, because the entries
                // share this one field and the last would win.
                UnitScene::sPage = show;
                Director::get().push(UnitScene::scene());
            }};
}

} // namespace

std::vector<Exhibit> unitExhibits()
{
    return {page("units", &UnitScene::showBox), page("unit rows", &UnitScene::showRows),
            page("players", &UnitScene::showPlayers)};
}
