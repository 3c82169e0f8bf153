#include "quest/start/QuestStartScene.h"

#include "battle/BattleScene.h"
#include "battle/TeamPictures.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TimeMeasure.h"
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/time/Clock.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/config/ResourceController.h"
#include "game/core/loading/HttpDownLoadingLayer.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/TipsLayer.h"
#include "quest/start/QuestAnimeLayer.h"
#include "quest/start/QuestBackLayer.h"
#include "quest/start/QuestEncounterLayer.h"
#include "quest/start/QuestStartRequests.h"

using namespace engine;
namespace Clock = gorvanBase::Clock;

static const RegisteredScreen<QuestStartScene> registered("QuestStartScene");

namespace {

enum Tag { kBackTag = 1, kAnimeTag, kFadeTag, kEncounterTag, kTipsTag, kHeaderTag, kProgressTag };

constexpr float kLeastSeconds = 3;
/// Pictures that don't come for so long are left to the battle.
constexpr int64_t kLoadPatience = 12'000;
constexpr int kMostExecuteErrors = 3;
constexpr const char* kNoConnection = "通信エラーが発生しました\n電波状況の良好な場所でお試しください";
constexpr const char* kNotSaved = "空き容量が不足しているため、\nクエストを開始できません。\n"
                                  "まだ何も消費されていません。";

DungeonData& session()
{
    return DungeonData::sharedData();
}

BattleResumeDatabase& saved()
{
    return *BattleResumeDatabase::getInstance();
}

bool somebodyWalks()
{
    return session().getQuestInfo().playerId > 0 &&
           LiteralReader::create("quest_start").getString("force_view_tips").empty();
}

std::string questPath(std::string_view format)
{
    return fill(format, {DungeonData::getCurrentQuestID()});
}

} // namespace

QuestStartScene::QuestStartScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

void QuestStartScene::initScene()
{
    const Weak<Node> left = showStillPicture(this, Director::get().running());
    GXSSPlayerKemo::resetTextureCache();
    Textures::removeUnused();
    Zyn::globals().sResultResumed = false;
    const auto start = [this, left] {
        if (left) left->remove();
        startScene();
    };
    FreshResources::check(this, Redirect::QuestStart, bind(this, start));
}

// --- What is seen

void QuestStartScene::startScene()
{
    if (somebodyWalks()) {
        addWalk();
    } else {
        addTipsGround();
        addTips();
    }

    const Ref<ColorLayer> black = ColorLayer::create(kBlack);
    black->setVisible(false);
    addChild(black, 2, kFadeTag);
    mFadeLayer = black;

    const Ref<GlobalHeader> header = GlobalHeader::create(this);
    header->pointAddEnable(false);
    addChild(header, 5, kHeaderTag);

    startOrResume();
    after<&QuestStartScene::intervalEnd>(kLeastSeconds);
    startUpdate();
}

void QuestStartScene::addWalk()
{
    const DungeonData::QuestInfo& quest = session().getQuestInfo();
    const Ref<QuestAnimeLayer> walker = QuestAnimeLayer::create(quest.playerId);
    walker->setAnimeVisible(QuestAnimeLayer::kWalk, true);
    addChild(walker, 1, kAnimeTag);
    mAnimeLayer = walker;
    const float seconds = walker->runAnime(QuestAnimeLayer::kWalk);

    const Ref<QuestBackLayer> landscape = QuestBackLayer::create(quest.backgroundId);
    landscape->nextStep(seconds);
    addChild(landscape, 0, kBackTag);
    mBackLayer = landscape;

    if (!quest.walkingEvent || quest.eventTowerBattle) addTips();
    if (!quest.walkingEvent) return;
    const Ref<QuestEncounterLayer> encounter = QuestEncounterLayer::create();
    addChild(encounter, 3, kEncounterTag);
    mEncounterLayer = encounter;
    walker->runMistAnime(static_cast<int>(seconds), 2);
}

void QuestStartScene::addTipsGround()
{
    ResourceController::getInstance()->setResourceInfo();
    const Ref<HttpDownLoadingLayer> ground = HttpDownLoadingLayer::create();
    ground->setLoadingVisible(false);
    addChild(ground, 4);

    const Ref<TouchEffectLayer> sparks = TouchEffectLayer::create();
    sparks->mSetEffectFile("system_common_btn_on_02_0001_anime_1.ssd");
    sparks->setFistEffectSize({0, 0}, View::kDesign);
    addChild(sparks, 4);
}

void QuestStartScene::addTips()
{
    const Ref<TipsLayer> tips = TipsLayer::create(QuestChoice::sFixedTipsId);
    tips->setFramePosition({View::kCentre.x, View::kDesign.height * 0.4f});
    addChild(tips, 4, kTipsTag);
}

// --- The server

void QuestStartScene::startOrResume()
{
    if (!saved().hasResumeData() || session().getAllRoundNumber() == 0) {
        saved().clearData();
        return sendStart();
    }
    if (saved().getSentExecuteFlag()) {
        mReadyToLoad = true;
        return;
    }
    mStartMTime = saved().getBattleStartMTime();
    const std::optional<JSON::Parser> answer = JSON::parse(saved().getBattleStartJson());
    answer ? sendExecute(answer->getRoot()) : giveUp();
}

void QuestStartScene::sendStart()
{
    mStartMTime = std::to_string(Clock::milliseconds());
    ask(Method::kPost, questPath("/quests/%d/start"), QuestStartRequests::startBody(session(), mStartMTime),
        &QuestStartScene::didStart, {.quiet = true});
}

void QuestStartScene::didStart(JSON::Value answer)
{
    QuestStartRequests::readStartAnswer(session(), answer, mStartMTime);
    // Nobody pays for a quest that couldn't be resumed, because the disk is full.
    if (saved().getBattleStartMTime() != mStartMTime) return giveUp(kNotSaved);

    HeaderView* header = child<GlobalHeader>(kHeaderTag)->getView();
    if (answer.getValue("user/dpoint")) header->updateDiamond(JSON::getInteger32(answer, "user/dpoint"));
    // A start that is repeated has been shown already.
    const int32_t cost = JSON::getInteger32(answer, "quest/cost");
    if (cost > 0 && mExecuteErrorCount == 0) header->addStamina(-cost);
    if (session().getNextZYNBattle()) return sendExecute(answer);
    saved().clearData(); // nobody pays for a quest without waves
    giveUp();
}

void QuestStartScene::sendExecute(JSON::Value startAnswer)
{
    const int64_t challengeId = JSON::getInteger64(startAnswer, "challenge_id");
    ask(Method::kPost, questPath("/quests/%d/execute"),
        QuestStartRequests::executeBody(session(), challengeId, mStartMTime), &QuestStartScene::didExecute,
        {.quiet = true, .mayBeEmpty = true, .refused = &QuestStartScene::executeRefused});
}

void QuestStartScene::didExecute(JSON::Value answer)
{
    QuestStartRequests::mUpdateCurrentSoulChipWhenExecute(session(), answer);
    saved().saveSentExecuteFlag(true);
    QuestSupportersData::sharedData().removeSelectedSupporter();
    mReadyToLoad = true;
}

void QuestStartScene::executeRefused(const Refusal& refusal)
{
    saved().clearData();
    ++mExecuteErrorCount > kMostExecuteErrors ? httpRefusedCallback(refusal) : sendStart();
}

/// The connection is fine, so the player reads what isn't.
void QuestStartScene::httpRefusedCallback(const Refusal& refusal)
{
    giveUp(refusal.message.empty() ? kNoConnection : refusal.text());
}

bool QuestStartScene::httpErrorCallback(const FailedRequest&)
{
    HttpConnectorTable::clearConnectorAll();
    giveUp();
    return true;
}

void QuestStartScene::giveUp()
{
    giveUp(kNoConnection);
}

void QuestStartScene::giveUp(const std::string& reason)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(reason);
    dialog->mSetTarget(this, &QuestStartScene::mGotoMypage);
    dialog->mShowDialog(this);
}

/// A quest that may have been paid for is offered again before anything else is begun.
void QuestStartScene::mGotoMypage()
{
    ScreenRegister::open(saved().hasResumeData() ? "ResourceDownloadScene" : "MyPageScene",
                         ScreenChange::Top);
}

// --- Loading, and the way into the battle

void QuestStartScene::update(float)
{
    if (mAnimeLayer && mAnimeLayer->hasEnded(QuestAnimeLayer::kWalk))
        mBackLayer->nextStep(mAnimeLayer->replayAnime(QuestAnimeLayer::kWalk));

    switch (mState) {
    case State::WaitAttach:
        if (Resource::ResourceAttachController::getInstance()->isAttachedBattleResource()) {
            mState = State::LoadStart;
        } else if (mReadyToLoad && FreshResources::fetchDamaged(Redirect::QuestStart)) {
            mState = State::Left; // and comes back to the quest that is paid
        }
        break;
    case State::LoadStart: loadStartProcess(); break;
    case State::Loading: loadingProcess(); break;
    case State::LoadEnd: loadEndProcess(); break;
    case State::Alert: alertProcess(); break;
    case State::Encounter:
        if (!mEncounterLayer->isPlayEncounter()) enterBattle();
        break;
    case State::Left: break;
    }
}

void QuestStartScene::loadStartProcess()
{
    if (!mReadyToLoad) return;
    Zyn::addTextureCacheNameList();
    BattleScene::createTextureCache(false);
    GXSSPlayerKemo::createTextureCache(true);
    mLoadTimer = Clock::steadyMilliseconds();
    mState = State::Loading;
}

void QuestStartScene::loadingProcess()
{
    if (GXSSPlayerKemo::isTextureCacheLoaded()) {
        if (mIntervalEnd) mState = State::LoadEnd;
        return showProgress("Starting Stage ...");
    }

    const double progress = GXSSPlayerKemo::getTextureCashLoadProgress();
    if (progress > mLastLoadProgress) {
        mLastLoadProgress = progress;
        mLoadTimer = Clock::steadyMilliseconds();
        showProgress(fill("Generating Stage %2.0f%%", {progress}));
    } else if (Clock::steadyMilliseconds() - mLoadTimer > kLoadPatience) {
        mState = State::LoadEnd;
    }
}

void QuestStartScene::showProgress(const std::string& text)
{
    // Only a developer adds such a label.
    if (Label* label = child<Label>(kProgressTag)) label->setText(text);
}

void QuestStartScene::loadEndProcess()
{
    if (!mEncounterLayer) return enterBattle();
    mEncounterLayer->playAlert();
    mState = State::Alert;
}

void QuestStartScene::alertProcess()
{
    if (mEncounterLayer->isPlayAlert()) return;
    mFadeLayer->setOpacity(200);
    mFadeLayer->setVisible(true);
    mEncounterLayer->playEncounter(session().getQuestInfo().playerId);
    mState = State::Encounter;
}

void QuestStartScene::enterBattle()
{
    mState = State::Left;
    if (!replaceNextScene()) giveUp();
}

bool QuestStartScene::replaceNextScene()
{
    QuestChoice::sUserInfoEnable = false;
    // A quest that is resumed has its rounds, and its time.
    if (session().getNowRoundNumber() == 0) {
        const DungeonData::BattleData* first = session().getNextZYNBattle();
        if (!first) return false;
        BattleScene_TimeMeasure::getInstance()->reset();
        session().addZYNBattle(first->number);
    }
    return ScreenRegister::open("BattleDeckScene");
}
