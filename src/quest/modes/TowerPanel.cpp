/*
 * Builds the panel for one floor of a tower as a single node with all pictures, texts and buttons
 * in it. `create` chooses between two kinds: with a climb it is an area of the requiem tower,
 * without one a plain floor. Both start from a `Panel`, which holds the root node, let helpers add
 * to it and hand that node back. For a plain floor `layoutOf` settles the places first, and the
 * helpers then read them. Whether the floor is the top one affects the rewards shown and, on plain
 * floors, the backdrop and the places too.
 */
#include "quest/modes/TowerPanel.h"

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/map/QuestChoice.h"
#include "quest/rewards/StageUtil.h"
#include "units/sprite/UnitLooks.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kImageClear = "qst_get02.png";
constexpr const char* kImageCharacter = "zyn_popup_%d_l.png";
constexpr const char* kImageFloorCountNumber = "tb_number_0%d.png";
constexpr const char* kImageFloorChallengeRewards = "qst_stage_bg_reward_firstchallenge.png";
constexpr const char* kImageFloorClearRewards = "qst_stage_bg_reward_firstclear_floor.png";
constexpr const char* kImageFloorClearRewardsR = "qst_stage_bg_reward_firstclear_floor_r.png";
constexpr const char* kImageTowerClearRewards = "qst_stage_bg_reward_firstclear_tower.png";

// A plain floor has its two kinds of rewards side by side at one height. The top floor has three:
// the challenge rewards move up to 165, and those for the floor and the tower share the row at
// 100.
constexpr Point kPosRewardsText{8, 125}, kPosRewardsText2{162, 125};
constexpr Point kPosLastFloorChallengeRewardsText{8, 165};
constexpr Point kPosLastFloorClearRewardsText{8, 100}, kPosLastTowerClearRewardsText{162, 100};
constexpr Point kPosClear{85, 15};
constexpr Point kPosTeambutton{72, 20}, kPosResetbutton{190, 20}, kPosHelpButton{280, 18};
constexpr Point kPosCharacterImage{230, 160}, kPosButtonBGImage{160, 48}, kPosStampImage{65, 239};

// The stacking order, from back to front. Buttons go in at `kTextZ`, so they lie above their
// ground, and the marks and the stamp cover the texts.
enum Z { kCharacterZ = 5, kFrameZ, kLogoZ, kButtonGroundZ, kHeadingZ, kTextZ = 11, kMarkZ = 13, kStampZ };

// Keeps the columns apart: a line in the left one starts at 8 + 10 = 18 and may reach 148, short
// of the right one at 162.
constexpr float kWidestReward = 130;

constexpr FontDefinition rewardLooks(float size)
{
    return {.font = "TT_TelopMin-H",
            .size = size,
            .align = Align::Left,
            .shadow = FontDefinition::Shadow{.offset = {2, -2}, .opacity = 0.8f, .blur = 3}};
}

std::vector<std::string> textsOf(const std::vector<RewardInfo>& rewards)
{
    std::vector<std::string> texts;
    for (const RewardInfo& reward : rewards)
        texts.push_back(reward.text);
    return texts;
}

/// What both kinds of towers put on their panels.
class Panel {
public:
    Panel(const std::string& picture, const StageMapQuestInfo& floor)
        : floor(floor), node(Sprite::create(picture))
    {
        // Without its backdrop the panel is a bare node, so that everything else can still be
        // added to it.
        if (!node) node = Node::create();
    }

    void mSetButton(Point place, const std::string& picture, const Callback& tapped, float scale = 1) const
    {
        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        const Ref<Sprite> image = Sprite::createOrEmpty(picture);
        const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(image, tapped);
        // The scale goes on the button and not on the menu around it, so `place` holds for every
        // scale.
        put(menu, button, place, Anchor::kFoot)->setScale(scale);
        node->addChild(menu, kTextZ);
    }

    // `heading` is the place of a block of rewards, not of the mark, which stands 85 right of it
    // and 15 above.
    void mSetClearMark(Point heading) const
    {
        put(node, kImageClear, heading + kPosClear, Anchor::kUpperLeft, kMarkZ);
    }

    void addBoss() const
    {
        put(node, fill(kImageCharacter, {floor.bossImageNumber}), kPosCharacterImage, Anchor::kCentre,
            kCharacterZ)
            ->setScale(0.8f);
    }

    /// The number stands right of its ground.
    void mShowFloorCountNumber(const char* ground, Point place, const std::string& number) const
    {
        put(node, ground, place, Anchor::kCentre, kButtonGroundZ);
        // Only x follows the ground; the height is fixed at 262 for both kinds of towers. From a
        // ground at 45, the digits of "12" stand at 58 and 73.
        Point digit{place.x + 13, 262};
        // `number` must hold decimal digits only, as each character is turned into the number of a
        // picture: '7' gives tb_number_07.png.
        for (const char each : number) {
            put(node, fill(kImageFloorCountNumber, {each - '0'}), digit, Anchor::kCentre, kHeadingZ)
                ->setScale(0.4f);
            digit.x += 15;
        }
    }

    // Not a copy: the floor must outlive the panel. That holds here because a `Panel` lives only
    // while the node is being built.
    const StageMapQuestInfo& floor;
    Ref<Node> node;
};

// --- A tower of floors

/// Where things stand on a plain floor. A technical one moves some, for the sentence on who may enter.
struct Layout {
    // These two have no default, as they depend on whether the floor is the top one.
    Point challenge, floorClear;
    Point towerClear = kPosLastTowerClearRewardsText;
    float challengeMark = 0, clearMark = 0; ///< how far the marks are raised
    float fontSize = 13;
    const char* resetButton = "qst_reset.png";
    const char* redoButton = "qst_redo.png";
    const char* teamButton = "qst_deck.png";
    const char* buttonGround = "qst_stage_towerbattle_buttonbg.png";
    Point buttonGroundPlace = kPosButtonBGImage;
    // Both are distances downwards, which `addButtons` subtracts.
    float buttonsLower = 0, helpLower = 0;
};

// Begins with the places of a plain floor, and shifts them only if the floor has a regulation. The
// shifts are added to those places, so a change to a plain place moves the technical one as well.
Layout layoutOf(const StageMapQuestInfo& floor)
{
    const bool isTop = TowerPanel::isTopFloor(floor);
    Layout layout{.challenge = isTop ? kPosLastFloorChallengeRewardsText : kPosRewardsText,
                  .floorClear = isTop ? kPosLastFloorClearRewardsText : kPosRewardsText2};
    if (!floor.getEventTypeRegulation()) return layout;

    layout.challengeMark = isTop ? 13 : 20;
    layout.clearMark = isTop ? 23 : 20;
    layout.challenge.y += isTop ? 6 : 20;
    layout.floorClear += isTop ? Point{0, 15} : Point{2, 20};
    // Matters on the top floor alone, since `createFloor` shows no tower rewards elsewhere.
    layout.towerClear += Point{2, 15};
    layout.fontSize = 11;
    layout.resetButton = "cmn_btn_qst_reset_210x60.png";
    layout.redoButton = "cmn_btn_qst_redo_210x60.png";
    layout.teamButton = "cmn_btn_teamcompile_210x60.png";
    layout.buttonGround = "qst_stage_towerbattle_buttonbg_technical.png";
    layout.buttonGroundPlace += Point{2, -16};
    layout.buttonsLower = 8;
    layout.helpLower = 10;
    return layout;
}

// Fits a block of rewards under its heading by making the letters smaller and starting higher the
// more lines there are. At size 13, three texts are written at size 9, at heights +5, -9 and -23
// from `place`; a single one keeps size 13 and stands at -5. With no texts the heading still
// appears.
void mSetRewards(const Panel& panel, Point place, const char* heading, const std::vector<std::string>& texts,
                 float fontSize)
{
    constexpr float kSmallest = 6;
    put(panel.node, heading, place + Point{0, 23}, Anchor::kUpperLeft, kHeadingZ);
    // Converted before the subtraction, so an empty list gives -1 and does not wrap around to a
    // huge number.
    const auto more = static_cast<float>(texts.size()) - 1;
    // From five texts on at size 13, or four at size 11, the smallest size takes over.
    const FontDefinition looks = rewardLooks(std::max(fontSize - 2 * more, kSmallest));
    Point line = place + Point{10, 5 * more - 5};
    for (const std::string& text : texts) {
        put(panel.node, KemoLabelTTF::create(text, looks), line, Anchor::kUpperLeft, kTextZ)
            ->shortenWidth(kWidestReward);
        line.y -= 14;
    }
}

void mSetRegulation(const Panel& panel, Point place)
{
    constexpr FontDefinition kLooks{.font = "TT_TelopMin-H",
                                    .size = 11,
                                    .box = {260, 0},
                                    .align = Align::Left,
                                    .vertical = VerticalAlign::Top,
                                    .shadow = FontDefinition::Shadow{.offset = {2, -2}}};
    const std::string text = StageUtil::createQuestRegulationExplanation(panel.floor);
    // A floor without an explanation gets no label.
    if (!text.empty())
        put(panel.node, KemoLabelTTF::create(text, kLooks), place + Point{10, -5}, Anchor::kUpperLeft,
            kTextZ);
}

// Expects the raises from `layoutOf`, not the shifted places. On a technical floor below the top,
// the challenge block moves from 125 to 145, and its mark from 140 to 160 through a raise of 20.
void addMarks(const Panel& panel, const Layout& layout)
{
    const auto mark = [&](Point heading, float raised) { panel.mSetClearMark(heading + Point{0, raised}); };
    // The marks count from where the headings of a plain floor are.
    const bool isTop = TowerPanel::isTopFloor(panel.floor);
    // Depends on the reward having been received, not on a clear, so this mark can appear alone.
    if (panel.floor.challengeRewardReceived)
        mark(isTop ? kPosLastFloorChallengeRewardsText : kPosRewardsText, layout.challengeMark);
    if (panel.floor.clearedCount <= 0) return;
    mark(isTop ? kPosLastFloorClearRewardsText : kPosRewardsText2, layout.clearMark);
    // Clearing the top floor clears the tower too, so one count decides both marks.
    if (isTop) mark(kPosLastTowerClearRewardsText, layout.clearMark);
}

void addButtons(const Panel& panel, const Layout& layout, const TowerPanel::Taps& taps)
{
    const Point lower{0, -layout.buttonsLower};
    // A floor that was cleared without continuing counts as cleared here, even if `cleared` itself
    // is not set.
    const bool isCleared = panel.floor.cleared || panel.floor.notContinue;
    put(panel.node, layout.buttonGround, layout.buttonGroundPlace, Anchor::kCentre, kButtonGroundZ);
    // Before a clear this is the only large button and stands in the middle, at 160. Afterwards it
    // moves left to 72 to leave room for the reset button at 190. The redo picture replaces the
    // team one, but the tap still goes to `changeTeam`.
    panel.mSetButton((isCleared ? kPosTeambutton : Point{160, kPosTeambutton.y}) + lower,
                     isCleared ? layout.redoButton : layout.teamButton, taps.changeTeam);
    panel.mSetButton(kPosHelpButton - Point{0, layout.helpLower}, "btn_help.png", taps.help);
    if (!isCleared) return;
    panel.mSetButton(kPosResetbutton + lower, layout.resetButton, taps.reset);
    // When both flags are set, the ribbon for no continues wins.
    put(panel.node,
        panel.floor.notContinue ? "qst_stage_ribbon_nocontinueclear.png" : "qst_stage_ribbon_clear.png",
        kPosStampImage, Anchor::kCentre, kStampZ);
}

Ref<Node> createFloor(const StageMapQuestInfo& floor, const TowerPanel::Taps& taps)
{
    const bool isTop = TowerPanel::isTopFloor(floor);
    const Panel panel(TowerPanel::mCreateTowerBaseImage(floor), floor);
    const Layout layout = layoutOf(floor);
    if (isTop) panel.addBoss();
    mSetRewards(panel, layout.challenge, kImageFloorChallengeRewards, textsOf(floor.floorChallengeRewards),
                layout.fontSize);
    // On the top floor this block stands in the left column, otherwise in the right one, and the
    // heading's picture changes with it.
    mSetRewards(panel, layout.floorClear, isTop ? kImageFloorClearRewards : kImageFloorClearRewardsR,
                textsOf(floor.floorClearRewards), layout.fontSize);
    // A single text, so it keeps the full size of the layout.
    if (isTop)
        mSetRewards(panel, layout.towerClear, kImageTowerClearRewards,
                    {TowerPanel::textOf(floor.stageClearReward)}, layout.fontSize);
    if (floor.getEventTypeRegulation()) mSetRegulation(panel, {20, 95});
    addMarks(panel, layout);
    addButtons(panel, layout, taps);
    panel.mShowFloorCountNumber("qst_stage_bg_floornumber.png", {45, 260}, floor.positionText);
    return panel.node;
}

// --- The requiem tower

constexpr Point kRewardFrame{160, 130}; ///< the labels count from here

// Writes the row of icons and numbers along the frame. The x offsets count from the frame's
// centre, and each number has its own offset, so an icon and its number must be moved together.
void showRequiemTowerQuestInfo(const Panel& panel)
{
    const auto icon = [&](const std::string& picture, float x) {
        put(panel.node, picture, kRewardFrame + Point{x, -4}, Anchor::kUpperLeft, kTextZ)->setScale(0.7f);
    };
    const auto number = [&](int value, float x, Colour colour = kWhite) {
        put(panel.node,
            KemoLabelTTF::create(std::to_string(value),
                                 {.font = "TT_TelopMin-H", .size = 10, .colour = colour}),
            kRewardFrame + Point{x, -5}, Anchor::kUpperLeft, kTextZ);
    };
    const StageMapQuestInfo& floor = panel.floor;
    const int cost = QuestChoice::getStaminaCost(floor);
    icon("questflame_stamina_icon.png", 35);
    // Yellow tells the player that the stamina asked for differs from the floor's own cost.
    number(cost, 53, cost == floor.cost ? kWhite : UnitLooks::kYellow);
    icon("questflame_battle_icon.png", 75);
    number(floor.stepCount, 90);
    // A level below 1 means there is none to show, so both icon and number are left out.
    if (floor.difficultyLevel < 1) return;
    icon(fill("questflame_level_icon_%04d.png", {floor.difficultyIconId}), 115);
    // Capped so that the number stays two digits wide.
    number(std::min(floor.difficultyLevel, 99), 130);
}

void showRequiemTowerReachingFloor(const Panel& panel, const RequiemTowerBattle& climb)
{
    // A best floor of 0 stands for none yet and is shown as a dash.
    const std::string best = climb.bestFloor == 0 ? "-" : std::to_string(climb.bestFloor);
    const Node* label = put(panel.node, KemoLabelTTF::create(best, {.font = "TT_TelopMin-H", .size = 25}),
                            kRewardFrame + Point{-130, -47}, Anchor::kUpperLeft, kTextZ);
    // Placed by the label's measured size, so it keeps a gap of 4 however many digits there are.
    // The label hangs from its upper left corner, so half its height down is its middle.
    if (climb.allClear)
        put(panel.node, "qst_stagetowerbattle_icon_reward_01.png",
            label->position() + Point{label->contentSize().width + 4, -label->contentSize().height / 2},
            Anchor::kLeft, kTextZ);
}

void showRequiemRewards(const Panel& panel, const RequiemTowerBattle& climb)
{
    std::vector<std::string> texts = textsOf(panel.floor.floorClearRewards);
    // The climb has to be passed on, or the top would be judged by the floor's texts. The tower's
    // reward goes before those of the floor.
    if (TowerPanel::isTopFloor(panel.floor, &climb))
        texts.insert(texts.begin(), TowerPanel::textOf(panel.floor.stageClearReward));
    // Unlike on a plain floor, size and spacing are fixed: the first line is at 130 - 48 = 82, the
    // next at 70.
    Point line = kRewardFrame + Point{10, -48};
    for (const std::string& text : texts) {
        put(panel.node, KemoLabelTTF::create(text, rewardLooks(11)), line, Anchor::kUpperLeft, kTextZ)
            ->shortenWidth(kWidestReward);
        line.y -= 12;
    }
    if (panel.floor.clearedCount > 0)
        put(panel.node, kImageClear, kRewardFrame + Point{90, -30}, Anchor::kUpperLeft, kMarkZ);
}

// The counterpart of `createFloor` for the requiem tower. It uses fixed places and one backdrop,
// and shows the boss on every area, not just the top one.
Ref<Node> createArea(const StageMapQuestInfo& floor, const RequiemTowerBattle& climb,
                     const TowerPanel::Taps& taps)
{
    const Panel panel("qst_stage_towerbattle_bg_0001_challenge.png", floor);
    panel.addBoss();
    put(panel.node, "qst_stagetowerbattle_bg_reward.png", kRewardFrame, Anchor::kCentre, kFrameZ);
    put(panel.node, "qst_stagetowerbattle_bg_logo.png", {95, 180}, Anchor::kCentre, kLogoZ)->setScale(0.75f);
    put(panel.node, "qst_stage_towerbattle_buttonbg_technical.png", kPosButtonBGImage + Point{2, -16},
        Anchor::kCentre, kButtonGroundZ);
    showRequiemTowerQuestInfo(panel);
    showRequiemTowerReachingFloor(panel, climb);
    showRequiemRewards(panel, climb);

    // In the first area there is nothing earlier to go back to, so the reset button gets its other
    // picture and an empty callback.
    const bool isAtStart = climb.currentFloor <= 1;
    panel.mSetButton(kPosResetbutton + Point{-110, -9},
                     isAtStart ? "qst_area_reset02.png" : "qst_area_reset.png",
                     isAtStart ? Callback() : taps.reset, 0.9f);
    // The sides are swapped compared with a cleared plain floor: the reset button is on the left
    // at 80, and this one takes the right at 190.
    panel.mSetButton(kPosResetbutton - Point{0, 9}, "qst_deck.png", taps.changeTeam, 0.9f);
    panel.mSetButton(kPosHelpButton - Point{0, 10}, "btn_help.png", taps.help);
    panel.mShowFloorCountNumber("qst_stage_bg_areanumber.png", {46, 259}, std::to_string(climb.currentFloor));
    return panel.node;
}

} // namespace

// A null `climb` means a plain floor. The climb is read only during this call.
Ref<Node> TowerPanel::create(const StageMapQuestInfo& floor, const RequiemTowerBattle* climb,
                             const Taps& taps)
{
    return climb ? createArea(floor, *climb, taps) : createFloor(floor, taps);
}

bool TowerPanel::isTopFloor(const StageMapQuestInfo& floor, const RequiemTowerBattle* climb)
{
    // A plain floor compares two texts, not numbers, so both must be written alike: "9" and "09"
    // would not match.
    return climb ? climb->currentFloor == climb->lastFloor : floor.positionText == floor.questCountText;
}

std::string TowerPanel::mCreateTowerBaseImage(const StageMapQuestInfo& floor)
{
    // An id that is not listed, such as 6, keeps the look "special".
    constexpr std::pair<int, const char*> kElements[] = {
        {1, "red"}, {2, "blue"}, {3, "green"}, {4, "white"}, {5, "black"}, {7, "gold"}, {8, "silver"}};
    const int number = isTopFloor(floor) ? 2 : 1;
    if (!floor.getEventTypeRegulation())
        return fill(floor.locked ? "qst_stage_towerbattle_bg_%04d_off.png"
                                 : "qst_stage_towerbattle_bg_%04d.png",
                    {number});

    const char* look = "special";
    // A colour of its own is only for a floor whose sole rule is one colour. The single id 3 gives
    // "green", while two colours, or a further rule on rarity or attribute, stay "special".
    if (floor.colorRegulationIds.size() == 1 && floor.rarityRegulationIds.empty() &&
        floor.attributeRegulationIds.empty())
        for (const auto& [id, element] : kElements)
            if (id == floor.colorRegulationIds.front()) look = element;
    // A locked floor shows "off" whatever its rules are. An open one below the top with the look
    // "green" becomes qst_stage_towerbattle_bg_0001_technical_green.png.
    return fill("qst_stage_towerbattle_bg_%04d_technical_%s.png", {number, floor.locked ? "off" : look});
}

// The quantity follows the name directly and is left out for a single piece: three of a reward end
// in "×3". Only a card has its rarity added, after a space.
std::string TowerPanel::textOf(const StageClearRewardInfo& reward)
{
    std::string text = reward.name;
    if (reward.quantity > 1) text += fill("×%d", {reward.quantity});
    if (reward.contentType == "Card") text += " " + UtilFunc::createRarityString(reward.rarity);
    return text;
}
