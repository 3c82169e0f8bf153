#include "battle/modes/TutorialMessages.h"

#include "battle/kinds/Numbers.h"
#include "battle/store/BattleGlobals.h"

#include <vector>

namespace Zyn {
namespace {

using Settings = TutorialMessageSettings;
using enum Settings::Action;
using enum Settings::Place;
using Balloon = Settings::Balloon;

/// The messages after which the talk ends. All others lead to the one with the next number.
const struct {
    std::vector<int> messages;
    Settings settings;
} kEndings[] = {
    {{0}, {}},
    {{95, 105, 110}, {GoToStep, kStepTurnStart}},
    {{103}, {GoToStep, kStepTurnStart, 104}},
    {{58, 63, 73, 76, 87}, {GoToStep, kStepOrder}},
    {{14, 25, 38}, {.action = GoToStep, .step = kStepOrder, .waitsForTap = false}},
    {{81}, {GoToStep, kStepWaitOperate}},
    {{20, 42, 51, 62, 67}, {GoToStep, kStepActionEnd}},
    {{98}, {.action = GoToStep, .step = kStepInfoWindow, .waitsForTap = false}},
    {{15, 17, 19, 32, 45, 46, 50, 80, 101}, {GoToStep, kStepTurnEnd}},
    {{26, 78, 96, 99}, {.action = Stay, .waitsForTap = false}},
    {{21}, {.action = TryMoveAgain, .next = 14}},
    {{33}, {.action = TryMoveAgain, .next = 25}},
    {{47}, {.action = TryMoveAgain, .next = 45}},
    {{48}, {.action = TryMoveAgain, .next = 42}},
    {{77}, {.action = TryMoveAgain, .next = 73}},
    {{88}, {RestartWave}},
};

constexpr int kAtTop[] = {39, 40, 49, 50, 61, 62, 66, 67, 68, 69,  70, 71,
                          72, 73, 74, 75, 88, 96, 97, 98, 99, 100, 101};
constexpr int kAtCentre[] = {90, 91, 107, 108};
constexpr int kAboutDrop[] = {59, 60, 64, 65};
constexpr int kAboutItem[] = {43, 44, 45};

constexpr int kOfReferee[] = {89, 90, 91, 92, 93, 94, 95, 106, 107, 108, 109, 110};
constexpr int kAboutRoundSkills[] = {102, 103, 104, 105};

Settings::Place placeOf(int id)
{
    const bool givesWay = (globals().dropMessagesAtTop && isOneOf(id, kAboutDrop)) ||
                          (globals().itemMessagesAtTop && isOneOf(id, kAboutItem));
    if (givesWay || isOneOf(id, kAtTop)) return Top;
    return isOneOf(id, kAtCentre) ? Centre : Bottom;
}

} // namespace

TutorialMessageSettings tutorialMessageSettings(int id)
{
    Settings settings{.next = id + 1};
    for (const auto& ending : kEndings)
        if (isOneOf(id, ending.messages)) settings = ending.settings;
    settings.place = placeOf(id);
    if (isOneOf(id, kOfReferee)) settings.balloon = Balloon::Referee;
    if (isOneOf(id, kAboutRoundSkills)) settings.balloon = Balloon::RoundSkill;
    return settings;
}

} // namespace Zyn
