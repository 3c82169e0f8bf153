#pragma once

#include "battle/unit/ZynBattleData.h"

class b2Shape;

/// How things come onto the field. A `place` is in points with the physics' y, as `viewToPhysics` gives it.
namespace Zyn {

/// The free place next to one that is drawn within `area`.
engine::Point randomPlace(const Battle& battle, const BattleUnitData& entry, engine::Size area);
/// An own unit or an enemy from its deck's entry. Null when it's beaten, not in the party or out of life
/// points. A `listed` one stands at its place at once, and as an own unit joins the field's list.
ZynBattleData* initUnit(Battle& battle, BattleUnitData& entry, engine::Point place, b2Vec2 velocity,
                        bool listed);
/// Place a side, and say how many they have placed.
int initMyCharacters(Battle& battle, bool atRandom);
int initEnemies(Battle& battle, bool isLimitBattle);
/// The team will be whole and well when it next comes in.
void reviveTeamRecords();
/// After a continue: the whole team is well again, and comes in anew.
void rebornMyCharacters(Battle& battle);
void rebornEnemies(Battle& battle);

/// Three cells for a side that has none of its own; outside lessons by lot.
std::array<engine::Point, 3> getDefaultPosition(kBattleSideId side);

/// What only some gadgets have.
struct GadgetExtras {
    const DungeonData::StageGimmickInfo::StageGimmickDesc* gimmick = nullptr; ///< a corner's own shape
    ZynBattleData* owner = nullptr;
};
ZynBattleData& initGadget(Battle& battle, engine::Point place, const BattleGadgetData& data,
                          kBattleSideId side, const GadgetExtras& extras = {});
/// One that a skill summons. An `attack` of 0 leaves it its own.
ZynBattleData& initBattleGadget(Battle& battle, engine::Point place, const BattleGadgetData& data,
                                ZynBattleData* owner, int64_t attack);
/// One that a skill lays along a line. The node stands on the field already.
ZynBattleData& initBattleGadget(Battle& battle, const BattleGadgetData& data, ZynBattleData* owner,
                                const engine::Ref<engine::Node>& node, const b2Shape& shape);
/// Those that the last wave has left.
void initGadgets(Battle& battle);
void initFieldGadgets(Battle& battle);
void initRandomSoulGadget(Battle& battle);
/// An edge of the field; the ends are in metres.
ZynBattleData& initFieldLine(Battle& battle, int characterType, b2Vec2 from, b2Vec2 to);
/// It has no body.
ZynBattleData& initFieldEvent(Battle& battle, int eventId);
/// The shape that must be free where it is to lie: its box or circle, widened by `margin` points.
std::unique_ptr<b2Shape> roomFor(const BattleGadgetData& data, float margin);
engine::Ref<engine::Node> createGadgetSprite(const BattleGadgetData& data, kBattleSideId side,
                                             const ZynBattleData* owner);

/// How many of a side still wait to come in.
int getStockUnitCount(kBattleSideId side);
bool hasStockUnit(kBattleSideId side);
/// Whether somebody of the team has the life points for another try.
bool hasNextMyCharacters();

} // namespace Zyn
