#include "quest/rewards/QuestMissionDropDetailLayer.h"

#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/QuestDropLayers.h"
#include "quest/rewards/QuestMissionDetailLayer.h"

using namespace engine;
using Tabs = QuestMissionDropMenuLayer;

void QuestMissionDropDetailLayer::show(Node* screen)
{
    Node* frame = put(this, "qst_bg_dialogue_clearreward.png", {160, 250});
    put(frame, KemoLabelTTF::create("報酬一覧", "TT_NewCezanne-B", 16), {160, 438});
    addCloseButton(frame->bounds().y + 9, bind(this, [this] { mScaleClose(); }));
    contents_ = put(this, Node::create(), {0, 0});
    constexpr float kRoomForNote = 16;
    put(this, Tabs::create([this](Tabs::Tab tab) { reloadContents(tab); }),
        {0, note_.empty() ? 0 : kRoomForNote}, Anchor::kLowerLeft);
    reloadContents(Tabs::kDrops);
    mScaleOpen(screen);
}

void QuestMissionDropDetailLayer::reloadContents(Tabs::Tab tab)
{
    contents_->removeAllChildren();
    if (tab == Tabs::kMissions)
        return contents_->addChild(QuestMissionDetailLayer::create(closeButtonSize()));
    put(contents_, KemoLabelTTF::create(note_, "TT_TelopMin-B", 10.5f), {160, 400});
    contents_->addChild(QuestDropUnitLayer::create());
    contents_->addChild(QuestDropItemLayer::create());
}
