#include "quest/stages/StageListScene.h"

#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "game/core/handover/Lessons.h"
#include "game/core/handover/QuestEventVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/isCovered.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/FreshStageMap.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestBackground.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/AdvicePanel.h"
#include "quest/stages/QuestStageListViewLayer.h"

using namespace engine;
using Lesson = Lessons::QuestStageIndex;

namespace {

enum Z { kNeighbourGroundZ = -1, kGroundZ, kViewZ, kFingerZ = 17 };

constexpr float kLessonDelay = 1;

struct Look {
    const char* ground;
    SOUND_BGM music;
};

Look lookOf(int part)
{
    if (StagePart::isScenario(part)) return {QuestBackground::kNormal, SOUND_BGM::kQuestSelectScenario};
    if (StagePart::isAnime(part)) return {QuestBackground::kAnime, SOUND_BGM::kZnfPage2};
    if (part == StagePart::kSpecial) return {QuestBackground::kSpecial, SOUND_BGM::kQuestSelectSpecial};
    if (part == StagePart::kTicket) return {QuestBackground::kTicket, SOUND_BGM::kQuestCity};
    return {QuestBackground::kNormal, SOUND_BGM::kQuestSelectMain};
}

float scaleOf(const std::string& ground)
{
    return ground == QuestBackground::kAnime ? 1 : QuestBackground::kScale;
}

/// The grounds that show when the selector is turned back, and on.
std::pair<std::string, std::string> neighbourGroundsOf(int part)
{
    using namespace QuestBackground;
    const int scenario = StageListState::sGetSenarioPartId();
    const std::string chapter = ofChapter(StagePart::isScenario(scenario) ? scenario : 1);
    if (StagePart::isScenario(part)) return {kNormal, kSpecial};
    if (part == StagePart::kSpecial) return {chapter, kNormal};
    if (part == StagePart::kTicket) return {ofChapter(1), kNormal};
    return {kSpecial, chapter};
}

bool isChapter(int part)
{
    return StagePart::isScenario(part) || StagePart::isAnime(part);
}

/// Only there to open the stage list anew.
class StageListRedirectScene : public gorvanBase::GXScene<StageListRedirectScene> {
    void initScene() override { after<&StageListRedirectScene::mGotoStageListScene>(0.01f); }
    void mGotoStageListScene() { replaceScene<StageListScene>(); }
};

const RegisteredScreen<StageListScene> registered("StageListScene");
const RegisteredScreen<StageListRedirectScene> redirect("StageListRedirectScene");

} // namespace

StageListScene::~StageListScene()
{
    StageListState::sHookCommands.clear();
}

void StageListScene::initScene()
{
    choosePart();
    // When the player changes the part, the one before stays until this one has come.
    if (ScreenRegister::runningName() == "StageListScene") {
        const Ref<Scene> before = Director::get().running();
        engine::visit(before.get(), [](Node* node) {
            if (as<TouchEffectLayer>(node)) node->removeAllChildren(); // the tap's sparks would stand still
        });
        partBefore_ = showStillPicture(this, before);
    } else {
        addGrounds();
    }
    MainFrame::addBars(this, FooterView::kQuests);
    SoundManager::getAudio()->playBGM(lookOf(part_).music);
    if (!StageListState::sZNFAdvice.empty())
        AdvicePanel::show(this, std::exchange(StageListState::sZNFAdvice, ""));

    if (StagePart::isAnime(part_))
        Fresh::requestAnimeMaps(*this, &StageListScene::mGetStageMapData);
    else
        mGetStageMapData();

    if (Lesson::sCurrentTutorialStep == Lesson::kMission)
        after<&StageListScene::missionTutorial>(kLessonDelay);
}

void StageListScene::choosePart()
{
    if (!StageMapData::isFirstStageCompleted()) MapPlace::sSetLastPartId(StagePart::kStory);
    if (MapPlace::sGetLastPartId() == StagePart::kTicket && !HeaderData::getData().hasQuestTickets())
        MapPlace::sSetLastPartId(StagePart::kSpecial);
    part_ = MapPlace::sGetLastPartId();

    if (isChapter(part_))
        StageListState::sSetSenarioPartId(part_);
    else if (StageListState::sGetSenarioPartId() == 0)
        StageListState::sSetSenarioPartId(StagePart::kScenario1);
}

void StageListScene::addGrounds()
{
    const auto add = [this](const std::string& picture, int z) {
        Sprite* ground = put(this, picture, View::kCentre, Anchor::kCentre, z);
        ground->setScale(scaleOf(picture));
        return ground;
    };
    const auto [previous, next] = neighbourGroundsOf(part_);
    previousGround_ = add(previous, kNeighbourGroundZ);
    nextGround_ = add(next, kNeighbourGroundZ);
    ground_ = add(lookOf(part_).ground, kGroundZ);
}

void StageListScene::fadeGroundOut(int turn)
{
    ground_->run(fadeOut(QuestStageListViewLayer::kFadeSeconds));
    previousGround_->setVisible(turn < 0);
    nextGround_->setVisible(turn > 0);
}

/// The player may come back from the fountain.
void StageListScene::onEnter()
{
    const std::string ground = lookOf(part_).ground;
    BackgroundLayer::setImageName(ground, scaleOf(ground));
    const std::optional<int> frogs = std::exchange(StageListState::sFrogCount, std::nullopt);
    if (frogs && view_) view_->resetAnimeSPEventBudge(*frogs);
}

// --- Loading

void StageListScene::mGetStageMapData()
{
    Fresh::stageMap(*this, part_, &StageListScene::didFinishRequestStageMap);
}

void StageListScene::didFinishRequestStageMap()
{
    Fresh::supporters(*this, &StageListScene::mLoadEnd);
}

/// Without its stages the screen has nothing to offer. The next visit begins with the story: whoever came
/// back to a part that is closed would never get past it.
void StageListScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] {
                     if (view_) return;
                     MapPlace::sSetLastPartId(StagePart::kStory);
                     ScreenRegister::open("MyPageScene", ScreenChange::Top);
                 }));
}

void StageListScene::mLoadEnd()
{
    if (partBefore_) {
        std::exchange(partBefore_, nullptr)->remove();
        addGrounds();
    }
    if (view_) view_->remove();
    const Ref<QuestStageListViewLayer> view = QuestStageListViewLayer::create(*this, part_);
    addChild(view, kViewZ);
    view_ = view;
    view->show();
    QuestChoice::sInitDropTarget();
    setHearsBackKey(true);
}

void StageListScene::requestCollectionSheetData()
{
    ask(Method::kGet, "/collection_sheets", &StageListScene::didGetCollectionSheets);
}

void StageListScene::didGetCollectionSheets(JSON::Value answer)
{
    if (!view_) return;
    DungeonData::sharedData().setCollectionSheets(answer);
    view_->mShowCollectionSheet();
}

void StageListScene::requestGlimrockAdventureChapterReward()
{
    const int quest = StageMapData::sharedData().getChapterLastQuestId();
    ask(Method::kGet, fill("/quests/%d/rewards?chapter_clear_reward_flag=true", {quest}),
        &StageListScene::didGetChapterReward, {.refused = &StageListScene::chapterRewardRefused});
}

void StageListScene::didGetChapterReward(JSON::Value answer)
{
    if (view_) view_->mShowGRAChapterReward(answer);
}

/// What else the quest has earned is shown all the same.
void StageListScene::chapterRewardRefused(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] {
                     if (view_) view_->skipChapterReward();
                 }));
}

// --- The guide

void StageListScene::checkHelpImage()
{
    if (std::exchange(StageListState::sShowsAbilityHelp, false))
        HelpImageLayer::create(HelpImageLayer::kAbilityHelpStageList, 3)->showHelp(this);
}

/// The last lesson sends the player home to the missions.
void StageListScene::missionTutorial()
{
    // What is open must be closed first, what the last quest has opened is to be seen, and what is still to
    // come wouldn't be locked.
    if (!view_ || isCovered(this) || !StageListState::sHookCommands.empty())
        return after<&StageListScene::missionTutorial>(kLessonDelay);
    Lesson::sCurrentTutorialStep = Lesson::kNone;

    addChild(ColorLayer::create(kBlack, 192), kViewZ);
    addChild(Guide::createBox({.text = "最後にマイページに戻って\nミッションを確認しろ！",
                               .place = Guide::kAbove,
                               .indent = 20}),
             Guide::kZ);
    addChild(Guide::createSmallFinger({30, 40}), kFingerZ);

    GlobalFooter* footer = MainFrame::footer(this);
    footer->setForceButton(FooterView::kHome);
    footer->getView()->setFooterTutorialMask();
    beginInteractionExclusiveControl(true, MainFrame::kFooterTag, this);
    Lessons::Home::sCurrentTutorialStep = Lessons::Home::kMission;
}

// --- Leaving

void StageListScene::gotoQuestSelectScene(int stageId)
{
    // What the last quest has brought is no news of this stage, or has been told there. Only a lesson's result
    // leads here at once, and its stage has still to tell it.
    const bool hasNews =
        StageMapData::isTutorialStage(stageId) && DungeonData::sharedData().getQuestInfo().stageId == stageId;
    if (!hasNews) DungeonData::deleteData();
    MapPlace::sSetLastContentId(stageId);
    ScreenRegister::open("QuestSelectScene");
}

void StageListScene::mGotoWarp(int part)
{
    if (!isChapter(part) && part != StagePart::kStory && part != StagePart::kSpecial &&
        part != StagePart::kTicket)
        return;
    MapPlace::goToPart(part);
    replaceScene<StageListScene>();
}

void StageListScene::gotoQuestEventScene()
{
    QuestEventVisit::sSetsQuestEventID(QuestEventVisit::kFountain);
    ScreenRegister::open("QuestEventScene", ScreenChange::Push);
}

void StageListScene::gotoBlueStampExchangeScene()
{
    ScreenRegister::open("BlueStampExchangeScene", ScreenChange::Push);
}

bool StageListScene::backKey()
{
    GX_independence_log(kLogTrace, "StageListScene", "keyBackClicked");
    setHearsBackKey(false);
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
    return true;
}
