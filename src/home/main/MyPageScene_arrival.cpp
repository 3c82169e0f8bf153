// What happens between the opening of the home screen and its first picture.

#include "home/main/MyPageScene.h"

#include "engine/action/actions.h"
#include "game/core/app/AppStep.h"
#include "game/core/config/DateLineData.h"
#include "game/core/handover/HomeState.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/FooterData.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "home/bonus/ComeBackRewardPopup.h"
#include "home/bonus/LimitedLoginBonusLayer.h"
#include "home/bonus/SupportReport.h"
#include "quest/map/TipsData.h"

using namespace engine;

namespace {

/// What the first answer after a login tells; a server may repeat it in all later ones. The notices that come
/// first may lead away from the home screen: then the player hears it on the next one.
struct LoginNews {
    std::optional<tComeBackRewardInfo> comeBackReward;
    std::optional<tComeBackRewardInfo> nextComeBackReward;
    std::optional<SupportBonus> supportBonus;

    void take(const HomeData& home)
    {
        if (home.comeBackReward) {
            comeBackReward = home.comeBackReward;
            nextComeBackReward = home.nextComeBackReward;
        }
        if (home.supportBonus) supportBonus = home.supportBonus;
    }
    bool isUnheard() const { return comeBackReward || supportBonus; }
};

LoginNews sNews;
const AppStep forgetNews(AppMoment::StartOver, [] { sNews = {}; });

std::optional<UserDeckInfo> currentTeam()
{
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    const UserDeckInfo* team = decks.getDecksDataCurrent();
    if (!team) team = decks.resetDecksDataCurrent();
    return team ? std::optional(*team) : std::nullopt;
}

} // namespace

// The server's answers, one after the other
// ----------------------------------------------------------------------------------------------------

void MyPageScene::requestTeams()
{
    Fresh::teams(*this, &MyPageScene::requestUsersHome);
}

/// The answer tells what has just been paid to the player. With a key it does so again when it got lost.
void MyPageScene::requestUsersHome()
{
    ask(Method::kGet, "/users/home?request_key=" + UtilFunc::getGuid(), &MyPageScene::didLoadHome,
        {.mayBeEmpty = true});
}

void MyPageScene::didLoadHome(JSON::Value answer)
{
    if (answer) readHome(answer);
    if (HomeState::sUserLogin) return requestUserCards(); // the tips are those of the login
    ask(Method::kGet, "/tips", &MyPageScene::didLoadTips, {.mayBeEmpty = true});
}

void MyPageScene::didLoadTips(JSON::Value answer)
{
    TipsData::sharedData().setHttpResponse(answer);
    requestUserCards();
}

/// Any units will do here: those who show them see to it that they are fresh.
void MyPageScene::requestUserCards()
{
    if (UnitCacheController::getUnitCacheController().hasCache()) return showLimitedLoginLayerIfNeeded();
    Fresh::units(*this, &MyPageScene::showLimitedLoginLayerIfNeeded);
}

/// Before the screen shows itself there is nothing to go back to but the title.
void MyPageScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] {
                     if (!team_) RedirectScene::go(Redirect::Top);
                 }));
}

void MyPageScene::readHome(JSON::Value answer)
{
    home_ = HomeData::read(answer, &UtilFunc::isFileExist);
    if (!HomeState::sUserLogin) sNews.take(*home_);
    HeaderData::takeCurrentUser(answer);
    PersonalDatabase::getInstance()->takeDiamondSales(answer);

    const int64_t lastDay = JSON::getInteger64(answer, "gasha_last_day");
    if (lastDay > 0 && !isLesson()) FooterData::getData().setGashaLastDay(lastDay);
    footer()->getView()->updateBadgeGasha(home_->gashaPoint);
    footer()->getView()->updateGashaImage();

    // Who fought yesterday has recovered.
    if (JSON::getBool(answer, "life_point_daily_recovery"))
        UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    // Friends may have thanked with units.
    if (home_->supportBonus) UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    DateLineData::sharedData().setForceReturnTime(answer);
    HomeState::sbInformation = JSON::getBool(answer, "exist_info");
    HomeState::sGiftCount = JSON::getInteger32(answer, "gift_count");
    HomeState::sFriendRequestCount = JSON::getInteger32(answer, "friend_request_count");
    HomeState::sIsHitDailyMissionAPI = JSON::getBool(answer, "tarot_card_mission_api_hit");
    HomeState::updateMissionState(answer);
    home_->team = currentTeam();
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
    ask(Method::kPut, fill("/limited_login_bonuses/%d/invisible", {bonus->id}),
        &MyPageScene::didSeeLoginBonus);
}

void MyPageScene::didSeeLoginBonus()
{
    loginBonus_->remove(); // at once: what follows may cover the screen
    showLimitedLoginLayerIfNeeded();
}

void MyPageScene::didCloseLimitedLoginLayer()
{
    after<&MyPageScene::mSetInteractionEnable>(kSecondsUntilTouches);
    const bool hasNotices = !HomeState::sUserLogin && HomeState::sbInformation && !isLesson();
    if (!hasNotices) FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
    if (std::exchange(HomeState::sUserLogin, true))
        return sNews.isUnheard() && !isLesson() ? showLoginPopup() : showScene();
    HomeState::sKnowsGifts = false;
    if (!hasNotices) return showLoginPopup();
    // The popups come when the player is back, maybe from the gift box: the notices lead there.
    isReadingNotices_ = true;
    ScreenRegister::open("InformationScene", ScreenChange::Push);
}

/// One after the other; each comes back here when it has been seen.
void MyPageScene::showLoginPopup()
{
    const Callback seen = bind(this, &MyPageScene::showLoginPopup);
    if (sNews.comeBackReward)
        return ComeBackRewardPopup::show(this, *std::exchange(sNews.comeBackReward, std::nullopt),
                                         sNews.nextComeBackReward, seen);
    if (home_ && sNews.supportBonus && !isLesson()) {
        const SupportBonus bonus = *std::exchange(sNews.supportBonus, std::nullopt);
        if (SupportReport::show(this, bonus, home_->gashaPoint, seen)) return;
    }
    if (HomeState::sGiftCount > 0 && !HomeState::sKnowsGifts && !isLesson()) return showMessagePopupLayer();
    showScene();
}

void MyPageScene::showMessagePopupLayer()
{
    constexpr FontDefinition kText{.size = 14, .shadow = kStandardShadow};
    constexpr FontDefinition kCount{.size = 15, .colour = {255, 127, 0}, .shadow = kStandardShadow};

    HomeState::sbFirstMessageBox = true;
    Ref<Node> content = Node::create();
    // The count stands in the gap, squeezed when it's long.
    constexpr float kGap = 26;
    for (const auto& [text, looks, left] :
         {std::tuple("メッセージが　　 届いています。", kText, 50.0f), std::tuple("%d件", kCount, 140.0f)}) {
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(fill(text, {HomeState::sGiftCount}), looks);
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
