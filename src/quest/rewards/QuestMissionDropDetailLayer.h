#pragma once

#include "quest/rewards/QuestMissionDropMenuLayer.h"
#include "quest/rewards/QuestPopup.h"

/// What a quest may drop and what its aims give, on two tabs.
///
///     DungeonData::sharedData().setQuestRewardsData(answer);
///     QuestMissionDropDetailLayer::create()->show(this);
class QuestMissionDropDetailLayer : public QuestPopup {
public:
    static engine::Ref<QuestMissionDropDetailLayer> create()
    {
        return engine::make<QuestMissionDropDetailLayer>();
    }
    QuestMissionDropDetailLayer() : QuestPopup({}) {}

    void show(engine::Node* screen);

private:
    void reloadContents(QuestMissionDropMenuLayer::Tab tab);

    engine::Node* contents_ = nullptr; // child
};
