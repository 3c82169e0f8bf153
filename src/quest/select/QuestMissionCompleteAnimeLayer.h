#pragma once

#include "quest/rewards/QuestMissions.h"
#include "quest/rewards/QuestPopup.h"

#include <map>
#include <optional>

/// After a quest: stamps the conditions that were met just now, one after the other, and celebrates each
/// mission that they complete. First the master mission, then the count mission; then it can be closed.
class QuestMissionCompleteAnimeLayer : public QuestPopup {
public:
    static engine::Ref<QuestMissionCompleteAnimeLayer> create(const std::vector<int32_t>& metNow,
                                                              const engine::Callback& closed)
    {
        return engine::make<QuestMissionCompleteAnimeLayer>(metNow, closed);
    }
    QuestMissionCompleteAnimeLayer(std::vector<int32_t> metNow, const engine::Callback& closed);

    void animateConditionArchieved(engine::Node* screen);

private:
    using Mission = QuestMissions::Mission;

    void mShowClearMasterReward(float top);
    void mShowClearCountReward(float top);
    engine::Node* addPanel(float top, const char* title, const QuestMissions::Card& card,
                           const Mission& mission);
    bool isMetNow(const QuestMissions::Condition& condition) const;
    bool isCompletedNow(const std::optional<Mission>& mission) const;

    // The steps, in their order
    float stampMasterConditions();
    void callbackMasterArchievedFinish();
    void masterRewardRead();
    bool stampCountCondition();
    void callbackCountArchievedFinish();
    void countRewardRead();
    void mCallbackAllAnimationFinish() { setClosable(true); }

    /// `read` follows at once when the reward has no picture.
    void animateMissionComplete(const Mission& mission, const char* kind, const char* text,
                                const engine::Callback& read);

    std::vector<int32_t> metNow_; // ids of conditions
    std::optional<Mission> master_, count_;
    std::map<int32_t, engine::Node*> masterLines_; // by the condition's id
    engine::Node* countLine_ = nullptr;
};
