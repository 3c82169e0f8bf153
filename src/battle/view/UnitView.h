#pragma once

#include "battle/unit/CharacterSkillInfo.h"
#include "battle/view/Pictures.h"

namespace Zyn {

class StateData;

/// The children of a unit's root node.
namespace UnitTag {
enum : int {
    kSupportMode = 2,
    kBustup = 3,
    kAimRing = 4,
    kSkillReady = 5,
    kSkillReadySight = 6,
    kTutorialIcon = 7,
    kSkillIcon = 9,
    kStandbyTarget = 10,
    kTurnSign = 11,
    kSlowRing = 12,
    kStunRing = 13,
    kStackedSkill = 14,
    kGuard = 15,
    kIconSpark = 16,   ///< of the element icon
    kActionCount = 17, ///< of the element icon
    kSight = 18,
    kInnerSight = 19,
    kWeakPointCrack = 20,
    kWeakPointSight = 21,
    kDirectionArrow = 23,
    kElementIcon = 25,
    kStateIcon = 26,
    kAreaStateIcon = 27,
    kAttackArea = 28,
    kExtraAttackArea = 29,
    kPiece = 30,
    kHpBar = 31,
    kEnemySkillStart = 32,
    kEnemySkillReady = 33,
    kCoinFrame = 34, ///< of the coin
    kSpinningCoin = 35,
    kSpinningSkillCoin = 36,
    kOrderImage = 41, ///< of the order icon
    kSkillReadyExtra = 42,
    kLongTouchHint = 43,
    kMedalSize = 44,
    kFirstAura = 45, ///< of states, up to 49
    kSecondAura = 46,
    kAttackAreaHolder = 50,     ///< carries an area that doesn't simply lie on the unit
    kFirstAreaEffect = 200,     ///< plus the motif
    kFirstAntiAreaEffect = 300, ///< plus the motif
    kFirstAbilityArea = 400,    ///< plus the state
    kFirstClone = 1100,         ///< plus the clone's number, from 1
};
} // namespace UnitTag

/// What is seen of one unit: its coin, and the bars, sights, icons and effects on its root node.
class UnitView {
public:
    explicit UnitView(ZynBattleData& unit) : unit_(unit) {}

    // --- Its nodes

    /// Builds the coin and all around it from the deck's entry.
    void buildUnit();
    /// Gadgets and walls bring their own root node. Its child with tag 0 is their coin.
    void setNode(const engine::Ref<engine::Node>& node);
    /// Takes the root node off the field.
    void leave();

    /// Shows the face, with the frame behind it. An empty sprite where there is none.
    engine::Sprite& coin() const { return *coin_; }
    bool hasCoin() const { return coin_->parent() != nullptr; }
    engine::Sprite* frame() const { return coin_->child<engine::Sprite>(UnitTag::kCoinFrame); }
    /// The scale of a coin with that radius.
    static float coinScale(float radius) { return radius * 4 / 150; }
    /// For an animation that lies on the coin, as large as it is.
    Showing onCoin(int z, int tag = engine::kNoTag, int delay = 0) const;
    /// Its icon in the order bar; may be null.
    void setFaceNode(engine::Node* icon) { faceNode_ = icon; }

    // --- Bar, markers and sights

    void setHpBar(engine::Node* bar)
    {
        hpBar_ = bar;
        hidesHp_ = false;
    }
    engine::Node* hpBar() const { return hpBar_; }
    /// In every frame: an enemy's action count and bar hang at its coin's foot. At the field's sides they
    /// move inward, and at its lower edge above the coin.
    void placeEnemyMarks();
    void refreshHpBar();
    /// The gauges slide to the hit points that are left.
    void slideHpBar();
    /// The bar's look for few hit points.
    void showHpWarning(bool warns);
    void mUpdateActionIcon();
    /// The clock hand on the element icon, when the action count was pushed back or brought forward.
    void showActionCountRaised();
    void showActionCountLowered();
    /// The ring of a unit that can be launched, or the signs of its ready skill.
    void mUpdateOperateIcon(bool clear, bool show, bool done = false);
    void mRefreshUnitIcon();
    void mSetTargetIconVisible(bool visible);
    void mCleanupTutorialIcon();
    void mClearSkillIcon();
    void mSetStackSkillIconVisible(bool visible);

    void setTargetSight();
    void hideTargetSight(bool withWeakPoint);
    void mShowEnemyTargetSight();
    void mHideEnemyTargetSight();
    void mScaleEnemyTargetSight();
    void mRotateEnemyTargetSight(float degrees);
    /// Scales the coin and all that lies on it.
    void fitToRadius(float radius);
    /// Puts the weak point, and unless `sightOnly` the arrow, where the unit faces.
    void showDirection(bool sightOnly);
    void mRotateDirectionAngle();
    void mHideDirectionAngle();
    void mRemoveDirectionAngle();
    /// The pose before it acts; gives its seconds.
    float appealNext(bool delayed, bool turns);

    // --- The coin

    void runActionHeartBeat();
    /// These two give the frames of the spin.
    int runActionRotCoin();
    int runActionRotSkillCoin();
    void setCharBustup(float step, bool forced);
    void removeCharBustup();
    void mSetFadeInFace(float seconds);
    void mSetFadeOutFace(float seconds);
    /// True when it had to be made.
    bool showBaseSpriteOrCreate();
    bool hideBaseSprite();
    engine::Sprite* getBaseSprite() const { return baseSprite_; }
    /// A coin like its own.
    engine::Ref<engine::Sprite> createCoin() const;
    std::string spinEffectName() const;
    std::string getCoinTextureName() const;
    std::string getFaceTextureName() const;
    const std::vector<BattleSSData>& mGetFinishSSData() const;
    /// Shows the skill's piece in place of the coin; false when none of its pieces fits.
    bool mChangePiece(const CharacterSkillInfo& skill, const Units& targets);
    bool showsPiece() const { return showsPiece_; }
    void removePiece();
    /// Its own pictures again, unless another state than the `ending` one changes them.
    void mResetCointSprite(kBattleState ending = {});
    void mUpdatePieceElementView();
    void mUpdatePieceElementViewDelay(int frames);
    void mUpdatePieceVisible();
    /// Keeps it hidden until the coin that falls in its place has landed.
    void hideUntilLanded(engine::Node& fallingCoin);
    void setMedalSizeChangeEffect();
    void resetMedalSizeChangeEffect();
    void mSetTurnStartAtkUpEffect();
    /// Fades the coin out or in. False for other effect types. `effect` is told to the battle at the end.
    bool setSpecialRepopEffect(kEffectType type, float delay, float duration, engine::Node* effect = nullptr);

    // --- Effects

    void setColorInOut(float delay, float in, float hold, float out, engine::Colour colour, bool repeats);
    void stopColorInOut();
    void setColor(float seconds, engine::Colour colour);
    void changeTransparancyRecursive(engine::Node& node, int opacity);
    /// While time stands still, hides the animation of a state that rests.
    void mCheckVisibleSprite(bool hide, bool ignoresTimeStop, const StateData& state);
    void mSetVisibleGXSSPlayer(int tag, bool visible);
    void mSetStunEffect(float scale);
    void mSetSlowEffect(float scale);
    void mSetStopEffect(float scale);
    /// Once for each unit. Starts after `delay` frames, and gives the frame from which others may follow.
    int mSetDeathEffect(int delay);
    void updateLongTouchedEffect(bool show);
    void removeLongTouchedEffect();

    /// The animations of a skill that travel with the unit.
    void mSetSkillEffect_PieceDivide(CharacterSkillInfo& skill);
    void mSetSkillEffectRotation_PieceDivide();
    void mUpdateSkillEffectPosition_PieceDivide(engine::Point offset, bool animated, int delay);
    void mSetSkillEffectVisible_PieceDivide(const CharacterSkillInfo& skill, bool visible);
    void mSetSkillEffectVisible_PieceDivide_SkillId(int skillId, bool visible);
    void mRemoveSkillEffect_PieceDivide(const CharacterSkillInfo& skill);
    void mRemoveSkillEffect_PieceDivide_All();

    // --- Where its skill will hit

    engine::Ref<CharacterSkillInfo> mAttackAreaSkill; ///< the barrier whose pieces are shown
    /// In the place of whatever it has shown before. Some kinds of area have no look.
    void mSetSkillAttackAreaEffect(CharacterSkillInfo& skill);
    void mRemoveSkillAttackAreaEffect(const CharacterSkillInfo& skill);
    void removeSkillAttackAreaEffect_Sub();
    /// Only the black circle.
    void removeAreaCircleWithColor(kAreaType type);
    /// In every frame.
    void updateAttackArea();
    /// Degrees by which the areas that turn with the unit are turned.
    float getRotAttackAreaRot() const;
    float getSkillGaugeRateRotAttackArea() const;
    bool isVisibleSkillGaugeRateRotAttackArea() const;
    void displayAbilitySkillArea(const std::string& texture, float radius, kBattleState state);
    void undisplayAbilitySkillArea(kBattleState state);
    void setVisibleAbilitySkillArea(kBattleState state, bool visible);
    /// Gives the marker of its smash the skill's rectangle, if it has one.
    void mSetAbilitySmashSkillAttackAreaEffect(const CharacterSkillInfo& skill, engine::Sprite& marker,
                                               float scale);

    // --- What states look like

    /// Where its icons stand: an enemy's on its coin, the team's in the order bar. May be null.
    engine::Node* mGetStateFace() const;
    std::vector<engine::Ref<engine::Sprite>> mGetStateSpriteList();
    void mUpdateStateIcon();
    void mDeleteStateIcon();
    /// For a state that is about to come into force; most change nothing.
    void mSetStateMedalChange(const StateData& state);
    void mSetMedalClone();
    /// Of the first `count` clones, those that it no longer has.
    void mEraseMedalClone(int count);
    void mSetMedalCloneVisible(bool visible);
    /// The end of a copy that flew along with its unit.
    void mCleanUpLaunchCloneSelf();
    /// In every frame.
    void updateTransparency(bool timeStands);

private:
    struct SkillEffectData {
        engine::Ref<CharacterSkillInfo> skill;
        engine::Weak<GXSSPlayerKemo> player;
    };

    /// What shows an area, by what it follows. All but the last hang on the unit's node.
    struct AreaMarks {
        const BattleSkillData* skill = nullptr;
        engine::Weak<engine::Node> onField; ///< its children lie at places of the field
        engine::Weak<engine::Node> turning, gaugeTurning, gaugeCircle;
        engine::Weak<engine::Node> onNearest, onMostHp, onMovingGadget;
        std::vector<engine::Weak<engine::Node>> onGadgets;
    };

    engine::Node& node() const;
    /// Later, unless the unit has left by then.
    void after(float seconds, std::function<void()> step);
    void addEnemyMarks();
    void addSupporterBadge();
    static std::string elementIconName(kElement element);

    float gaugeScale(int64_t hp) const;
    bool isHpSecret() const;
    void showActionCount();
    void showTurnSign();
    void announceSkill();
    void showSkillGlow(int wait);
    void showOrPlay(int tag, const char* file, int z);
    void scaleWithCoin(std::initializer_list<int> tags);
    bool showsWeakPoint() const;

    void dressSpinningCoins(const std::string& frame, const std::string& face);
    int spin(int coinTag, int actionTag, bool mayStayHidden);
    engine::Ref<engine::Sprite> createPiece(const BattlePieceData& piece) const;
    void finishSpecialRepopEffect(engine::Node* effect);

    template <class Visit>
    void visitTinted(const Visit& visit);
    void showBossDefeat(int delay);

    void markOnUnit(const CharacterSkillInfo& skill);
    void markOnField(const CharacterSkillInfo& skill);
    void markAlongMove(const BattleAttackAreaData& area);
    void markOnGadgets(const BattleAttackAreaData& area);
    void markMovingCircle(const BattleAttackAreaData& area);
    engine::Node* addAreaHolder(const engine::Ref<engine::Node>& holder);
    void placeOnField(engine::Node& holder, engine::Point place) const;
    void followOrGo(engine::Weak<engine::Node>& circle, const ZynBattleData* target) const;
    void followNearest();
    void followGauge();
    void updateMoveGadgetTargetAttackArea();
    void updateChangeTargetAttackArea();
    void setAttackAreaVisible(bool visible);
    /// Also for its pieces.
    bool isAttackArea(const engine::Node& part) const;

    void showAuras();
    void removeSkillSigns();

    ZynBattleData& unit_;
    engine::Ref<engine::Sprite> coin_ = engine::Sprite::create();
    engine::Weak<engine::Node> faceNode_;
    engine::Weak<engine::Node> hpBar_;
    engine::Weak<engine::Node> fallingCoin_;
    engine::Ref<engine::Sprite> baseSprite_;
    bool showsPiece_ = false;
    bool hidesHp_ = false;
    std::vector<SkillEffectData> skillEffects_;
    AreaMarks marks_;
};

/// As the names of pictures have it; "black" for no element.
std::string elementWord(kElement element);
/// An entrance is over: all who may be seen are seen, and the effect that showed it goes.
void mRepopEffectEndCallback(Battle& battle, engine::Node& effect);

/// The states that give a unit another coin, and those that give it another size.
bool mIsStateMedalChange(kBattleState state);
bool mIsStateMedalSizeChange(kBattleState state);

} // namespace Zyn
