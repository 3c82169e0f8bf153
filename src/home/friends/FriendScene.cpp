#include "home/friends/FriendScene.h"

#include "engine/director/view.h"
#include "framework/core/codec/TextCodec.h"
#include "game/core/handover/FriendCount.h"
#include "game/core/handover/HomeState.h"
#include "game/core/json/FieldReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "home/friends/FriendDetailLayer.h"
#include "home/friends/FriendRefusal.h"
#include "quest/map/QuestSupportersData.h"

#include <algorithm>

using namespace engine;

namespace {

const RegisteredScreen<FriendScene> registered("FriendScene");

/// The line of advice of each tab.
constexpr const char* kAdvice[] = {"friend_index", "friend_search", "friend_app_index"};

constexpr float kTabsY = View::kDesign.height - 88;
constexpr const char* kSearchFailed = "フレンド検索に失敗しました。";

Point placeOfTab(int tab)
{
    return {53.5f + 107 * static_cast<float>(tab), kTabsY};
}

/// What the player reads after asking for something: that it's done, or why not.
std::string outcome(JSON::Value answer, const char* done, const char* failed)
{
    const std::optional<Refusal> refusal = FriendRefusal::byStatus(answer);
    return refusal ? refusal->text(FriendRefusal::textsFor(*refusal, failed)) : done;
}

/// Whoever is a friend brings more as a supporter.
void forgetSupporters()
{
    QuestSupportersData::sharedData().setStatus(QuestSupportersData::kOutdated);
}

template <class Player>
Player* findPlayer(std::vector<Player>& players, JSON::Value user)
{
    const auto found = std::ranges::find(players, JSON::getInteger64(user, "user_id"), &Player::userId);
    return found == players.end() ? nullptr : &*found;
}

} // namespace

void FriendScene::initScene()
{
    ownCode_ = GameData::getInstance().userCode;
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::showTitle(this, "フレンド");
    shownTab_ = HomeState::sFriendRequestCount > 0 ? kApplications : kFriends;
    MainFrame::showFoot(this, "menu", kAdvice[shownTab_]);

    put(this, "cmn_tab_border.png", {View::kCentre.x, kTabsY}, Anchor::kCentre, MainFrame::kNavibarZ);
    const Ref<TabBar> tabs = TabBar::create(
        {{"friend_list_tab_active.png", "friend_list_tab_nonactive.png", placeOfTab(kFriends)},
         {"friend_search_tab_active.png", "friend_search_tab_nonactive.png", placeOfTab(kSearch)},
         {"friend_recognition_tab_active.png", "friend_recognition_tab_nonactive.png",
          placeOfTab(kApplications)}},
        shownTab_, [this](int tab) { openTab(tab); });
    tabs->setCount(kApplications, HomeState::sFriendRequestCount);
    addChild(tabs, MainFrame::kNavibarZ);
    tabs_ = tabs;
    openTab(shownTab_);
}

// --- Tabs

void FriendScene::openTab(int tab)
{
    switch (tab) {
    case kFriends: return ask(Method::kGet, "/fellows", &FriendScene::showFriends);
    case kApplications: return ask(Method::kGet, "/fellow_requests", &FriendScene::showApplications);
    default:
        showTab(kSearch, make<FriendSearchLayer>(static_cast<FriendSearchLayer::Listener&>(*this), ownCode_));
    }
}

void FriendScene::showTab(Tab tab, const Ref<Layer>& content)
{
    if (content_) content_->remove();
    if (viewButton_) viewButton_->parent()->remove();
    content_ = content;
    addChild(content);
    if (tab != shownTab_) {
        BottomNavibarLayer* foot = MainFrame::foot(this);
        foot->removeMarquee();
        foot->showMarquee("menu", kAdvice[tab]);
    }
    shownTab_ = tab;
    tabs_->choose(tab);
}

/// A tab that couldn't be filled isn't shown. Before the first one is, none is lit, so that each can be
/// tapped.
void FriendScene::httpRefusedCallback(const Refusal& refusal)
{
    tabs_->choose(content_ ? shownTab_ : kNoTab);
    refusal.tell(this, FriendRefusal::textsFor(refusal, Refusal::kServersMessage));
}

FriendScene::Options FriendScene::refusedWith(const char* text)
{
    return {.refused = [text](FriendScene& screen, const Refusal& refusal) {
        refusal.tell(&screen, FriendRefusal::textsFor(refusal, text));
    }};
}

void FriendScene::tell(const std::string& text)
{
    KemoDialog::createDialogOK(text)->mShowDialog(this);
}

// --- The friends

void FriendScene::showFriends(JSON::Value answer)
{
    const JSON::FieldReader read(answer);
    read("user_max_fellow", counts_.mostFriends);
    read("rest_favorable_fellow_request_count", counts_.favoritesLeft);
    read("user_code", ownCode_);
    read("fellows", friends_, FriendInfo::createFriendInfo);
    FriendCount::sSetFriendMax(counts_.mostFriends);
    FriendCount::sSetFriendAmount(static_cast<int32_t>(friends_.size()));

    showTab(kFriends,
            make<FriendIndexLayer>(static_cast<FriendIndexLayer::Listener&>(*this), friends_, counts_));
    createFriendViewChangeButton();
}

void FriendScene::createFriendViewChangeButton()
{
    const bool isOpen = QuestSupportersData::sharedData().isOpenFriendBonus();
    const Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(isOpen ? "friendbonus_btn_change.png" : "friendbonus_btn_comingsoon.png",
                                     bind(this, &FriendScene::changeView));
    button->setPosition(301, 425);
    button->setEnabled(isOpen);
    addChild(MenuSpriteButtonKemo::create({button}), MainFrame::kNavibarZ);
    viewButton_ = button;
}

void FriendScene::changeView()
{
    auto* list = as<FriendIndexLayer>(content_.get());
    list->changeView();
    viewButton_->mSetImage(Sprite::createOrEmpty(list->showsFriendship() ? "friendbonus_btn_change_off.png"
                                                                         : "friendbonus_btn_change.png"));
}

void FriendScene::requestFriendDetailInfo(const FriendInfo& info)
{
    ask(Method::kPost, "/users/friend_leader_cards", FriendLeaders::createFriendDetailInfoRequest(info),
        &FriendScene::showFriendDetail);
}

void FriendScene::showFriendDetail(JSON::Value answer)
{
    const JSON::Value user = answer.getValue("user");
    FriendInfo* info = findPlayer(friends_, user);
    if (!info) return;
    FriendLeaders::update(*info, user);
    as<FriendIndexLayer>(content_.get())->mRebuildFriendList(friends_);
    FriendDetailLayer::show(
        this, FriendDetailInfo(*info),
        {{"friend_release_btn.png", bind(this, [this, info = *info] { askRelease(info); })}});
}

void FriendScene::askFavorite(const FriendInfo& info)
{
    confirm(
        fill(texts_.getString("favorable_request"), {counts_.favoritesLeft}), "戦友になる",
        bind(this, [this, id = info.fellowId, name = info.nickname] { requestFavorableFellows(id, name); }));
}

void FriendScene::requestFavorableFellows(int64_t fellowId, const std::string& nickname)
{
    const std::string done = fill(texts_.getString("favorable_friend_application"), {nickname});
    ask(Method::kPut, fill("/fellows/%d/be_favorable", {fellowId}), [done](FriendScene& screen) {
        forgetSupporters();
        screen.refreshFriends(done);
    });
}

void FriendScene::askRelease(const FriendInfo& info)
{
    confirm(info.favorable ? texts_.getString("favorable_friend_release_confirmation")
                           : texts_.getString("friend_release_confirmation",
                                              "フレンドを解除します。\n本当によろしいですか？"),
            "フレンド解除", bind(this, [this, id = info.fellowId] { requestFriendRelease(id); }));
}

void FriendScene::requestFriendRelease(int64_t fellowId)
{
    constexpr const char* kFailed = "フレンド登録の解除に失敗しました。";
    ask(
        Method::kPost, fill("/fellows/%d", {fellowId}),
        [](FriendScene& screen, JSON::Value answer) {
            forgetSupporters();
            screen.refreshFriends(outcome(answer, "フレンドを解除しました。", kFailed));
        },
        refusedWith(kFailed));
}

void FriendScene::refreshFriends(const std::string& text)
{
    ask(Method::kGet, "/fellows", [text](FriendScene& screen, JSON::Value answer) {
        const auto* before = as<FriendIndexLayer>(screen.content_.get());
        const float offset = before ? before->getScrollViewOffset() : 0;
        screen.showFriends(answer);
        as<FriendIndexLayer>(screen.content_.get())->setScrollViewOffset(offset);
        screen.tell(text);
    });
}

// --- The requests

void FriendScene::showApplications(JSON::Value answer)
{
    JSON::FieldReader{answer}("fellow_requests", applications_,
                              FriendApplicationInfo::createFriendApplicationInfo);
    HomeState::sFriendRequestCount = static_cast<int32_t>(applications_.size());
    tabs_->setCount(kApplications, HomeState::sFriendRequestCount);
    showTab(kApplications, make<FriendApplicationIndexLayer>(
                               static_cast<FriendApplicationIndexLayer::Listener&>(*this), applications_));
}

void FriendScene::requestFriendApplicationDetailInfo(const FriendApplicationInfo& info)
{
    ask(Method::kPost, "/users/leader_card", FriendLeaders::createFriendApplicationDetailInfoRequest(info),
        &FriendScene::showApplicantDetail);
}

void FriendScene::showApplicantDetail(JSON::Value answer)
{
    const JSON::Value user = answer.getValue("user");
    FriendApplicationInfo* info = findPlayer(applications_, user);
    if (!info) return;
    FriendLeaders::update(*info, user);
    as<FriendApplicationIndexLayer>(content_.get())->mRebuildFriendList(applications_);
    const int64_t id = info->applicationId;
    FriendDetailLayer::show(
        this, FriendDetailInfo(*info),
        {{"friend_deletion_btn.png", bind(this, [this, id] { askRefusal(id); })},
         {"friend_recognition_btn.png", bind(this, [this, id] { requestFriendApproval(id); })}});
}

void FriendScene::requestFriendApproval(int64_t applicationId)
{
    constexpr const char* kFailed = "フレンド申請の承認に失敗しました。";
    if (FriendCount::isFull()) return tell(FriendRefusal::kFullList);
    ask(
        Method::kPost, fill("/fellow_requests/%d/accept", {applicationId}),
        [](FriendScene& screen, JSON::Value answer) {
            forgetSupporters();
            screen.refreshApplications(outcome(answer, "フレンド申請を承認しました。", kFailed));
        },
        refusedWith(kFailed));
}

void FriendScene::askRefusal(int64_t applicationId)
{
    confirm("フレンド申請を断ります。\n本当によろしいですか？", "申請拒否",
            bind(this, [this, applicationId] { requestFriendRefusal(applicationId); }));
}

void FriendScene::requestFriendRefusal(int64_t applicationId)
{
    constexpr const char* kFailed = "フレンド申請の拒否に失敗しました。";
    ask(
        Method::kPost, fill("/fellow_requests/%d/refuse", {applicationId}),
        [](FriendScene& screen, JSON::Value answer) {
            screen.refreshApplications(outcome(answer, "フレンド申請を断りました。", kFailed));
        },
        refusedWith(kFailed));
}

void FriendScene::refreshApplications(const std::string& text)
{
    ask(Method::kGet, "/fellow_requests", [text](FriendScene& screen, JSON::Value answer) {
        screen.showApplications(answer);
        screen.tell(text);
    });
}

// --- The search

void FriendScene::requestFriendSearch(const std::string& code)
{
    if (code == ownCode_) return tell("ご指定のIDは自分のIDです。");
    ask(Method::kGet, "/fellows/search?code=" + gorvanBase::Data::GXURLEncode::encode(code),
        &FriendScene::showFound, refusedWith(kSearchFailed));
}

void FriendScene::showFound(JSON::Value answer)
{
    const JSON::Value user = answer.getValue("user");
    if (!user) return tell(kSearchFailed);
    FriendSearchResultInfo found;
    FriendSearchResultInfo::createFriendSearchResultInfo(user, found);
    auto* searching = as<FriendSearchLayer>(content_.get());
    if (!searching || found.userId == 0) return tell(FriendRefusal::kNobody);
    searching->showSearchResult(found);
}

void FriendScene::requestFriendApplication(int64_t userId)
{
    if (FriendCount::isFull()) return tell(FriendRefusal::kFullList);
    as<FriendSearchLayer>(content_.get())->removeSearchResult();
    ask(Method::kPost, fill("/users/%lld/fellow_request", {userId}), &FriendScene::didApply,
        refusedWith("フレンド登録の申請に失敗しました。"));
}

void FriendScene::didApply(JSON::Value answer)
{
    forgetSupporters(); // some agree at once
    tell(outcome(answer, "フレンドを申請しました。\nフレンド申請は一週間経過すると自動で取り下げられます。",
                 "フレンド登録の申請に失敗しました。"));
}
