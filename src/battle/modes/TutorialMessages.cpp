#include "battle/modes/TutorialMessages.h"

#include "battle/kinds/Numbers.h"
#include "battle/store/BattleGlobals.h"

#include <vector>

namespace Zyn {
namespace {

using Settings = TutorialMessageSettings;
using enum kTutorialMessageType;
using enum Settings::Action;
using enum Settings::Place;
using Balloon = Settings::Balloon;

/// The messages after which the talk ends. All others lead to the one with the next number.
const struct {
    std::vector<kTutorialMessageType> messages;
    Settings settings;
} kEndings[] = {
    {{None}, {}},
    {{LimitBattleNow, RoundSkillEnd, WallsNow}, {GoToStep, kStepTurnStart}},
    {{RoundSkillsLast}, {GoToStep, kStepTurnStart, RoundInfoButton}},
    {{UseElementsNow, ItemDropGreeting, SwitchSkillOnNow, FlyWithSkillNow, BackAttackNow},
     {GoToStep, kStepOrder}},
    {{FlingNow, HitOftenNow, EnemyTurnBegins},
     {.action = GoToStep, .step = kStepOrder, .waitsForTap = false}},
    {{SkillForgotten}, {GoToStep, kStepWaitOperate}},
    {{AllEnemiesBeaten, BeatTheWeakestNow, BossBeaten, UnitDropEnd, ItemDropEnd}, {GoToStep, kStepActionEnd}},
    {{UseSoulChipNow}, {.action = GoToStep, .step = kStepInfoWindow, .waitsForTap = false}},
    {{FirstHit, ComboAddsDamage, BeatTheOthersNow, BeatThemAllNow, TouchItemNow, ItemTouched, UseOneMoreNow,
      SkillEnd, SoulChipEnd},
     {GoToStep, kStepTurnEnd}},
    {{TapToSmashNow, TapForSkillNow, TapHurtUnitNow, ConfirmSoulChipNow},
     {.action = Stay, .waitsForTap = false}},
    {{FlingMissed}, {.action = TryMoveAgain, .next = FlingNow}},
    {{TooFewHits}, {.action = TryMoveAgain, .next = HitOftenNow}},
    {{ItemMissed}, {.action = TryMoveAgain, .next = TouchItemNow}},
    {{OneMoreMissed}, {.action = TryMoveAgain, .next = BeatTheWeakestNow}},
    {{SkillMissed}, {.action = TryMoveAgain, .next = SwitchSkillOnNow}},
    {{WaveBeginsAgain}, {RestartWave}},
};

constexpr kTutorialMessageType kAtTop[] = {
    EnemyHasStruck,     TeamHitPoints,   OneMore,           UseOneMoreNow,    UnitDropCounter,
    UnitDropEnd,        ItemDropCounter, ItemDropEnd,       SkillGreeting,    SkillGauge,
    SkillGaugeIsFull,   Supporter,       SupporterHasSkill, SwitchSkillOnNow, SkillText,
    SkillByTap,         WaveBeginsAgain, TapHurtUnitNow,    SoulChip,         UseSoulChipNow,
    ConfirmSoulChipNow, SoulChipWorked,  SoulChipEnd};
constexpr kTutorialMessageType kAtCentre[] = {WallsCallEnemies, FlingCounter, WallColours, PurpleWalls};
constexpr kTutorialMessageType kAboutDrop[] = {UnitDropped, UnitMayJoin, ItemDropped, ItemUse};
constexpr kTutorialMessageType kAboutItem[] = {ItemFell, ItemHeals, TouchItemNow};

constexpr kTutorialMessageType kOfReferee[] = {
    LimitBattleGreeting, WallsCallEnemies, FlingCounter, BossComesLast, BossIsGoal, FewFlingsRankHigh,
    LimitBattleNow,      WallsGreeting,    WallColours,  PurpleWalls,   ManyAtOnce, WallsNow};
constexpr kTutorialMessageType kAboutRoundSkills[] = {RoundSkills, RoundSkillsLast, RoundInfoButton,
                                                      RoundSkillEnd};

Settings::Place placeOf(kTutorialMessageType id)
{
    const bool givesWay = (globals().dropMessagesAtTop && isOneOf(id, kAboutDrop)) ||
                          (globals().itemMessagesAtTop && isOneOf(id, kAboutItem));
    if (givesWay || isOneOf(id, kAtTop)) return Top;
    return isOneOf(id, kAtCentre) ? Centre : Bottom;
}

} // namespace

TutorialMessageSettings tutorialMessageSettings(kTutorialMessageType id)
{
    Settings settings{.next = kTutorialMessageType{numberOf(id) + 1}};
    for (const auto& ending : kEndings)
        if (isOneOf(id, ending.messages)) settings = ending.settings;
    settings.place = placeOf(id);
    if (isOneOf(id, kOfReferee)) settings.balloon = Balloon::Referee;
    if (isOneOf(id, kAboutRoundSkills)) settings.balloon = Balloon::RoundSkill;
    return settings;
}

} // namespace Zyn
