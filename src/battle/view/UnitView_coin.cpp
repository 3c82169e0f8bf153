// The coin: how it spins and beats, the bust-up that rises from it, and what takes its place.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/StateQueries.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

using namespace UnitTag;

namespace {

// The tags let a running spin be stopped and a running beat be recognised.
constexpr int kSpinAction = 0;
constexpr int kBeatAction = 1;
constexpr float kFaceFade = 0.05f;

/// The animations of the states that change a coin's size.
constexpr std::pair<kBattleState, const char*> kMedalSizeEffects[] = {
    {kBattleState::ShrinksWithPull, "zyn_ability_medalsize_0001_action_0002_anime.ssd"},
    {kBattleState::GrowsWithPull, "zyn_ability_medalsize_0001_action_0001_anime.ssd"},
};

// With targetType 1, at least one target must be of the character type targetTypeParam, so an
// empty target list never fits. Any other targetType fits whatever the targets are.
bool fits(const BattlePieceData& piece, const Units& targets)
{
    constexpr int kNeedsCharacter = 1;
    return piece.targetType != kNeedsCharacter ||
           std::ranges::count(targets, piece.targetTypeParam, &ZynBattleData::mCharacterType) > 0;
}

} // namespace

// --- Its pictures

Ref<Sprite> UnitView::createCoin() const
{
    return unit_.mUnitData ? unit_.mUnitData->createCoinSprite()
                           : gCreateChipSprite(unit_.mCardNumber, unit_.mSide, unit_.mElement);
}

std::string UnitView::getCoinTextureName() const
{
    return unit_.mUnitData ? unit_.mUnitData->getCoinTextureName()
                           : gGetCoinTextureName(unit_.mSide, unit_.mElement);
}

std::string UnitView::getFaceTextureName() const
{
    return gGetFaceTextureName(unit_.mCardNumber);
}

std::string UnitView::spinEffectName() const
{
    return fill("zyn_etc_rot_coin_effect_%s.png", {unit_.mSide == kBattleSideId::Own ? "white" : "black"});
}

const std::vector<BattleSSData>& UnitView::mGetFinishSSData() const
{
    // The function returns a reference, so the empty list has to outlive the call.
    static const std::vector<BattleSSData> kNone;
    const std::vector<BattleSSData>* found = gAddFinishData(unit_.card().finishDirectionId);
    return found ? *found : kNone;
}

void UnitView::dressSpinningCoins(const std::string& frame, const std::string& face)
{
    // The animations are drawn with dummy pictures; these entries put the unit's rim, face and
    // spin effect in their place.
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_etc_rot_coin_0001_target_coin_dummy.png", frame);
    change.mAdd("zyn_etc_rot_coin_0001_target_chara_dummy.png", face);
    change.mAdd("zyn_etc_rot_coin_0001_effect_dummy.png", spinEffectName());

    for (const auto& [tag, file] : {std::pair{kSpinningCoin, "zyn_etc_rot_coin_0001_root.ssd"},
                                    std::pair{kSpinningSkillCoin, "zyn_etc_rot_coin_skill_0001_root.ssd"}}) {
        auto* spinning = node().child<GXSSPlayerKemo>(tag);
        if (!spinning) continue;
        spinning->setAnimation(file, 1, &change);
        spinning->setVisible(false);
        spinning->stopUpdate();
    }
}

// Gives the coin its own look back when a state ends, or hands it on to another state that still
// changes it. Called without an argument, it takes no state as ending and merely brings the look
// up to date.
void UnitView::mResetCointSprite(kBattleState ending)
{
    Sprite* rim = frame();
    if (ending == kBattleState::Permeating) {
        coin_->setVisible(true);
        if (rim) rim->setVisible(true);
    }
    const StateData* other = nullptr;
    // The ending state may still be in the list and must not be picked up again. Of several
    // others, the first in the list wins.
    for (const StateData& state : unit_.states.all())
        if (!other && state.id() != ending && mIsStateMedalChange(state.id())) other = &state;

    // Another state may change only the rim or only the face, so first both are its own again.
    if (rim && (!other || ending != kBattleState{})) {
        rim->setVisible(true);
        rim->setTexture(getCoinTextureName());
        coin_->setTexture(getFaceTextureName());
    }
    if (other) return mSetStateMedalChange(*other);
    if (rim) dressSpinningCoins(getCoinTextureName(), getFaceTextureName());
    if (isOneOf(ending, {kBattleState::MimicsActor, kBattleState::Permeating}) &&
        getActiveCloneState(unit_) && !mCheckBlockSkillStateHushfallActiveBody(unit_.battle()))
        mSetMedalCloneVisible(true);
}

void UnitView::mUpdatePieceElementView()
{
    if (!frame()) return;
    mResetCointSprite();
    Sprite* icon = node().child<Sprite>(kElementIcon);
    if (icon && unit_.mUnitData && isElement(unit_.mUnitData->element))
        icon->setTexture(elementIconName(unit_.mUnitData->element));
}

void UnitView::mUpdatePieceElementViewDelay(int frames)
{
    after(seconds(frames), [this] { mUpdatePieceElementView(); });
}

void UnitView::mUpdatePieceVisible()
{
    if (unit_.isWall() || unit_.isDead()) return;
    // A falling coin counts for as long as it has a parent. Once it is taken out of the tree, the
    // next call can show the unit.
    const bool isFalling = fallingCoin_ && fallingCoin_->parent();
    node().setVisible(!isFalling && !unit_.mIsHide() && !unit_.isActiveState(kBattleState::Unseen));
}

// Only hides the unit; mUpdatePieceVisible brings it back when called after the falling coin has
// left its parent.
void UnitView::hideUntilLanded(Node& fallingCoin)
{
    fallingCoin_ = &fallingCoin;
    node().setVisible(false);
}

// --- Beat and spin

void UnitView::runActionHeartBeat()
{
    constexpr float kHalf = 0.09f;
    constexpr int kFaint = 120;
    if (coin_->isRunning(kBeatAction)) return; // the coin would stay as large as it is now
    const float scale = coin_->scale();
    // From a scale of 0.8 it swells to 1.2 and returns to 0.8, the scale measured before the
    // start.
    coin_->run(sequence({scaleTo(kHalf, scale * 1.5f), scaleTo(kHalf, scale)}), kBeatAction);
    for (Node* layer : {coin_.get(), frame()})
        if (layer) layer->run(sequence({fadeTo(kHalf, kFaint), fadeTo(kHalf, 255)}));
}

int UnitView::runActionRotCoin()
{
    // The earlier spin must go, or its delayed landing would show the coin and hide the player in
    // the middle of the new one.
    node().stopAction(kSpinAction);
    return spin(kSpinningCoin, kSpinAction, true);
}

int UnitView::runActionRotSkillCoin()
{
    return spin(kSpinningSkillCoin, kNoTag, false);
}

// Swaps the coin for its spinning double and returns the length in frames, or 0 when there is no
// animation to play, in which case the coin stays as it was.
int UnitView::spin(int coinTag, int actionTag, bool mayStayHidden)
{
    auto* spinning = node().child<GXSSPlayerKemo>(coinTag);
    if (!spinning || !spinning->hasAnimation()) return 0;

    coin_->setVisible(false);
    spinning->setVisible(true);
    spinning->setScale(node().scale() * coin_->scale());
    replay(*spinning);

    const auto land = [this, spinning, mayStayHidden] {
        // The state is asked at landing, not at the start, so one that began or ended during the
        // spin counts. The coin stays hidden while a piece stands in for it and, for the normal
        // spin only, while the unit is Permeating.
        coin_->setVisible(!showsPiece_ && !(mayStayHidden && unit_.isActiveState(kBattleState::Permeating)));
        spinning->setVisible(false);
        spinning->stopUpdate();
    };
    node().run(sequence({delay(seconds(spinning->getTotalFrame())), call(bind(&unit_.battle(), land))}),
               actionTag);
    return spinning->getTotalFrame();
}

// --- The bust-up

void UnitView::setCharBustup(float step, bool forced)
{
    // The bust-up depends on the setting mBustupEffect, and only a forced call passes it by.
    if (!forced && !isOneOf(globals().mBustupEffect, {1, 2, 3})) return;
    node().removeChild(kBustup);
    const Ref<GXSSPlayerKemo> bustup = mCreateStartPop(unit_);
    bustup->setPosition(centreOf(node()));
    bustup->setStep(step);
    node().addChild(bustup, 0, kBustup);
    mSetFadeOutFace(kFaceFade);
}

void UnitView::removeCharBustup()
{
    if (!node().child(kBustup)) return;
    node().removeChild(kBustup);
    const Ref<GXSSPlayerKemo> sinking = mCreateEndPop(unit_);
    sinking->setPosition(centreOf(node()));
    sinking->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    // It gets no kBustup tag, so a second call finds no bust-up and does nothing while this one
    // sinks.
    node().addChild(sinking);
    mSetFadeInFace(kFaceFade);
}

void UnitView::mSetFadeInFace(float seconds)
{
    coin_->run(fadeTo(seconds, 255));
}

void UnitView::mSetFadeOutFace(float seconds)
{
    coin_->run(fadeTo(seconds, 0));
}

// --- The base under it

bool UnitView::showBaseSpriteOrCreate()
{
    // The result is true only when the sprite was just made. It is not given a parent here, so
    // that tells the caller to add it.
    const bool isNew = !baseSprite_;
    if (isNew) {
        baseSprite_ =
            picture(unit_.mSide == kBattleSideId::Own ? "zyn_dial_base_0014.png" : "zyn_dial_base_0015.png");
        baseSprite_->setOpacity(100);
    }
    baseSprite_->setVisible(true);
    baseSprite_->setPosition(unit_.position());
    return isNew;
}

bool UnitView::hideBaseSprite()
{
    if (baseSprite_) baseSprite_->setVisible(false);
    return bool(baseSprite_);
}

// --- A skill's piece in its place

Ref<Sprite> UnitView::createPiece(const BattlePieceData& piece) const
{
    enum ChangeType { kOwnPicture = 0, kOnTheCoin = 1 };
    if (piece.changeType == kOwnPicture && piece.useSsData)
        return GXSSPlayerKemo::create(piece.name, piece.loop ? 0 : 1);
    // An unknown changeType gives null, and mChangePiece then leaves the coin as it is and returns
    // false.
    if (piece.changeType != kOwnPicture && piece.changeType != kOnTheCoin) return nullptr;

    const Ref<Sprite> sprite = piece.changeType == kOnTheCoin ? createCoin() : Sprite::create();
    const Rect part{piece.x, piece.y, piece.w, piece.h};
    // An empty rectangle means the whole picture, and a texture that fails to load is not cut.
    if (sprite->setTexture(piece.name) && !part.empty()) sprite->setTextureRect(part);
    // Cutting can change the sprite's size, so the rim is centred again.
    if (Node* rim = sprite->child(kCoinFrame)) rim->setPosition(centreOf(*sprite));
    return sprite;
}

bool UnitView::mChangePiece(const CharacterSkillInfo& skill, const Units& targets)
{
    const auto& pieces = skill.data().changePiece;
    // The first piece that fits is taken, so their order in the skill's data decides.
    const auto piece =
        std::ranges::find_if(pieces, [&](const BattlePieceData& one) { return fits(one, targets); });
    if (piece == pieces.end()) return false;
    const Ref<Sprite> shown = createPiece(*piece);
    if (!shown) return false;

    // A scale of 0 stands for the coin's own, and each axis is decided by itself: scaleX 0.5 with
    // scaleY 0 gives 0.5 across and the coin's scale upwards.
    shown->setScale(piece->scaleX != 0 ? piece->scaleX : coin_->scaleX(),
                    piece->scaleY != 0 ? piece->scaleY : coin_->scaleY());
    shown->setPosition(centreOf(node()) + Point{piece->offsetX, piece->offsetY});
    node().removeChild(kPiece);
    node().addChild(shown, 0, kPiece);
    coin_->setVisible(false);
    // With the flag set, spin does not bring the coin back at landing and mUpdateOperateIcon puts
    // up no ring or glow.
    showsPiece_ = true;
    return true;
}

void UnitView::removePiece()
{
    node().removeChild(kPiece);
    coin_->setVisible(true);
    showsPiece_ = false;
}

// --- What happens to it

void UnitView::setMedalSizeChangeEffect()
{
    for (const StateData& state : unit_.states.all()) {
        const auto* effect =
            std::ranges::find(kMedalSizeEffects, state.id(), [](const auto& row) { return row.first; });
        if (effect == std::end(kMedalSizeEffects)) continue;
        // Both size states share one tag, so this adds one animation at most. An existing one only
        // follows the coin's place and size; changing to the other state's animation needs
        // resetMedalSizeChangeEffect first.
        if (Node* shown = node().child(kMedalSize)) {
            shown->setPosition(centreOf(node()));
            shown->setScale(coin_->scale());
            continue;
        }
        GXSSTextureChangeDataKemo change;
        change.mAdd("zyn_etc_rot_coin_0001_target_coin_dummy.png", getCoinTextureName());
        change.mAdd("zyn_etc_rot_coin_0001_target_chara_dummy.png", getFaceTextureName());
        Showing how = onCoin(11, kMedalSize);
        how.change = &change;
        playEndlessly(node(), effect->second, how);
    }
}

void UnitView::resetMedalSizeChangeEffect()
{
    node().removeChild(kMedalSize);
}

void UnitView::mSetTurnStartAtkUpEffect()
{
    if (unit_.isGadget()) return;
    playOnce(unit_.battle().stage.mainLayer(), "zyn_common_0001_up_atk_0001_root.ssd",
             {.at = unit_.position(), .z = Stage::kEffectZ});
}

// Returns true when the change was started. Vanish needs a unit that has not vanished, Return one
// that has, and Appear works on either; other cases return false, as does a unit without a rim.
bool UnitView::setSpecialRepopEffect(kEffectType type, float wait, float duration, Node* effect)
{
    Sprite* rim = frame();
    if (!rim) return false;
    constexpr float kLongest = 10; // the battle waits for it, and the times come from a file
    wait = std::clamp(wait, 0.0f, kLongest);
    duration = std::clamp(duration, 0.0f, kLongest);
    const StateData::Source byItself{.turns = 1, .giver = &unit_, .power = 1};
    const bool hasVanished = unit_.isActiveState(kBattleState::Vanished);

    // No finish is scheduled on this path; Return or Appear takes Vanished off again when its fade
    // is over.
    if (type == kEffectType::Vanish && !hasVanished) {
        unit_.states.mSetState(kBattleState::Vanished, byItself);
        for (Sprite* layer : {coin_.get(), rim})
            layer->run(sequence({delay(wait), fadeOut(duration)}));
        return true;
    }
    if (type == kEffectType::Appear) {
        unit_.states.mSetState(kBattleState::Appearing, byItself);
        node().setVisible(true);
        node().run(sequence({delay(wait), fadeIn(duration)}));
    } else if (type != kEffectType::Return || !hasVanished) {
        return false;
    }

    for (Sprite* layer : {coin_.get(), rim}) {
        layer->setOpacity(0);
        layer->run(sequence({delay(wait), fadeIn(duration)}));
    }
    // The effect may be gone by then, so it is held weakly, and finishSpecialRepopEffect accepts
    // null. With a wait of 12 and a duration of 2, the wait is cut to 10 and this runs after 12
    // seconds.
    after(wait + duration, [this, waiting = Weak<Node>(effect)] { finishSpecialRepopEffect(waiting); });
    return true;
}

void UnitView::finishSpecialRepopEffect(Node* effect)
{
    unit_.states.mRemoveStateImmediately(kBattleState::Appearing);
    unit_.states.mRemoveStateImmediately(kBattleState::Vanished);
    if (effect) mRepopEffectEndCallback(unit_.battle(), *effect);
}

void mRepopEffectEndCallback(Battle& battle, Node& effect)
{
    // Removal may drop the last other reference, so this one keeps the node alive until the
    // function ends.
    const Ref<Node> ended = &effect;
    ended->remove();
    // This must follow the removal: a unit waiting for this coin stays hidden as long as the coin
    // has a parent.
    for (ZynBattleData& unit : battle.field.present())
        unit.view.mUpdatePieceVisible();
}

} // namespace Zyn
