// What the title has to do with the server: one request after the other, from the check of the game's version
// to the last answer that the home screen needs. The player sees the cautions and the title meanwhile.

#include "title/start/StartScene.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/time/Clock.h"
#include "framework/platform/GXAppPlatform.h"
#include "game/core/app/AppStep.h"
#include "game/core/config/DateLineData.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/Prefetch.h"
#include "game/core/platform/Attribution.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/SpareKey.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/records/UserInfo.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "game/core/util/GameUtil.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "title/notices/ServiceClosedScene.h"
#include "title/notices/UpgradeScene.h"

#include <algorithm>

using gorvanBase::Net::WebRequest;

namespace {

enum Request {
    kBeforeTitleMovieSeen = 0,
    kRegister = 1,
    kSession = 2,
    kNeedUpdate = 4,
    kRegulation = 5,
    kStageMap = 7,
    kSpecialMap = 8,
    kRandomMap = 9,
    kTicketMap = 10,
    kSupporters = 11,
    kTips = 12,
    kUserCards = 13,
    kDevice = 14,
    kBeforeTitleMovie = 15,
    kFaqParams = 16,
};

/// What the home screen and those behind it need, in this order.
struct Prefetched {
    int identifier;
    const char* path;
    bool isStageMap = false;
};
constexpr Prefetched kPrefetched[] = {
    {kTips, "/tips"},
    {kUserCards, "/user_cards/?since_update_at=0&deck_user_cards_option=1&variable_ability_option=1"},
    {kFaqParams, "/inquiry_data"},
    {kStageMap, "/stage_maps", true},
    {kSpecialMap, "/stage_maps/special", true},
    {kRandomMap, "/stage_maps/random_stage_and_lottery_times_info", true},
    {kTicketMap, "/stage_maps/ticket", true},
    {kSupporters, "/supporters"},
};
/// The screens of the quests fetch the stage maps when they first open. Only a player who comes back to the
/// title may have old ones.
constexpr int kTitlesWithoutStageMaps = 2;

/// The server that a store looks at while it reviews a new version.
constexpr int kReviewEnvironment = 11;

constexpr char kNoConnection[] = "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。";
constexpr char kCantSave[] = "データを保存できませんでした。\n端末の空き容量をお確かめください。";

const Prefetch faqParams("/inquiry_data", &LinkerKemo::parseFaqParams);

std::string toJson(std::initializer_list<std::pair<const char*, std::string>> texts)
{
    gorvanBase::Data::yajlJson::Generator json;
    json.openObject();
    for (const auto& [key, text] : texts)
        json.addKeyValue(key, text);
    json.closeObject();
    return json.getBuffer();
}

std::string deviceId()
{
    return gorvanBase::GXAppPlatform::instance().getDeviceId().value_or("");
}

} // namespace

const StartScene::Reply StartScene::kReplies[] = {
    {kNeedUpdate, &StartScene::httpSuccessVersionCheck, &StartScene::didCheckVersion},
    {kRegister, nullptr, &StartScene::httpSuccessUserRegister},
    {kSession, &StartScene::httpSuccessUserSession, &StartScene::didLogIn},
    {kBeforeTitleMovie, &StartScene::httpSuccessBeforeTitleMovie, &StartScene::httpDevice},
    {kDevice, nullptr, &StartScene::startPaymentServer},
    {kRegulation, &StartScene::httpSuccessRegulation, &StartScene::httpCashData},
    {kSupporters, nullptr, &StartScene::didPrefetch},
};

/// The player isn't kept waiting: the title shows by itself what it waits for.
void StartScene::askQuietly(Method method, const char* path, int identifier, const std::string& json)
{
    setHttpConnector(method, GameData::getInstance().toAppUrl(path), json, identifier, {.quiet = true});
}

void StartScene::httpSuccessCallback(const HttpConnector& connector)
{
    const int identifier = connector.identifier;
    if (const auto* reply = std::ranges::find(kReplies, identifier, &Reply::identifier);
        reply != std::end(kReplies) && reply->read)
        (this->*reply->read)(connector.answer());
    if (const auto* kept = std::ranges::find(kPrefetched, identifier, &Prefetched::identifier);
        kept != std::end(kPrefetched))
        Prefetch::keep(kept->path, connector.answer());
}

void StartScene::httpTerminateCallback(int identifier)
{
    const auto* reply = std::ranges::find(kReplies, identifier, &Reply::identifier);
    if (reply != std::end(kReplies)) (this->*reply->then)();
}

// --- Whether this version may play

void StartScene::versionCheck()
{
    enter(Steps::kWaitVersion);
    // Nobody is logged in yet: the answer may come in the cipher for that.
    GorvanKeyKemo::clearNetworkKey();
    PersonalDatabase::getInstance()->setSession("");
    sSuccessFlag = false;
    askQuietly(WebRequest::kGet, "/client_requirements/need_update", kNeedUpdate);
}

void StartScene::httpSuccessVersionCheck(JSON::Value answer)
{
    mNeedUpdate = JSON::getBool(answer, "need_update");
    if (JSON::getBool(answer, "app_review")) GameData::getInstance().appReview = true;
    if (JSON::getBool(answer, "service_closed")) GameData::getInstance().SetServiceClosed(true);
}

void StartScene::didCheckVersion()
{
    GameData& game = GameData::getInstance();
    if (game.appReview && game.environmentId() != kReviewEnvironment) {
        game.changeEnvironment(kReviewEnvironment);
        return replaceScene<StartScene>(); // begins anew on that server
    }
    enter(mNeedUpdate ? Steps::kVersionUpgrade : Steps::kCheckDiskSpace);
}

void StartScene::versionUpgrade()
{
    replaceScene<UpgradeScene>();
}

// --- The login

/// Goes on with the archives while the server answers.
void StartScene::httpRegist()
{
    enter(Steps::kMovieAttach);
    if (!mIsNewUser) return httpSession();
    GameUtil::getInstance()->unregistLocalNotification(); // of a player who was here before
    httpUserRegister();
}

/// The key is kept before the server hears of it. If the game ends before the answer, the next start asks
/// with the same key, and gets the same player.
void StartScene::httpUserRegister()
{
    if (!PersonalDatabase::getInstance()->setUnregisteredUUID(mUUID))
        return showError(kCantSave, [this] { httpUserRegister(); });
    askQuietly(WebRequest::kPost, "/users/register", kRegister,
               toJson({{"uuid", mUUID}, {"udid", deviceId()}}));
}

/// Whoever played on without a key would be somebody else at the next start.
void StartScene::httpSuccessUserRegister()
{
    if (!PersonalDatabase::getInstance()->setUUID(mUUID))
        return showError(kCantSave, [this] { httpSuccessUserRegister(); });
    mIsNewUser = false;
    httpSession();
}

void StartScene::httpSession()
{
    GorvanKeyKemo::clearNetworkKey(); // an unreadable answer may have left a useless one
    askQuietly(WebRequest::kPost, "/users/sessions", kSession, toJson({{"uuid", mUUID}}));
}

void StartScene::httpSuccessUserSession(JSON::Value answer)
{
    const std::string session = JSON::getString(answer, "session_id");
    // Without both nothing more could be asked.
    if (session.empty() || !GorvanKeyKemo::setNetworkKey(JSON::getString(answer, "gx159_key")))
        return showError(kNoConnection, [this] { httpSession(); });
    PersonalDatabase::getInstance()->setSession(session);

    GameData& game = GameData::getInstance();
    game.userCode = JSON::getString(answer, "user_code");
    UserInfo user;
    GameStruct::createUserInfo(answer.getValue("current_user"), user);
    game.dpoint = user.dpoint;
    Attribution::addSessionCallbackParameter("app_user_id", game.userCode);
    HeaderData::getData().initData(user);
    TutorialDatabase::getInstance()->isTuteePlayer = user.tutee;
    TutorialDatabase::getInstance()->beginFor(game.userCode);
    mIsLoggedIn = !user.serviceClosed;
    if (mIsLoggedIn) return;
    game.SetServiceClosed(true);
    replaceScene<ServiceClosedScene>();
}

void StartScene::didLogIn()
{
    if (mIsLoggedIn) httpBeforeTitleMovie();
}

// --- What comes after it

void StartScene::httpBeforeTitleMovie()
{
    askQuietly(WebRequest::kGet, "/before_title_movie", kBeforeTitleMovie);
}

void StartScene::httpSuccessBeforeTitleMovie(JSON::Value answer)
{
    mBeforeTitleMovieVisible = JSON::getBool(answer, "visible");
    mBeforeTitleMovieOnlyFirst = JSON::getBool(answer, "only_first");
    mBeforeTitleMovieSkippable = JSON::getBool(answer, "skippable");
    const std::string time = JSON::getString(answer, "server_time");
    mServerTime = time.substr(0, time.find('+'));
    mServerTimeReceivedAt = gorvanBase::Clock::seconds();
}

int64_t StartScene::getServerTime() const
{
    const std::optional<int64_t> told = UtilFunc::parseTime(mServerTime, "%Y-%m-%dT%H:%M:%S");
    return told ? *told + gorvanBase::Clock::seconds() - mServerTimeReceivedAt : 0;
}

/// The server stops offering a movie that is to be seen once.
void StartScene::endBeforeTitleMovie()
{
    if (mBeforeTitleMovieOnlyFirst)
        askQuietly(WebRequest::kPut, "/before_title_movie", kBeforeTitleMovieSeen);
    enter(Steps::kPlayMovie);
}

void StartScene::httpDevice()
{
    const std::string id = deviceId();
    if (id.empty()) return startPaymentServer();
    gorvanBase::Data::yajlJson::Generator json;
    json.openObject();
    json.addKey("device");
    json.openObject();
    json.addKeyValue("udid", id);
    json.closeObject();
    json.closeObject();
    askQuietly(WebRequest::kPost, "/users/device", kDevice, json.getBuffer());
}

/// Purchases that were cut off are finished from now on.
void StartScene::startPaymentServer()
{
    // Who was logged out in the night comes here without having been told of the new day. Once the title has asked
    // for its lists it would be too late: they would go, too.
    if (DateLineData::sharedData().isDayOver()) AppStep::runAll(AppMoment::StartOver);
    AppStep::runAll(AppMoment::LoggedIn);
    httpVersion();
}

void StartScene::httpVersion()
{
    askQuietly(WebRequest::kGet, "/regulations/version_check", kRegulation);
}

void StartScene::httpSuccessRegulation(JSON::Value answer)
{
    mTermsOutdated = JSON::getBool(answer, "outdated");
}

void StartScene::httpCashData()
{
    for (const Prefetched& wanted : kPrefetched)
        if (!wanted.isStageMap || sSceneCalledCount > kTitlesWithoutStageMaps)
            askQuietly(WebRequest::kGet, wanted.path, wanted.identifier);
}

void StartScene::didPrefetch()
{
    mIsPrefetchDone = true;
    hideLoading();
    DateLineData::sharedData().initialize();
}

// --- When it fails

bool StartScene::httpErrorCallback(const FailedRequest& failed)
{
    const HttpConnector& request = failed.connector();
    const bool isLogin = request.identifier == kRegister || request.identifier == kSession;
    // A server may know the key from a registration whose answer got lost, and take none twice.
    if (request.identifier == kRegister && request.status != 0) {
        SpareKey::remove(); // so that the next title has another, too
        mUUID = PersonalDatabase::genUUID();
    }
    switch (request.result) {
    case HttpResult::Message:
        if (!isLogin) return false;
        break;
    case HttpResult::BadRequest: // no other try would help with these
    case HttpResult::Unauthorized:
    case HttpResult::NotFound:
        if (isLogin) return false;
        break;
    default: break;
    }
    showError(kNoConnection, [this, failed] {
        if (failed.connector().identifier == kRegister) return httpUserRegister(); // perhaps with another key
        if (!mIsLoggedIn) return failed.retry();
        // The session or its key may be what is wrong, and would spoil every other try.
        HttpConnectorTable::clearConnectorAll();
        httpSession();
    });
    return true;
}

/// The title stands still until the player wants another try.
void StartScene::showError(const char* message, std::function<void()> retry)
{
    if (GXSSPlayerKemo* movie = titleMovie()) movie->pause();
    engine::Ref<KemoDialog> dialog = KemoDialog::createDialogOK(message);
    dialog->mSetTarget(engine::bind(this, [this, retry = std::move(retry)] {
        if (GXSSPlayerKemo* movie = titleMovie()) movie->play();
        retry();
    }));
    dialog->mShowDialog(this, 9, kDialogTag);
}
