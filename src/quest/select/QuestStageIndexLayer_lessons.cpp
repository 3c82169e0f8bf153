// The guide points at the very first quest, and explains character battles and soul chips on their stages.

#include "game/core/handover/Lessons.h"
#include "game/ui/dialog/isCovered.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/StageMapData.h"
#include "quest/select/QuestSelectScene.h"
#include "quest/select/QuestStageIndexLayer.h"

using namespace engine;
using Lesson = Lessons::QuestStageIndex;

namespace {

constexpr Point kBottom{160, 70}, kMiddle{160, 272};
constexpr Point kFirstRow{150, 340}, kFirstRank{150, 300};
constexpr float kLessonDelay = 0.5f;

struct Line {
    const char* text;
    Lesson::Step next;
    Point place;
    Guide::Entrance entrance = Guide::Entrance::None;
};
/// By step.
constexpr Line kLines[] = {
    {"キャラクターバトルでは\n難易度毎に\nクエストが存在するぜ！", Lesson::kFirstRank, kBottom,
     Guide::Entrance::Slide},
    {"まずはRank Eから挑戦だ！\nクリアすると\n次の難易度が解放されるぜ！", Lesson::kPointAtCharacterBattle,
     kBottom},
    {"次はRank Dに挑戦できるぜ！", Lesson::kOwnTeam, kBottom, Guide::Entrance::Slide},
    {"期間中はユニットページからも\n専用チームの編集が可能だ！", Lesson::kAllRanks, kBottom},
    {"様々なアビリティの組み合わせで\n全ランク制覇を目指せ！", Lesson::kNone, kBottom},
    {"魂チップの使い方を教えてやるぜ！\n魂チップをバトル中に使うと、\n"
     "ユニットのHPを回復できる。\n実際にやって覚えるんだ！",
     Lesson::kPointAtSoulChip, kMiddle, Guide::Entrance::Slide},
};

} // namespace

void QuestStageIndexLayer::startLessons()
{
    if (!StageMapData::sharedData().isTutorialCompleted()) return mShowTutorialFinger(kFirstRow);

    bool isDue = StageMapData::isSoulChipTutorialStage(spot_.stageId);
    if (isDue) Lesson::sCurrentTutorialStep = Lesson::kSoulChip;
    for (const StageMapQuestInfo& quest : spot_.quests) {
        if (!StageMapData::isCharaBattleTutorialQuest(quest.questId)) continue;
        if (!quest.cleared)
            Lesson::sCurrentTutorialStep = Lesson::kCharacterBattle;
        else if (Lesson::sCurrentTutorialStep == Lesson::kPointAtCharacterBattle)
            Lesson::sCurrentTutorialStep = Lesson::kNextRank; // the player never saw the result
        isDue = !quest.cleared || Lesson::sCurrentTutorialStep == Lesson::kNextRank;
    }
    if (isDue) after<&QuestStageIndexLayer::mShowTutorialMessage>(kLessonDelay);
}

/// Says the step's line, and comes again when it has been read. What a quest has brought is told before.
void QuestStageIndexLayer::mShowTutorialMessage()
{
    if (isCovered(&screen_)) return after<&QuestStageIndexLayer::mShowTutorialMessage>(0);

    const Lesson::Step step = Lesson::sCurrentTutorialStep;
    if (step == Lesson::kPointAtCharacterBattle) mShowTutorialFinger(kFirstRank);
    if (step == Lesson::kPointAtSoulChip) mShowTutorialFinger(kFirstRow);
    if (step >= std::ssize(kLines)) return;

    const Line& line = kLines[step];
    Lesson::sCurrentTutorialStep = line.next;
    Guide::show(&screen_, {{{.text = line.text, .place = line.place, .entrance = line.entrance}}},
                bind(this, &QuestStageIndexLayer::mShowTutorialMessage));
}

void QuestStageIndexLayer::mShowTutorialFinger(Point place)
{
    addChild(Guide::createFinger(place), kFingerZ);
}

bool QuestStageIndexLayer::isBarredByLesson(const StageMapQuestInfo& quest) const
{
    return StageMapData::isCharaBattleTutorialStage(spot_.stageId) &&
           Lesson::sCurrentTutorialStep == Lesson::kPointAtCharacterBattle &&
           !StageMapData::isCharaBattleTutorialQuest(quest.questId);
}
