// The pictures of a unit, the numbers of a hit, and the animations that a skill's data describe.

#include "battle/view/Effects.h"

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Units.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/core/util/AutoTimeInspection.h"

#include <cmath>

using namespace engine;

namespace Zyn {

namespace {

// --- Which pictures take the place of an animation's own

/// The coin that the unit would have in another element: the last four characters of the dummy's name.
std::string sGetRarityCoinTexture(const ZynBattleData& unit, const std::string& dummy)
{
    const std::string rarity = unit.mUnitData ? BattleUnitData::getRarityName(unit.mUnitData->rarity) : "";
    const size_t underscore = dummy.rfind('_');
    return fill("zyn_kindpiece_%s_%s.png",
                {rarity.empty() ? "ssr" : rarity,
                 underscore == std::string::npos ? "0001" : dummy.substr(underscore + 1, 4)});
}

void changeColour(const ZynBattleData& unit, const std::string& dummy, GXSSTextureChangeDataKemo& change)
{
    const std::string stem = "zyn_common_0001_colorchange_0001_medal_";
    change.mAdd(stem + "chara_dummy_0001.png", unit.view.getFaceTextureName());
    change.mAdd(stem + "chara_dummy_0002.png", unit.view.getFaceTextureName());
    change.mAdd(stem + "dummy_0001.png", unit.view.getCoinTextureName());
    change.mAdd(stem + "dummy_0002.png", sGetRarityCoinTexture(unit, dummy));
}

enum TextureKind {
    kFace = 1,
    kCoin,
    kTargetFace,
    kTargetCoin,
    kSpin,
    kTargetSpin,
    kNamed,
    kFirstPiece,
    kLastPiece = 12,
    kPopup,
    kTargetPopup,
    kTargetCutin,
    kTargetName,
    kCutin,
    kName,
    kColourChange,
    kHideAttacker,
    kShowAttacker,
};

/// Empty where it has none.
std::string pictureOfKind(int kind, const ZynBattleData* attacker, const ZynBattleData* target)
{
    const bool isTargets =
        isOneOf(kind, {kTargetFace, kTargetCoin, kTargetSpin, kTargetPopup, kTargetCutin, kTargetName});
    const ZynBattleData* unit = isTargets ? target : attacker;
    if (!unit) return {};
    switch (kind) {
    case kFace:
    case kTargetFace: return unit->view.getFaceTextureName();
    case kCoin:
    case kTargetCoin: return unit->view.getCoinTextureName();
    case kSpin:
    case kTargetSpin: return unit->view.spinEffectName();
    case kPopup:
    case kTargetPopup: return gGetPopupTextureName(unit->mCardNumber);
    case kCutin:
    case kTargetCutin: return cutinName(*unit);
    case kName:
    case kTargetName: return namePlateName(*unit);
    default:
        return kind >= kFirstPiece && kind <= kLastPiece ? crashPieceName(*unit, kind - kFirstPiece + 1) : "";
    }
}

GXSSTextureChangeDataKemo sSetChangeData(const BattleSSData& record, const ZynBattleData* attacker,
                                         const ZynBattleData* target)
{
    GXSSTextureChangeDataKemo change;
    for (const auto& [dummy, named, kind] : record.textures) {
        const std::string name = kind == kNamed ? named : pictureOfKind(kind, attacker, target);
        if (!name.empty()) change.mAdd(dummy, name);
        if (attacker && kind == kColourChange) changeColour(*attacker, dummy, change);
    }
    return change;
}

/// Two entries of the list of pictures change no picture.
void showOrHideAttacker(const BattleSSData& record, const ZynBattleData* attacker)
{
    for (const auto& texture : record.textures)
        if (attacker && isOneOf(texture.kind, {kHideAttacker, kShowAttacker}))
            attacker->node().setVisible(texture.kind == kShowAttacker);
}

// --- Where and how an animation stands

enum PositionKind {
    kAtTarget = 1,
    kScreenCentre,
    kScreenCentreInParent,
    kAtGauge,
    kAtContact,
    kAtActionCount,
    kAtTargetRim,
    kAtEffectPoint,
    kScreenCentreAtAttackerHeight,
    kFieldCentre,
    kAtTap,
    kFieldCentreOnScreen,
};
constexpr int kDepthOnScreen = 12;

int depthOf(const BattleSSData& record, const EffectParam& param)
{
    const int beforeOrBehind = record.zKind % 2 == 1 ? 1 : -1;
    switch (record.zKind) {
    case 1:
    case 2: return gGetPopupZ(param.attackPos.y) + beforeOrBehind;
    case 3:
    case 4: return gGetPopupZ(param.targetPos.y) + beforeOrBehind;
    case 5:
    case 6: return gGetPieceZ(param.attackPos.y) + beforeOrBehind;
    case 7:
    case 8: return gGetPieceZ(param.targetPos.y) + beforeOrBehind;
    case 9: return -3900;
    case 10:
    case kDepthOnScreen: return 21;
    case 11: return -1999;
    case 13: return -3996;
    default: return 8;
    }
}

Point actionCountPoint(const ZynBattleData* target)
{
    const Node* icon = target ? target->node().child(UnitTag::kElementIcon) : nullptr;
    if (!icon) return {};
    return target->position() - centreOf(target->node()) + icon->position() + Point{centreOf(*icon).x, 0};
}

/// The point of the target's rim that faces the attacker.
Point rimPoint(const ZynBattleData* attacker, const ZynBattleData* target)
{
    if (!attacker || !target) return {};
    const Point line = attacker->position() - target->position();
    const float angle = std::atan2(line.y, line.x);
    return target->position() + Point{std::cos(angle), std::sin(angle)} * target->motion.mGetRadius();
}

Point sGetPosData(const Battle& battle, int kind, const EffectParam& param, const Node& parent)
{
    switch (kind) {
    case kAtTarget: return param.targetPos;
    case kScreenCentre: return View::kCentre;
    case kScreenCentreInParent: return View::kCentre - parent.position();
    case kAtGauge: return {148, View::kDesign.height - 408};
    case kAtContact: return param.contactPos;
    case kAtActionCount: return actionCountPoint(param.target);
    case kAtTargetRim: return rimPoint(param.attacker, param.target);
    case kAtEffectPoint: return param.effectPoint;
    case kScreenCentreAtAttackerHeight: return {View::kCentre.x - parent.position().x, param.attackPos.y};
    case kFieldCentre:
    case kFieldCentreOnScreen: return Rect({}, kFieldSize).centre();
    case kAtTap: return battle.action.mExtraWaitTap.point - Point{0, battle.stage.mainLayer().position().y};
    default: return param.attackPos;
    }
}

enum TraceKind {
    kAttacker = 1,
    kTarget,
    kAttackerTurning,
    kAttackerScaled,
    kAttackerUpright,
    kFixedScale,
    kAttackerScaledTurning
};

void trace(GXSSPlayerKemo& player, int kind, const EffectParam& param)
{
    const ZynBattleData* unit = kind == kTarget ? param.target : param.attacker;
    if (!unit || kind < kAttacker || kind > kAttackerScaledTurning || kind == kFixedScale) return;
    player.mSetPosTraceNode(&unit->node());
    if (kind == kAttackerScaled || kind == kAttackerScaledTurning) {
        player.mSetScaleTraceLayerNode(&unit->node());
        player.mSetScaleTraceSpriteNode(&unit->view.coin());
    }
    if (kind == kAttackerTurning || kind == kAttackerScaledTurning) player.setTraceAngle(1);
    if (kind == kAttackerUpright) player.setTraceAngle(2);
}

/// From 1000 on, a record's rotation is no angle.
enum RotationKind {
    kTowardsTarget = 1000,
    kAlongMove,
    kAttackerFacing,
    kTargetFacing,
    kAlongArea,
    kOrbitAlongMove,
    kAlongLastMove,
    kAlongSlide,
    kFromTarget,
    kFromFallen,
};

Point velocityOf(const ZynBattleData* unit, bool orItsLast)
{
    if (!unit) return {};
    b2Vec2 velocity = unit->body().velocity();
    if (orItsLast && std::abs(velocity.x) < b2_epsilon && std::abs(velocity.y) < b2_epsilon)
        velocity = unit->motion.mLastVelocity;
    return {velocity.x, velocity.y};
}

float rotationOf(const Battle& battle, int rot, const EffectParam& param)
{
    const auto facing = [](const ZynBattleData* unit) {
        return unit ? static_cast<float>(unit->motion.mDirectionAngle) : 0;
    };
    switch (rot) {
    case kTowardsTarget: return rotationAlong(param.targetPos - param.attackPos);
    case kFromTarget: return rotationAlong(param.attackPos - param.targetPos);
    case kAlongMove:
    case kAlongLastMove: return rotationAlong(velocityOf(param.attacker, rot == kAlongLastMove));
    case kAttackerFacing: return facing(param.attacker);
    case kTargetFacing: return facing(param.target);
    case kAlongArea: return param.attacker ? param.attacker->view.getRotAttackAreaRot() : 0;
    case kOrbitAlongMove: return 0;
    case kAlongSlide: {
        BattleAttackAreaData slide{.areaType = kAreaType::Slide};
        mFixSlideAttackAreaRot(battle, slide);
        return static_cast<float>(90 - slide.rot);
    }
    case kFromFallen: {
        const ZynBattleData* fallen = battle.field.dying().find(
            [](const ZynBattleData& unit) { return !unit.skills.deathMarks.mPendingSacrificeSkill; });
        return fallen ? rotationAlong(param.attackPos - fallen->position()) : 0;
    }
    default: return static_cast<float>(rot);
    }
}

/// `point`, carried round the attacker as far as its course differs from straight up.
Point orbit(Point point, const EffectParam& param)
{
    const Point arm = point - param.attackPos;
    const b2Vec2 carried = turned({arm.x, arm.y}, -radians(rotationAlong(velocityOf(param.attacker, false))));
    return param.attackPos + Point{carried.x, carried.y};
}

float scaleOf(const BattleSSData& record, const EffectParam& param)
{
    if (record.traceKind == kAttackerScaled || record.traceKind == kAttackerScaledTurning)
        return 0; // until it follows
    if (record.traceKind == kFixedScale) return static_cast<float>(record.scale);
    const ZynBattleData* model = record.scale == 1   ? param.attacker
                                 : record.scale == 2 ? param.target
                                 : record.scale == 3 ? param.scaleUnit
                                                     : nullptr;
    return model ? model->view.coin().scale() * model->node().scale() : param.scale;
}

// --- Whether it is shown at all

bool holds(const BattleSSData::IfData& condition, const BattleSSData& record, const EffectParam& param,
           const EffectOccasion& occasion)
{
    enum Type {
        kTargetBelow,
        kTargetAbove,
        kTargetIs,
        kSecondIs,
        kAttackerSideIs,
        kKills,
        kComboBelow,
        kComboAbove,
        kIndexIs,
        kHitsBelow,
        kHitsAbove,
        kUsesBelow,
        kUsesAbove,
        kTargetSideIs,
        kTargetIsNearest,
        kTargetIsNotNearest,
    };
    const int value = condition.conditionTypeParam;
    const ZynBattleData* attacker = param.attacker;
    const ZynBattleData* target = param.target;
    const auto counts = [&] { return attacker->battle().action.mCountData; };
    const auto uses = [&] { return attacker->battle().queue.mGetSkillEffectCount(attacker, record.ownerId); };
    const auto nearest = [&] {
        return attacker && target ? mGetNearTarget(*attacker, param.attackPos) : nullptr;
    };
    const auto isCharacter = [&](const ZynBattleData* unit) {
        return unit && (unit->mUnitData ? unit->mCharacterId : unit->mCharacterType) == value;
    };

    switch (condition.conditionType) {
    case kTargetBelow: return param.targetPos.y <= static_cast<float>(value);
    case kTargetAbove: return param.targetPos.y >= static_cast<float>(value);
    case kTargetIs: return isCharacter(target);
    case kSecondIs: return isCharacter(occasion.second);
    case kAttackerSideIs: return attacker && numberOf(attacker->mSide) == value;
    case kKills: return occasion.kills;
    case kComboBelow: return attacker && counts().combo < value;
    case kComboAbove: return attacker && counts().combo > value;
    case kIndexIs: return occasion.index == value;
    case kHitsBelow: return attacker && counts().normalAttacks < value;
    case kHitsAbove: return attacker && counts().normalAttacks > value;
    case kUsesBelow: return attacker && uses() < value;
    case kUsesAbove: return attacker && uses() > value;
    case kTargetSideIs: return target && numberOf(target->getSide()) == value;
    case kTargetIsNearest: return target && nearest() == target;
    case kTargetIsNotNearest: return nearest() && nearest() != target;
    default: return false;
    }
}

void gReadSSTexture(const BattleSSData& record, const ZynBattleData& unit)
{
    const GXSSTextureChangeDataKemo change = sSetChangeData(record, &unit, &unit);
    GXSSPlayerKemo::createTextureCache(record.filename, &change);
}

} // namespace

// --- A unit's pictures

std::string gGetPopupTextureName(int cardNumber)
{
    return fill("zyn_popup_%d_l.png", {cardNumber});
}

std::string gGetFaceTextureName(int cardNumber)
{
    return fill("zyn_piece_%d.png", {cardNumber});
}

std::string gGetCoinTextureName(kBattleSideId side, kElement element)
{
    return fill(side == kBattleSideId::Own ? "zyn_kindpiece_n_%04d.png" : "zyn_kindpiece_n_enemy_%04d.png",
                {numberOf(element)});
}

std::string cutinName(const ZynBattleData& unit)
{
    return fill("zyn_cutin_def_%04d.png", {unit.mCharacterId});
}

std::string namePlateName(const ZynBattleData& unit)
{
    return fill("cmn_charaname_%06d.png", {unit.mCharacterId});
}

std::string crashPieceName(const ZynBattleData& unit, int piece)
{
    const BattleUnitData* entry = unit.mUnitData;
    if (unit.mSide != kBattleSideId::Enemy)
        return fill("zyn_piece_crash_%s_%04d.png",
                    {entry && isOneOf(entry->rarity / 100, {3, 4}) ? "r" : "n", piece});

    const int kind = entry ? entry->kind : BattleUnitData::kNormal;
    if (kind > BattleUnitData::kBoss) return fill("zyn_piece_crash_%04d_enemy_%04d.png", {kind, piece});
    if (kind == BattleUnitData::kBoss) return fill("zyn_piece_crash_r_boss_%04d.png", {piece});
    return fill("zyn_piece_crash_%s_enemy_%04d.png", {kind == BattleUnitData::kMidBoss ? "r" : "n", piece});
}

Ref<Sprite> gCreateChipSprite(int cardNumber, kBattleSideId side, kElement element)
{
    const Ref<Sprite> face = picture(gGetFaceTextureName(cardNumber));
    face->addChild(picture(gGetCoinTextureName(side, element), centreOf(*face)), -1, UnitTag::kCoinFrame);
    return face;
}

Ref<Sprite> gCreateOrderSprite(int cardNumber, kBattleSideId side, int rarityIndex, kElement element)
{
    constexpr Point kCorner{0, 0};
    const char* team = side == kBattleSideId::Enemy ? "enemy" : "ally";
    const Ref<Sprite> frame = picture(fill("zyn_thfr_%d.png", {numberOf(element)}), {}, kCorner);
    frame->addChild(picture(fill("zyn_turnc_%s_%d.png", {team, cardNumber}), centreOf(*frame)), 1);
    frame->addChild(
        picture(fill("zyn_ui_%s.png", {BattleUnitData::getRarityName((rarityIndex + 1) * 100)}), {}, kCorner),
        3);
    return frame;
}

void gReadSkillTexture(ZynBattleData& unit)
{
    const AutoTimeInspection time("CacheTest");
    for (const auto& skill : unit.skills.all()) {
        const BattleSkillData& data = skill->data();
        for (const auto* list :
             {&data.operationSpriteStudios, &data.movementSpriteStudios, &data.targetSelectSpriteStudios,
              &data.attackEffects, &data.moveStartSpriteStudios, &data.moveRestartSpriteStudios,
              &data.actionEndSpriteStudios, &data.endSpriteStudios, &data.pieceSpriteStudios})
            for (const BattleSSData& record : *list)
                gReadSSTexture(record, unit);
        for (const auto& alongTheWay : data.moveSpriteStudios)
            gReadSSTexture(alongTheWay.ss, unit);
    }
}

// --- One animation

float rotationAlong(Point direction)
{
    return 90 - std::atan2(direction.y, direction.x) * kDegreesPerRadian;
}

bool gCheckCreateEffectCondition(const BattleSSData& record, const EffectParam& param,
                                 const EffectOccasion& occasion)
{
    enum Operation { kMust = 0, kMay = 1 };
    bool isShown = record.createConditions.empty();
    for (const BattleSSData::IfData& condition : record.createConditions) {
        if (condition.operationType != kMust && condition.operationType != kMay) continue;
        if (holds(condition, record, param, occasion))
            isShown = true;
        else if (condition.operationType == kMust)
            return false;
    }
    return isShown;
}

GXSSPlayerKemo& gCreateEffect(Battle& battle, const BattleSSData& record, const EffectParam& param,
                              int& frame, Node& parent)
{
    constexpr int kNoExtraDelay = -1, kWholeLength = -1;
    const GXSSTextureChangeDataKemo change = sSetChangeData(record, param.attacker, param.target);
    showOrHideAttacker(record, param.attacker);
    const Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(record.filename, 1, &change);
    player->setStep(param.step);

    const int extraDelay = record.delayKind == kNoExtraDelay ? 0 : std::min(record.delayKind, kLongestWait);
    if (globals().sBattleEffectSetting >= 0) player->setDelayPlayByFrame(frame + extraDelay);
    frame += record.addDelayFrame == kWholeLength ? player->getTotalFrame()
                                                  : std::clamp(record.addDelayFrame, 0, kLongestWait);

    Node& home = record.zKind == kDepthOnScreen ? battle.stage.screen() : parent;
    const Point at = sGetPosData(battle, record.position, param, home) +
                     Point{static_cast<float>(record.offsetX), static_cast<float>(record.offsetY)};
    player->setPosition(record.rot == kOrbitAlongMove ? orbit(at, param) : at);
    player->setRotation(rotationOf(battle, record.rot, param));
    player->setScale(scaleOf(record, param));
    trace(*player, record.traceKind, param);
    if (param.attacker && record.filename == "zyn_system_quietus_retire_0001_anime_1.ssd")
        player->setCallbackForUserdata(mShowRetireMessageCallBack(*param.attacker));

    const bool isPlacedOnScreen = isOneOf(record.position, {kAtGauge, kFieldCentreOnScreen});
    (isPlacedOnScreen ? battle.stage.screen() : home).addChild(player, depthOf(record, param));
    return *player;
}

} // namespace Zyn
