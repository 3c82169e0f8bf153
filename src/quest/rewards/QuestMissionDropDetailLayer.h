#pragma once

#include "quest/rewards/QuestMissionDropMenuLayer.h"
#include "quest/rewards/QuestPopup.h"

#include <string>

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
    /// A note stands above the drops.
    explicit QuestMissionDropDetailLayer(std::string note = {}) : QuestPopup({}), note_(std::move(note)) {}

    void show(engine::Node* screen);

private:
    void reloadContents(QuestMissionDropMenuLayer::Tab tab);

    const std::string note_;
    engine::Node* contents_ = nullptr; // child
};
