// What the messages of the lessons point at, and the little films that go with two of them.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/DropEffects.h"
#include "battle/view/Hud.h"
#include "battle/view/Opening.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {
namespace {

using enum kTutorialMessageType;

/// From a place on the field to the same on the screen.
constexpr Point kOnScreen = Stage::kRestPosition;
constexpr Point kDemonstrationPlace = kFieldCenter + Point{0, 70};
constexpr float kDemonstrationCorner = 120;

// --- Pointers

void mSetTutorialAttention(Battle& battle, Point place, Size scale, Tutorial::Tag tag = Tutorial::kPointerTag)
{
    playEndlessly(battle.screen, "tutorial_attention_pointer_square_white_anime_1.ssd",
                  {.at = place, .z = Stage::kTopZ - 1, .tag = tag}) // below the message
        .setScale(scale.width, scale.height);
}

Units unitsOf(const Battle& battle, kBattleSideId side)
{
    Units units = battle.field.ordinary().list();
    std::erase_if(units, [=](const ZynBattleData* unit) { return unit->getSide() != side; });
    return units;
}

void pointAt(const Units& units, Size scale, Point offset = kOnScreen)
{
    for (const ZynBattleData* unit : units)
        mSetTutorialAttention(unit->battle(), unit->position() + offset, scale);
}

void pointAtBosses(Units enemies)
{
    std::erase_if(enemies, [](const ZynBattleData* enemy) { return !enemy->mIsBoss; });
    pointAt(enemies, {1, 1});
}

void pointAtWeakest(Units enemies)
{
    std::erase_if(enemies, [](const ZynBattleData* enemy) { return enemy->mIsBoss; });
    if (!enemies.empty()) pointAt({std::ranges::min(enemies, {}, &ZynBattleData::mGetCurrentHp)}, {1, 1});
}

void pointAtSupporters(const Units& team)
{
    for (ZynBattleData* unit : team) {
        if (!unit->mIsSupporter) continue;
        unit->view.mUpdateOperateIcon(false, true);
        pointAt({unit}, {0.6f, 0.6f});
    }
}

void pointAtWeakPoints(const Units& enemies)
{
    for (ZynBattleData* enemy : enemies)
        if (const Node* mark = enemy->node().child(UnitTag::kWeakPointCrack))
            pointAt({enemy}, {0.27f, 0.27f}, kOnScreen + mark->position() - enemy->view.coin().position());
}

void pointAtSmashRange(Battle& battle)
{
    const ZynBattleData* actor = battle.actor();
    if (!actor) return;
    mSetTutorialAttention(battle, actor->position() + kOnScreen, {1.2f, 1.2f}, Tutorial::kKeptPointerTag);
    playEndlessly(battle.stage.mainLayer(), "zyn_system_tab_range_ring_0001_anime_1.ssd",
                  {.at = actor->position(), .z = -3900, .tag = Tutorial::kKeptPointerTag})
        .setStep(0.5f);
}

Point pointerPlace(const ReinforceWallData& wall)
{
    const Size size = wall.sprite->contentSize();
    const Point foot = wall.sprite->position() + Point{size.width / 2, 0};
    switch (wall.side) {
    case ReinforceWallData::Side::Top: return foot + Point{0, 1.8f * size.height};
    case ReinforceWallData::Side::Bottom: return foot + Point{0, 1.2f * size.height};
    case ReinforceWallData::Side::Left: return foot + Point{-20, 1.35f * size.height};
    case ReinforceWallData::Side::Right: return foot + Point{20, 1.35f * size.height};
    default: return {};
    }
}

void pointAtWalls(Battle& battle, std::optional<kWallType> type = {})
{
    for (const ReinforceWallData& wall : battle.mode.walls)
        if (wall.sprite && (!type || wall.type == type))
            mSetTutorialAttention(battle, pointerPlace(wall), {0.65f, 0.65f});
}

/// The pointers at what always stands in the same place.
void pointAtControls(Battle& battle, kTutorialMessageType message)
{
    constexpr auto kKept = Tutorial::kKeptPointerTag;
    const float middle = battle.stage.headerLayer().contentSize().width / 2;
    if (isOneOf(message, {UseElementsNow, SoulChip, ConfirmSoulChipNow, SoulChipWorked}))
        battle.screen.removeChild(kKept);

    switch (message) {
    case TeamHitPoints: return mSetTutorialAttention(battle, {94, 11}, {1.5f, 0.1f});
    case Elements: return mSetTutorialAttention(battle, Point{294, 320} + kOnScreen, {0.4f, 0.65f}, kKept);
    case SkillGauge:
    case SkillGaugeIsFull: return mSetTutorialAttention(battle, {123, 80}, {1.8f, 0.2f});
    case SkillText: return mSetTutorialAttention(battle, {150, 35}, {1.8f, 0.5f});
    case FlingCounter: return mSetTutorialAttention(battle, {middle - 10, 460}, {0.7f, 0.5f});
    case TapHurtUnitNow: return mSetTutorialAttention(battle, {40, 40}, {0.5f, 0.5f}, kKept);
    case SoulChip: return mSetTutorialAttention(battle, {47, 110}, {0.48f, 0.2f});
    case UseSoulChipNow: return mSetTutorialAttention(battle, {265, 110}, {0.65f, 0.3f}, kKept);
    case ConfirmSoulChipNow: return mSetTutorialAttention(battle, {230, 217}, {0.79f, 0.35f});
    case SoulChipWorked: return mSetTutorialAttention(battle, {33, 14}, {0.5f, 0.11f});
    case RoundSkills:
    case RoundSkillsLast: return mSetTutorialAttention(battle, {middle, 310}, {2.5f, 1.5f});
    case RoundInfoButton:
    case RoundSkillEnd: return mSetTutorialAttention(battle, {middle + 3, 460}, {0.4f, 0.3f});
    default: break;
    }
}

// --- Demonstrations

/// The first of the team and the first enemy play in it.
void demonstrate(Battle& battle, const char* file)
{
    GXSSTextureChangeDataKemo change;
    if (const Units& team = battle.field.sMyUnitsOnField; !team.empty()) {
        change.mAdd("zyn_popup_char_0000.png", fill("zyn_popup_%d_l.png", {team[0]->mCardNumber}));
        change.mAdd("zyn_tutorial_unit_0001.png", fill("zyn_piece_%d.png", {team[0]->mCardNumber}));
        change.mAdd("zyn_tutorial_piece_n_0001.png", team[0]->view.getCoinTextureName());
    }
    if (const Units& enemies = battle.field.sEnemyUnitsOnField; !enemies.empty()) {
        change.mAdd("zyn_tutorial_unit_0002.png", fill("zyn_piece_%d.png", {enemies[0]->mCardNumber}));
        change.mAdd("zyn_tutorial_piece_n_enemy_0001.png", enemies[0]->view.getCoinTextureName());
    }
    playEndlessly(battle.screen, file,
                  {.at = kDemonstrationPlace,
                   .z = Stage::kTopZ - 1,
                   .tag = Tutorial::kDemonstrationTag,
                   .change = &change});
}

void moveDemonstration(Battle& battle, float scale, Point place)
{
    if (Node* film = battle.screen.child(Tutorial::kDemonstrationTag))
        film->run(together({scaleTo(1 / 6.0f, scale), moveTo(1 / 6.0f, place)}));
}

void shrinkDemonstration(Battle& battle)
{
    moveDemonstration(battle, 0.4f, {80, 390});
}

// --- The drop that has waited for its message

void sendDropOff(Battle& battle)
{
    Node& screen = battle.screen;
    screen.removeChildren(Tutorial::kKeptPointerTag);
    battle.stage.mainLayer().removeChildren(Tutorial::kKeptPointerTag);
    const float counter = globals().sTutorialMode == kTutorialUnitDrop ? 253 : 291;
    mSetTutorialAttention(battle, {counter, 72}, {0.3f, 0.13f}, Tutorial::kKeptPointerTag);
    battle.stage.mainLayer().removeChild(kWaitingDropTag);
    battle.stage.mainLayer().removeChild(kWaitingDropPictureTag);

    if (const Node* aura = screen.child(kWaitingAuraTag)) flyToDropCounter(battle, aura->position(), 0);
    screen.removeChild(kWaitingAuraTag);
}

} // namespace

void Tutorial::showExtras(kTutorialMessageType id)
{
    Battle& battle = battle_;
    const Units team = unitsOf(battle, kBattleSideId::Own);
    const Units enemies = unitsOf(battle, kBattleSideId::Enemy);
    switch (id) {
    case Welcome: return HttpDataLogger::tutorial(50);
    case EnemiesEnter: initScene_StartLayer(battle); return;
    case TheseAreEnemies: return pointAt(enemies, {0.6f, 0.6f}, {0, 75});
    case TheseAreFriends:
    case AnyUnitMayFly: return pointAt(team, {0.6f, 0.6f});
    case FlingFilm: return demonstrate(battle, "tutorial_demo_pull_anime_anime_1.ssd");
    case EnemyHitPoints: pointAt(enemies, {0.34f, 0.15f}, {11, 49}); return shrinkDemonstration(battle);
    case SmashGreeting: return HttpDataLogger::tutorial(53);
    case SmashFilm: return demonstrate(battle, "tutorial_demo_smash_anime_anime_1.ssd");
    case HitOftenNow:
        if (!enemies.empty()) pointAt({enemies.front()}, {0.6f, 0.6f});
        return shrinkDemonstration(battle);
    case SmashRange: return pointAtSmashRange(battle);
    case BossEnters: HttpDataLogger::tutorial(56); return pointAtBosses(enemies);
    case ActionCount:
    case ActionCountFalls: return pointAt(enemies, {0.2f, 0.2f}, {-22, 50});
    case BeatTheWeakestNow: return pointAtWeakest(enemies);
    case ItemFell:
    case ItemHeals:
    case TouchItemNow: return pointAt(battle.field.gadgets().list(), {0.4f, 0.4f});
    case Supporter:
    case SupporterHasSkill: return pointAtSupporters(team);
    case MarkAtBack:
    case BackAttack: return pointAtWeakPoints(enemies);
    case WallsCallEnemies:
    case WallColours: return pointAtWalls(battle);
    case PurpleWalls: return pointAtWalls(battle, kWallType::Purple);
    default: return pointAtControls(battle, id);
    }
}

void Tutorial::removeExtras(kTutorialMessageType id)
{
    Node& screen = battle_.screen;
    Node& field = battle_.stage.mainLayer();
    field.removeChildren(kPointerTag);
    screen.removeChildren(kPointerTag);

    if (isOneOf(id, {FlingNow, HitOftenNow, AnyUnitMayFly})) screen.removeChild(kDemonstrationTag);
    if (id == ComboAddsDamage) battle_.stage.hudLayer().removeChildren(Hud::kHeldComboTag);
    if (id == SmashAmongMany) screen.removeChildren(kKeptPointerTag);
    if (isOneOf(id, {SmashAmongMany, UseOneMoreNow})) field.removeChildren(kKeptPointerTag);
    if (isOneOf(id, {UnitMayJoin, ItemUse})) sendDropOff(battle_);
}

bool Tutorial::mWipeTutorialEffect(Point touch)
{
    const Node* film = battle_.screen.child(kDemonstrationTag);
    if (!film) return false;
    if (film->scale() == 1) {
        shrinkDemonstration(battle_);
        return true;
    }
    const bool isInCorner =
        touch.x < kDemonstrationCorner && touch.y > View::kDesign.height - kDemonstrationCorner;
    if (isInCorner) moveDemonstration(battle_, 1, kDemonstrationPlace);
    return isInCorner;
}

void Tutorial::mSetAfterDropMessagePosition(Point drop)
{
    mSetTutorialAttention(battle_, drop + kOnScreen, {1, 1}, kKeptPointerTag);
    globals().dropMessagesAtTop = drop.y < kFieldCenter.y;
}

void Tutorial::mSetBattleItemMessagePosition(Point item)
{
    globals().itemMessagesAtTop = item.y < kFieldCenter.y;
}

} // namespace Zyn
