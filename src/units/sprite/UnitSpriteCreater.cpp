#include "units/sprite/UnitSpriteCreater.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/sprite/VariableSystemFlag.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Point kMiddle{32, 32};
constexpr Point kMarkPlace{32, 26};
constexpr float kArtScale = 0.831f;
constexpr int kAboveArt = 101;

std::string rarityWord(int32_t rarity)
{
    constexpr const char* kWords[] = {"n", "r", "sr", "ssr"};
    return kWords[std::clamp(rarity / 100, 1, 4) - 1];
}

/// Does nothing for a picture that is missing.
void put(Node* parent, const Ref<Node>& part, Point anchor, Point place, int z = 0, int tag = kNoTag)
{
    if (!part) return;
    part->setAnchor(anchor);
    part->setPosition(place);
    parent->addChild(part, z, tag);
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
    displayFlags &= ~uint32_t{kSpecialSlot | kSpecialSlotLit};
    if (status == 1) displayFlags |= kSpecialSlot;
    if (status == 2) displayFlags |= kSpecialSlot | kSpecialSlotLit;
}

// The coin
// ----------------------------------------------------------------------------------------------------

std::string UnitSpriteCreater::getCoinImageFileName(char size) const
{
    return fill(cardInfo.onlySupport ? "ability_coin_%s_%s.png" : "coin_%s_%s.png",
                {std::string(1, size), rarityWord(cardInfo.rarity)});
}

std::string UnitSpriteCreater::getCharacterImageFineName() const
{
    return fill("zyn_piece_%d.png", {cardInfo.number});
}

Ref<Sprite> UnitSpriteCreater::createUnitImageWithoutCharacter() const
{
    Ref<ColorBlendSpriteKemo> coin = ColorBlendSpriteKemo::create(getCoinImageFileName('s'));
    Ref<ColorBlendSpriteKemo> art = ColorBlendSpriteKemo::create();
    art->setScale(kArtScale);
    put(coin, art, {0.5f, 0.5f}, kMiddle, 0, kArtTag);
    return coin;
}

Ref<Sprite> UnitSpriteCreater::createUnitImage() const
{
    Ref<Sprite> coin = createUnitImageWithoutCharacter();
    if (!coin->texture() || !coin->child<Sprite>(kArtTag)->setTexture(getCharacterImageFineName()))
        return nullptr;
    constexpr int kFilled = 2;
    if (cardInfo.specialAbilitySlotStatus == kFilled)
        put(coin, GXSSPlayerKemo::create("ui_spas_unit_unitbox_kiran_anime.ssd", 0), {0.5f, 0.5f}, kMiddle,
            201);
    return coin;
}

bool UnitSpriteCreater::appendUnitCharacterImage(Node* thumbnail, const UserCardInfo& unit)
{
    Node* coin = thumbnail ? thumbnail->child(kCoinTag) : nullptr;
    auto* art = coin ? coin->child<Sprite>(kArtTag) : nullptr;
    return art && art->setTexture(UnitSpriteCreater(unit).getCharacterImageFineName());
}

Ref<Sprite> UnitSpriteCreater::getThumbnail(bool withCharacter) const
{
    constexpr Point kFoot{0.5f, 0}, kFootPlace{32, 0};

    Ref<Sprite> thumbnail = Sprite::create();
    thumbnail->setContentSize(kCoin);
    put(thumbnail, withCharacter ? createUnitImage() : createUnitImageWithoutCharacter(), kFoot, kFootPlace,
        0, kCoinTag);

    Ref<Sprite> gray = Sprite::createOrEmpty("unit_listicon_gray.png");
    gray->setVisible(has(kGray));
    if (has(kCostOver) && !has(kEquipedMark))
        if (Ref<Sprite> over = Sprite::create("unit_listicon_costover.png")) {
            UIAnimation::flashForeverAlternateFirst(over);
            put(gray, over, {0.5f, 0.5f}, {gray->contentSize().width / 2, gray->contentSize().height / 2});
        }
    put(thumbnail, gray, kFoot, kFootPlace, 0, kGrayTag);
    Ref<Sprite> selected = Sprite::createOrEmpty("unit_listicon_selected.png");
    selected->setVisible(false);
    put(thumbnail, selected, kFoot, kFootPlace, 0, kSelectedTag);

    addMarks(thumbnail);
    return thumbnail;
}

void UnitSpriteCreater::addMarks(Node* thumbnail) const
{
    constexpr Point kCentred{0.5f, 0.5f};

    if (has(kNewMark) || has(kDeckMark))
        put(thumbnail, Sprite::create("unit_listicon_deck.png"), kCentred, kMarkPlace, 1, kPlateTag);
    if (has(kNewMark)) put(thumbnail, Sprite::create("unit_listicon_new.png"), kCentred, kMarkPlace, 1);
    if (has(kEquipedMark))
        if (Ref<Sprite> equiped = Sprite::create("unit_listicon_equiped.png")) {
            UIAnimation::flashForeverAlternateSecond(equiped);
            put(thumbnail, equiped, kCentred, kMarkPlace, 1);
        }
    if (pointingType != kNoValue)
        put(thumbnail, createParamLabel(pointingType), {0.5f, 1}, {32, 65}, kAboveArt);
    if (has(kParams)) put(thumbnail, getMultiParam(), {0.5f, 0}, {32, 0}, 0, kParamsTag);
    if (has(kElement) && (cardInfo.rank < 2 || pointingType == kNoValue))
        put(thumbnail, createElementsImage(), {1, 0}, {15, 10});
    if (has(kRarityFrame)) put(thumbnail, createRarityImage(), kCentred, kMiddle, kAboveArt);

    const Ref<Sprite> corner = createCornerMark();
    put(thumbnail, corner, {1, 1}, {64, 54}, kAboveArt);
    if (has(kVariableMark) && VariableSystemFlag::getEnableFlag(VariableFlag::kVariableFlagShowIcon)) {
        // Two marks share the edge.
        constexpr float kShared = 0.8f;
        const Ref<Sprite> variable = Sprite::create("unit_icon_variable.png");
        if (corner) corner->setScale(kShared);
        if (corner && variable) variable->setScale(kShared);
        put(thumbnail, variable, {1, 1}, corner ? Point{64, 40} : Point{64, 54}, kAboveArt);
    }
    if (has(kRank)) showRank(thumbnail, kCoin);
    if (has(kSpecialAttack) && (cardInfo.eventPointCardType == 1 || cardInfo.eventPointCardType == 2))
        if (Ref<Sprite> mark =
                Sprite::create(fill("special_atk_icon_%04d.png", {cardInfo.eventPointCardType}))) {
            mark->setScale(0.5f);
            put(thumbnail, mark, {0, 1}, {0, 52}, 0, 10);
        }
}

Ref<Sprite> UnitSpriteCreater::createCornerMark() const
{
    if (has(kSpecialSlot))
        return Sprite::create(has(kSpecialSlotLit) ? "unit_icon_specialas_on.png"
                                                   : "unit_icon_specialas_off.png");
    if (isLinkUnit())
        return Sprite::create(has(kAssistMark) ? "unit_icon_assist_link.png" : "unit_icon_link_unit.png");
    return has(kAssistMark) ? Sprite::create("unit_icon_assist.png") : nullptr;
}

Ref<Sprite> UnitSpriteCreater::createRarityImage() const
{
    const std::string rarity = rarityWord(cardInfo.rarity);
    const bool showsBreaks = rarity == "n" || cardInfo.limitBreakMaxCount > 0;
    return ColorBlendSpriteKemo::create(
        showsBreaks ? fill("unit_listicon_%s_%04d.png", {rarity, cardInfo.limitBreakCount})
                    : fill("unit_listicon_%s.png", {rarity}));
}

Ref<Node> UnitSpriteCreater::createElementsImage() const
{
    constexpr int kMaterial = 6;
    Ref<Node> strip = Node::create();
    const int element = UtilFunc::getConvertStringElement(cardInfo.mainElement);
    if (element == 0 || element == kMaterial) return strip;
    Ref<ColorBlendSpriteKemo> colour =
        ColorBlendSpriteKemo::create(fill("unit_skillcolor_%s.png", {cardInfo.mainElement}));
    strip->setContentSize({6, colour->contentSize().height});
    put(strip, colour, {0, 0}, {0, 0});
    return strip;
}

void UnitSpriteCreater::showRank(Node* target, Size size) const
{
    constexpr const char* kDigits = "unit_listicon_rank_number.png";
    constexpr float kDigitWidth = 10, kHeight = 11, kStep = 8;
    constexpr Rect kLeadingMark{100, 0, 8, kHeight};
    if (cardInfo.rank < 2) return;

    Point place{size.width - 5, size.height - 5};
    const auto add = [&](const Rect& cell) {
        put(target, ColorBlendSpriteKemo::create(kDigits, cell), {0.5f, 0.5f}, place, kAboveArt);
        place.x -= kStep;
    };
    for (int left = std::min(cardInfo.rank - 1, 9999); left > 0; left /= 10)
        add({static_cast<float>(left % 10) * kDigitWidth, 0, kDigitWidth, kHeight});
    add(kLeadingMark);
}
