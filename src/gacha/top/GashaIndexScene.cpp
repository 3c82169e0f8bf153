/*
 * Takes the server's answer about open draws and exchanges through to a filled list. httpGasha
 * asks, createGashaData keeps the answer in offers_, createTextureCacheWait polls until the unit
 * animations are loaded, and showTabs then registers the tabs, each with a closure that builds
 * list_ anew. tabOfKey_ and tabEnds_ are rebuilt with the tabs: the first turns
 * GashaVisit::sSelectedGashaId into a tab, the second lets checkTime notice that the shown tab is
 * over. Coming back drops list and tabs and asks again. A lesson takes the same path without the
 * maintenance and time checks, and with most touches switched off.
 */
#include "gacha/top/GashaIndexScene.h"

#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "framework/core/time/Clock.h"
#include "framework/ui/CXToast.h"
#include "gacha/offers/GashaTexts.h"
#include "gacha/top/GashaHeader.h"
#include "gacha/top/GashaTabLayer.h"
#include "gacha/top/TradingBooths.h"
#include "game/core/config/DateLineData.h"
#include "game/core/config/ResourceController.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/list/UtilFunc_lists.h"

#include <algorithm>

using namespace engine;
using namespace Gasha;

// Its constructor runs during static initialization, so the scene is registered under this name
// before any code opens it by name.
static const RegisteredScreen<GashaIndexScene> registered("GashaIndexScene");

namespace {

/// The one that was announced last.
GashaBonusResult takeLast(std::vector<GashaBonusResult>& bonuses)
{
    // back() on an empty vector is undefined, so callers test for empty first. The entry also
    // leaves the list, which is how each bonus is told once.
    GashaBonusResult last = std::move(bonuses.back());
    bonuses.pop_back();
    return last;
}

// Shows one entry per call, the last, and leaves the rest in the list. With entries A and B, this
// call shows B and the next one A.
void showToast(std::vector<GashaBonusResult>& bonuses)
{
    constexpr int kLong = 1;
    if (!bonuses.empty())
        gorvanApp::ui::CXToast::showMessage(Msg::kGashaBonusSendMessageBox(takeLast(bonuses).text), 0, kLong);
}

} // namespace

// Looked up by tag at each call, so it may be used only once initScene has added the header.
GashaHeader* GashaIndexScene::header() const
{
    return child<GashaHeader>(kHeaderTag);
}

GlobalFooter* GashaIndexScene::footer() const
{
    return child<GlobalFooter>(kFooterTag);
}

void GashaIndexScene::initScene()
{
    // In a lesson the back key would lead out halfway through, past leaveLesson.
    setHearsBackKey(!isLesson());
    const std::string music =
        ResourceController::getInstance()->getFileName(ResourceController::kGashaSceneBgm);
    SoundManager::getAudio()->playBGM(music.empty() ? Bgm::kDefault : music);

    addChild(TouchEffectLayer::create(), 19, kTouchEffectTag);
    setFistAreaForPellin();
    addChild(BackgroundLayer::create(BG_IMAGE::kGasha), 0);
    // Header and footer have to be children before the request goes out, because createGashaData
    // writes the diamonds and the badge into them without a null check.
    addChild(GashaHeader::create(this), 14, kHeaderTag);
    addChild(GlobalFooter::create(this, FooterView::kGasha), 13, kFooterTag);
    footer()->stopSurveillance(); // this screen looks after the time itself

    if (isLesson()) {
        footer()->setEnableBadge();
        footer()->getView()->setFooterTutorialMask();
        return httpGasha();
    }
    // The request is handed over as a callback and goes out when the resource check calls it. A
    // lesson asks straight away, without that check.
    FreshResources::checkGasha(this, Redirect::GashaIndex, bind(this, &GashaIndexScene::httpGasha));
}

// Arriving, and coming back
// ----------------------------------------------------------------------------------------------------

/// Also after a screen above this one has spent or won something.
void GashaIndexScene::onEnter()
{
    // On the first arrival tabs_ is still null, so this asks for nothing and the request from
    // initScene remains the only one.
    refreshGashaIndexView();
}

void GashaIndexScene::onExit()
{
    removeChild(kDrawDialogTag);
    stop<&GashaIndexScene::checkTime>();
    // The key holds for one visit. Unless another screen names a tab before the return, showTabs
    // finds no match and selects tab 0.
    GashaVisit::sSelectedGashaId = 0;
}

void GashaIndexScene::httpGasha()
{
    ask(Method::kGet, "/gashas", &GashaIndexScene::mCheckSubMaintenanceIndexInfo);
}

void GashaIndexScene::mCheckSubMaintenanceIndexInfo(JSON::Value answer)
{
    // The answer has to be loaded first, since the check and the message below read what was taken
    // from it.
    mLoadSubMaintenanceInfos(answer);
    if (!isLesson() && mCheckSubMaintenance(kGasha))
        return mShowSubMaintenanceDialog(
            this, [] { RedirectScene::go(Redirect::MyPage); }, mGetSubMaintenanceMessage(kGasha));
    createGashaData(answer);
}

/// Asks anew what is open, and shows it on the tab that `GashaVisit` names.
void GashaIndexScene::refreshGashaIndexView()
{
    // tabs_ doubles as the sign that an answer has been shown. It is null again below, so a second
    // call before the new answer arrives sends no second request.
    if (tabs_) ask(Method::kGet, "/gashas", &GashaIndexScene::createGashaData);
    removeListView();
    if (tabs_) tabs_->remove();
    tabs_ = nullptr;
}

void GashaIndexScene::createGashaData(JSON::Value answer)
{
    // Saved because the next line replaces offers_ as a whole. If the last answer named 50 points
    // and this one names none, 50 stays and so does the time attack tab.
    const int timeAttackPoint = offers_.timeAttackPoint;
    offers_ = GashaOffers(answer);
    // Only some answers name them.
    if (offers_.timeAttackPoint == GashaOffers::kNoTimeAttack) offers_.timeAttackPoint = timeAttackPoint;

    header()->getView()->updateDiamond(offers_.getTotalDPoint());
    TrialVisit::msFreeDPoint = offers_.freeDPoint;
    TrialVisit::msPaidDPoint = offers_.paidDPoint;
    footer()->getView()->updateBadgeGasha(offers_.friendPoint);
    if (isLesson()) footer()->setEnableBadge();
    DateLineData::sharedData().setForceReturnTime(answer);

    // Server time minus phone time, in seconds. With the server at 1000 and the phone at 940 this
    // is 60; when the phone later shows 950, checkTime reckons with 1010.
    serverIsAhead_ = offers_.currentTimestamp - gorvanBase::Clock::seconds();
    if (!isLesson()) every<&GashaIndexScene::checkTime>(1);

    recommendedUnits_.clear();
    for (const auto& [gasha, files] : offers_.recommendations)
        for (const std::string& file : files)
            recommendedUnits_[gasha].emplace_back(file).CacheTexture();
    GXSSPlayerKemo::createTextureCache(true);
    // Held while createTextureCacheWait calls itself again and again, and let go only after
    // showTabs, so the player can't tap a half-built screen.
    loading_ = lockForLoading(this);
    createTextureCacheWait();
}

/// The tabs come when the animations of their panels can play without a halt.
void GashaIndexScene::createTextureCacheWait()
{
    constexpr float kSecondsBetweenLooks = 0.1f;
    if (!GXSSPlayerKemo::isTextureCacheLoaded())
        return after<&GashaIndexScene::createTextureCacheWait>(kSecondsBetweenLooks);
    showTabs();
    loading_ = nullptr;
}

void GashaIndexScene::termScene()
{
    GXSSPlayerKemo::resetTextureCache();
}

// Tabs
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showTabs()
{
    if (isLesson()) {
        GashaVisit::sSelectedGashaId = findLessonsGasha();
        // No tabs are made on this way out, so tabs_ stays null.
        if (GashaVisit::sSelectedGashaId == 0) return leaveLesson(Lessons::Gasha::kGoodbye);
    }
    // The local reference keeps the layer alive until addChild, as tabs_ is only a raw pointer.
    // tabs_ must be set before the tabs are added, because addTab and initListView use it.
    const Ref<GashaTabLayer> tabs = GashaTabLayer::create(offers_.tradePlaces);
    tabs_ = tabs;
    tabOfKey_.clear();
    tabEnds_.clear();

    addDrawTabs();
    addTradingTabs();

    tabs->show();
    addChild(tabs, 15);
    const auto found = tabOfKey_.find(GashaVisit::sSelectedGashaId);
    tabs->setSelectedTab(found == tabOfKey_.end() ? 0 : found->second);
    if (isLesson()) tabs->setTouchable(false);
}

/// The lesson draws once from the first gacha that has no rules of its own; 0 when there is none.
int32_t GashaIndexScene::findLessonsGasha() const
{
    for (const PaymentGashaInfoPair& pair : offers_.createPrioritizedGashaInfoList())
        if (isOrdinary(pair)) return pair.single->id;
    return 0;
}

void GashaIndexScene::addDrawTabs()
{
    int tab = GashaTabLayer::kPayment;
    // The list is in order of priority, so when there are more gachas than payment tabs, those at
    // the end get none. Without a pack the single's id stands twice among the keys, which does no
    // harm because the map ignores the second insert.
    for (const PaymentGashaInfoPair& pair : offers_.createPrioritizedGashaInfoList())
        if (tab < GashaTabLayer::kPayment + GashaTabLayer::kPaymentTabs)
            addTab(tab++, {pair.single->id, pair.pack ? pair.pack->id : pair.single->id},
                   {pair.single->endAtTimestamp}, [this, pair] { showPaymentTab(pair); });
    if (offers_.ceeLo)
        addTab(GashaTabLayer::kCeeLo, {GashaVisit::kCeeLoTab}, {offers_.ceeLo->endAtTimestamp},
               [this] { showCeeLoSet(); });

    std::vector<int> keys;
    std::vector<int64_t> ends;
    for (const Offer<PaymentGashaBeginnersInfo>& gasha : offers_.visibleBeginners()) {
        keys.push_back(gasha->id);
        // Only the limited kind carries an end; a tab with none but the others gets no entry in
        // tabEnds_.
        if (const auto* limited = dynamic_cast<const PaymentGashaBeginnersLimitedTimeInfo*>(gasha.get()))
            ends.push_back(limited->endAtExchangePlaceTimestamp);
    }
    if (!keys.empty()) {
        keys.push_back(GashaVisit::kBeginnersTab);
        addTab(GashaTabLayer::kBeginners, keys, ends, [this] { showBeginnersGashaSet(); });
    }

    keys.clear();
    ends.clear();
    for (const Offer<TrialPaymentGashaInfo>& trial : {offers_.trial, offers_.narrowTrial})
        if (trial) {
            keys.push_back(trial->id);
            ends.push_back(trial->endAtTimestamp);
        }
    for (const Offer<GashaInfo>& gasha : {offers_.friendSingle, offers_.friendMulti})
        if (gasha) keys.push_back(gasha->id);
    // The friend draws add keys but no ends, so only the trials can make this tab run out.
    if (!keys.empty()) addTab(GashaTabLayer::kTrialFriend, keys, ends, [this] { showTrialFriend(); });

    keys.clear();
    for (const GashaOffers::TicketRow& row : offers_.tickets)
        for (const Offer<TicketGashaInfo>& ticket : row)
            keys.push_back(ticket->id);
    if (!keys.empty()) addTab(GashaTabLayer::kTicket, keys, {}, [this] { showTicketGashas(); });
}

void GashaIndexScene::addTradingTabs()
{
    using namespace TradingBooths;
    // Added without a condition, so at least this tab exists even when no draw is open.
    addTab(GashaTabLayer::kTrading, {GashaVisit::kRingsTab}, {}, [this] {
        showPlatinumRingTradingBooth(list_, offers_);
        showGlimrockRingTradingBooth(list_, offers_);
    });
    if (offers_.timeAttackPoint != GashaOffers::kNoTimeAttack)
        addTab(GashaTabLayer::kTATrading, {GashaVisit::kTimeAttackTab}, {},
               [this] { showTimeAttackTradingBooth(list_, offers_); });
    int tab = GashaTabLayer::kCommonTrading;
    // The offset is added to the place's number to form its key, so a screen that wants this tab
    // selected must add it too. The closure copies the place, as it runs long after the loop.
    for (const CommonTradeTabParameter& place : offers_.tradePlaces)
        addTab(tab++, {place.exchangePlace + GashaVisit::kExchangePlaces}, {},
               [this, place] { showCommonTradingBooth(list_, place); });
}

/// `keys`: the values of `GashaVisit::sSelectedGashaId` that lead to it; of two tabs with one key the first
/// has it. `ends`: when anything on it ends, 0 for never. What is over when the player comes ends no more.
void GashaIndexScene::addTab(int tab, const std::vector<int>& keys, const std::vector<int64_t>& ends,
                             const std::function<void()>& fill)
{
    for (const int key : keys)
        tabOfKey_.insert({key, tab});
    // Keeps the earliest end still to come. At time 100 with ends 90, 300 and 200, 90 is skipped,
    // 300 is stored and 200 then replaces it. A 0 is never later than the present, so it drops out
    // here.
    for (const int64_t end : ends)
        if (end > offers_.currentTimestamp && (!tabEnds_.contains(tab) || end < tabEnds_[tab]))
            tabEnds_[tab] = end;
    // The order matters: fill puts rows into the list_ that initListView has made, and
    // buildListView attaches it once all rows are in.
    tabs_->addTab(tab, [this, fill] {
        initListView();
        fill();
        if (!isLesson()) showTokushoButton();
        buildListView();
    });
}

// The list of the chosen tab
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::initListView()
{
    constexpr float kHeader = 37, kBars = 84;
    constexpr int kUnderFooter = -20;
    removeListView();
    list_ = GXListView::create({0, View::kDesign.height - kHeader - tabs_->getHeight()},
                               {View::kDesign.width, View::kDesign.height - kBars});
    list_->setMargin(0, 0, kUnderFooter, 0);
    list_->setAllowVariableSizeItem(true);
}

void GashaIndexScene::removeListView()
{
    // It lives in the list, so its reference goes along with it. Calling this without a list is
    // harmless.
    recommendation_ = nullptr;
    if (list_) list_->remove();
    list_ = nullptr;
}

void GashaIndexScene::showSpace(float height)
{
    const Ref<Node> space = Node::create();
    space->setContentSize({View::kDesign.width, height});
    list_->addItem(space);
}

void GashaIndexScene::buildListView()
{
    constexpr float kHiddenGap = 150;
    // Called once the rows are in. Until addChild below the list is held by list_ alone.
    list_->registerEventHandler(this);
    list_->buildListView();
    GXScrollView* view = list_->getScrollView();
    UtilFunc::setScrollViewConfiguration(view);
    UtilFunc::mHiddenImageInListScrollView(view, Sprite::create(offers_.hiddenTopImage),
                                           Sprite::create(offers_.hiddenBottomImage), kHiddenGap);
    view->addChild(UtilFunc::makeGXScrollBar(view));
    addChild(list_, 1, kListTag);
    setFistAreaForPellin();

    if (isLesson()) {
        list_->setWillMove(false);
        header()->setTouchable(false);
        footer()->setTouchable(false);
        pointAtSingleDraw();
    }
    // takeLast needs an entry, hence the test here; showToast makes its own.
    if (!GashaVisit::sGashaBonusPopupList.empty()) createGashaBonusPopup();
    showToast(GashaVisit::sGashaBonusToastList);
    showBoxGashaAutoResetAnnounce();
    openNewBox();
}

// What the last draw has brought besides
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::createGashaBonusPopup()
{
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK(Msg::kGashaGetUnit(takeLast(GashaVisit::sGashaBonusPopupList).text));
    dialog->mSetTarget(this, &GashaIndexScene::closeGashaBonusPopupCallBack);
    dialog->mShowDialog(this);
}

void GashaIndexScene::closeGashaBonusPopupCallBack()
{
    // The popups come one after another, each opened by the closing of the one before, the last
    // entry first. Each closing also shows one toast from the box's list.
    if (!GashaVisit::sGashaBonusPopupList.empty()) createGashaBonusPopup();
    showToast(GashaVisit::sBoxGashaBonusToastList);
}

// The time
// ----------------------------------------------------------------------------------------------------

/// The phone may have slept since the last look. What ends on another tab than the one that is shown says
/// nothing.
void GashaIndexScene::checkTime()
{
    // Reckoned from the clock at each look instead of counting calls, so missed seconds don't
    // matter. A tab whose end equals now is still open; it is over one second later.
    const int64_t now = gorvanBase::Clock::seconds() + serverIsAhead_;
    const auto end = tabs_ ? tabEnds_.find(tabs_->getSelectedTab()) : tabEnds_.end();
    if (DateLineData::sharedData().isDayOver())
        startAnew(Msg::kToDayBecomesTomorrow, &GlobalFooter::gotoStartScene);
    else if (end != tabEnds_.end() && end->second < now)
        startAnew(Msg::kNotHeldGasha, [] { RedirectScene::go(Redirect::GashaIndex); });
}

/// What the player has just tapped comes to nothing: neither may a question about a draw that is over lie on
/// this dialog, nor its answer come to the screen that takes this one's place.
void GashaIndexScene::startAnew(const std::string& message, const Callback& go)
{
    // Otherwise the next look, a second later, would find the same end and lay another dialog on
    // top.
    stop<&GashaIndexScene::checkTime>();
    if (selected_) selected_->stopActions(); // it would ask in a moment
    HttpConnectorTable::clearConnectorAll();
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(message);
    dialog->mSetTarget([go] {
        // Cleared a second time, for requests begun while the dialog was open.
        HttpConnectorTable::clearConnectorAll();
        go();
    });
    dialog->mShowDialog(this);
}

/// What is told to have ended isn't shown any longer.
void GashaIndexScene::httpRefusedCallback(const Refusal& refusal)
{
    constexpr int32_t kIsOver = 11005, kBoxIsOver = 11006, kBoxHasChanged = 11007;
    if (isLesson())
        return refusal.tell(this, {}, bind(this, [this] { leaveLesson(Lessons::Gasha::kGoodbye); }));
    // For these three codes closing the message reloads the tabs. After any other refusal the
    // callback is empty and the list stays as it is.
    const bool ends = refusal.code == kIsOver || refusal.code == kBoxIsOver || refusal.code == kBoxHasChanged;
    closeBoxDetails(); // they may be out of date
    refusal.tell(this, {}, ends ? bind(this, &GashaIndexScene::refreshGashaIndexView) : Callback());
}

bool GashaIndexScene::backKey()
{
    GX_independence_log(kLogTrace, "GashaIndexScene", "keyBackClicked");
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
    return true;
}
