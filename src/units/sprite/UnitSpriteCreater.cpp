#include "units/sprite/UnitSpriteCreater.h"

#include "engine/base/immortal.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/config/VariableSystemFlag.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/UtilFunc_sprites.h"
#include "units/sprite/UnitLooks.h"

#include <algorithm>

using namespace engine;
using UnitLooks::blendable;

namespace {

constexpr Point kMiddle{32, 32}, kFootPlace{32, 0}, kMarkPlace{32, 26};
constexpr float kArtScale = 0.831f;
constexpr int kAboveArt = 101;

/// An order of the lists: its name on the button, and the value that the coins show.
struct Order {
    int sortType;
    const char* picture = "cmn_btn_sortchange.png";
    int32_t value = UnitSpriteCreater::kLevel;
};
constexpr Order kOrders[] = {
    {1, "cmn_sort_lv.png"},
    {2, "cmn_sort_hp.png", UnitSpriteCreater::kHitPoint},
    {3, "cmn_sort_atk.png", UnitSpriteCreater::kAttack},
    {4, "cmn_sort_cost.png", UnitSpriteCreater::kCost},
    {5, "cmn_sort_abilitycost.png", UnitSpriteCreater::kSupportCost},
    {7, "cmn_sort_rarity.png"},
    {9, "cmn_sort_new.png"},
    {10, "cmn_sort_type.png"},
    {12, "cmn_sort_total.png", UnitSpriteCreater::kTotalStrength},
    {14, "cmn_sort_arousal.png"},
    {15, "cmn_sort_skill.png", UnitSpriteCreater::kCommandSkillLevel},
    {16, "cmn_sort_range.png", UnitSpriteCreater::kTapActionRange},
    {17, "cmn_sort_reach.png", UnitSpriteCreater::kReach},
    {18, "cmn_sort_abilitylv.png", UnitSpriteCreater::kSupportSkillLevel},
    {23, "cmn_sort_linklv.png"},
    {24, "cmn_sort_update.png", UnitSpriteCreater::kUpdatedLevel},
    {25, "cmn_sort_ability.png", UnitSpriteCreater::kAbilityLevel},
    {26, "cmn_sort_abilityslot.png", UnitSpriteCreater::kAbilitySlotLevel},
};

Order orderOf(int sortType)
{
    const auto* found = std::ranges::find(kOrders, sortType, &Order::sortType);
    return found == std::end(kOrders) ? Order{sortType} : *found;
}

struct KeptTextures {
    int users = 0; ///< nothing is kept without any
    UtilFunc::TextureMap textures;
};

KeptTextures& kept()
{
    static auto& all = immortal<KeptTextures>();
    return all;
}

} // namespace

UnitSpriteCreater::UnitSpriteCreater(const UserCardInfo& unit)
    : cardInfo(unit), displayFlags(kLinkMark | kRank | kRarityFrame | kElement)
{
    if (unit.isVariableChanged) displayFlags |= kVariableMark;
    if (unit.isAssistAbilitySlotChanged) displayFlags |= kAssistMark;
}

UnitSpriteCreater::UnitSpriteCreater(const CardInfo& card) : displayFlags(kRarityFrame | kElement)
{
    cardInfo.userCardId = 1;
    cardInfo.cardId = card.cardId;
    cardInfo.number = card.number;
    cardInfo.name = card.name;
    cardInfo.limitBreakMaxCount = card.limitBreakMaxCount;
    cardInfo.rarity = card.rarity;
    cardInfo.mainElement = card.mainElement;
    cardInfo.character = card.character;
    cardInfo.level = 1;
    cardInfo.maxLevel = 40;
    cardInfo.rank = 1;
    cardInfo.levelUpNeedExp = 11;
    cardInfo.increaseExp = 25;
    cardInfo.hitPoint = 1500;
    cardInfo.attack = 1500;
    cardInfo.defense = 2;
    cardInfo.technique = 3;
    cardInfo.critical = 1;
    cardInfo.luck = 2;
    cardInfo.charm = 2;
    cardInfo.lifePoint = 4;
}

void UnitSpriteCreater::setSpecialAbilitySlotLabel(int status)
{
    set(kSpecialSlot, status == UserCardInfo::kSpecialSlotLocked || status == UserCardInfo::kSpecialSlotOpen);
    set(kSpecialSlotLit, status == UserCardInfo::kSpecialSlotOpen);
}

void UnitSpriteCreater::beginUseCache()
{
    ++kept().users;
}

void UnitSpriteCreater::endUseCache()
{
    if (--kept().users == 0) kept().textures.clear();
}

Ref<Sprite> UnitSpriteCreater::createSprite(const std::string& file)
{
    return kept().users > 0 ? UtilFunc::createSpriteAndRetainTexture(file, kept().textures)
                            : Sprite::create(file);
}

// The coin
// ----------------------------------------------------------------------------------------------------

std::string UnitSpriteCreater::createRarityStringLowerCase(int32_t rarity)
{
    constexpr const char* kWords[] = {"n", "r", "sr", "ssr"};
    return kWords[std::clamp(rarity / 100, 1, 4) - 1];
}

std::string UnitSpriteCreater::getCoinImageFileName(char size) const
{
    return fill(cardInfo.onlySupport ? "ability_coin_%s_%s.png" : "coin_%s_%s.png",
                {std::string(1, size), createRarityStringLowerCase(cardInfo.rarity)});
}

std::string UnitSpriteCreater::getCharacterImageFineName() const
{
    return fill("zyn_piece_%d.png", {cardInfo.number});
}

Ref<Sprite> UnitSpriteCreater::createCoinImage() const
{
    return blendable(getCoinImageFileName('s'));
}

Ref<Sprite> UnitSpriteCreater::createUnitImageWithoutCharacter() const
{
    Ref<Sprite> coin = createCoinImage();
    put(coin, ColorBlendSpriteKemo::create(), kMiddle, Anchor::kCentre, 0, kArtTag)->setScale(kArtScale);
    return coin;
}

Ref<Sprite> UnitSpriteCreater::createUnitImage() const
{
    Ref<Sprite> coin = createUnitImageWithoutCharacter();
    if (!coin->texture() || !coin->child<Sprite>(kArtTag)->setTexture(getCharacterImageFineName()))
        return nullptr;
    if (cardInfo.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen)
        setSpecialAbilityShine(coin, kMiddle);
    return coin;
}

void UnitSpriteCreater::setSpecialAbilityShine(Node* target, Point place)
{
    Ref<GXSSPlayerKemo> shine = GXSSPlayerKemo::create("ui_spas_unit_unitbox_kiran_anime.ssd", 0);
    shine->setPosition(place);
    target->addChild(shine, 201, kShineTag);
}

bool UnitSpriteCreater::appendUnitCharacterImage(Node* thumbnail, const UserCardInfo& unit)
{
    Node* coin = thumbnail ? thumbnail->child(kCoinTag) : nullptr;
    auto* art = coin ? coin->child<Sprite>(kArtTag) : nullptr;
    return art && art->setTexture(UnitSpriteCreater(unit).getCharacterImageFineName());
}

Ref<Sprite> UnitSpriteCreater::getThumbnail(bool withCharacter) const
{
    Ref<Sprite> thumbnail = Sprite::create();
    thumbnail->setContentSize(kCoin);
    put(thumbnail, withCharacter ? createUnitImage() : createUnitImageWithoutCharacter(), kFootPlace,
        Anchor::kFoot, 0, kCoinTag);
    addCovers(thumbnail);
    addMarks(thumbnail);
    return thumbnail;
}

Ref<Sprite> UnitSpriteCreater::createLevelThumbnail(const UserCardInfo& unit, uint32_t moreFlags)
{
    UnitSpriteCreater creater(unit);
    creater.pointingType = kLevel;
    creater.displayFlags |= moreFlags;
    creater.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    return creater.getThumbnail();
}

Ref<Sprite> UnitSpriteCreater::getRowThumbnail(bool withCharacter) const
{
    UnitSpriteCreater plain = *this;
    plain.set(kRank, false);
    plain.set(kRarityFrame, false);
    plain.setSpecialAbilitySlotLabel(cardInfo.specialAbilitySlotStatus);
    Ref<Sprite> thumbnail = plain.getThumbnail(withCharacter);
    if (plain.has(kSpecialSlotLit)) setSpecialAbilityShine(thumbnail, kMiddle);
    thumbnail->setScale(0.65f);
    return thumbnail;
}

// What lies on it
// ----------------------------------------------------------------------------------------------------

/// What the unit is to the list: out of reach, chosen, new, in use.
void UnitSpriteCreater::addCovers(Node* thumbnail) const
{
    if (Sprite* gray =
            put(thumbnail, createSprite("unit_listicon_gray.png"), kFootPlace, Anchor::kFoot, 0, kGrayTag)) {
        gray->setVisible(has(kGray));
        if (has(kCostOver) && !has(kEquipedMark))
            if (Sprite* over = put(gray, createSprite("unit_listicon_costover.png"), middleOf(gray)))
                UIAnimation::flashForeverAlternateFirst(over);
    }
    if (Sprite* selected = put(thumbnail, createSprite("unit_listicon_selected.png"), kFootPlace,
                               Anchor::kFoot, 0, kSelectedTag))
        selected->setVisible(false);

    const auto addMark = [&](const char* picture, int tag = kNoTag) {
        return put(thumbnail, createSprite(picture), kMarkPlace, Anchor::kCentre, 1, tag);
    };
    if (has(kNewMark) || has(kDeckMark)) addMark("unit_listicon_deck.png", kPlateTag);
    if (has(kNewMark)) addMark("unit_listicon_new.png");
    if (has(kEquipedMark))
        if (Sprite* equiped = addMark("unit_listicon_equiped.png"))
            UIAnimation::flashForeverAlternateSecond(equiped);
}

/// What the unit is by itself.
void UnitSpriteCreater::addMarks(Node* thumbnail) const
{
    if (pointingType != kNoValue)
        put(thumbnail, createParamLabel(pointingType), {32, 65}, Anchor::kTop, kAboveArt);
    if (has(kParams)) put(thumbnail, getMultiParam(), kFootPlace, Anchor::kFoot);
    if (has(kElement) && (cardInfo.rank < 2 || pointingType == kNoValue))
        put(thumbnail, createElementsImage(), {15, 10}, Anchor::kLowerRight);
    if (has(kRarityFrame)) put(thumbnail, createRarityImage(), kMiddle, Anchor::kCentre, kAboveArt);
    addCornerMarks(thumbnail);
    if (has(kRank)) showRank(thumbnail, kCoin);
    if (has(kAntiAreaSkills)) addAntiAreaSkillIcon(thumbnail);
    if (has(kSpecialAttack) && shouldShowSpecialAtkIcon(cardInfo.eventPointCardType))
        put(thumbnail, createSpecialAtkIcon(cardInfo.eventPointCardType), {0, kCoin.height - kBelowLevel},
            Anchor::kUpperLeft);
}

void UnitSpriteCreater::addCornerMarks(Node* thumbnail) const
{
    constexpr Point kFirst{64, 54}, kSecond{64, 40};
    constexpr float kSharedScale = 0.8f;
    Sprite* corner = put(thumbnail, createCornerMark(), kFirst, Anchor::kUpperRight, kAboveArt);
    if (!has(kVariableMark) || !VariableSystemFlag::getEnableFlag(kVariableFlagShowIcon)) return;
    Sprite* variable = put(thumbnail, createSprite("unit_icon_variable.png"), corner ? kSecond : kFirst,
                           Anchor::kUpperRight, kAboveArt);
    if (corner) corner->setScale(kSharedScale);
    if (corner && variable) variable->setScale(kSharedScale);
}

Ref<Sprite> UnitSpriteCreater::createCornerMark() const
{
    if (has(kSpecialSlot))
        return createSprite(has(kSpecialSlotLit) ? "unit_icon_specialas_on.png"
                                                 : "unit_icon_specialas_off.png");
    if (isShowLinkSkillIcon())
        return createSprite(has(kAssistMark) ? "unit_icon_assist_link.png" : "unit_icon_link_unit.png");
    return has(kAssistMark) ? createSprite("unit_icon_assist.png") : nullptr;
}

bool UnitSpriteCreater::shouldShowSpecialAtkIcon(int32_t eventPointCardType)
{
    return eventPointCardType == 1 || eventPointCardType == 2;
}

Ref<Sprite> UnitSpriteCreater::createSpecialAtkIcon(int32_t eventPointCardType)
{
    Ref<Sprite> mark = createSprite(fill("special_atk_icon_%04d.png", {eventPointCardType}));
    if (!mark) return nullptr;
    mark->setScale(0.5f);
    mark->setTag(kSpecialAttackTag);
    return mark;
}

Ref<Sprite> UnitSpriteCreater::createRarityImage() const
{
    const std::string rarity = createRarityStringLowerCase(cardInfo.rarity);
    const bool showsBreaks = rarity == "n" || cardInfo.limitBreakMaxCount > 0;
    return blendable(showsBreaks ? fill("unit_listicon_%s_%04d.png", {rarity, cardInfo.limitBreakCount})
                                 : fill("unit_listicon_%s.png", {rarity}));
}

Ref<Node> UnitSpriteCreater::createElementsImage() const
{
    constexpr int kMaterial = 6;
    Ref<Node> strip = Node::create();
    const Ref<Sprite> measure = createSprite("unit_skillcolor_white.png");
    strip->setContentSize({6, measure ? measure->contentSize().height : 0});
    const int element = UtilFunc::getConvertStringElement(cardInfo.mainElement);
    if (element != 0 && element != kMaterial)
        put(strip, blendable(fill("unit_skillcolor_%s.png", {cardInfo.mainElement})), {}, Anchor::kLowerLeft);
    return strip;
}

void UnitSpriteCreater::showRank(Node* target, Size size) const
{
    constexpr const char* kDigits = "unit_listicon_rank_number.png";
    constexpr float kDigitWidth = 10, kHeight = 11, kStep = 8;
    constexpr Rect kLeadingMark{100, 0, 8, kHeight};
    if (cardInfo.shownRank() < 1) return;

    Point place{size.width - 5, size.height - 5};
    const auto add = [&](const Rect& cell) {
        put(target, ColorBlendSpriteKemo::create(kDigits, cell), place, Anchor::kCentre, kAboveArt);
        place.x -= kStep;
    };
    for (int left = cardInfo.shownRank(); left > 0; left /= 10)
        add({static_cast<float>(left % 10) * kDigitWidth, 0, kDigitWidth, kHeight});
    add(kLeadingMark);
}

// Sorted lists
// ----------------------------------------------------------------------------------------------------

int32_t UnitSpriteCreater::changeAttributeToSort(int sortType)
{
    return orderOf(sortType).value;
}

Ref<Sprite> UnitSpriteCreater::createSortTypeOptionButtonImage(int sortType, bool isFiltered)
{
    Ref<Sprite> button = createSprite(isFiltered ? "cmn_btn_sortbase_on.png" : "cmn_btn_sortbase.png");
    if (!button) return Sprite::create();
    const char* words = isFiltered && sortType == 0 ? "cmn_btn_sortchange_on.png" : orderOf(sortType).picture;
    put(button, createSprite(words), {}, Anchor::kLowerLeft);
    return button;
}
