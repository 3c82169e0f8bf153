#include "quest/modes/QuestTimeAttackRewardPopup.h"

#include "framework/ui/CXLineListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/TimeTexts.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/layer/put.h"
#include "quest/modes/TimeBorders.h"
#include "quest/rewards/BorderRewardList.h"
#include "quest/rewards/QuestMissions.h"

using namespace engine;

namespace {

enum Tab { kBestTime, kTime };
enum class Stamp { None, Reached, Received };

constexpr Colour kReceivedColour{128, 128, 128};

/// The best time pays once, each run anew.
Stamp stampOf(Tab tab, const TimeAttackRewardInfo& border, const StageMapTimeAttackInfo& record)
{
    const bool isBeaten = TimeBorders::isReached(border, record.bestTime);
    if (tab == kTime) return isBeaten ? Stamp::Reached : Stamp::None;
    if (isBeaten) return Stamp::Received;
    return TimeBorders::isReached(border, record.newTime) ? Stamp::Reached : Stamp::None;
}

Ref<Node> createLine(const TimeAttackRewardInfo& border, Stamp stamp, const std::string& unit)
{
    const Ref<Sprite> line =
        BorderRewardList::createBorderPointItem({{TimeTexts::getTimeString(border.time), 14}, {unit, 14}});
    if (stamp == Stamp::Received)
        visit(line, [](Node* part) {
            if (auto* text = as<KemoLabelTTF>(part)) text->setFontColor(kReceivedColour);
        });
    if (stamp != Stamp::None)
        put(line,
            stamp == Stamp::Reached ? "qst_stamp_soulpoker_achievement.png"
                                    : "qst_stamp_soulpoker_settled.png",
            middleOf(line) + Point{87, 0});
    return line;
}

Ref<Node> createList(Tab tab, const TimeBorders::Borders& borders, const StageMapTimeAttackInfo& record,
                     const std::string& unit)
{
    float height = 23;
    std::vector<BorderRewardList::Border> shown;
    for (const TimeAttackRewardInfo& border : borders) {
        shown.push_back({createLine(border, stampOf(tab, border, record), unit),
                         BorderRewardList::createRewardItems(border.rewards)});
        height += 25 + 45 * static_cast<float>(border.rewards.size());
    }
    const auto list = gorvanApp::ui::CXVerticalListView::create({273, 306});
    list->addItem(BorderRewardList::createListViewItemLayer(shown, height));
    return list;
}

} // namespace

void QuestTimeAttackRewardPopup::show(Node* screen, const StageMapTimeAttackInfo& record)
{
    make<QuestTimeAttackRewardPopup>(record)->mScaleOpen(screen);
}

QuestTimeAttackRewardPopup::QuestTimeAttackRewardPopup(const StageMapTimeAttackInfo& record) : QuestPopup({})
{
    const LiteralReader texts = LiteralReader::create("time_attack");
    Node* frame = put(this, "qst_bg_dialogue_clearreward.png", {160, 240});
    put(frame, KemoLabelTTF::create("報酬一覧", "TT_NewCezanne-B", 16), {160, 438});
    QuestMissions::addCard(put(this, Node::create(), {160, 0}), {"drop", 355, 300, 50});

    const std::string unit = texts.getString("time_attack_point");
    lists_ = {
        put(this, createList(kBestTime, record.bestTimeRewards, record, unit), {25, 50}, Anchor::kLowerLeft),
        put(this, createList(kTime, record.timeRewards, record, unit), {25, 50}, Anchor::kLowerLeft)};
    put(this, "qst_gradation_top_clearreward.png", {160, 359}, Anchor::kTop);
    put(this, "qst_gradation_bottom_clearreward.png", {160, 47.5f}, Anchor::kFoot);

    constexpr TabBar::Captions kCaptions{.looks = {.font = "TT_TelopMin-H", .size = 14},
                                         .offColour = {102, 102, 102}};
    addChild(TabBar::create(
        {{"qst_tab_left_on_clearreward.png",
          "qst_tab_left_off_clearreward.png",
          {92.5f, 395},
          texts.getString("reward_title_total")},
         {"qst_tab_right_on_clearreward.png",
          "qst_tab_right_off_clearreward.png",
          {227.5f, 395},
          texts.getString("reward_title_normal")}},
        kBestTime, [this](int tab) { showTab(tab); }, kCaptions));
    addCloseButton(20, bind(this, [this] { mScaleClose(); }));
    showTab(kBestTime);
}

void QuestTimeAttackRewardPopup::showTab(int tab)
{
    for (size_t i = 0; i < lists_.size(); ++i)
        lists_[i]->setVisible(std::cmp_equal(i, tab));
}
