// The end of a wave: on to the next one, or to the server and the quest's result.

#include "battle/menus/Requests.h"

#include "battle/Battle.h"
#include "battle/BattleScene.h"
#include "battle/field/Gadgets.h"
#include "battle/flow/Flow.h"
#include "battle/menus/QuestReport.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleOverlays.h"
#include "battle/store/TimeMeasure.h"
#include "battle/view/Effects.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "framework/sound/CXSoundPlayer.h"
#include "game/core/handover/StoryVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/util/UtilFunc.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"

using namespace engine;

namespace {

constexpr int kResultTag = 88; // on the screen

constexpr const char* kExpiredText = "バトルの有効期限がきれました。\nバトルの結果を取得できません。\n"
                                     "お手数ですが、再度ゲームにログイン頂きますようお願い申し上げます。";

DungeonData& session()
{
    return DungeonData::sharedData();
}

/// The same for every try of one ending, also after a restart, so that the server pays once.
std::string requestKey()
{
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    const bool givesUp = !Zyn::QuestReport::isWon(session());
    std::string key = saved.loadBattleEndRequestKey();
    if (key.empty() || saved.isGivenUp() != givesUp) {
        key = UtilFunc::getGuid();
        saved.saveBattleEndRequestKey(key, givesUp);
    }
    return key;
}

/// The score by the quest's mode. The result screen finds it in the session.
int64_t takeScore(Zyn::Battle& battle)
{
    using enum Zyn::kQuestModeType;
    DungeonData::QuestInfo& quest = session().getQuestInfo();
    switch (battle.mode.mQuestModeType) {
    case LimitBattle: return session().getLimitBattlePlayerActionCount();
    case SoulPoker: return quest.soulPoker->score = battle.hud.mGetChipPoint();
    case TimeAttack:
        return quest.timeAttack->newTime =
                   static_cast<int32_t>(BattleScene_TimeMeasure::getInstance()->getTimeMeasureMilliSecond());
    default: return 0;
    }
}

} // namespace

namespace Zyn {

void Requests::mFinishConnectionQuestResult()
{
    if (std::exchange(resultConnectionStarted_, true)) return;

    const QuestReport::Ending ending{battle_.mode.mQuestModeType, takeScore(battle_), requestKey()};
    const auto answered = [](BattleScene& screen, JSON::Value answer) {
        screen.battle().requests.httpSuccessCallbackResult(answer);
    };
    const auto refused = [](BattleScene& screen, const Refusal& refusal) {
        screen.battle().requests.finishRefused(refusal.code);
    };
    static_cast<BattleScene&>(battle_.screen)
        .ask(RequestFront::Method::kPost, QuestReport::path(session()), QuestReport::body(session(), ending),
             answered, {.quiet = true, .mayBeEmpty = true, .refused = refused});
}

void Requests::httpSuccessCallbackResult(JSON::Value answer)
{
    // Every victory has the player's new numbers. Without them it is none, and the saved battle stays: after
    // the next login the same request is sent again.
    if (QuestReport::isWon(session()) && !answer.getValue("user").isObject()) return finishRefused(0);
    loading_ = nullptr;
    resultAnswered_ = true;

    BattleResumeDatabase::getInstance()->clearData();
    before_ = session().getUserData();
    QuestReport::readAnswer(session(), answer);
    mFinishResult();
}

void Requests::finishRefused(int32_t code)
{
    loading_ = nullptr;
    resultAnswered_ = true;
    askToLogIn(code, kExpiredText);
}

void Requests::nextScene()
{
    int frames = 70;
    if (session().getNextZYNBattle()) {
        const Ref<ColorLayer> black = ColorLayer::create(kBlack, 0);
        black->run(sequence({delay(0.5f), fadeTo(1.0f / 3, 255)}));
        battle_.screen.addChild(black, Stage::kTopZ);
    } else {
        frames = mShowYouWinEffect(battle_);
        if (globals().sTutorialMode == kTutorialBoss) frames += 140;
    }
    battle_.stage.after(seconds(frames), bind(&battle_, [this] { nextSceneDo(); }));
    battle_.mode.mShowEndEffectSkipButtonIfNeeded();
}

void Requests::nextSceneDo()
{
    if (std::exchange(handedOver_, true)) return;
    battle_.mode.removeEndEffectSkipButton();
    battle_.tutorial.mSetTutorialMode();

    const DungeonData::BattleData* next = session().getNextZYNBattle();
    if (!next) {
        GXSSPlayerKemo::resetTextureCache();
        session().clearFieldGadgetData();
        return mFinishResult();
    }

    // The set-up of every odd wave loads its pictures anew.
    if (const auto* wave = session().getCurrentZYNBattle(); wave && wave->number % 2 == 0) {
        GXSSPlayerKemo::resetTextureCache();
        Textures::removeUnused();
    }
    session().addZYNBattle(next->number);
    leaveBattleFor("BattleDeckScene");
    saveFieldGadgetData(battle_);
}

void Requests::mFinishResult()
{
    // A lesson that is given up must not go on in the next quest.
    if (!QuestReport::isWon(session())) globals().sTutorialMode = kNoTutorial;
    if (std::exchange(finishReached_, true)) return battle_.flow.changeStep(kStepQuestResult);
    if (resultConnectionStarted_ && !resultAnswered_)
        loading_ = lockForLoading(&static_cast<BattleScene&>(battle_.screen));
}

void Requests::showResult()
{
    const BattleOverlays::MakeResult makeResult = BattleOverlays::get().result;
    if (!makeResult) return;

    const QuestExits exits{
        .story = BattleScene::resultNextAdvBossEndCallback,
        .stageList = BattleScene::resultNextStageListCallback,
        .questSelect = BattleScene::resultNextQuestSelectCallBack,
        .friendSuggestion = BattleScene::resultNextFriendSuggestionCallBack,
        .shareOnLine = bind(&battle_, [this] { mLineCallBack(); }),
        .shareOnTwitter = bind(&battle_, [this] { mTwitterCallBack(); }),
    };
    battle_.screen.addChild(makeResult(battle_.screen, before_, exits), Stage::kTopZ, kResultTag);
    battle_.screen.removeChild(Stage::kVictoryTag);
}

void leaveBattleFor(std::string_view screen)
{
    gorvanApp::sound::CXSoundPlayer::instance().disablePlayBufferCache(true);
    ScreenRegister::open(screen);
}

} // namespace Zyn

void BattleScene::resultNextAdvBossEndCallback()
{
    StoryVisit::mAdvName = fill("quest_%d_end", {DungeonData::getSelectedQuestScenarioID()});
    Zyn::leaveBattleFor("AdvScene");
}

void BattleScene::resultNextStageListCallback()
{
    Zyn::leaveBattleFor("StageListScene");
}

void BattleScene::resultNextQuestSelectCallBack()
{
    Zyn::leaveBattleFor("QuestSelectScene");
}

void BattleScene::resultNextFriendSuggestionCallBack()
{
    Zyn::leaveBattleFor("FriendSuggestionScene");
}
