#include "battle/store/BattleDeckData.h"

#include "battle/store/MasterTables.h"
#include "engine/base/immortal.h"
#include "engine/sprite/sprite.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using engine::Point;
using engine::Ref;
using engine::Sprite;

namespace {

/// Where a gauge's bars begin, and how much they are stretched in height.
struct Bars {
    Point origin;
    float heightScale;

    Sprite* add(Sprite* frame, const char* name, int z, int tag) const
    {
        Sprite* bar = put(frame, name, origin, Anchor::kLowerLeft, z, tag);
        bar->setScaleX(BattleUnitData::kFullBarScale);
        bar->setScaleY(heightScale);
        return bar;
    }

    void addAll(Sprite* frame, const char* hitPoints) const
    {
        add(frame, hitPoints, 5, BattleUnitData::kBarTag);
        add(frame, "zyn_hpgauge_damage.png", 2, BattleUnitData::kDamageBarTag);
        add(frame, "zyn_hpgauge_recover.png", 1, BattleUnitData::kRecoveryBarTag);
    }
};

Ref<Sprite> enemyGauge(bool boss)
{
    Ref<Sprite> frame = Sprite::createOrEmpty(boss ? "zyn_hpgauge_boss.png" : "zyn_hpgauge.png");
    Bars{{2.5f, boss ? 12.5f : 4.5f}, 1}.addAll(frame, "zyn_hpgauge_enemy.png");
    return frame;
}

Ref<Sprite> ownGauge()
{
    Ref<Sprite> frame = Sprite::createOrEmpty("zyn_hpgauge_mine.png");
    const Bars bars{{17, 5}, 1.4f};
    bars.addAll(frame, "zyn_hpgauge_mine-27.png");
    bars.add(frame, "zyn_hpgauge_mine_caution.png", 5, BattleUnitData::kCautionBarTag)->setVisible(false);
    put(frame, "zyn_hpgauge_caution.png", {3, 3}, Anchor::kLowerLeft, 4, BattleUnitData::kCautionFrameTag)
        ->setVisible(false);

    const Ref<KemoLabelTTF> label = KemoLabelTTF::create(
        "", {.font = "TT_NewCezanne-B", .size = 11, .align = engine::Align::Right, .stroke = 1});
    put(frame, label, {56, 20}, Anchor::kUpperRight, 6, BattleUnitData::kHpLabelTag);
    return frame;
}

} // namespace

BattleUnitData::BattleUnitData(DungeonData::UnitData& unit, bool isEnemy)
    : enemy(isEnemy), hitPoint(unit.card.hitPoint), attack(unit.card.attack),
      characterId(unit.card.characterId), characterType(unit.card.characterType), rarity(unit.card.rarity),
      cardKey(isEnemy ? unit.card.enemyId : unit.card.userCardId),
      element(kElement{UtilFunc::getConvertStringElement(unit.card.mainElement)}),
      orderNumber(unit.card.mainElementNumber), name(unit.card.name), card(&unit.card)
{
    if (!enemy) return;
    if (card->pedestalKind != 0) kind = card->pedestalKind;
    drops = card->drops;
}

const BattleSkillData* BattleUnitData::getCommandSkillData(int32_t index) const
{
    if (!card->hasCommandSkill || index < 0 || index >= std::ssize(card->commandSkills)) return nullptr;
    return gAddBattleSkillData(card->commandSkills[static_cast<size_t>(index)].skillId);
}

const BattleAntiAreaSkillData* BattleUnitData::getAntiAreaSkillData(int32_t index) const
{
    if (!card->hasAntiAreaSkill || index < 0 || index >= std::ssize(card->antiAreaSkills)) return nullptr;
    return gAddBattleAntiAreaSkillData(card->antiAreaSkills[static_cast<size_t>(index)].id);
}

std::string BattleUnitData::getPopupTextureName() const
{
    return fill("zyn_popup_%d_l.png", {card->number});
}

std::string BattleUnitData::getFaceTextureName() const
{
    return fill("zyn_piece_%d.png", {card->number});
}

std::string BattleUnitData::getCoinTextureName() const
{
    const auto colour = static_cast<int32_t>(element);
    if (!enemy) return fill("zyn_kindpiece_%s_%04d.png", {getRarityName(rarity), colour});
    if (kind > kBoss) return fill("zyn_kindpiece_%04d_enemy_%04d.png", {kind, colour});
    return fill("zyn_kindpiece_%s_enemy_%04d.png", {kind == kBoss      ? "boss"
                                                    : kind == kMidBoss ? "mid"
                                                                       : "n",
                                                    colour});
}

Ref<Sprite> BattleUnitData::createCoinSprite() const
{
    Ref<Sprite> face = Sprite::createOrEmpty(getFaceTextureName());
    put(face, getCoinTextureName(), middleOf(face), Anchor::kCentre, -1, kCoinFrameTag);
    return face;
}

Ref<Sprite> BattleUnitData::createOrderSprite() const
{
    const int32_t frame = orderNumber != 0 ? orderNumber : static_cast<int32_t>(element);
    Ref<Sprite> plate = Sprite::createOrEmpty(fill("zyn_thfr_%d.png", {frame}));
    plate->setAnchor({0, 0});
    put(plate, fill("zyn_turnc_%s_%d.png", {enemy ? "enemy" : "ally", card->number}), middleOf(plate),
        Anchor::kCentre, 1);
    put(plate, fill("zyn_ui_%s.png", {getRarityName(rarity)}), {0, 2}, Anchor::kLowerLeft, 3);
    return plate;
}

Ref<Sprite> BattleUnitData::createGaugeSprite(bool enemy, bool boss)
{
    return enemy ? enemyGauge(boss) : ownGauge();
}

BattleDeckData& BattleDeckData::sharedUserDeck()
{
    static BattleDeckData& deck = engine::immortal<BattleDeckData>(BattleDeckData(false));
    return deck;
}

BattleDeckData& BattleDeckData::sharedEnemyDeck()
{
    static BattleDeckData& deck = engine::immortal<BattleDeckData>(BattleDeckData(true));
    return deck;
}

void BattleDeckData::setDeckData(DungeonData::DeckData& deck)
{
    clearDeckData();
    for (DungeonData::UnitData& unit : deck.units)
        if (unit.waiting) units.emplace_back(unit, enemy_);
    leaderSkillIds = deck.leaderSkillIds;
}

void BattleDeckData::setDeckData(DungeonData::BattleData* wave)
{
    if (!wave) return;
    clearDeckData();
    for (DungeonData::UnitData& unit : wave->enemies)
        units.emplace_back(unit, enemy_);
}

void BattleDeckData::clearDeckData()
{
    units.clear();
    leaderSkillIds.clear();
}
