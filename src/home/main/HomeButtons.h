#pragma once

#include "engine/scene/node.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/bar/FooterView.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"

#include <functional>
#include <string>

/// The small buttons below the header of the home screen, and the way to the day's missions. Each has a badge
/// with what waits for the player; these follow the counts of `HomeState`.
class HomeButtons : public engine::Node {
public:
    /// Also the tag of the button.
    enum Button { kPresent = 21, kInformation = 22, kFriend = 23, kMission = 29, kDailyMission = 32 };
    static constexpr int kMissionMenuTag = 31; ///< of the layer that takes the touches of the mission button

    using Tapped = std::function<void(int button)>;

    /// `receivableDailyMissions`: for the badge on that button. The badge of `footer` nods with those here.
    static engine::Ref<HomeButtons> create(Tapped tapped, int32_t receivableDailyMissions, FooterView* footer)
    {
        return engine::make<HomeButtons>(std::move(tapped), receivableDailyMissions, footer);
    }
    HomeButtons(Tapped tapped, int32_t receivableDailyMissions, FooterView* footer)
        : tapped_(std::move(tapped)), receivableDailyMissions_(receivableDailyMissions), footer_(footer)
    {
    }

    /// Once a second, and when the player comes back: other screens change the counts, too.
    void updateBudgeStatus();
    void onEnter() override { updateBudgeStatus(); }

protected:
    bool init() override;

private:
    /// What the mission button looks like.
    struct MissionState {
        std::string information; ///< the server's own word on the missions
        bool isReceivable = false;
        bool operator==(const MissionState&) const = default;
    };

    engine::Ref<MenuSpriteButtonKemo> makeMenu(Button button, const std::string& picture,
                                               engine::Point place);
    void showMissionButton();
    void showMissionParts();
    void updateMissionBudgeStatus();
    std::string missionText() const;
    void showDailyMissionButton();
    /// They nod together.
    void syncBlinkables();
    CountBadge* updateBadge(CountBadge* badge, int32_t count, engine::Point place);

    const Tapped tapped_;
    const int32_t receivableDailyMissions_;
    const engine::Weak<FooterView> footer_;
    MissionState missionState_;
    // Children; null while there's nothing to tell.
    CountBadge* presentBadge_ = nullptr;
    CountBadge* friendBadge_ = nullptr;
    CountBadge* missionBadge_ = nullptr;
    engine::Node* missionParts_ = nullptr; ///< the glow and the bubble
    engine::Ref<MenuSpriteButtonKemo> missionMenu_;
};
