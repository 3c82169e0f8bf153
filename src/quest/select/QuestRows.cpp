#include "quest/select/QuestRows.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/QuestChoice.h"
#include "quest/rewards/StageUtil.h"

#include <algorithm>
#include <cctype>

using namespace engine;

namespace {

using Quest = StageMapQuestInfo;

constexpr int kRandomSash = 999, kMaskedSash = 12;
constexpr int kHighestDifficulty = 99;

constexpr FontDefinition::Shadow kShadow{.offset = {1.5f, -1.5f}, .opacity = 0.55f, .blur = 0};
constexpr FontDefinition kTitle{.font = "TT_TelopMin-H", .size = 13, .align = Align::Left, .shadow = kShadow};
constexpr FontDefinition kNumber{.font = "Formal436BT-Regular", .size = 13, .align = Align::Left};
constexpr FontDefinition kSpeech{.font = "TT_TelopMin-B", .size = 13, .shadow = kShadow};
constexpr Colour kCheaper{255, 255, 0};

std::string frameOf(int part, const StageMapSpotInfo& spot, const Quest& quest)
{
    if (StagePart::isAnime(part) || part == StagePart::kSpecial || part == StagePart::kTicket)
        return fill("questFlame_%s.png", {StageUtil::getSashName(quest.sashNumber)});
    if (part == StagePart::kStory && !StagePart::isScenario(spot.chapterId)) return "questFlame_normal.png";
    return fill("questFlame_scenario_%d.png", {part == StagePart::kStory ? spot.chapterId : part});
}

Node* addFace(const Ref<Sprite>& row, const Ref<Sprite>& face)
{
    row->setAnchor(Anchor::kLowerLeft);
    row->setOpacity(0);
    return put(row, face, {0, 0}, Anchor::kLowerLeft, 0, QuestRows::kFaceTag);
}

KemoLabelTTF* addNumber(Node* face, int number, float x)
{
    return put(face, KemoLabelTTF::create(std::to_string(number), kNumber), {x, 32}, Anchor::kLowerLeft);
}

void addStamina(Node* face, const StageMapSpotInfo& spot, const Quest& quest)
{
    const float factor = std::min(quest.staminaReduceCoefficient,
                                  QuestChoice::sGetCurrentStageStaminaReduceCoefficient(spot.stageId));
    const int cost = QuestChoice::reduceCost(quest.cost, factor);
    put(face, "questflame_stamina_icon.png", {170, 37});
    KemoLabelTTF* label = addNumber(face, cost, 181);
    if (cost == quest.cost) return;
    label->setFontColor(kCheaper);
    if (QuestChoice::isFree(factor))
        put(face, "qst_icon_stamina_zero.png", {50, 54}, Anchor::kUpperLeft);
    else
        put(face, "qst_icon_stamina_half.png", {114, 54}, Anchor::kUpperLeft);
}

void addDifficulty(Node* face, const Quest& quest)
{
    if (quest.difficultyLevel <= 0) return;
    const int level = std::min(quest.difficultyLevel, kHighestDifficulty);
    put(face, fill("questflame_level_icon_%04d.png", {quest.difficultyIconId}), {250, 38});
    if (quest.difficultyIconId == 0) {
        addNumber(face, level, 261);
        return;
    }
    float x = 261;
    for (const char digit : std::to_string(level)) {
        put(face, fill("questflame_level_icon_hard_%d.png", {digit - '0'}), {x, 38.5f}, Anchor::kLeft)
            ->setScale(0.85f);
        x += 7;
    }
}

/// The rank that the player has reached in a limit battle, as its mark is named; empty without one.
std::string rankOf(const Quest& quest)
{
    constexpr std::string_view kRanks[] = {"ss", "s", "a", "b", "c", "d", "e", "f"};
    std::string label = quest.limitBattleLabel(quest.limitBattleCurrentLevel);
    for (char& letter : label)
        letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return std::ranges::count(kRanks, label) > 0 ? label : "";
}

void addClearMark(Node* face, const Quest& quest)
{
    if (quest.sashNumber == kMaskedSash) put(face, "questFlame_12_mask.png", {0, 0}, Anchor::kLowerLeft);
    if (quest.eventSoulPoker) return;
    if (const std::string rank = rankOf(quest); !rank.empty())
        put(face, fill("limit_rank_clear_%s.png", {rank}), {90, 44});
    else
        put(face, "qst_stage_btn_clear.png", {90, 36});
}

void addStateMarks(Node* face, const Quest& quest)
{
    if (quest.cleared)
        addClearMark(face, quest);
    else if (!quest.isTowerBattle && AnyPurposeQuestDatabase::isNew(std::to_string(quest.questId)))
        put(face, "qst_stage_btn_new.png", {18, 42})->run(forever(sequence({fadeIn(0.5f), fadeOut(0.5f)})));

    if (!quest.locked) return;
    if (quest.isCharacterBattle) put(face, "qst_flame_charabattle_lock.png", {0, 0}, Anchor::kLowerLeft);
    put(face, "qst_charabattle_lock.png", {40, 23}, Anchor::kLowerLeft);
}

void addRewardsButton(Node* face, const Callback& tapped)
{
    Ref<MenuItem> button = MenuItem::create("new_qst_icon_dropreward.png");
    button->onTap(tapped);
    put(face, Menu::create({button}), {3, 6});
}

} // namespace

bool QuestRows::isUndrawn(const Quest& quest)
{
    return quest.sashNumber == kRandomSash;
}

bool QuestRows::isListed(const StageMapSpotInfo& spot, const Quest& quest)
{
    if (spot.chapterId == StagePart::kAnime5 && quest.extraQuest) return false;
    return !quest.locked || quest.isCharacterBattle || quest.isTowerBattle;
}

Ref<Sprite> QuestRows::createQuest(int part, const StageMapSpotInfo& spot, size_t index,
                                   const Callback& rewardsTapped)
{
    const Quest& quest = spot.quests[index];
    const std::string frame = frameOf(part, spot, quest);
    Ref<Sprite> row = ColorBlendSpriteKemo::create(frame);
    Node* face = addFace(row, ColorBlendSpriteKemo::create(frame));
    put(face, KemoLabelTTF::create(quest.title, kTitle), {68, isUndrawn(quest) ? 24.f : 17.f}, Anchor::kLeft)
        ->shortenWidth(210);
    if (isUndrawn(quest)) return row;

    if (quest.bossImageNumber != 0)
        put(face, fill("questFlame_chara_%d.png", {quest.bossImageNumber}), {36, 28});
    put(face,
        quest.extraQuest ? "qst_4select_ex.png"
                         : fill("qst_dropitem_number_%d.png", {spot.quests.size() - index}),
        {8, 25}, Anchor::kLeft);
    addStamina(face, spot, quest);
    put(face, "questflame_battle_icon.png", {213, 37});
    addNumber(face, quest.stepCount, 221);
    addDifficulty(face, quest);
    addStateMarks(face, quest);
    if (rewardsTapped) addRewardsButton(face, rewardsTapped);
    return row;
}

Ref<Sprite> QuestRows::mCreateRandomQuestFrame(int drawsLeft, float y, const Callback& drawTapped)
{
    const bool canDraw = drawsLeft > 0;
    const char* state = canDraw ? "on" : "off";
    Ref<Sprite> row = Sprite::create();
    Node* frame = put(addFace(row, Sprite::create()), "random_qst_lottery_frame.png", {142, y});

    put(frame, fill("random_qst_chara_%s.png", {state}), {50, 65});
    put(frame,
        KemoLabelTTF::create(canDraw ? "なにが出るかは おたのしみ！" : "きょうの くじは おしまい。", kSpeech),
        {185, 38})
        ->shortenWidth(200);

    Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(fill("random_qst_btn_%s.png", {state}), drawTapped);
    button->setIsRapid(true);
    button->setEnabled(canDraw);
    put(frame, MenuSpriteButtonKemo::create({button}), {110, 80});

    put(frame, "random_qst_count_frame.png", {240, 80});
    put(frame, KemoLabelTTF::create("残り　回", "TT_TelopMin-H", 16), {240, 80});
    put(frame, fill("random_qst_count_number%d.png", {drawsLeft}), {247, 80});
    return row;
}
