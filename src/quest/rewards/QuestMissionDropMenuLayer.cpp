#include "quest/rewards/QuestMissionDropMenuLayer.h"

#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/QuestMissions.h"

using namespace engine;

namespace {

constexpr Point kPlaces[] = {{92.5f, 414}, {227.5f, 414}};
constexpr Colour kOffColour{102, 102, 102};
constexpr float kTwoLinesApart = 8;

} // namespace

QuestMissionDropMenuLayer::QuestMissionDropMenuLayer(const Chosen& changed)
{
    DungeonData& session = DungeonData::sharedData();
    const DungeonData::QuestRewardsData& rewards = session.getQuestRewardsData();
    const auto sum = session.randomQuest ? QuestMissions::Tally() : QuestMissions::tally(rewards.missions);
    const bool hasMaster = sum.masterConditions > 0, hasCount = sum.clearsNeeded > 0;
    if (rewards.timeAttack || (!hasMaster && !hasCount)) {
        put(this, "qst_title_drop_cleareward.png", {160, 406});
        return;
    }

    addChild(TabBar::create(
        {{"qst_tab_left_on_clearreward.png", "qst_tab_left_off_clearreward.png", kPlaces[kDrops]},
         {"qst_tab_right_on_clearreward.png", "qst_tab_right_off_clearreward.png", kPlaces[kMissions]}},
        kDrops, [this, changed](int tab) {
            lightCaptions(Tab(tab));
            changed(Tab(tab));
        }));
    const float lift = hasMaster && hasCount ? kTwoLinesApart : 0;
    addCaption(kDrops, "ドロップ", 14, 0);
    if (hasMaster)
        addCaption(kMissions, fill("マスター(%02d/%02d)", {sum.metMasterConditions, sum.masterConditions}),
                   13, lift);
    if (hasCount) addCaption(kMissions, fill("回数(%02d/%02d)", {sum.clears, sum.clearsNeeded}), 13, -lift);
    lightCaptions(kDrops);
}

void QuestMissionDropMenuLayer::addCaption(Tab tab, const std::string& text, float size, float lift)
{
    captions_.emplace_back(
        tab, put(this, KemoLabelTTF::create(text, "TT_TelopMin-H", size), kPlaces[tab] + Point{0, lift}));
}

void QuestMissionDropMenuLayer::lightCaptions(Tab chosen)
{
    for (const auto& [tab, caption] : captions_)
        caption->setColour(tab == chosen ? kWhite : kOffColour);
}
