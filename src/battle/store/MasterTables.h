#pragma once

#include "game/core/json/JSON.h"
#include "game/core/master/BattleAreaSkillData.h"
#include "game/core/master/BattleSkillData.h"

#include <array>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

// The definitions of skills, gadgets and areas. `gAdd…` reads a data file on first use, `gGet…` only looks
// up. Both give null for id 0 and for a file that is missing or unreadable. What they give stays valid and
// unchanged until the quest's session ends.

// Skills. One that a unit has changed for itself is kept under the unit's key; key 0 is for everybody.

std::optional<JSON::Parser> gGetBattleSkillDataJSONValue(int32_t id);
/// The unit's own, or else everybody's. With key 0, the first of that id, whoever's it is.
const BattleSkillData* gGetBattleSkillData(int32_t id, int64_t key = 0);
/// With a replacement, the unit gets that skill in the place of the one it names.
const BattleSkillData* gAddBattleSkillData(int32_t id, int32_t replacementId = 0, int64_t key = 0);
/// Takes the place of the skill with that id and exactly that key; null when there is none.
const BattleSkillData* gUpdateBattleSkillData(const BattleSkillData& skill, int64_t key);
/// A unit's own copy, even where everybody's is there.
const BattleSkillData* gGetServerDebugBattleSkillData(int32_t id, int64_t key);
/// Empties the tables of skills, gadgets, area skills and anti-area skills.
void gFinalBattleSkillData();

const BattleGadgetData* gGetGadgetData(int32_t id);
const BattleGadgetData* gAddGadgetData(int32_t id);
void gFinalGadgetData();
/// Whether a gadget can be damaged and broken; and whether so while it moves.
bool gCheckGadgetNotBreak(const BattleGadgetData& gadget);
bool gCheckMoveGadgetNotBreak(const BattleGadgetData& gadget);

const BattleAreaSkillData* gGetBattleAreaSkillData(int32_t id);
const BattleAreaSkillData* gAddBattleAreaSkillData(int32_t id);
void gFinalBattleAreaSkillData();

const BattleAntiAreaSkillData* gGetBattleAntiAreaSkillData(int32_t id);
const BattleAntiAreaSkillData* gAddBattleAntiAreaSkillData(int32_t id);
void gFinalBattleAntiAreaSkillData();

/// The animations with which a unit deals the last blow. They stay until gFinalFinishData().
const std::vector<BattleSSData>* gAddFinishData(int32_t directionId);
void gFinalFinishData();

// Tables that are built in.

/// The skills that every character of a type has, where they are loaded.
struct BattleCharacterData {
    int32_t characterType = 0;
    std::array<int32_t, 5> skillIds{}; ///< 0: none
};
/// An unknown type has the first one's.
const BattleCharacterData& gGetBattleCharacterData(int32_t characterType);

struct BattleFieldEventData {
    int32_t id = 0;
    int32_t count = 0;    ///< how often it happens; -1: without end
    int32_t interval = 0; ///< turns
};
const BattleFieldEventData* gGetBattleFieldEventData(int32_t id);

/// The guide characters, each with its count. Only a plain battle has any.
using BattleZNFData = std::vector<std::pair<int32_t, int32_t>>;
BattleZNFData& gGetBattleZNFData();
void gInitBattleZNFData();
