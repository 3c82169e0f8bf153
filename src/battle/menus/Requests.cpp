// What the battle asks of the server in the middle of a wave.

#include "battle/menus/Requests.h"

#include "battle/Battle.h"
#include "battle/BattleScene.h"
#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/flow/Flow.h"
#include "battle/flow/TurnEnd.h"
#include "battle/menus/Menus.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "framework/core/util/GX_UUID.h"
#include "game/core/net/ErrorNotice.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/records/DatabaseConnector.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"

using namespace engine;
using gorvanBase::Data::GX_UUID;

namespace Zyn {

namespace {

using Method = RequestFront::Method;

constexpr const char* kCannotGoOnText = "バトルの有効期限がきれました。\n継続してのプレイができません。\n"
                                        "お手数ですが、再度ゲームにログイン頂きますようお願い申し上げます。";

DungeonData& session()
{
    return DungeonData::sharedData();
}

std::string festivalPath(const char* outcome)
{
    return fill("/fierce_battles/%d/%s", {globals().sFestivalId, outcome});
}

void share(Battle& battle, const char* path)
{
    const auto open = [](BattleScene&, JSON::Value answer) {
        if (const std::string address = answer.getValue("url").asString(); !address.empty())
            LinkerKemo::linkToUrl(address);
    };
    static_cast<BattleScene&>(battle.screen)
        .ask(Method::kPost, path, open, {.quiet = true, .mayBeEmpty = true});
}

} // namespace

void Requests::send(const Request& request)
{
    if (std::exchange(busy_, true)) return;
    const auto answered = [member = request.answered](BattleScene& screen, JSON::Value answer) {
        Requests& requests = screen.battle().requests;
        requests.busy_ = false;
        (requests.*member)(answer);
    };
    const auto refused = [member = request.refused](BattleScene& screen, const Refusal& refusal) {
        Requests& requests = screen.battle().requests;
        requests.busy_ = false;
        (requests.*member)(refusal);
    };
    static_cast<BattleScene&>(battle_.screen)
        .ask(request.method, request.path, request.body, answered,
             {.quiet = request.quiet, .mayBeEmpty = true, .refused = refused});
}

void Requests::askToLogIn(int32_t code, const char* ifExpired)
{
    if (code == kBattleExpired) BattleResumeDatabase::getInstance()->clearData();
    askToLogInAgain(
        code == kBattleExpired
            ? ifExpired
            : "エラーが発生しました。\nお手数ですが、再度ゲームにログイン頂きますようお願い申し上げます。",
        code, &battle_.screen);
}

// --- A continue: the server offers it, the player chooses it, and whichever comes second has it carried out

void Requests::offerContinue()
{
    continueChosen_ = false;
    continueConfirmed_ = continueTransaction != 0;
    if (!continueConfirmed_) mStartConnectionContinueConfirm();
}

void Requests::chooseContinue()
{
    continueChosen_ = true;
    // Without a request under way there is no offer to wait for.
    if (continueConfirmed_ || !busy_) return mStartConnectionContinueExecute();
    loading_ = lockForLoading(&static_cast<BattleScene&>(battle_.screen));
}

void Requests::keepContinueTransaction(int64_t id)
{
    continueTransaction = id;
    BattleResumeDatabase::getInstance()->saveContinueTransaction(id);
}

void Requests::mStartConnectionContinueConfirm()
{
    send({.method = Method::kGet,
          .path = "/continue/confirm",
          .body = {{"challenge_id", session().challengeId}},
          .answered = &Requests::continueOffered,
          .refused = &Requests::continueRefused,
          .quiet = true});
}

void Requests::continueOffered(JSON::Value answer)
{
    continueConfirmed_ = true;
    keepContinueTransaction(JSON::getInteger64(answer, "transaction_id"));
    if (continueChosen_) mStartConnectionContinueExecute();
    loading_ = nullptr;
}

void Requests::mStartConnectionContinueExecute()
{
    if (continueTransaction == 0) return battle_.menus.mCreateLoseMenu();
    continueConfirmed_ = false;
    BattleResumeDatabase::getInstance()->saveContinueTransaction(continueTransaction, true);
    SoundManager::getAudio()->playBGM(battle_.stage.scenery.bgmName);
    send({Method::kPost,
          "/continue/execute",
          {{"transaction_id", continueTransaction},
           {"challenge_id", session().challengeId},
           // The same after a restart, so that an offer is paid once.
           {"request_key", GX_UUID::makeGuid(fill("continue-%d", {continueTransaction}))},
           {"quest_id", session().getQuestInfo().questId}},
          &Requests::continuePaid,
          &Requests::continueRefused});
}

void Requests::continueRefused(const Refusal& refusal)
{
    loading_ = nullptr;
    keepContinueTransaction(0);
    if (battle_.menus.givenUp) return;
    if (refusal.code == kBattleExpired) return askToLogIn(refusal.code, kCannotGoOnText);

    // Who has said yes sees no menu any more.
    const bool needsMenu = std::exchange(continueChosen_, false);
    refusal.tell(&battle_.screen, {}, bind(&battle_, [this, needsMenu] {
        if (needsMenu) battle_.menus.mCreateLoseMenu();
    }));
}

void Requests::continuePaid(JSON::Value answer)
{
    // The offer is used up in the moment in which the team is back: a kill in between would take the payment.
    DatabaseConnector together;
    together.begin();
    keepContinueTransaction(0);
    continueChosen_ = false;

    // After a restart the player's count has the payment in it already.
    HeaderData& player = HeaderData::getData();
    if (answer.getValue("dpoint"))
        player.setPoint(JSON::getInteger32(answer, "dpoint"));
    else
        player.addPoint(-kContinuePrice);
    if (DungeonData::ZYNResult* result = session().getLastZYNBattle()) ++result->continueCount;
    battle_.flow.continueWave();
}

// --- A life point

void Requests::mStartConnectionUseLifePoint(const ZynBattleData& unit)
{
    send({Method::kPut,
          fill("/quests/%d/use_life_point", {session().getQuestInfo().questId}),
          {{"challenge_id", session().challengeId},
           // The same after a restart, so that each life point is spent once.
           {"request_key",
            GX_UUID::makeGuid(fill("life-point-%d-%d-%d",
                                   {session().challengeId, unit.mUserCardId, unit.mGetUsableSoulChipNum()}))},
           {"user_card_id", unit.mUserCardId}},
          &Requests::httpSuccessCallbackUseLifePoint,
          &Requests::lifePointRefused});
}

void Requests::httpSuccessCallbackUseLifePoint(JSON::Value answer)
{
    if (!answer.isObject()) return battle_.menus.mCloseUseLifePointConfirm();
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    battle_.menus.didUseLifePoint(JSON::getInteger64(answer, "user_card_id"),
                                  JSON::getInteger32(answer, "current_life_point"));
}

void Requests::lifePointRefused(const Refusal& refusal)
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    // Closing saves the battle, so it comes before an expired one is forgotten.
    battle_.menus.mCloseUseLifePointConfirm();
    askToLogIn(refusal.code, kCannotGoOnText);
}

// --- A festival's battle

void Requests::mStartConnectionEscapeLimitBreak()
{
    send({Method::kPost,
          festivalPath("defeat"),
          {{"escape", 1}},
          &Requests::festivalEscaped,
          &Requests::festivalRefused});
}

void Requests::mStartConnectionRetryLimitBreak()
{
    send({Method::kPost, festivalPath("defeat"), {}, &Requests::festivalRetried, &Requests::festivalRefused});
}

void Requests::mStartConnectionWinLimitBreak()
{
    send({Method::kPost, festivalPath("victory"), {}, &Requests::festivalWon, &Requests::festivalRefused});
}

void Requests::festivalEscaped(JSON::Value)
{
    battle_.flow.closeBattleScene();
}

void Requests::festivalRetried(JSON::Value)
{
    ++globals().sRetryCount;
    battle_.flow.rebornMyCharacters();
    mUpdateObjectPosAll(battle_);
    mForceNextRound(battle_, true);
}

void Requests::festivalWon(JSON::Value answer)
{
    if (session().getNextZYNBattle()) return battle_.flow.closeBattleScene();
    constexpr float kSeconds = 1.5f;
    mShowYouWinEffect(battle_);
    battle_.stage.after(kSeconds, bind(&battle_, [this, reward = answer.getValue("reward/text").asString()] {
                            thankForRelief(reward);
                        }));
}

void Requests::thankForRelief(const std::string& reward)
{
    if (reward.empty()) return Flow::leaveFestival();
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOKWithTitle(reward + "を 受け取りました。", "救援せいこう！");
    dialog->mSetTarget(bind(&battle_.screen, [] { Flow::leaveFestival(); }));
    dialog->mShowDialog(&battle_.screen);
}

void Requests::festivalRefused(const Refusal& refusal)
{
    refusal.tell(&battle_.screen, {}, [] { Flow::leaveFestival(); });
}

// --- Telling others of a result

void Requests::mLineCallBack()
{
    share(battle_, "/social_share/line");
}

void Requests::mTwitterCallBack()
{
    share(battle_, "/social_share/tweet");
}

} // namespace Zyn
