#pragma once

#include "battle/unit/CharacterSkillInfo.h"
#include "battle/view/Pictures.h"

/// The animations that skills and moves draw over the units. Delays and lengths are frames.
namespace Zyn {

class SkillEffectPhaseData;

// --- A unit's pictures

std::string gGetPopupTextureName(int cardNumber);
std::string gGetFaceTextureName(int cardNumber);
std::string gGetCoinTextureName(kBattleSideId side, kElement element);
std::string cutinName(const ZynBattleData& unit);
std::string namePlateName(const ZynBattleData& unit);
/// One of the five pieces into which its coin breaks, from 1.
std::string crashPieceName(const ZynBattleData& unit, int piece);
/// A coin, and a portrait for the order bar, of a unit that is in no deck.
engine::Ref<engine::Sprite> gCreateChipSprite(int cardNumber, kBattleSideId side, kElement element);
engine::Ref<engine::Sprite> gCreateOrderSprite(int cardNumber, kBattleSideId side, int rarityIndex,
                                               kElement element);
/// Loads the pictures of its skills ahead.
void gReadSkillTexture(ZynBattleData& unit);

/// The number of a hit, or with 0 or less of a healing. Null for 0, unless `forced`.
engine::Ref<engine::Node> gCreateDamageLayer(int64_t amount, kRelation relation, bool forced);
inline constexpr int kDamageNumberTag = 79;

// --- Animations that the data describe

/// The `noWaitKind` of an animation that nothing waits for. It gets this tag, by which it plays earlier when
/// a cut-in before it is tapped away, and removes itself.
inline constexpr int kUnwaited = 1;
inline constexpr int kSelfRemovingTag = 95;

/// Who and where an animation is about.
struct EffectParam {
    ZynBattleData* attacker = nullptr;
    ZynBattleData* target = nullptr;
    engine::Point attackPos{};
    engine::Point targetPos{};
    engine::Point contactPos{};
    const ZynBattleData* scaleUnit = nullptr; ///< for animations that take a third unit's size
    engine::Point effectPoint{};
    float scale = 1;
    float step = 1; ///< its speed
};
/// What else a record's conditions can ask for.
struct EffectOccasion {
    const ZynBattleData* second = nullptr; ///< who led to the target
    bool kills = false;
    int index = 0; ///< of the target in its list
};
bool gCheckCreateEffectCondition(const BattleSSData& record, const EffectParam& param,
                                 const EffectOccasion& occasion);
/// The rotation that points a picture's top that way.
float rotationAlong(engine::Point direction);
/// Adds one to `parent`. It starts by `frame`, which moves on as the record says.
GXSSPlayerKemo& gCreateEffect(Battle& battle, const BattleSSData& record, const EffectParam& param,
                              int& frame, engine::Node& parent);

struct SSEffectTargetInfo {
    ZynBattleData* target = nullptr;
    ZynBattleData* second = nullptr; ///< who led to this target
};
/// A skill's list of animations, and whom it is spread over.
struct SkillEffectList {
    const CharacterSkillInfo* skill = nullptr;
    ZynBattleData* attackBody = nullptr;
    std::vector<SSEffectTargetInfo> targets{};
    engine::Point contactPos{};
    bool overlaps = false;
    bool isEndList = false; ///< those of the skill's end, not of its attack
    const ZynBattleData* additionTarget = nullptr;
};
/// Plays them on `parent` for that activation. Gives the frame to wait for.
int gSetSkillAttackEffect(Battle& battle, int frame, const SkillEffectList& list, SkillEffectPhaseData& phase,
                          engine::Node& parent);
/// The attack of the running activation; gives the delay after it.
int mSetSkillAttackEffect(Battle& battle, engine::Point point, int delay);
void mAddSkillEndEffect(ZynBattleData& unit, const CharacterSkillInfo& skill);
void mAddFinishEffect(ZynBattleData& unit, ZynBattleData* target, engine::Point point, int delay,
                      int cameraFrames);
/// Of the skill and all that is linked to it.
void mRemoveSkillEffect_PieceDivide(ZynBattleData& unit, const CharacterSkillInfo& skill);
/// At an activation's end: its attacker shows the skill's piece.
void mChangeCharacterImageCallBack(SkillEffectPhaseData& phase);

// --- A move

void mAddMoveStartEffect(ZynBattleData& unit, engine::Point point, engine::Point direction, int delay);
void mAddMoveRestartEffect(ZynBattleData& unit, engine::Point point, engine::Point direction, int delay);
void mRemoveMoveBeforeEffect(Battle& battle);
/// These two in every frame of it.
void mAddMoveEffect(ZynBattleData& unit, engine::Point point);
void mAddMoveSmokeEffect(ZynBattleData& unit, engine::Point point);
void mAddActionEndEffect(ZynBattleData& unit);

// --- The whole screen

/// Gives its seconds.
float mShowBossAppearEffect(Battle& battle, ZynBattleData* boss, ZynBattleData* second);
/// Gives the frames to wait for it.
int mShowYouWinEffect(Battle& battle);
/// Dims all but those whom the running activation is about.
void mAttackStartFade(Battle& battle);
/// All light again, unless the running activation holds the dark.
void mAttackEndFade(Battle& battle);
/// The bust-up that rises from a unit and sinks back. The caller places and adds it.
engine::Ref<GXSSPlayerKemo> mCreateStartPop(const ZynBattleData& unit);
engine::Ref<GXSSPlayerKemo> mCreateEndPop(const ZynBattleData& unit);
void mSetCutinRunAction(const ZynBattleData& unit, bool removesItself, bool inFront);
void mClearCutinAction(Battle& battle);

/// The two looks of a floor on which time stands still.
void mChangeTextureWorldVorn(engine::Sprite& sprite);
void mChangeTextureMirek(engine::Sprite& sprite);
void mRemoveBackGroundWorldVorn(Battle& battle);
/// The unit that stopped time has fallen.
void mRemoveWorldVornEffect(ZynBattleData& unit);

} // namespace Zyn
