#include "quest/party/QuestSupporterSelectConfirmLayer.h"

#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/put.h"
#include "quest/party/PartyFrame.h"
#include "units/detail/PlayerPlate.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;

namespace {

struct Extent {
    float foot, top;
};

/// By the number of abilities; more than the last has room for aren't shown.
constexpr Extent kExtents[] = {{61, 399}, {61, 399}, {41, 419}, {31, 419}, {21, 439}, {21, 439}};
constexpr size_t kMostAbilities = std::size(kExtents) - 1;
constexpr float kFootToMiddle = 33;

constexpr int kZ = UnitInfoLayer::kPlace - 1; // the unit's detail opens over it
constexpr int kShadeTag = 1;
constexpr float kMiddle = View::kCentre.x;
constexpr float kLeftEdge = 16;
constexpr const char* kTextFont = "TT_NewCezanne-M";
constexpr const char* kTitleFont = "TT_TelopMin-B";
constexpr Colour kInherited{255, 127, 0};

KemoLabelTTF* write(Node* ground, const Ref<KemoLabelTTF>& label, Point place)
{
    return put(ground, label, place, Anchor::kLowerLeft);
}

} // namespace

QuestSupporterSelectConfirmLayer::QuestSupporterSelectConfirmLayer(SupporterInfo supporter, Callback chosen)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f}),
      supporter_(std::move(supporter)), chosen_(std::move(chosen))
{
    if (supporter_.supportSkillIds.size() > kMostAbilities) supporter_.supportSkillIds.resize(kMostAbilities);
    const auto [foot, top] = kExtents[supporter_.supportSkillIds.size()];
    addChild(PopupFrame::create({.top = top, .height = top - foot - kFootToMiddle, .title = "助っ人選択"}));
    mShowUserFrame(top);
    mShowUnit(top);
    mShowLeaderSkill(top);
    addBreakSkills(top);
    addAbilities(top);
    addButtons(foot);
}

void QuestSupporterSelectConfirmLayer::show(Node* screen, const SupporterInfo& supporter,
                                            const Callback& chosen)
{
    const auto popup = make<QuestSupporterSelectConfirmLayer>(supporter, chosen);
    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->castShade(kShade, -1, kShadeTag);
    popup->springUp({});
}

// --- What it shows

void QuestSupporterSelectConfirmLayer::mShowUserFrame(float top)
{
    Node* plate = put(this, "quest_friend_bg_0002_.png", {kMiddle, top - 15});
    write(plate, KemoLabelTTF::create(supporter_.nickname, kBoldFont, 14), {13, 6})->shortenWidth(130);
    write(plate, number(std::to_string(supporter_.level), 14), {179, 4});
    put(plate, PlayerPlate::friendIconOf(supporter_.friendly, supporter_.favorite), {235, 2},
        Anchor::kLowerLeft);
}

void QuestSupporterSelectConfirmLayer::mShowUnit(float top)
{
    const UserCardInfo& unit = supporter_.card;
    put(this, UnitSpriteCreater::createLevelThumbnail(unit, UnitSpriteCreater::kSpecialAttack),
        {kMiddle - 112, top - 68});

    Node* block = put(this, "cmn_status_bg_0001_2.png", {kMiddle + 34, top - 35}, Anchor::kTop);
    write(block, KemoLabelTTF::create(unit.name, kTitleFont, 14), {16, 54})->shortenWidth(190);
    write(block, number(std::to_string(unit.attack), 12), {47, 32});
    write(block, number(fill("(%lld)", {unit.inheritedAttack}), 12, kInherited), {44, 20});
    write(block, number(std::to_string(unit.hitPoint), 12), {145, 32});
    write(block, number(fill("(%lld)", {unit.inheritedHitPoint}), 12, kInherited), {142, 20});
}

void QuestSupporterSelectConfirmLayer::mShowLeaderSkill(float top)
{
    Node* ground = put(this, "cmn_friend_skill_bg_0001.png", {kLeftEdge, top - 120}, Anchor::kUpperLeft);
    const SkillInfo& skill = supporter_.card.leaderSkill;
    const bool works = supporter_.friendly || supporter_.enableLeaderSkill;
    const std::string name = skill.isPresent() ? skill.getName() : "なし";
    if (works) write(ground, KemoLabelTTF::create(name, kTextFont, 12), {83, 22})->shortenWidth(198);
    write(ground,
          KemoLabelTTF::create(works ? skill.getExponent() : PartyFrame::kNoLeaderSkill, kTextFont, 11),
          {7, 5})
        ->shortenWidth(274);
}

void QuestSupporterSelectConfirmLayer::addBreakSkills(float top)
{
    Node* ground = put(this, "cmn_friend_antiskill_bg_0001.png", {kLeftEdge, top - 165}, Anchor::kUpperLeft);
    const auto add = [ground](int32_t skillId, float x) {
        const AntiAreaSkillInfo skill(skillId);
        if (skillId == 0 || !skill.valid) return;
        put(ground, UnitAntiAreaSkillIconCreater::createIcon(skill), {x, 16})->setScale(0.8f);
        put(ground, KemoLabelTTF::create(skill.name, kTextFont, 11), {x + 15, 16}, Anchor::kLeft)
            ->shortenWidth(110);
    };
    add(supporter_.card.antiAreaSkillId1, 18);
    add(supporter_.card.antiAreaSkillId2, 18 + 139);
}

bool QuestSupporterSelectConfirmLayer::isSpecialRow(const SupporterInfo& supporter, size_t row)
{
    constexpr size_t kLastSlot = 3;
    const std::vector<bool>& flags = supporter.attachmentSlotSpecialFlags;
    const auto isSpecial = [&](size_t slot) { return slot < flags.size() && flags[slot]; };
    // The first row is the unit's own ability, and empty slots have no row.
    const bool isLast = row + 1 == supporter.supportSkillIds.size();
    return (row >= 1 && isSpecial(row - 1)) || (isLast && isSpecial(kLastSlot));
}

void QuestSupporterSelectConfirmLayer::addAbilities(float top)
{
    if (supporter_.supportSkillIds.empty()) return;
    put(this, "cmn_status_ttl_ability.png", {kLeftEdge, top - 210}, Anchor::kUpperLeft);
    for (size_t row = 0; row < supporter_.supportSkillIds.size(); ++row) {
        const int32_t skillId = supporter_.supportSkillIds[row];
        Node* ground =
            put(this, isSpecialRow(supporter_, row) ? "cmn_status_bg_special.png" : "cmn_status_bg_0011.png",
                {kLeftEdge, top - 225 - 24 * static_cast<float>(row)}, Anchor::kUpperLeft);
        if (Node* icon = put(ground, SkillDisplayInfo{skillId}.getSkillIcon(supporter_.card.mainElement),
                             {7, 25}, Anchor::kUpperLeft))
            icon->setScale(0.7f);
        if (const std::optional<JSON::Parser> file = SkillInfo::skillJson(skillId))
            ground->addChild(
                textAt(JSON::getString(file->getRoot(), "name"), {.font = kTitleFont, .size = 11}, {34, 20}));
    }
}

void QuestSupporterSelectConfirmLayer::addButtons(float foot)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const auto add = [&](const char* picture, Point place, const Callback& tapped) {
        put(menu, MenuItemSpriteButton::create(picture, tapped), place);
    };
    add("supporterSelect_btn.png", {kMiddle - 72, foot + 53},
        bind(this, &QuestSupporterSelectConfirmLayer::mUnitDetailButtonCallback));
    add("supporter_btn_ok.png", {kMiddle + 72, foot + 53}, bind(this, [this] { mScaleClose(chosen_); }));
    add(PopupFrame::kCloseButtonImage, {kMiddle, foot + 10}, bind(this, [this] { mScaleClose({}); }));
    addChild(menu);
}

// --- What the player does

void QuestSupporterSelectConfirmLayer::mUnitDetailButtonCallback()
{
    UnitInfoLayer::open(parent(), supporter_.card);
}

bool QuestSupporterSelectConfirmLayer::backKey()
{
    close({});
    return true;
}

void QuestSupporterSelectConfirmLayer::mScaleClose(const Callback& closed)
{
    removeChild(kShadeTag);
    shrinkAway(bind(this, [this, closed] { close(closed); }));
}

void QuestSupporterSelectConfirmLayer::close(const Callback& closed)
{
    giveTouchesBack();
    giveBackKeyBack();
    closed();
    remove();
}
