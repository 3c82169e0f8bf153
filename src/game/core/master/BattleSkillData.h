#pragma once

#include "game/core/master/BattleAttackAreaData.h"
#include "game/core/master/BattleGadgetData.h"
#include "game/core/master/BattleSSData.h"
#include "game/core/records/CharacterGroups.h"

#include <cstdint>
#include <string>
#include <vector>

/// A state (poison, a stronger attack) that a skill gives.
struct BattleSkillState {
    kBattleState addStateId{};
    bool addStateImmediatelyApply = false;
    int32_t addStateActionType = 0;
    bool addStateOverlapFlag = false;
    bool addStateOverwriteFlag = false;
    int32_t addStateSkillCancel = 0;
    int32_t addStateTurn = 0;
    double addStateParam = 0; ///< its power
    int32_t incubationTurn = 0;
    std::vector<BattleSkillData> skills;
};

/// More damage while a condition holds. Its effect, area and action types have numberings of their own.
struct BattleSkillDamageBoost {
    int32_t effectType = 2;
    int32_t areaType = 2;
    int32_t areaTypeParam = 0;
    int32_t useType = 0;
    double power = 0;
    double powermax = 0;
    int32_t actionType = 0;
    int32_t actionTypeParam = 0;
    bool showActionArea = false;
    kDamageCalc damageCalc{1};
    int32_t damageCalcMode = 0;
    int32_t damageCalcParam = 0;
    double damageCalcSubParam = 0;
    int32_t damageCalcReflectionKind = 0;
    int32_t generationTargetKind = 1;
    int32_t addActionCountType = 0;
    int32_t addActionCount = 0;
    std::vector<BattleSkillState> stateList;
};

/// A gadget that a skill places.
struct BattleSkillGadget {
    struct PosData {
        bool absolute = false;
        bool targetPos = false;
        bool screencenterPos = false;
        float x = 0;
        float y = 0;
        bool link = false;
        bool wallPos = false;
        int32_t randomRange = 0;
        int32_t moveAngle = 0;
        int32_t posType = 0;
    };

    int32_t skillId = 0;
    BattleGadgetData gadget;
    int32_t type = 0;
    int32_t typeParam = 0;
    int32_t min = 0;
    int32_t max = 0;
    double gadgetAttackRate = 0;
    std::vector<PosData> positionList;
};

/// Another picture for a unit's coin.
struct BattlePieceData {
    int32_t changeType = 0;
    std::string name;
    bool useSsData = false;
    bool loop = false;
    int32_t targetType = 0;
    int32_t targetTypeParam = 0;
    float x = 0;
    float y = 0;
    float w = 0;
    float h = 0;
    float scaleX = 0;
    float scaleY = 0;
    float offsetX = 0;
    float offsetY = 0;
};

/// What a skill does, whom it meets, what sets it off and how it looks. Kinds and types are the numbers of
/// the data files.
struct BattleSkillData {
    /// Where a skill stands.
    enum kSkillType { None, File = 1, AddSkill = 2, ChainSkill = 3, StateSkill = 4, GadgetSkill = 5 };

    /// When a blow finishes an enemy off in style.
    struct SmashCondition {
        struct RateInfo {
            bool isSelf = true;
            bool isOrLess = true;
            float rate = 1;
        };
        struct Elements {
            bool red = true, blue = true, green = true, white = true, black = true, gold = true,
                 silver = true;
        };

        int32_t comboCount = 0;
        int32_t enemyCount = 0;
        int32_t enemyCategoryKindInvolveCount = 0;
        int32_t allyCount = 0;
        int32_t unitCount = 0;
        int32_t repeat = 1; ///< counted by the battle
        bool bothWrap = false;
        bool goodRelation = false;
        std::vector<RateInfo> hpRates;
        Elements elements;
        CharacterGroups attributes;

        /// Whether the own hit points, as part of all, fit every limit that is set for them; never without
        /// one.
        bool isMeetState(float hpRate) const;
        bool isUseAttributes() const { return attributes.any(); }
    };

    /// What such a blow changes: something is added to a value, then it's multiplied.
    struct SmashEffect {
        struct Change {
            double add = 0;
            float mul = 1;
        };
        /// Some changes also add a share of the unit's own value.
        struct CardChange : Change {
            bool useCardValue = false;
            float cardValueMul = 1;
        };
        struct AttackChange : CardChange {
            float cardValueMulSmashnum = 1;
            float cardValueMulMax = 0; ///< 0: no limit
        };
        struct GaugeChange : Change {
            float hitAdd = 0;
            bool usesMul = false;
        };
        struct SmashEffectStateInfo {
            kBattleState index{};
            int32_t turn = 0;
            float param = 0;
            // For enemies.
            bool overlap = false;
            bool overwrite = false;
            int32_t skillCancel = 0;
        };

        bool comboup = false; ///< changes count once for every blow more
        bool selfhprate = false;
        bool selfhpratereverse = false;
        bool itemcount = false;
        int32_t itemcountMax = 0;
        bool enemycount = false;
        bool totaldamagerate = false;
        bool smashadditionchainskill = false;
        bool comboreset = false;
        bool showknockbackeffects = false;
        bool forceKindRelation = false;

        AttackChange attack;
        CardChange defenseSelf, defenseOther, defenseEnemy, gadgetAttack;
        Change attackBuffSelf, attackBuffOther, attackBuffEnemy;
        Change reachBuffSelf, reachBuffOther, reachBuffEnemy;
        Change healSelf, healOther, healEnemy;
        Change densitySelf, densityOther, densityEnemy;
        Change range, knockback, drain, friendAttack, breakdown;
        GaugeChange skillgauge;
        std::vector<SmashEffectStateInfo> setStateSelf, setStateOther, setStateEnemy;
    };

    /// An animation along the way of a moving unit.
    struct MoveSSData {
        BattleSSData ss;
        int32_t playDistanceFrame = 0;
    };

    int32_t battleSkillId = 0;
    std::string name;
    std::string exponent;
    std::string ruby;
    std::string iconName;
    int32_t iconNumber = 0;
    int32_t cost = 0; ///< in steps of the skill gauge

    // What sets it off, and how long it lasts.
    kMovementType movementType{3};
    int32_t movementUseMax = 0; ///< 0: no limit
    kActionType actionType{};
    int32_t actionTypeParam = 0;
    int32_t actionTypeParamSub = 0;
    int32_t actionRate = 0; ///< percent
    bool notActionBackattack = false;
    int32_t timeType = 0;
    int32_t timeParam = 0;
    int32_t useCount = 0;
    int32_t incubationTurn = 0;
    int32_t incubationActionCount = 0;
    int32_t incubationFriendActionCount = 0;
    bool cancelStandbySkill = false;
    bool stackSkillCancel = false;

    // Whom it meets.
    int32_t enemyTapType = 0;
    int32_t enemyAi = 0;
    BattleAttackAreaData attackArea;
    std::vector<BattleAttackAreaData> targetSelectAttackAreas;
    std::vector<BattleAttackAreaData> addAttackAreas;
    bool viewAttackArea = false;
    bool removeAttackArea = false;
    int32_t targetControl = 0;
    bool targetAddAction = false;
    bool noTarget = false;
    bool enemyTargetThrough = false;

    // What it does to them.
    kEffectType effectType{};
    std::vector<BattleSkillState> addStateList;
    kDamageCalc damageCalc{};
    int32_t damageCalcMode = 0;
    int32_t damageCalcParam = 0;
    float damageCalcSubParam = 0;
    int32_t damageCalcReflectionKind = 0;
    float damageRate = 1;
    float damageRateMax = 0;
    std::vector<BattleSkillDamageBoost> damageBoostConditions;
    float knockBackPower = 0;
    int32_t knockBackType = 0;
    bool shuffleActionCount = false;
    int32_t addActionCount = 0;
    int32_t addActionCountType = 0;
    bool gadgetBreak = false;
    bool backAttack = false;
    bool counterInvalid = false;
    bool noHitCount = false;
    bool noHitCountWall = false;

    // What it does to its unit.
    float movableTickRate = 1;
    float densityRate = 1;
    float restitutionRate = 1;
    bool moveDisabled = false;
    bool suspension = false;
    int32_t rallyThrough = 0;
    int32_t rallyThroughParam = 0;
    int32_t battleThrough = 0;
    bool firm = false;
    bool hide = false;
    bool selfDestruction = false;
    bool copyBody = false;
    int32_t doubleActionType = 0;
    bool doubleAction = false;
    bool oneMoreDelay = false;
    bool tapLockOff = false;
    int32_t stopMove = 0;
    int32_t continuityMove = 0;
    bool continuityMoveTapLock = false;
    bool changeDirection = false;
    bool randomDirection = false;
    bool changeDirectionWeakMine = false;
    int32_t changeDirectionType = 0;

    // Smashes.
    float smashRangeAdd = 0;
    float smashRangeRateMax = 0;
    SmashCondition smashCondition;
    std::vector<SmashEffect> smashEffects;
    int32_t smashChainSkillId = 0;

    // Skills and gadgets that come with it.
    std::vector<BattleSkillData> addSkills;
    std::vector<BattleSkillData> chainSkills;
    bool overlapSkillFlag = false;
    bool notOverlapFinish = false;
    bool extensionEffectFlag = false;
    int32_t overlapSkillSortNum = -1;
    std::vector<BattleSkillGadget> gadgetData;
    std::vector<BattleSkillGadget> changeGadgetData;
    bool setGadgetPreceding = false;
    bool recreateGadgetFlag = false;

    // How it looks.
    bool changeBackground = false;
    bool bustupView = true;
    bool popupView = false;
    bool rotCoinView = false;
    bool damageView = false;
    float damageViewOffset = 0;
    bool effectOnlyOnce = false;
    bool useFinishAction = false;
    int32_t worldAction = 0;
    uint16_t worldActionStartFrame = 0;
    uint16_t worldActionEndFrame = 0;
    std::vector<BattlePieceData> changePiece;
    std::vector<BattleSSData> operationSpriteStudios;
    std::vector<BattleSSData> movementSpriteStudios;
    std::vector<BattleSSData> targetSelectSpriteStudios;
    std::vector<BattleSSData> attackEffects;
    std::vector<BattleSSData> moveStartSpriteStudios;
    std::vector<BattleSSData> moveRestartSpriteStudios;
    std::vector<MoveSSData> moveSpriteStudios;
    std::vector<BattleSSData> actionEndSpriteStudios;
    std::vector<BattleSSData> endSpriteStudios;
    std::vector<BattleSSData> pieceSpriteStudios;

    // Where it was read: the file's own skill and the place in its list.
    int32_t sourceId = 0;
    kSkillType sourceType = None;
    int32_t sourceIndex = 0;

    /// The description with its reserved words replaced.
    std::string getExponent() const;
    /// Whether the skill, or one chained to it, gives that state.
    bool hasAddState(kBattleState state) const;
    /// In tenths of a step of the gauge. `reduction` is in steps.
    int32_t getCalcedCost(bool useReduction, int32_t reduction, bool free) const;
    /// Whether skills of that type follow a condition on the field; `withLasting` adds a third, lasting kind.
    static bool isMovementTypeFieldConditionGroup(kMovementType type, bool withLasting);
};
