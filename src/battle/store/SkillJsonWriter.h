#pragma once

#include "game/core/json/JSON.h"
#include "game/core/master/BattleSkillData.h"

namespace gorvanBase::Data::yajlJson {
class Generator;
}

/// Writes definitions out in the form of their files. The game only reads them, and no tool writes any yet. A
/// skill's name and description stay empty; its icon number and smash are left out.
///
/// With a generator, each adds its keys to the object that is open there, and gives nothing. Without one it
/// gives a whole object, and with `text` also that object's text.
namespace BattleSkillData_JSON {

using Generator = gorvanBase::Data::yajlJson::Generator;
using Tree = std::optional<JSON::Parser>;

Tree CreateJSON(const BattleSkillData& skill, Generator* into = nullptr, std::string* text = nullptr);
Tree CreateSkillState(const BattleSkillState& state, Generator* into = nullptr);
Tree CreateSkillDamageBoost(const BattleSkillDamageBoost& boost, Generator* into = nullptr);
Tree CreateSkillGadget(const BattleSkillGadget& placed, Generator* into = nullptr);
Tree CreateGadget(const BattleGadgetData& gadget, Generator* into = nullptr, std::string* text = nullptr);
Tree CreateAttackArea(const BattleAttackAreaData& area, Generator* into = nullptr);
Tree CreatePieceData(const BattlePieceData& piece, Generator* into = nullptr);
Tree CreateMoveSS(const BattleSkillData::MoveSSData& animation, Generator* into = nullptr);
Tree SSJSON(const BattleSSData& animation, Generator* into = nullptr);

/// False when the file can't be written.
bool SaveJSON(const std::string& path, std::string_view text);

} // namespace BattleSkillData_JSON
