// The pages of teams that no button leads to yet, and all skills of a team.

#include "game/core/handover/TeamVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/play/gallery/Exhibits.h"
#include "units/teamedit/UnitDeckEditScene.h"
#include "units/teamedit/UnitSkillListLayer.h"

namespace {

using Kind = UserDeckData::Kind;

// The screen is opened by name and takes no arguments, so the kind of team and the data of the
// visit are left in shared state first. Both the tower's and the other player's values are set,
// whatever the kind.
void openTeams(Kind kind)
{
    TeamVisit::sSelectTowerBattleStageId = 50001;
    TeamVisit::sOtherUserId = 101;
    TeamVisit::sOtherUserName = "たびのアオイ";
    UserDeckData::sharedUserDeckData().kind = kind;
    ScreenRegister::open("UnitDeckEditScene", ScreenChange::Push);
}

} // namespace

std::vector<Exhibit> teamExhibits()
{
    return {{"team tower", [](engine::Node*) { openTeams(Kind::TowerBattle); }},
            {"team other", [](engine::Node*) { openTeams(Kind::OtherPlayer); }},
            {"team skills", [](engine::Node* hall) {
                 const UserDeckInfo* team = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0);
                 // Without a team at index 0 the tap does nothing.
                 if (team) UnitSkillListLayer::open(hall, *team);
             }}};
}
