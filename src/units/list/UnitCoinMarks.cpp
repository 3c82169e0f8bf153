#include "units/list/UnitCoinMarks.h"

#include "engine/action/actions.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr int kLabelZ = 10, kFavoriteZ = 20, kMemberZ = 100;
constexpr int kFloorZ = 102; // over the coin's level
constexpr const char* kDeckLabel = "unit_listicon_deck.png";
constexpr const char* kNewLabel = "unit_listicon_new.png";

/// Comes and goes, a second each.
void pulse(Node* node)
{
    node->run(forever(sequence({fadeTo(1, 255), fadeTo(1, 0)})));
}

/// Puts the mark in the place of the one that has this tag.
Sprite* replaceMark(Node& coin, const std::string& picture, Point place, Point anchor, int z, int tag)
{
    coin.removeChild(tag);
    return put(&coin, UnitSpriteCreater::createSprite(picture), place, anchor, z, tag);
}

float heightOf(const Node& coin)
{
    return coin.contentSize().height;
}

/// Empty when the unit is free.
std::string towerTeamText(const UserCardInfo& unit)
{
    const UserDeckData& decks = UserDeckData::sharedUserDeckData();
    if (decks.isRequiemTower) {
        if (decks.isRequiemLocked(unit.number)) return "ロック中";
        return decks.isCardUsing(unit.userCardId) ? "使用中" : "";
    }
    const int team = decks.getTeamNoInUserDeck(unit.userCardId);
    if (team == -1) return "";
    return fill(decks.isLockUnit(unit.userCardId) ? "フロア%d\nロック中" : "フロア%d\n使用中", {team + 1});
}

} // namespace

void UnitCoinMarks::grayOutSprite(Node& coin, bool isGray)
{
    Node* gray = coin.child(UnitSpriteCreater::kGrayTag);
    Node* coinOfRow = coin.child(UnitAbilitySpriteCreater::kCoinTag);
    if (!gray && coinOfRow) gray = coinOfRow->child(UnitSpriteCreater::kGrayTag);
    if (gray) gray->setVisible(isGray);
}

void UnitCoinMarks::showCheckMark(Node& coin, bool isShown)
{
    if (Node* mark = coin.child(UnitSpriteCreater::kSelectedTag)) mark->setVisible(isShown);
}

void UnitCoinMarks::showLabel(Node& coin, Label label)
{
    switch (label) {
    case Label::None: coin.removeChild(kLabelTag); return;
    case Label::Deck:
        replaceMark(coin, kDeckLabel, middleOf(&coin), Anchor::kCentre, kLabelZ, kLabelTag);
        return;
    case Label::Support:
        // Below the grey, whose words it takes turns with.
        if (Sprite* mark = replaceMark(coin, "unit_listicon_equiped.png", middleOf(&coin), Anchor::kCentre, 0,
                                       kLabelTag))
            UIAnimation::flashForeverAlternateSecond(mark);
        return;
    case Label::New:
        if (Sprite* mark =
                replaceMark(coin, kNewLabel, {0, heightOf(coin)}, Anchor::kUpperLeft, kLabelZ, kLabelTag))
            pulse(mark);
        return;
    }
}

void UnitCoinMarks::showRowLabel(Node& row, Label label)
{
    const float middle = heightOf(row) / 2;
    switch (label) {
    case Label::Deck:
        if (Sprite* mark =
                replaceMark(row, kDeckLabel, {15, 36 + middle}, Anchor::kCentre, kLabelZ, kLabelTag))
            mark->setScale(0.6f);
        return;
    case Label::New:
        if (Sprite* mark =
                replaceMark(row, kNewLabel, {-3.5f, 55 + middle}, Anchor::kUpperLeft, kLabelZ, kLabelTag)) {
            mark->setScale(0.5f);
            pulse(mark);
        }
        return;
    default: row.removeChild(kLabelTag); return;
    }
}

void UnitCoinMarks::showFavorite(Node& coin, bool isFavorite)
{
    coin.removeChild(kFavoriteTag);
    if (isFavorite)
        replaceMark(coin, "unit_favorite_set_icon.png", {0, heightOf(coin) - 12}, Anchor::kUpperLeft,
                    kFavoriteZ, kFavoriteTag);
}

void UnitCoinMarks::addSpecialAtkIconIfNeeded(Node& coin, const UserCardInfo& unit, bool isFavorite)
{
    coin.removeChild(UnitSpriteCreater::kSpecialAttackTag);
    if (!UnitSpriteCreater::shouldShowSpecialAtkIcon(unit.eventPointCardType)) return;
    put(&coin, UnitSpriteCreater::createSpecialAtkIcon(unit.eventPointCardType),
        {0, heightOf(coin) - (isFavorite ? 27 : UnitSpriteCreater::kBelowLevel)}, Anchor::kUpperLeft);
}

void UnitCoinMarks::showDeckUnitMask(Node& coin, int place)
{
    coin.removeChild(kMemberTag);
    if (place < 0) return;
    Sprite* mask = replaceMark(coin, place == 0 ? "unit_team_select_leader.png" : "unit_team_select.png",
                               {32, 25}, Anchor::kCentre, kMemberZ, kMemberTag);
    if (mask)
        put(mask, UnitSpriteCreater::createSprite(fill("unit_team_member_%02d.png", {place + 1})), {17, 74});
}

void UnitCoinMarks::addLabelSelectTeam(Node& coin, const UserCardInfo& unit)
{
    constexpr FontDefinition kText{.size = 8, .shadow = {{kBlack, {1, -2}, 0.9f, 0.9f}}};
    const std::string text = towerTeamText(unit);
    if (text.empty()) return;
    Sprite* ground = put(&coin, "unit_bg_floor_equipment.png", {10, 60}, Anchor::kCentre, kFloorZ);
    pulse(ground);
    pulse(put(ground, KemoLabelTTF::create(text, kText), middleOf(ground)));
}
