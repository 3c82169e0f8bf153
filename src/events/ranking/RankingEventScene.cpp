/*
 * Sends one request when the screen is set up and builds the rest from the answer: the layout with
 * its dates, ranks and points, the reward list inside it, and the rewards of earlier rankings. The
 * answer is kept in event_, which showRank and the help button read later, while the reward list
 * gets its own copy. Taps in the layout come back through callbackButtonPressdLyt, and a refused
 * request ends in httpRefusedCallback.
 */
#include "events/ranking/RankingEventGivenRewardLayer.h"
#include "events/ranking/RankingEventLytBuildLayer.h"
#include "events/ranking/RankingEventRewardLayer.h"
#include "events/ranking/RankingRefusals.h"
#include "events/rewards/EventRefusal.h"
#include "framework/ui/GXListView.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapInfo.h"

using namespace engine;

namespace {

// Takes four whole numbers, the last two padded to two digits: 3, 5, 9 and 0 read 3/5 09:00.
constexpr char kPeriodTimeMessage[] = "開催期間:%d/%d %02d:%02dまで";
constexpr char kRewardPeriodTimeMessageOnTop[] = "受取期間:%d/%d %02d:%02dまで";

/// A page that explains what counts: the event's own words over a picture that can be scrolled.
Ref<Layer> createHelp(const std::string& text)
{
    constexpr Size kPage{280, 405};
    const Ref<Layer> page = Layer::create();
    page->setContentSize(kPage);
    const Ref<Sprite> ground = Sprite::createOrEmpty("help_rp_condition_bg.png");
    // The picture is placed by its lower edge, so its height is taken off to leave 5 above it. A
    // picture 100 high gets y = 300.
    const float y = kPage.height - ground->contentSize().height - 5;
    put(page, ground, {20, y}, Anchor::kLowerLeft);
    put(ground, KemoLabelTTF::create(text, {.box = {260, 50}, .align = Align::Left}), {12, 60},
        Anchor::kUpperLeft);

    // Place and height both follow from y, so a taller picture leaves a shorter list: with y = 300
    // it is placed at 290 and is 220 high.
    const Ref<GXListView> list = GXListView::create({20, y - 10}, {kPage.width, y - 80});
    list->addItem(Sprite::createOrEmpty("help_ranking_text.png"));
    list->buildListView();
    page->addChild(list);
    return page;
}

/// A ranking event: the player's ranks, what they earn, and the ways to the rankings themselves.
class RankingEventScene : public gorvanBase::GXScene<RankingEventScene>,
                          public HttpJsonloaderDelegate<RankingEventScene>,
                          private LytBaseLayerDelegate {
    void initScene() override
    {
        MainFrame::build(this, BG_IMAGE::kPointEvent, FooterView::kNone);
        setHearsBackKey(true);
        // It pays for old rankings. With a key it tells so again when the answer got lost.
        ask(Method::kGet, "/ranking_event?request_key=" + UtilFunc::getGuid(),
            &RankingEventScene::showContents);
    }

    bool backKey() override
    {
        ScreenRegister::open("MyPageScene", ScreenChange::Top);
        return true;
    }

    void showContents(JSON::Value answer)
    {
        // Stored before anything is built, because showRank reads the member and the reward list
        // copies it.
        event_ = GetParsedRankingEventInfo(answer);
        const bool soulPoker = event_.isSoulPokerRankingEvent();
        const Ref<RankingEventLytBuildLayer> layout = make<RankingEventLytBuildLayer>();
        // The layout is loaded before the setters below write into its nodes.
        layout->initialize("RankingEventScene.ccbi");
        layout->setDelegate(this);
        addChild(layout, 1);

        layout->setEventEndTime(UtilFunc::createStringTime(event_.eventEndAt, kPeriodTimeMessage));
        layout->setRewardEndTime(
            UtilFunc::createStringTime(event_.rewardEndAt, kRewardPeriodTimeMessageOnTop));
        showRank(*layout);
        layout->setRankPoint(UtilFunc::getPointString(event_.point, false, true));
        layout->showRankingButton(soulPoker);
        layout->setupSoulPokerButton(soulPoker, event_.rewardReceivable);
        layout->setupMainImage(soulPoker);
        // A layout without this place just has no reward list. rewards_ then stays null, and
        // onEnter leaves it alone.
        if (Layer* place = layout->getRewardListBaseLayer()) {
            const Ref<RankingEventRewardLayer> rewards = make<RankingEventRewardLayer>(event_);
            place->addChild(rewards);
            rewards_ = rewards;
        }
        RankingEventGivenRewardLayer::show(this, event_.givenRewards);
    }

    void showRank(RankingEventLytBuildLayer& layout) const
    {
        // Leaves before looking at the ranks, so that a 0 from an unfinished count isn't shown as
        // out of rank.
        if (!event_.rankPublished) return layout.showCalculation();
        // The two ranks are judged apart: 12 in the group and 0 among all players shows a number
        // for the first and "out of rank" for the second.
        event_.groupRank > 0 ? layout.setGroupRank(event_.groupRank) : layout.showOutOfGroupRank();
        event_.wholeRank > 0 ? layout.setWholeRank(event_.wholeRank) : layout.showOutOfWholeRank();
    }

    void httpRefusedCallback(const Refusal& refusal) override
    {
        EventRefusal::tell(this, refusal, kRankingRefusals);
    }

    /// The list begins at its top again when the player comes back from the rankings.
    void onEnter() override
    {
        GXScene::onEnter();
        // Null until an answer has built the list, so an entry before that has nothing to rebuild.
        if (rewards_) rewards_->refresh();
    }

    void callbackButtonPressdLyt(int tag, Node*) override
    {
        switch (tag) {
        case RankingEventLytBuildLayer::kRankingButton:
            // Pushed on top, so this screen stays below and onEnter runs when the player returns.
            ScreenRegister::open("RankingScene", ScreenChange::Push);
            return;
        case RankingEventLytBuildLayer::kHelpButton: return didTapHelpButton();
        case RankingEventLytBuildLayer::kSoulPokerButton: return didTapSoulPokerButton();
        default: return;
        }
    }

    void didTapHelpButton()
    {
        // The button belongs to the layout, which only the answer builds, so the text has been
        // read by the time of a tap.
        HelpImageLayer::create("help_bg_how_to_play.png")->showHelp(this, createHelp(event_.helpText));
    }

    static void didTapSoulPokerButton()
    {
        // The part of the map is chosen first, before the screen with the stages opens.
        MapPlace::goToPart(StagePart::kSpecial);
        ScreenRegister::open("StageListScene", ScreenChange::Top);
    }

    RankingEventInfo event_;
    Weak<RankingEventRewardLayer> rewards_; // in the layout
};

// Ties the class to the name by which ScreenRegister opens it; callers have to use the same name.
const RegisteredScreen<RankingEventScene> registered("RankingEventScene");

} // namespace
