// The panel that tells which wave this is, its skills, and the quest's aims.

#include "battle/view/Hud.h"

#include "battle/Battle.h"
#include "battle/field/Placing.h"
#include "battle/flow/Flow.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Parts.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SharedSkills.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"

using namespace engine;

namespace Zyn {

namespace {

using Missions = std::vector<DungeonData::MasterClearMission>;

// The shade carries this tag and the panel hangs under the shade, so `mCloseRoundInfo` takes both
// away with one removal.
constexpr int kRoundInfoTag = 106;
// The panel's x counts from the middle of the screen.
constexpr float kTop = View::kDesign.height - 43;
constexpr float kTitleY = kTop - 20;
constexpr float kFirstCardY = kTop - 65;
// The step from one skill card to the next. `addTallFrame` also counts the frame's height with it,
// so cards and frame change together.
constexpr float kCardPitch = 97.5f;

/// An empty card with its title. Gives its lowest piece.
Node& addCard(Node& panel, const char* title, float y)
{
    // The body's height is fixed. Whole middle pieces fill it from the top as long as they fit: a
    // piece 20 high is put at depths 0, 20 and 40, since a fourth would end at 80.
    constexpr float kInside = 70;
    constexpr const char* kMiddle = "qst_frame_round_middle_clearreward.png";
    const float inner =
        y - put(&panel, "qst_frame_round_top_clearreward.png", {0, y}, Anchor::kTop)->contentSize().height;
    const float piece = picture(kMiddle)->contentSize().height;
    // A picture without height would leave `depth` at 0 and the loop without an end, hence the
    // test of `piece`.
    for (float depth = 0; piece > 0 && depth + piece <= kInside; depth += piece)
        put(&panel, kMiddle, {0, inner - depth}, Anchor::kTop);
    put(&panel, title, {0, y});
    return *put(&panel, "qst_frame_round_bottom_clearreward.png", {0, inner - kInside}, Anchor::kTop);
}

// The texts are children of the card's lowest piece, so their places count from that piece and not
// from the panel.
void mCreateRoundSkillInfo(Node& panel, float y, const BattleSkillData& skill)
{
    Node* foot = &addCard(panel, "qst_title_roundreward_tb.png", y);
    put(foot, "qst_bg_text_clearreward.png", {middleOf(foot).x, 57}, Anchor::kFoot);
    put(foot, text(skill.name, Font::kPlain, 12), {10, 60}, Anchor::kLowerLeft)->shortenWidth(275);
    put(foot, text(skill.getExponent(), Font::kPlain, 12, {260, 0}), {10, 50}, Anchor::kUpperLeft);
}

// The lines hang on the panel itself, 25 below the card's `y` and then 24 apart: a card at 300 has
// them at 275, 251 and 227. The card does not grow with the number of missions.
void mCreateMasterCondition(Node& panel, float y, const Missions& missions)
{
    constexpr int kAchieved = 20;
    addCard(panel, "qst_title_masterreward_tb.png", y);
    y -= 25;
    for (const DungeonData::MasterClearMission& mission : missions) {
        put(&panel, "qst_bg_text_clearreward.png", {0, y - 1});
        KemoLabelTTF* line = put(&panel, text(mission.humanReadableCondition, Font::kPlain, 12), {0, y});
        line->shortenWidth(240);
        if (mission.status == kAchieved) {
            line->setFontColor({180, 180, 180});
            put(&panel, "msn_badge_achieve.png", {90, y})->setScale(0.8f);
        }
        y -= 24;
    }
}

void addTallFrame(Node& panel, const Skills& skills, const Missions& missions)
{
    const float cards = static_cast<float>(skills.size()) * kCardPitch;
    // Used below as the vertical scale of the middle picture. Two skills with missions give 195 +
    // 25 + 120 = 340, less 3.5 and cut to 336; one skill alone gives 122.5, cut to 122 and then to
    // 118.
    const float inside = std::trunc(std::trunc(cards + 25 + (missions.empty() ? 0 : 120)) - 3.5f);
    const float head =
        put(&panel, "zyn_ui_statusenemy_frame_top.png", {0, kTop}, Anchor::kTop)->contentSize().height;
    put(&panel, "zyn_ui_statusenemy_frame_middle.png", {0, kTop - head}, Anchor::kTop)->setScaleY(inside);
    put(&panel, "zyn_ui_statusenemy_frame_under.png", {0, View::kDesign.height - inside - head - 8},
        Anchor::kTop);
    put(&panel, "zyn_round.png", {0, kTitleY}, Anchor::kTop);

    float y = kFirstCardY;
    // Each card gets the old `y`, which then moves down, so after the loop `y` is the first place
    // below the skills.
    for (const auto& skill : skills)
        mCreateRoundSkillInfo(panel, std::exchange(y, y - kCardPitch), skill->data());
    if (!missions.empty()) mCreateMasterCondition(panel, skills.empty() ? y : y - 10, missions);
}

Ref<Node> createPanel(const Battle& battle)
{
    const DungeonData& session = DungeonData::sharedData();
    const bool isTimeAttack = battle.mode.is(kQuestModeType::TimeAttack);
    // Time attack lists no missions, so without round skills it gets the small frame below.
    const Missions missions = isTimeAttack ? Missions() : session.getMasterClearMissionData();
    const Skills& skills = battle.shared.roundSkillArray;

    const Ref<Node> panel = Layer::create();
    Sprite* pointer =
        put(panel, "zyn_skpp_line.png", {isTimeAttack ? -25.0f : 25.0f, kTop}, Anchor::kCentre, 1);
    pointer->setRotation(180);
    pointer->setFlipX(true);
    pointer->setScale(0.6f);
    if (skills.empty() && missions.empty())
        put(panel, "zyn_round_only_frame.png", {0, kTop}, Anchor::kTop);
    else
        addTallFrame(*panel, skills, missions);

    Hud::showDigit(*put(panel, "zyn_turn_math.png", {20, kTitleY - 11.5f}), session.getNowRoundNumber());
    Hud::showDigit(*put(panel, "zyn_turn_math.png", {55, kTitleY - 11.5f}), session.getAllRoundNumber());
    return panel;
}

} // namespace

void Hud::mShowRoundInfo()
{
    // This comes before the test of `popupOpen`, so the standby skill is cancelled even if the
    // panel then stays shut.
    battle_.menus.cancelStandbySkill(battle_.action.mOperateBody);
    mCreateRoundInfo();
}

void Hud::mCreateRoundInfo()
{
    // Tests and takes the lock in one step: while another popup holds it, nothing is built.
    // `mCloseRoundInfo` gives it back.
    if (std::exchange(battle_.menus.popupOpen, true)) return;

    const Ref<Node> shade = ColorLayer::create(kBlack, 0);
    shade->run(eased(fadeTo(0.2f, 128), expoInOut));
    battle_.screen.addChild(shade, 17, kRoundInfoTag);

    constexpr float kSeconds = 1 / 6.0f;
    Node* panel = put(shade, createPanel(battle_), {}, Anchor::kTop, 100);
    panel->setScale(0);
    panel->run(together({scaleTo(kSeconds, 1), moveTo(kSeconds, {View::kCentre.x, 20})}));
}

void Hud::mCloseRoundInfo(kStep next)
{
    mUpdateObjectPosAll(battle_);
    battle_.menus.popupOpen = false;
    battle_.screen.removeChild(kRoundInfoTag);
    // The step changes last, when the lock is free and the panel is gone, so the next step can
    // open a popup of its own.
    battle_.flow.changeStep(next);
}

void Hud::mCloseRoundInfoAuto()
{
    // If the panel was closed by other means, the step has moved on, and a late call must not
    // start the turn again.
    if (battle_.flow.isIn({kStepRoundInfoWait})) mCloseRoundInfo(kStepTurnStart);
}

} // namespace Zyn
