#pragma once

#include "battle/store/DungeonData.h"
#include "battle/store/UnitResumeData.h"
#include "engine/base/object.h"

#include <algorithm>

struct BattleAntiAreaSkillData;
struct BattleSkillData;
namespace engine {
class Sprite;
}

/// One unit of a deck: what the battle builds a unit from, and the pictures that stand for it.
struct BattleUnitData {
    /// Kinds of coin; those above the boss's have coins of their own.
    enum Kind : int32_t { kNormal = 10, kMidBoss = 20, kBoss = 30 };
    /// The children of a gauge. Only an own unit's has the two for caution, and the label.
    enum GaugeTag { kBarTag, kCautionBarTag, kCautionFrameTag, kDamageBarTag, kRecoveryBarTag, kHpLabelTag };
    static constexpr int kCoinFrameTag = 34;
    /// The horizontal scale of a full bar.
    static constexpr float kFullBarScale = 38;
    /// The same for a share of the hit points. Who has any left doesn't show an empty bar.
    static float barScale(float share, float full) { return share > 0 ? std::max(share * full, 3.0f) : 0; }

    BattleUnitData(DungeonData::UnitData& unit, bool isEnemy);

    bool enemy = false;
    int64_t hitPoint = 0;
    int64_t attack = 0;
    int32_t characterId = 0;
    int32_t characterType = 0;
    int32_t rarity = 0;
    /// The user card id, or an enemy's id. The unit's own skills are kept under it in the master tables.
    int64_t cardKey = 0;
    kElement element{};
    kElement firstElement{}; ///< before a state changed it; none until then
    int32_t orderNumber = 0; ///< the frame of its plate; 0: that of its element
    int32_t kind = kNormal;
    std::vector<DungeonData::CardInfo::DropInfo> drops;
    std::string name;

    // Kept for the rules, one wave long.
    int32_t countedKills = 0;     ///< for skills that fire at a number of kills
    int32_t firstActionSwaps = 0; ///< for skills that call the reserve at the turn's first action
    int32_t lateActionSwaps = 0;  ///< and for those that call it at a later one

    /// The unit's description in the session; never null.
    DungeonData::CardInfo* card = nullptr;
    /// Its hit points and marks in the session; null until the wave's set-up has linked it.
    DungeonData::UnitData* state = nullptr;
    Zyn::UnitResumeData resume;

    /// Null without such a skill.
    const BattleSkillData* getCommandSkillData(int32_t index) const;
    const BattleAntiAreaSkillData* getAntiAreaSkillData(int32_t index) const;

    /// "n", "r", "sr" or "ssr"; empty for any other rarity.
    static std::string getRarityName(int32_t rarity) { return QuestCardInfo::rarityLabel(rarity); }
    std::string getPopupTextureName() const;
    std::string getFaceTextureName() const;
    std::string getCoinTextureName() const;

    // None of these is ever null; a missing picture stays empty.

    /// The face, with the coin behind it as its child.
    engine::Ref<engine::Sprite> createCoinSprite() const;
    /// Its plate in the order of turns.
    engine::Ref<engine::Sprite> createOrderSprite() const;
    static engine::Ref<engine::Sprite> createGaugeSprite(bool enemy, bool boss);
};

/// The player's team, or the enemies, of the running wave. The units point into the session.
class BattleDeckData {
public:
    static BattleDeckData& sharedUserDeck();
    static BattleDeckData& sharedEnemyDeck();

    /// The members that take part.
    void setDeckData(DungeonData::DeckData& deck);
    /// The enemies. Nothing happens without a wave.
    void setDeckData(DungeonData::BattleData* wave);
    void clearDeckData();

    int32_t getUnitNum() const { return static_cast<int32_t>(units.size()); }

    std::vector<BattleUnitData> units;
    std::vector<int32_t> leaderSkillIds;

private:
    explicit BattleDeckData(bool enemy) : enemy_(enemy) {}

    bool enemy_;
};
