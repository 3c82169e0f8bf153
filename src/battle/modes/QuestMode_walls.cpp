// The walls that call enemies, and the counts that run in the two modes that have them.

#include "battle/modes/QuestMode.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

using Side = ReinforceWallData::Side;

constexpr float kTop = kFieldSize.height - 72.5f, kRight = kFieldSize.width - 40;
constexpr float kWallLength = 107;
constexpr float kMiddle = (kFieldSize.width - kWallLength) / 2, kLast = kFieldSize.width - kWallLength - 5;
constexpr Point kPlaces[] = {
    {5, kTop},    {kMiddle, kTop}, {kLast, kTop},                // top
    {5, 0},       {kMiddle, 0},    {kLast, 0},                   // bottom
    {0, 10},      {0, 105},        {0, 200},      {0, 290},      // left
    {kRight, 10}, {kRight, 105},   {kRight, 200}, {kRight, 290}, // right
};

struct Edge {
    Side side;
    int first, last; ///< of the places
    Point offset;    ///< of the picture from its place
};
/// In the order of the sides' numbers.
constexpr Edge kEdges[] = {
    {Side::Top, 0, 2, {0, -2}},
    {Side::Left, 6, 9, {1.5f, 0}},
    {Side::Right, 10, 13, {-2.5f, 0}},
    {Side::Bottom, 3, 5, {0, 2}},
};

StageMapSoulPokerInfo& poker()
{
    return *DungeonData::sharedData().getQuestInfo().soulPoker;
}

void place(ReinforceWallData& wall, int index)
{
    const Edge& edge = *std::ranges::find_if(
        kEdges, [&](const Edge& one) { return index >= one.first && index <= one.last; });
    wall.index = index;
    wall.side = edge.side;
    wall.position = kPlaces[index] + edge.offset;

    Sprite& sprite = *wall.sprite;
    const bool isLevel = edge.side == Side::Top || edge.side == Side::Bottom;
    sprite.setTexture(isLevel ? mAddVerticalWallImage(wall.type) : mAddHorizontalWallImage(wall.type));
    sprite.setFlipX(edge.side == Side::Left);
    sprite.setFlipY(edge.side == Side::Bottom);
    sprite.setPosition(wall.position);
}

kWallType drawType(const std::map<int32_t, int32_t>& rates, kWallType otherwise)
{
    int total = 0;
    for (const auto& [type, rate] : rates)
        total += std::max(rate, 0);
    if (total == 0) return otherwise;

    int lot = getRandom(1, total);
    for (const auto& [type, rate] : rates)
        if (rate > 0 && (lot -= rate) <= 0) return kWallType{type};
    return otherwise;
}

bool covers(const ReinforceWallData& wall, Point point)
{
    const Point inside = point - wall.position;
    const Size size = wall.sprite->contentSize();
    return inside.x >= 0 && inside.x <= size.width && inside.y >= 0 && inside.y <= size.height;
}

} // namespace

// --- Walls

void QuestMode::mReinforceWallsInit()
{
    constexpr int kPlaceCount = std::size(kPlaces);
    // One place stays free, for a wall to move to.
    if (wallNum < 1 || wallNum >= kPlaceCount) wallNum = 1;
    BattleResumeDatabase::Walls saved;
    if (globals().sResumed) saved = BattleResumeDatabase::getInstance()->getLimitBattleWalls();
    std::erase_if(saved.places, [](int index) { return index < 0 || index >= kPlaceCount; });

    walls.clear();
    const size_t count = saved.places.empty() ? wallNum : saved.places.size();
    for (size_t i = 0; i < count; ++i) {
        ReinforceWallData& wall = walls.emplace_back();
        wall.typed = i == 0;
        wall.sprite = Sprite::create();
        wall.sprite->setAnchor(0, 0);
        wall.sprite->run(forever(sequence({fadeTo(0.5f, 128), fadeTo(0.5f, 255)})));
        battle_.stage.mainLayer().addChild(wall.sprite, 1);
        if (saved.places.empty()) {
            mReinforceWallsShuffleCreate(wall);
        } else {
            wall.type = wall.typed ? kWallType{saved.type} : mGetDefaultWallType(battle_);
            place(wall, saved.places[i]);
        }
    }
    mReinforceWallsSave();
    mCheckLimitBattleReinforceWallVisible();
}

void QuestMode::mReinforceWallsShuffleCreate(ReinforceWallData& wall)
{
    const kWallType usual = mGetDefaultWallType(battle_);
    int index = 0;
    do {
        const Edge& edge = kEdges[getRandom(1, 4) - 1];
        wall.type = wall.typed ? drawType(wallTypeRates, usual) : usual;
        index = getRandom(edge.first, edge.last);
    } while (std::ranges::find(walls, index, &ReinforceWallData::index) != walls.end());
    place(wall, index);
}

void QuestMode::mReinforceWallsSave() const
{
    BattleResumeDatabase::Walls saved{.type = static_cast<int32_t>(mGetDefaultWallType(battle_))};
    for (const ReinforceWallData& wall : walls) {
        saved.places.push_back(wall.index);
        if (wall.typed) saved.type = static_cast<int32_t>(wall.type);
    }
    BattleResumeDatabase::getInstance()->saveLimitBattleWallData(saved);
}

bool QuestMode::wallsStand() const
{
    return is(kQuestModeType::LimitBattle) ? enemyCount > 0
                                           : is(kQuestModeType::SoulPoker) && mIsSoulPokerWallAlive();
}

void QuestMode::callEnemies(kWallType type)
{
    for (int left = mGetWallHitCountByWallType(battle_, type); left > 0; --left)
        wallRepopQueue.push_back(type);
}

bool QuestMode::mCheckLimitBattleWallCollision(Point position)
{
    if (!wallsStand()) return false;
    const Point point = physicsToView_All({position.x, position.y});
    bool hit = false;
    for (ReinforceWallData& wall : walls) {
        if (!covers(wall, point)) continue;
        hit = true;
        SoundManager::getAudio()->playSE(SOUND_SE::kSmash);
        battle_.stage.mSetShakeRunAction(2);
        battle_.queue.waitSeconds = 0.6f;
        callEnemies(wall.type);
        mReinforceWallsShuffleCreate(wall);
        mReinforceWallsSave();
    }
    return hit;
}

void QuestMode::mCheckLimitBattleReinforceWallVisible()
{
    for (ReinforceWallData& wall : walls)
        wall.sprite->setVisible(wallsStand());
}

void QuestMode::mPrepareForceWallRepop()
{
    callEnemies(mGetDefaultWallType(battle_));
}

// --- Counts

bool QuestMode::mChecklimitBattleCountDownEffect()
{
    if (std::exchange(countDownShown, true)) return false;
    const DungeonData& session = DungeonData::sharedData();
    const bool isPoker = is(kQuestModeType::SoulPoker);
    const int left =
        isPoker ? poker().getRestWaitCount()
                : session.getQuestLimitBattleInfo().border - session.getLimitBattlePlayerActionCount();

    const std::string stem = "zyn_system_limitbattle_countdown_";
    GXSSTextureChangeDataKemo change;
    std::string file;
    if (left % 5 == 0 && left % 100 >= 10) {
        file = stem + "action_0010_anime.ssd";
        for (const auto& [part, digit] : {std::pair{"0001", left / 10 % 10}, std::pair{"0002", left % 10}}) {
            change.mAdd(stem + "mathdummy_" + part + ".png", fill("cd_%d.png", {digit}));
            change.mAdd(stem + "lightdummy_" + part + ".png", fill("cd_%d_light.png", {digit}));
        }
    } else if (left == 5 || (left >= 1 && left <= (isPoker ? 2 : 3))) {
        file = stem + fill("action_000%d_anime.ssd", {left});
    } else {
        return false;
    }

    Stage& stage = battle_.stage;
    stage.addBlockingEffect(playAndStay(stage.mainLayer(), file,
                                        {.at = View::kCentre - Point{0, 80}, .z = 10000, .change = &change}));
    return true;
}

bool QuestMode::mIsSoulPokerWallAlive() const
{
    return enemyCount > 0 && battle_.field.sEnemyUnitsOnField.empty() && wallRepopQueue.empty();
}

void QuestMode::mUpdateSoulPokerWaitCountIfNeeded()
{
    if (!is(kQuestModeType::SoulPoker) || battle_.action.isExtraOperation() ||
        mCheckBlockSkillStateHushfallActiveBody(battle_))
        return;
    if (mIsSoulPokerWallAlive()) poker().updateWaitCount();
    countDownShown = false;
}

void QuestMode::mAddRepopZeroEffectIfNeeded()
{
    constexpr int kAllCalledTag = 68;
    Stage& stage = battle_.stage;
    // While enemies are called and haven't come yet, the wall is down too; that isn't the end.
    if (!is(kQuestModeType::SoulPoker) || !battle_.field.sEnemyUnitsOnField.empty() || enemyCount > 0 ||
        mCheckBlockSkillStateHushfallActiveBody(battle_) || stage.screen().child(kAllCalledTag))
        return;

    playAndStay(stage.screen(), "zyn_system_soulpoker_ui_effect_anime.ssd",
                {.at = View::kCentre, .z = 11, .tag = kAllCalledTag});
    const std::string look = "zyn_headbg_end_soulpoker.png";
    auto* header = stage.headerLayer().child<Sprite>(Stage::kHeaderImageTag);
    if (!header) return;
    header->setTexture(look);
    for (Node* beyondScreen : header->children())
        if (auto* row = as<Sprite>(beyondScreen)) row->setTexture(look);
}

} // namespace Zyn
