#pragma once

namespace Zyn {

/// Where a wave stands. The numbers are fixed.
enum kStep : int {
    kStepIntro = 0, ///< the units enter
    kStepBattleStart = 1,
    kStepTurnStart = 2,
    kStepOrder = 3,       ///< field events, and who acts first
    kStepWaitOperate = 4, ///< the player may pick a unit
    kStepOperate = 5,     ///< a unit is picked
    kStepBattle = 6,      ///< bodies move
    kStepActionEnd = 7,
    kStepInfoWindow = 8,
    kStepLongTouchTarget = 9, ///< a skill waits for a unit to be chosen; the first touch is let pass
    kStepSkillTarget = 10,    ///< a skill waits for a unit to be chosen
    kStepSkillPoint = 11,     ///< a skill waits for a place to be chosen
    kStepExtraOperate = 12,   ///< a skill waits for a slide
    kStepExtraOperateEnd = 13,
    kStepExtraWaitTap = 14, ///< a skill waits for a tap
    kStepExtraWaitTapEnd = 15,
    kStepTurnEnd = 16,
    kStepLoseMenu = 17,
    kStepMenu = 18,
    kStepLoseWait = 19,      ///< the second before the lose menu comes back
    kStepContinueSkill = 21, ///< skills play out after a continue, or before the wave closes
    kStepQuestResult = 22,
    kStepRepop = 23, ///< reinforcements have entered
    kStepLifePointConfirm = 24,
    kStepRoundInfoView = 26, ///< the player has opened the wave's information
    kStepRoundInfo = 27,     ///< it opens by itself
    kStepRoundInfoWait = 28, ///< and closes by itself
    kStepReinforceInfo = 29,
    kStepProfileWindow = 30,
    kStepNextRound = 31, ///< between two turns
    kStepTutorialMessage = 32,
    kStepStartDialogue = 35,
    kStepFinishDialogue = 36,
    kStepConstraintList = 37,
    kStepChipRewards = 38,
};

} // namespace Zyn
