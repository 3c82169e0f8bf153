// What is seen of areas: their circles and walls, how they break, and their marks on the units within.

#include "battle/Battle.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

using Wall = BattleAreaData::AreaSkillWallData;

constexpr int kEndlessly = -1, kOnce = 1;
constexpr int kLastMotif = 8;
constexpr float kBreakFadeSeconds = 0.3f;

Ref<Node> holderOf(Size size)
{
    const Ref<Node> holder = Node::create();
    holder->setContentSize(size);
    holder->setAnchor(0.5f, 0.5f);
    return holder;
}

/// The animations of circles are drawn for the size of one picture.
void scaleCircle(Node& circle, float width)
{
    const Size drawn = picture("zyn_areaskill_area_range.png")->contentSize();
    if (drawn.width > 0 && drawn.height > 0) circle.setScale(width / drawn.width, width / drawn.height);
}

void fitToWall(Node& piece, const Wall& wall)
{
    piece.setRotation(wall.rotation);
    piece.setScale(wall.scaleX, wall.scaleY);
}

/// Over the coin, in the middle of the unit.
void addToUnit(ZynBattleData& unit, const Ref<Node>& part, int tag)
{
    Node& root = unit.node();
    part->setPosition(centreOf(root));
    root.addChild(part, root.z() + 1, tag);
}

int motifOf(const ZynBattleData& owner)
{
    return numberOf(owner.area.mArea.motif);
}

bool addMark(ZynBattleData& unit, Units& shown, ZynBattleData& owner, const std::string& file, int loops,
             int firstTag)
{
    if (std::ranges::count(shown, &owner) > 0) return false;
    shown.push_back(&owner);
    const auto player = GXSSPlayerKemo::create(file, loops);
    const Ref<Node> holder = holderOf(player->contentSize());
    player->setPosition(centreOf(*holder));
    holder->addChild(player, 0, UnitTag::kFirstAreaEffect);
    addToUnit(unit, holder, firstTag + motifOf(owner));
    return true;
}

void removeAllMarks(ZynBattleData& unit, Units& shown, int firstTag)
{
    shown.clear();
    for (int motif = 0; motif <= kLastMotif; ++motif)
        unit.node().removeChildren(firstTag + motif);
}

void showBreakCircle(ZynBattleData& owner, const BattleAreaData& area)
{
    const Ref<Node> holder = holderOf({2 * area.w, 2 * area.w});
    const auto play = [&](const std::string& file, float factor, int z) -> Node& {
        Node& player =
            playOnce(*holder, file, {.at = centreOf(*holder), .z = z, .tag = UnitTag::kFirstAreaEffect});
        scaleCircle(player, area.w * factor);
        return player;
    };
    play("zyn_common_attack_0001_area_break_circle_0001_long_anime.ssd", 1.5f, 1);
    play(area.createEffectFile, 2, 0).run(fadeOut(kBreakFadeSeconds));
    addToUnit(owner, holder, UnitTag::kFirstAreaEffect + motifOf(owner));
}

void showBreakWalls(ZynBattleData& owner, const BattleAreaData& area)
{
    std::vector<int32_t> indexes;
    std::vector<std::string> files;
    for (const Wall& wall : area.walls)
        indexes.push_back(wall.wallIndex);
    for (int piece = 1; piece <= 4; ++piece)
        files.push_back(fill("zyn_common_attack_0001_area_break_wall_parts_%d_anime.ssd", {piece}));

    const Ref<Node> holder = Node::create();
    const auto play = [&](const std::vector<Wall>& walls, int z, bool fades) {
        for (const Wall& wall : walls) {
            if (wall.file.empty()) continue;
            Node& player = playOnce(*holder, wall.file, {.at = wall.centre, .z = z});
            fitToWall(player, wall);
            if (fades) player.run(fadeOut(kBreakFadeSeconds));
        }
    };
    play(mSetSkillAreaWallData(indexes, files), 1, false);
    play(area.walls, 0, true);
    owner.battle().stage.mainLayer().addChild(holder, area.zOrder);
}

} // namespace

Ref<Node> UnitArea::initBattleArea_Circle(float radius) const
{
    const Ref<Node> holder = holderOf({2 * radius, 2 * radius});
    const auto circle = GXSSPlayerKemo::create(mArea.createEffectFile, kEndlessly);
    circle->setPosition(centreOf(*holder));
    scaleCircle(*circle, 2 * radius);
    holder->addChild(circle);
    holder->setPosition(unit_.position());
    return holder;
}

Ref<Node> UnitArea::initBattleArea_Wall(const Wall& wall) const
{
    if (wall.file.empty()) return nullptr;
    const auto piece = GXSSPlayerKemo::create(wall.file, kEndlessly);
    fitToWall(*piece, wall);
    piece->setPosition(wall.centre);
    return piece;
}

void UnitArea::breakAreaEffect()
{
    if (!ownsArea()) return;
    playOnce(unit_.battle().stage.screen(), "zyn_system_taptelop_area_break_anime.ssd",
             {.at = {View::kCentre.x, 140}, .z = 18});
    if (mArea.sprite) showBreakCircle(unit_, mArea);
    if (!mArea.wallSprites.empty()) showBreakWalls(unit_, mArea);
    SoundManager::getAudio()->playSE(SOUND_SE::kAreaBreak);
    deleteAreaSkill();
}

bool UnitArea::movementAreaActiveEffect(ZynBattleData& owner)
{
    if (!addMark(unit_, mAreaActiveTargets, owner, owner.area.mArea.activeEffectFile, kOnce,
                 UnitTag::kFirstAreaEffect))
        return false;
    unit_.view.mUpdateStateIcon();
    return true;
}

bool UnitArea::movementAntiAreaActiveEffect(ZynBattleData& owner, const std::string& effectFile)
{
    return addMark(unit_, mAntiAreaActiveTargets, owner, effectFile, kEndlessly,
                   UnitTag::kFirstAntiAreaEffect);
}

void UnitArea::cancelAreaActiveEffect(kAreaState state)
{
    std::erase_if(mAreaActiveTargets,
                  [&](const ZynBattleData* owner) { return owner->area.mArea.motif == state; });
    unit_.node().removeChildren(UnitTag::kFirstAreaEffect + numberOf(state));
}

void UnitArea::cancelAreaActiveEffect(const ZynBattleData& owner)
{
    if (std::erase(mAreaActiveTargets, &owner) > 0)
        unit_.node().removeChild(UnitTag::kFirstAreaEffect + motifOf(owner));
}

void UnitArea::cancelAntiAreaActiveEffect(const ZynBattleData& owner)
{
    if (std::erase(mAntiAreaActiveTargets, &owner) > 0)
        unit_.node().removeChild(UnitTag::kFirstAntiAreaEffect + motifOf(owner));
}

void UnitArea::cancelAreaActiveEffectForce()
{
    removeAllMarks(unit_, mAreaActiveTargets, UnitTag::kFirstAreaEffect);
}

void UnitArea::cancelAntiAreaActiveEffectForce()
{
    removeAllMarks(unit_, mAntiAreaActiveTargets, UnitTag::kFirstAntiAreaEffect);
}

std::vector<Ref<Sprite>> UnitArea::mGetAreaStateSpriteList() const
{
    std::vector<Ref<Sprite>> icons;
    if (unit_.isGadget()) return icons;
    int last = 0;
    for (const AreaStateData& state : mAreaStates) {
        if (state.hidesIcon) continue;
        for (const AreaStateData::Source& source : state.sources)
            if (source.iconNumber > 0 && source.iconNumber != std::exchange(last, source.iconNumber))
                icons.push_back(picture(fill("cmn_area_skill_icon_%04d.png", {source.iconNumber})));
    }
    return icons;
}

} // namespace Zyn
