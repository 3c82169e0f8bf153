/*
 * Asks for a page of the group's ranking and one of all players' together, and builds the layout
 * and the list anew from each answer. requested_ holds the pages asked for and shown_ those on the
 * screen; the first becomes the second only in showContents, so a refusal leaves the screen and
 * its pages as they were. The list reports taps through the delegate methods.
 */
#include "events/ranking/RankingRefusals.h"
#include "events/ranking/RankingUserListLayer.h"
#include "events/ranking/UserRankingLytBuildLayer.h"
#include "events/rewards/EventRefusal.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/layer/MainFrame.h"

using namespace engine;

namespace {

/// The rankings of an event, page by page, below the player's own place in them.
class RankingScene : public gorvanBase::GXScene<RankingScene>,
                     public HttpJsonloaderDelegate<RankingScene>,
                     public RankingUserListLayerDelegate {
    void initScene() override
    {
        MainFrame::build(this, BG_IMAGE::kMyPage, FooterView::kNone);
        MainFrame::showFoot(this, "menu", ""); // the answer brings the line
        requestRankingInfo();
    }

    void requestRankingInfo()
    {
        // Both pages are sent even if just one turns: group page 2 beside whole page 3 asks for 2
        // and 3, and the other tab keeps its place.
        ask(Method::kGet,
            fill("/ranking_event/ranking?group_ranking_page=%d&whole_ranking_page=%d",
                 {requested_.group, requested_.whole}),
            &RankingScene::showContents);
    }

    void showContents(JSON::Value answer)
    {
        const UserRankingInfo rankings = GetParsedUserRankingInfo(answer);
        shown_ = requested_;
        // Read before the old layout is removed, because the list sits inside it and list_ is
        // weak. Without a list the group's tab opens.
        const int type = list_ ? list_->getUserRankingType() : RankingUserListLayer::kGroupRanking;
        if (layout_) layout_->remove();
        const Ref<UserRankingLytBuildLayer> layout = make<UserRankingLytBuildLayer>(rankings);
        addChild(layout); // below the bar with the way back
        layout_ = layout;
        MainFrame::foot(this)->showMarquee("menu", rankings.rankPublished ? "user_ranking"
                                                                          : "user_ranking_calculation");
        Layer* place = layout->getListBaseLayer();
        // While the ranks are being counted there is only the player's own panel, without a list.
        if (!rankings.rankPublished || !place) return;
        const Ref<RankingUserListLayer> list = make<RankingUserListLayer>(rankings, type, *this);
        place->addChild(list);
        list_ = list;
    }

    void httpRefusedCallback(const Refusal& refusal) override
    {
        EventRefusal::tell(this, refusal, kRankingRefusals);
    }

    // --- What the list asks for

    bool hasBack(int type) const override { return shown_.of(type) > 1; }

    /// Only the answer turns the page.
    void didTapArrow(int type, int step) override
    {
        // Starts from the page on the screen, so two quick taps on "next" at page 2 both ask for
        // 3, not for 3 and 4. It also drops a page that was refused.
        requested_ = shown_;
        requested_.of(type) += step;
        requestRankingInfo();
    }

    void didTapTeamButton(const RankingUserInfo& user) override
    {
        // What the next screen is to show is laid down here before it opens: whose teams, and that
        // they have to be loaded anew.
        UserDeckData& teams = UserDeckData::sharedUserDeckData();
        teams.kind = UserDeckData::Kind::OtherPlayer;
        teams.setUpdateNeeded(true);
        TeamVisit::sOtherUserId = user.userId;
        TeamVisit::sOtherUserName = user.nickname;
        ScreenRegister::open("UnitDeckEditScene", ScreenChange::Push);
    }

    /// Counted from 1.
    struct Pages {
        int group = 1;
        int whole = 1;
        // Returns a reference, so that didTapArrow can count on it. Any type but the group's means
        // the whole ranking.
        int& of(int type) { return type == RankingUserListLayer::kGroupRanking ? group : whole; }
        int of(int type) const { return type == RankingUserListLayer::kGroupRanking ? group : whole; }
    };
    Pages shown_, requested_;
    Weak<UserRankingLytBuildLayer> layout_; // child
    Weak<RankingUserListLayer> list_;       // in the layout
};

const RegisteredScreen<RankingScene> registered("RankingScene");

} // namespace
