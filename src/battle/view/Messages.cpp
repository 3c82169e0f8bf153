/*
 * Puts the battle's words on the screen: spoken lines, cut-ins, skill names and big telops. Spoken
 * lines share one path: an animation sends a text command, `onCommand` reads its frames, and the
 * callback builds a label with `createLine` that fades and removes itself. `playCutin` ties such a
 * callback to a cut-in and gives the frame at which it ends, so that callers can chain effects.
 * What was announced is noted in the battle's `action`, even where the player's settings keep it
 * off the screen. The callbacks hold references to the battle, units and skills, which must
 * outlive the animations.
 */
#include "battle/view/Messages.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Units.h"
#include "battle/input/SkillButton.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Parts.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/BattleFlowMessage.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "framework/animation/GXSSUserDataManager.h"
#include "game/core/json/JSON.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace Zyn {

namespace {

constexpr Size kScreen = View::kDesign;
constexpr int kCutinZ = 10;
/// On the screen. The lines of bosses and of the fallen go with the result of their action.
enum Tag {
    // Shared with the sign of a cleared round, so removing that tag from the screen takes these
    // lines as well.
    kLineTag = Stage::kRoundClearedTag,
    kCutinLineTag = 94,
    kAreaNameTag = 96,
    kAreaTextTag = 97,
    kAbilityTag = 105
};
constexpr const char* kShowText = "text_display";

// A negative setting turns off the common skill cut-ins and the skill names that are not forced.
// Area skill cut-ins do not ask for it.
bool showsAllEffects()
{
    return globals().sBattleEffectSetting >= 0;
}

// --- Lines that animations call up

/// For how many frames an animation wants a line to stay, and to fade.
struct Timing {
    int hold = 0;
    int fade = 0;
};

/// A callback for an animation's commands, which hears only "COMMAND,HOLD,FADE".
Callback onCommand(Battle& battle, const char* command, const std::function<void(Timing)>& show)
{
    // Other commands of the same animation are passed over. `resize` makes up for missing fields,
    // and an empty one reads as 0: "text_display,40" gives a hold of 40 and a fade of 0, and a
    // fourth field is dropped.
    return bind(&battle, [command, show](Node*, const GXSSUserData* data) {
        std::vector<std::string> parts = GXSSUserDataManager::parseUserData(data->text, ",");
        parts.resize(3);
        if (parts[0] == command) show({std::atoi(parts[1].c_str()), std::atoi(parts[2].c_str())});
    });
}

constexpr FontDefinition::Shadow kLineShadow{.blur = 1};
constexpr FontDefinition kLine{.font = Font::kTelop, .size = 14, .shadow = kLineShadow};

// The line starts transparent, appears within one frame, and removes itself at the end, so callers
// need not clean up. A timing of {40, 10} keeps it for 1 + 40 + 10 frames.
Ref<KemoLabelTTF> createLine(const std::string& words, const FontDefinition& looks, Timing timing,
                             float rotation = 0)
{
    Ref<KemoLabelTTF> line = KemoLabelTTF::create(words, looks);
    line->setRotation(rotation);
    line->setOpacity(0);
    line->run(sequence(
        {fadeIn(seconds(1)), delay(seconds(timing.hold)), fadeOut(seconds(timing.fade)), removeSelf()}));
    return line;
}

// The words are fetched when the command arrives, not when the callback is made.
Callback mShowSkillMessageCallBack(ZynBattleData& unit)
{
    return onCommand(unit.battle(), kShowText, [&unit](Timing timing) {
        constexpr FontDefinition kLooks{
            .font = Font::kTelop, .size = 13, .align = Align::Left, .shadow = kLineShadow};
        const std::string words = unit.mGetOffenseMessage();
        // Text with a line break starts 14 higher than a single line, to make room for its second
        // row.
        const Point place{unit.mSide == kBattleSideId::Enemy ? 210.0f : 110.0f,
                          kScreen.height - (words.find('\n') == std::string::npos ? 44 : 30)};
        Node& screen = unit.battle().screen;
        // Taking off the screen node's own position keeps the line in a fixed place even while
        // that node is shifted.
        put(&screen, createLine(words, kLooks, timing), place - screen.position(), Anchor::kTop, kCutinZ,
            kCutinLineTag);
    });
}

// `skill` is held by reference until the command comes, so it must still exist then. Name and
// description share one timing but have a tag each.
Callback mShowAreaSkillCutinCallBack(Battle& battle, const BattleAreaSkillData& skill)
{
    return onCommand(battle, kShowText, [&battle, &skill](Timing timing) {
        const auto show = [&](const std::string& words, float size, float depth, int tag) {
            put(&battle.screen,
                createLine(words, {.font = Font::kTelop, .size = size, .align = Align::Left}, timing),
                {10, View::kCentre.y - depth}, Anchor::kLeft, kCutinZ, tag);
        };
        show(skill.name, 16, 96, kAreaNameTag);
        show(skill.getExponent(), 14, 127, kAreaTextTag);
    });
}

/// Shows the unit in the place of the animation's `standIn`. Gives the frame after it.
int playCutin(const ZynBattleData& unit, const char* file, const char* standIn, int frame,
              const Callback& line)
{
    // These pictures are handed over by address and end with this call, so they are filled in
    // before the player is made.
    GXSSTextureChangeDataKemo change;
    change.mAdd(standIn, gGetPopupTextureName(unit.mCardNumber));
    change.mAdd("cmn_charaname_dummy.png", fill("cmn_charaname_%06d.png", {unit.mCharacterId}));
    GXSSPlayerKemo& cutin = playOnce(
        unit.battle().screen, file,
        {.at = View::kCentre, .z = kCutinZ, .tag = Stage::kCutinTag, .delay = frame, .change = &change});
    cutin.setCallbackForUserdata(line);
    // The start delay is included: a cut-in of 90 frames that starts at frame 30 gives 120.
    return frame + cutin.getTotalFrame();
}

// Two lights below the units: one fixed at the middle of the field, and one on the unit. The
// second is scaled like the unit's coin and follows its node, so it stays beneath a unit that
// moves.
void lightUp(ZynBattleData& unit)
{
    constexpr int kBelowUnits = -3900;
    Node& field = unit.battle().stage.mainLayer();
    playOnce(field, "zyn_system_skill_popup_back_effect_0002_anime_1.ssd",
             {.at = kFieldCenter - field.position(), .z = kBelowUnits});
    playOnce(field, "zyn_system_skill_popup_back_effect_0001_anime_1.ssd",
             {.at = unit.position(), .z = kBelowUnits, .scale = unit.view.coin().scale()})
        .mSetPosTraceNode(&unit.node());
}

} // namespace

// The file is asked for on each call; if it can't be parsed, the text is empty.
std::string battleMessage(int index)
{
    const std::optional<JSON::Parser> file = JSON::parseFile("messages.json");
    return file ? file->getRoot().getValue("messages").getValue(index).asString() : "";
}

Callback mShowBossMessageCallBack(Battle& battle)
{
    return onCommand(battle, "offence_serif_display", [&battle](Timing timing) {
        // The boss is looked up only when the command arrives, as it may have left by then; in
        // that case nothing is said.
        const ZynBattleData* boss = sGetBossUnits(battle).first;
        if (!boss) return;
        // Only the hold comes from the animation; the fade is set to one frame. Anchor and tag are
        // set here because the quest mode, not this function, places the line.
        const Ref<Node> line = createLine(boss->mGetOffenseMessage(), kLine, {timing.hold, 1}, -4);
        line->setAnchor(Anchor::kLeft);
        line->setTag(kLineTag);
        battle.mode.mShowBossMessageByQuestModeType(line);
    });
}

// The callback keeps its own copy of `line`, so the caller's string may go before the animation
// speaks. The label has the boss defeat tag, not `kLineTag`.
Callback mShowBossQuietusMessageCallBack(Battle& battle, const std::string& line)
{
    return onCommand(battle, kShowText, [&battle, line](Timing timing) {
        constexpr FontDefinition kLooks{.font = Font::kTelop, .size = 12, .shadow = kLineShadow};
        put(&battle.screen, createLine(line, kLooks, timing, -7), {View::kCentre.x, 220}, Anchor::kCentre, 9,
            Stage::kBossDefeatTag);
    });
}

// Black letters with a white shadow, unlike the other lines. The screen's offset is taken off, as
// for the skill message.
Callback mShowQuietusMessageCallBack(ZynBattleData& unit)
{
    return onCommand(unit.battle(), kShowText, [&unit](Timing timing) {
        constexpr FontDefinition kLooks{
            .font = Font::kTelop,
            .size = 14,
            .align = Align::Left,
            .colour = kBlack,
            .shadow = FontDefinition::Shadow{.colour = kWhite, .opacity = 1, .blur = 0.1f}};
        Node& screen = unit.battle().screen;
        put(&screen, createLine(unit.mGetOffenseMessage(), kLooks, timing, -8),
            Point{9, kScreen.height - 451} - screen.position(), Anchor::kLeft, 10001, kLineTag);
    });
}

// Speaks the unit's defense message, where the other unit lines use the offense one. Its place is
// not corrected for the screen's offset, so it moves along with that node.
Callback mShowRetireMessageCallBack(ZynBattleData& unit)
{
    return onCommand(unit.battle(), kShowText, [&unit](Timing timing) {
        put(&unit.battle().screen, createLine(unit.mGetDefenseMessage(), kLine, timing, -8),
            {View::kCentre.x + 46, 31}, Anchor::kCentre, 10000, kLineTag);
    });
}

// --- Cut-ins and names

int mSetSkillCommonCutin(const CharacterSkillInfo* skill, ZynBattleData& unit, int frame)
{
    // Without a skill, or for a gadget, the frame comes back unchanged and the caller's next
    // effect starts with no wait.
    if (!skill || unit.isGadget()) return frame;
    std::vector<UseSkillData>& shown = unit.battle().action.shownCutins;
    const UseSkillData use{skill->data().battleSkillId, &unit};
    // A pair of skill and unit gets one cut-in for as long as the list holds it. The same skill
    // used by another unit is a new pair.
    if (std::ranges::count(shown, use) > 0) return frame;
    // Noted before the setting is read, so the list is the same whether or not effects are shown.
    shown.push_back(use);
    if (!showsAllEffects()) return frame;

    const char* file = unit.mSide == kBattleSideId::Own ? "zyn_system_bustup_slidein_user_0001_anime_1.ssd"
                                                        : "zyn_system_bustup_slidein_enemy_0001_anime_1.ssd";
    return playCutin(unit, file, "zyn_system_bustup_slidein_dummy_512.png", frame,
                     mShowSkillMessageCallBack(unit));
}

int mSetAreaSkillCommonCutin(const BattleAreaSkillData* skill, ZynBattleData& unit, int frame)
{
    // No list of shown cut-ins here: each call with a skill and a unit that is no gadget plays
    // again.
    if (!skill || unit.isGadget()) return frame;
    return playCutin(unit, "zyn_areaskill_01cutin_anime.ssd", "zyn_popup_l_dummy.png", frame,
                     mShowAreaSkillCutinCallBack(unit.battle(), *skill));
}

void mSetSkillNameMessage(Battle& battle, ZynBattleData* unit, const CharacterSkillInfo& skill, int frame,
                          bool forced)
{
    const BattleSkillData& data = skill.data();
    // Noted ahead of the filters, so a name that is held back below counts as shown too.
    battle.action.shownSkillNames.push_back({data.battleSkillId, unit});
    // `forced` overrides the player's setting only. An empty name or one of the two unnamed action
    // types still shows nothing.
    if ((!showsAllEffects() && !forced) || data.name.empty() ||
        isOneOf(data.actionType,
                {kActionType::RoundStartByPlaceUnnamed, kActionType::MoveStartOnStandbyUnnamed}))
        return;

    // Without a unit, or with one on standby or with a double standby skill, the name goes to the
    // own side and no light is played.
    const bool isSeen =
        unit && unit != battle.field.sMyUnitOnStandBy && !checkHasDoubleStandBySkillUnit(*unit);
    const kBattleSideId side = isSeen ? unit->mSide : kBattleSideId::Own;
    const bool isHidden = side == kBattleSideId::Enemy && battle.constraints.mGetActiveConstraintData_Single(
                                                              kBattleConstraint::EnemySkillsHidden);
    // A hidden name loses its ruby too, since the reading would give it away.
    battle.stage.flowMessage().add(isHidden ? "？？？" : data.name, isHidden ? "" : data.ruby, seconds(frame),
                                   side);
    if (isSeen) lightUp(*unit);
}

void mSetAbilityName(const ZynBattleData& unit)
{
    Node& screen = unit.battle().screen;
    if (screen.child(Menus::kSkillInfoTag)) return;

    // The first one stands at the top, and comes last.
    const auto isAbility = [](const auto& skill) { return skill->slot() == kSkillSlot::Support; };
    // Counted first so that rows can run downwards. With three support skills the rows are 2, 1
    // and 0: the first skill stands highest and slides in for 0.24 seconds, the last for 0.08, and
    // each higher row stops 5 further right.
    auto row = static_cast<float>(std::ranges::count_if(unit.skills.all(), isAbility));
    for (const auto& skill : unit.skills.all()) {
        if (!isAbility(skill)) continue;
        --row;
        const Ref<Sprite> frame = picture(
            fill("zyn_ui_%sabtelop_%s.png", {skill->specialSupport ? "sp" : "", elementWord(unit.mElement)}));
        const float y = row * frame->contentSize().height;
        put(&screen, frame, {kScreen.width, 2 + y}, Anchor::kLowerLeft, 17, kAbilityTag);
        put(frame, fill("cmn_skillicon_%04d.png", {skill->data().iconNumber}), {1.2f, 3}, Anchor::kLowerLeft)
            ->setScale(0.44f);
        put(frame, text(skill->data().name, Font::kPlain, 10), {20, 4.5f}, Anchor::kLowerLeft);
        frame->run(moveTo((row + 1) * 0.08f, {5 + row * 5, 5 + y}));
    }
}

// The frames share one tag, so the whole set goes at once. `mSetAbilityName` adds without
// clearing, so call this before showing another unit's names.
void mClearAbilityName(Battle& battle)
{
    battle.screen.removeChildren(kAbilityTag);
}

void showTelop(Battle& battle, const std::string& file, const GXSSTextureChangeDataKemo* change)
{
    // Removed before the new one is played, as both carry the same tag.
    battle.screen.removeChildren(Stage::kTelopTag);
    playOnce(battle.screen, file,
             {.at = {kFieldCenter.x, 140}, .z = 18, .tag = Stage::kTelopTag, .change = change});
}

void mShowTaptelop(Battle& battle, const std::string& image)
{
    // One animation serves for different words: its own picture is swapped for `image`.
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_ui_taptelop_smash.png", image);
    showTelop(battle, "zyn_system_taptelop_smash_anime_1.ssd", &change);
}

} // namespace Zyn
