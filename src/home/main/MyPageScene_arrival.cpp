// What happens between the opening of the home screen and its first picture.

#include "home/main/MyPageScene.h"

#include "engine/action/actions.h"
#include "game/core/config/DateLineData.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/FooterData.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "home/bonus/LimitedLoginBonusLayer.h"
#include "quest/map/TipsData.h"

using namespace engine;

namespace {

constexpr float kSecondsUntilTouches = 0.8f;
constexpr const char* kNoConnection = "通信エラーが発生しました\n電波状況の良好な場所でお試しください。";

std::string appUrl(std::string_view path)
{
    return GameData::getInstance().toAppUrl(path);
}

std::optional<UserDeckInfo> currentTeam()
{
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    const UserDeckInfo* team = decks.getDecksDataCurrent();
    if (!team) team = decks.resetDecksDataCurrent();
    return team ? std::optional(*team) : std::nullopt;
}

} // namespace

// The list of containers
// ----------------------------------------------------------------------------------------------------

void MyPageScene::startResourceListCheck()
{
    loading_ = lockForLoading(this);
    if (!ResourceListDownloadDriver::getInstance()->start(this)) resourceListDownloadProcessError();
}

void MyPageScene::resourceListDownloadProcessFinish(bool isChanged)
{
    if (!isChanged) return requestUsersHome();
    ResourceDownloadScene::setRedirectSceneID(Redirect::MyPage);
    replaceScene<ResourceDownloadScene>();
}

void MyPageScene::resourceListDownloadProcessError()
{
    loading_ = nullptr; // the player is asked now
    Ref<KemoDialog> dialog = KemoDialog::createDialogOK(kNoConnection);
    dialog->mSetTarget(this, &MyPageScene::startResourceListCheck);
    dialog->mShowDialog(this);
}

// The server's answers, one after the other
// ----------------------------------------------------------------------------------------------------

void MyPageScene::requestUsersHome()
{
    // Special quests play with other teams than those that are shown here.
    const UserDeckData& decks = UserDeckData::sharedUserDeckData();
    if (decks.kind != UserDeckData::Kind::Normal || decks.getUpdateNeeded())
        setHttpConnector(Method::kGet, appUrl("/decks"), "", kDecks);
    else
        setHttpConnector(Method::kGet, appUrl("/users/home"), "", kUsersHome);
    loading_ = nullptr; // the requests have their own
}

void MyPageScene::requestUserCards()
{
    const auto request = UnitCacheController::getUnitCacheController().getCacheUpdateRequest();
    setHttpConnector(request.method, request.url + "&deck_user_cards_option=1", "", kUserCards);
}

void MyPageScene::httpSuccessCallback(const HttpConnector& connector)
{
    const JSON::Value answer = connector.answer();
    switch (connector.identifier) {
    case kDecks: return httpSuccessUserDecks(answer);
    case kUsersHome: return httpSuccessUserHome(answer);
    case kTips: return TipsData::sharedData().setHttpResponse(answer);
    case kUserCards: return UnitCacheController::getUnitCacheController().updateCache(answer);
    default: return;
    }
}

void MyPageScene::httpTerminateCallback(int identifier)
{
    switch (identifier) {
    case kUsersHome: return httpTerminateUserHome();
    case kTips: return httpTerminateTipsInfo();
    case kUserCards: return showLimitedLoginLayerIfNeeded();
    case kSeenLoginBonus: return httpTerminateGetLimitedLoginBouns();
    default: return;
    }
}

void MyPageScene::httpSuccessUserDecks(JSON::Value answer)
{
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    decks.kind = UserDeckData::Kind::Normal;
    decks.setDecksData(answer);
    decks.setUpdateNeeded(false);
    requestUsersHome();
}

void MyPageScene::httpTerminateUserHome()
{
    if (sUserLogin) return httpTerminateTipsInfo(); // the tips are those of the login
    setHttpConnector(Method::kGet, appUrl("/tips"), "", kTips);
}

void MyPageScene::httpTerminateTipsInfo()
{
    if (UnitCacheController::getUnitCacheController().hasCache()) return showLimitedLoginLayerIfNeeded();
    requestUserCards();
}

void MyPageScene::httpSuccessUserHome(JSON::Value answer)
{
    if (!answer) return;
    home_ = HomeData::read(answer, &UtilFunc::isFileExist);

    UserInfo user;
    GameStruct::createUserInfo(answer.getValue("current_user"), user);
    header()->getView()->setUserInfo(user);

    std::vector<DiamondSaleData> sales;
    for (const JSON::Value sale : answer.getValue("diamond_sales"))
        sales.push_back({JSON::getInteger32(sale, "sale_id"), JSON::getInteger64(sale, "start_at"),
                         JSON::getInteger64(sale, "end_at")});
    PersonalDatabase::getInstance()->setDiamondSales(std::move(sales));

    const int64_t lastDay = JSON::getInteger64(answer, "gasha_last_day");
    if (lastDay > 0 && !isLesson()) FooterData::getData().setGashaLastDay(lastDay);
    footer()->getView()->updateBadgeGasha(home_->gashaPoint);
    footer()->getView()->updateGashaImage();

    // Who fought yesterday has recovered.
    if (JSON::getBool(answer, "life_point_daily_recovery"))
        UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    DateLineData::sharedData().setForceReturnTime(answer);
    sbInformation = JSON::getBool(answer, "exist_info");
    sGiftCount = JSON::getInteger32(answer, "gift_count");
    sFriendRequestCount = JSON::getInteger32(answer, "friend_request_count");
    sIsHitDailyMissionAPI = JSON::getBool(answer, "tarot_card_mission_api_hit");
    updateMissionState(answer);
    home_->team = currentTeam();
}

void MyPageScene::updateMissionState(JSON::Value answer)
{
    const JSON::Value mission = answer.getValue("mission");
    sMissionInformation = JSON::getString(mission, "mission_information");
    if (mission.isObject()) sReceivableMissionCount = JSON::getInteger32(mission, "receivable_count");
}

// What the player should see first
// ----------------------------------------------------------------------------------------------------

/// One campaign after the other.
void MyPageScene::showLimitedLoginLayerIfNeeded()
{
    loginBonus_ = nullptr;
    const LimitedLoginBonusInfo* bonus = home_ ? home_->nextLoginBonus() : nullptr;
    Ref<LimitedLoginBonusLayer> card = bonus ? LimitedLoginBonusLayer::create(*bonus) : nullptr;
    if (!card) return didCloseLimitedLoginLayer();
    card->setCloseButtonCallback(bind(this, &MyPageScene::limitedLoginLayerCloseCallback));
    card->show(this, 22);
    loginBonus_ = card;
}

/// The card stays until the server knows that it was seen.
void MyPageScene::limitedLoginLayerCloseCallback()
{
    LimitedLoginBonusInfo* bonus = home_->nextLoginBonus();
    bonus->visible = false;
    setHttpConnector(Method::kPut, appUrl(fill("/limited_login_bonuses/%d/invisible", {bonus->id})), "",
                     kSeenLoginBonus);
}

void MyPageScene::httpTerminateGetLimitedLoginBouns()
{
    loginBonus_->close();
    showLimitedLoginLayerIfNeeded();
}

void MyPageScene::didCloseLimitedLoginLayer()
{
    after<&MyPageScene::mSetInteractionEnable>(kSecondsUntilTouches);
    const bool hasNotices =
        !sUserLogin && sbInformation && !isLesson() && ScreenRegister::has("InformationScene");
    if (!hasNotices) FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
    if (std::exchange(sUserLogin, true)) return showScene();
    // They cover this screen, so what follows waits below them.
    if (hasNotices) ScreenRegister::open("InformationScene", ScreenChange::Push);
    showLoginPopup();
}

void MyPageScene::showLoginPopup()
{
    if (sGiftCount > 0 && !isLesson()) return showMessagePopupLayer();
    showScene();
}

void MyPageScene::showMessagePopupLayer()
{
    constexpr FontDefinition kText{.size = 14, .shadow = kStandardShadow};
    constexpr FontDefinition kCount{.size = 15, .colour = {255, 127, 0}, .shadow = kStandardShadow};

    Ref<Node> content = Node::create();
    // The count stands in the gap, squeezed when it's long.
    constexpr float kGap = 30;
    for (const auto& [text, looks, left] :
         {std::tuple("メッセージが　　 届いています。", kText, 50.0f), std::tuple("%d件", kCount, 135.0f)}) {
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(fill(text, {sGiftCount}), looks);
        label->setAnchor(0, 0);
        label->setPosition(left, 250);
        if (left > 50) label->shortenWidth(kGap);
        label->run(fadeIn(0.55f));
        content->addChild(label);
    }
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogMessage("メッセージ", "", "cmn_btn_ok.png", content, 160);
    dialog->mSetTarget(this, &MyPageScene::messagePopUpClosedCallBack);
    dialog->mShowDialog(this);
}

/// The gift box opens at once; this screen is built below it.
void MyPageScene::messagePopUpClosedCallBack()
{
    ScreenRegister::open("PresentScene", ScreenChange::Push);
    showScene();
}
