/*
 * Shows a popup with the rewards a player has been given, the group's first and then those of the
 * whole ranking, in one scrolling list. The static show is the way in: it builds the popup, adds
 * it to the screen, then starts its shade, its motion and the sound. The close button and the back
 * key both end in remove().
 */
#include "events/ranking/RankingEventGivenRewardLayer.h"

#include "framework/ui/CXLineListView.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/gift/RewardRow.h"
#include "game/ui/layer/put.h"
#include "game/ui/layout/LytBaseLayer.h"

using namespace engine;

namespace {

/// Nodes of the layout.
enum Tag { kListTag = 101, kCloseTag = 102 };
// The values are part of picture names: kOfGroup leads to popup_title_0001.png and kOfAll to
// popup_title_0002.png.
enum Kind { kOfGroup = 1, kOfAll = 2 };

constexpr int kZ = 6;
constexpr int kLightShade = 127;
constexpr int kShadeTag = 1;

Ref<Node> createListItem(Kind kind, const std::vector<tRewardInfo>& rewards)
{
    // kTop is the room for the title above rows of 50 each. Three rewards give a height of 196,
    // with the title at 178 and the rows at 138, 88 and 38.
    constexpr float kRow = 50, kTop = 46;
    const float height = kRow * static_cast<float>(rewards.size()) + kTop;
    const Ref<Node> item = Node::create();
    item->setContentSize({254, height});
    put(item, fill("popup_title_%04d.png", {int{kind}}), {127, height - 18});
    float y = height - 58;
    for (const tRewardInfo& reward : rewards) {
        const Ref<Node> row = RewardRow::create(reward.gift(), reward.text, {.textWidth = 195});
        put(row, "bingo_popup_line.png", {0, -25});
        put(item, row, {127, y});
        y -= kRow;
    }
    return item;
}

} // namespace

RankingEventGivenRewardLayer::RankingEventGivenRewardLayer(const RankingEventGivenRewardSetInfo& rewards)
    : ModalLayer({.startScale = 0.2f, .fadeInSeconds = 0.4f, .endScale = 0, .shrinkSeconds = 0.2f})
{
    const Ref<LytBaseLayer> layout = make<LytBaseLayer>();
    layout->initialize("RankingEventGivenRewardLayer.ccbi");
    layout->setupMenuItemSpriteButton(bind(this, [this] { remove(); }), kCloseTag, kCloseTag);
    addChild(layout);

    Node* place = layout->getNodeByTag(kListTag);
    // Without a place for the list the popup still opens and can be closed, as the button has been
    // set up before.
    if (!place) return;
    const Ref<gorvanApp::ui::CXVerticalListView> list = gorvanApp::ui::CXVerticalListView::create({270, 305});
    list->setMargins({.top = 1, .left = 8, .bottom = 15});
    place->addChild(list);
    // An empty group is left out together with its title, so no heading stands over nothing.
    if (!rewards.groupRewards.empty()) list->addItem(createListItem(kOfGroup, rewards.groupRewards));
    if (!rewards.wholeRewards.empty()) list->addItem(createListItem(kOfAll, rewards.wholeRewards));
    list->getScrollView()->setScrollPerY(1);
}

void RankingEventGivenRewardLayer::show(Node* screen, const RankingEventGivenRewardSetInfo& rewards)
{
    if (rewards.isEmpty()) return;
    const auto popup = make<RankingEventGivenRewardLayer>(rewards);
    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->castShade(kLightShade, -1, kShadeTag);
    popup->springUp({});
    SoundManager::getAudio()->playJIN(SOUND_JIN::kDropCompleteGet);
}

bool RankingEventGivenRewardLayer::backKey()
{
    remove();
    return true;
}
