#include "home/main/MyPageScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/QuestEventVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/FooterData.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "home/main/HomeBanners.h"
#include "home/main/HomeButtons.h"
#include "home/main/HomeEvents.h"
#include "home/main/HomeTarget.h"
#include "home/main/HomeTeam.h"
#include "home/main/MyPagePopup.h"

using namespace engine;

static const RegisteredScreen<MyPageScene> registered("MyPageScene");

namespace {

constexpr Rect kFooterArea{0, 0, 320, 60};
constexpr Rect kLeaderArea{0, 130, 160, 270};
constexpr Rect kEventButtonArea{191, 178, 117, 44};

struct Way {
    int button;
    const char* screen;
};
constexpr Way kWays[] = {
    {HomeButtons::kPresent, "PresentScene"},
    {HomeButtons::kInformation, "InformationScene"},
    {HomeButtons::kFriend, "FriendScene"},
    {HomeButtons::kMission, "MissionScene"},
    {HomeButtons::kDailyMission, "DailyMissionScene"},
};

} // namespace

GlobalHeader* MyPageScene::header() const
{
    return child<GlobalHeader>(kHeaderTag);
}

GlobalFooter* MyPageScene::footer() const
{
    return child<GlobalFooter>(kFooterTag);
}

void MyPageScene::initScene()
{
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);

    addChild(BackgroundLayer::create(BG_IMAGE::kMyPage), 0);
    addChild(GlobalHeader::create(this), 18, kHeaderTag);
    addChild(GlobalFooter::create(this, FooterView::kHome), 24, kFooterTag);
    header()->setVisible(false);
    footer()->setVisible(false);
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
    Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
    effect->setFistEffectSize(kFooterArea.corner(), kFooterArea.size());
    addChild(effect, 30, kTouchEffectTag);

    // Nothing is asked on a day that is over: what the server tells only once would be lost.
    footer()->executeDateLineSurveillance();
    if (footer()->startsAnew()) return;
    if (isLesson()) return requestTeams();
    FreshResources::check(this, Redirect::MyPage, bind(this, &MyPageScene::requestTeams));
}

/// Also after a screen above this one has spent or won something.
void MyPageScene::onEnter()
{
    footer()->getView()->setBadgeGasha();
    if (std::exchange(isReadingNotices_, false)) showLoginPopup();
}

void MyPageScene::showScene()
{
    setHearsBackKey(!isLesson());
    header()->setVisible(true);
    footer()->setVisible(true);
    Ref<Sprite> garland = Sprite::createOrEmpty("myp_bg_ue.png");
    garland->setAnchor(0, 1);
    garland->setPosition(0, View::kDesign.height);
    addChild(garland, 0, kGarlandTag);

    Ref<HomeTeam> team = HomeTeam::create(home_ ? home_->team : std::nullopt);
    addChild(team, 3);
    team_ = team;
    Ref<HomeBanners> banners =
        HomeBanners::create(home_ ? home_->banners : std::vector<BannerInfo>(), [](const BannerInfo& banner) {
            HomeTarget::open(banner.targetPage, banner.targetUrl);
        });
    addChild(banners, 14);
    banners_ = banners;
    addChild(HomeButtons::create([this](int button) { buttonCallback(button); },
                                 home_ ? home_->receivableDailyMissions : 0, footer()->getView()),
             10);
    if (home_) {
        showEventButton();
        showBingoButton();
    }
    showFrogButton();
    if (home_ && home_->isFirstDailyMission && !isLesson())
        after<&MyPageScene::showDailyMisshonFirstAchievement>(kSecondsUntilTouches);
    if (isLesson()) showLesson();
}

void MyPageScene::showEventButton()
{
    addChild(HomeEvents::createEventButton(home_->eventButton), 10, kEventButtonTag);
    child<TouchEffectLayer>(kTouchEffectTag)
        ->setFistEffectSize(kEventButtonArea.corner(), kEventButtonArea.size());
}

void MyPageScene::showBingoButton()
{
    if (home_->bingo.id <= 0) return;
    addChild(HomeEvents::createBingoButton(home_->bingo, [] { ScreenRegister::open("BingoEventScene"); }),
             15);
}

/// Not in a lesson: it locks all else, and a popup could never be closed.
void MyPageScene::showFrogButton()
{
    if (isLesson() || HeaderData::getData().getTutorialQuestFlag()) return;
    MyPagePopup::create()->showPopup(this);
}

void MyPageScene::showDailyMisshonFirstAchievement()
{
    const std::string text = LiteralReader::create("mypage").getString("daily_mission_induction");
    if (!text.empty())
        confirm(text, "", [] { ScreenRegister::open("DailyMissionScene", ScreenChange::Push); });
    // Once is enough; the answer says nothing.
    ask(Method::kPut, "/user_tarot_card_missions/popup_displayed", {}, {.quiet = true});
}

// Where it leads
// ----------------------------------------------------------------------------------------------------

void MyPageScene::buttonCallback(int button)
{
    if (child(kLessonFingerTag)) endLesson();
    for (const Way& way : kWays)
        if (way.button == button) ScreenRegister::open(way.screen, ScreenChange::Push);
}

void MyPageScene::eventButtonCallback()
{
    if (child(kEventButtonTag)) HomeTarget::open(home_->eventButton.targetPage, home_->eventButton.targetUrl);
}

void MyPageScene::goQuestEventScene()
{
    QuestEventVisit::sSetsQuestEventID(QuestEventVisit::kFountain);
    ScreenRegister::open("QuestEventScene", ScreenChange::Push);
}

bool MyPageScene::backKey()
{
    GX_independence_log(kLogTrace, "MyPageScene", "keyBackClicked");
    if (team_ && team_->endHukidashi()) return true;
    ScreenRegister::open("TopScene");
    return true;
}

// Fingers
// ----------------------------------------------------------------------------------------------------

void MyPageScene::touchMoved(Touch* touch)
{
    if (!swipeStart_ && HomeBanners::mIsInBannerArea(touch->location())) swipeStart_ = touch->location();
}

void MyPageScene::touchEnded(Touch* touch)
{
    const std::optional<Point> start = std::exchange(swipeStart_, std::nullopt);
    if (!isTouchReady_ || !team_) return;
    const Point place = touch->location();
    if (start) return banners_->swipe(*start, place);
    if (kLeaderArea.contains(place)) return team_->mShowHukidashi(this);
    if (kEventButtonArea.contains(place)) eventButtonCallback();
}
