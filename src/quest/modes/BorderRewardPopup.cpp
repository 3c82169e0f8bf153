/*
 * Builds a popup with two lists of borders and their rewards, of which one shows at a time. The
 * constructor makes both lists from the rows and adds the tab bar, whose callback leads to
 * showTab; that only switches visibility, so changing tabs builds nothing anew. The rows, lists_
 * and the tabs share the order of the enum Tab.
 */
#include "quest/modes/BorderRewardPopup.h"

#include "battle/store/BattleOverlays.h"
#include "framework/ui/CXLineListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/QuestMissions.h"

using namespace engine;

namespace {

constexpr Colour kReceivedColour{128, 128, 128};

Ref<Node> createLine(const BorderRewardPopup::Row& row)
{
    using Stamp = BorderRewardPopup::Stamp;
    const Ref<Sprite> line = BorderRewardList::createBorderPointItem(row.border);
    // Only a received border turns its labels grey; a reached one gets a stamp but keeps its
    // colours.
    if (row.stamp == Stamp::Received)
        visit(line, [](Node* part) {
            if (auto* text = as<KemoLabelTTF>(part)) text->setFontColor(kReceivedColour);
        });
    if (row.stamp != Stamp::None)
        put(line,
            row.stamp == Stamp::Reached ? "qst_stamp_soulpoker_achievement.png"
                                        : "qst_stamp_soulpoker_settled.png",
            middleOf(line) + Point{87, 0});
    return line;
}

Ref<Node> createList(const std::vector<BorderRewardPopup::Row>& rows)
{
    // The layer needs its whole height when it's made: 23 for the list, 25 for each border and 45
    // for each reward. Two borders with one and three rewards take 23 + 70 + 160 = 253, which fits
    // the view's 306; another with one reward makes 323, and the list has to scroll.
    float height = 23;
    std::vector<BorderRewardList::Border> borders;
    for (const BorderRewardPopup::Row& row : rows) {
        borders.push_back({createLine(row), BorderRewardList::createRewardItems(row.rewards)});
        height += 25 + 45 * static_cast<float>(row.rewards.size());
    }
    const auto list = gorvanApp::ui::CXVerticalListView::create({273, 306});
    list->addItem(BorderRewardList::createListViewItemLayer(borders, height));
    return list;
}

} // namespace

BorderRewardPopup::BorderRewardPopup(const char* texts, const Rows& rows, const Callback& closed)
    : QuestPopup(closed)
{
    Node* frame = put(this, "qst_bg_dialogue_clearreward.png", {160, 240}, Anchor::kCentre, 0,
                      BattleOverlays::kPokerRewardsFrameTag);
    put(frame, KemoLabelTTF::create("報酬一覧", "TT_NewCezanne-B", 16), {160, 438});
    QuestMissions::addCard(put(this, Node::create(), {160, 0}), {"drop", 355, 300, 50});

    // Both lists get the same place. lists_ doesn't own them, so they must stay children of the
    // popup for as long as showTab can be called.
    for (size_t tab = 0; tab < lists_.size(); ++tab)
        lists_[tab] = put(this, createList(rows[tab]), {25, 50}, Anchor::kLowerLeft);
    // The lists reach from 50 up to 356, and the gradations cover both edges: this one from 359
    // downwards, the next from 47.5 upwards.
    put(this, "qst_gradation_top_clearreward.png", {160, 359}, Anchor::kTop);
    put(this, "qst_gradation_bottom_clearreward.png", {160, 47.5f}, Anchor::kFoot);

    constexpr TabBar::Captions kCaptions{.looks = {.font = "TT_TelopMin-H", .size = 14},
                                         .offColour = {102, 102, 102}};
    const LiteralReader literals = LiteralReader::create(texts);
    // The left tab stands for kBest and the right one for kRun; swapping them here without the
    // rows would show each list under the other's name.
    addChild(TabBar::create(
        {{"qst_tab_left_on_clearreward.png",
          "qst_tab_left_off_clearreward.png",
          {92.5f, 395},
          literals.getString("reward_title_total")},
         {"qst_tab_right_on_clearreward.png",
          "qst_tab_right_off_clearreward.png",
          {227.5f, 395},
          literals.getString("reward_title_normal")}},
        kBest, [this](int tab) { showTab(tab); }, kCaptions));
    addCloseButton(20, bind(this, [this] { mScaleClose(); }));
    // Hides the list of the runs, which would otherwise lie over the one of the best result.
    showTab(kBest);
}

void BorderRewardPopup::showTab(int tab)
{
    // The index is unsigned and the tab signed; std::cmp_equal compares their values, so a
    // negative tab would match no list.
    for (size_t i = 0; i < lists_.size(); ++i)
        lists_[i]->setVisible(std::cmp_equal(i, tab));
}
