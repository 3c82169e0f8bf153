#pragma once

#include "engine/base/callback.h"
#include "engine/ui/menu.h"
#include "framework/ui/GXPager.h"
#include "game/core/records/UserDeckData.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "quest/party/TeamPage.h"

/// The teams that may go on the quest, with the name of the one that is seen and the start button. The
/// player's own teams are pages to swipe through; a character battle or a tower's floor has one team.
class QuestDeckOverviewLayer : public engine::Layer, private GXPagerEventListener {
public:
    struct Taps {
        engine::Callback start;
        TeamPage::ChipTapped soulChip;
    };

    /// There must be a team. It opens on the one at `index`, unless another belongs to the quest.
    QuestDeckOverviewLayer(UserDeckData::Kind kind, std::vector<UserDeckInfo> teams, int index, Taps taps);

    /// The team that is seen, from 0.
    int currentIndex() const { return current_; }
    const UserDeckInfo& getCurrentDeckInfo() const;
    void setStartable(bool startable) { startMenu_->setEnabled(startable); }
    /// Shows a unit's soul chips, and the price of its next one, in every team that it's in.
    void updateSoulChipInformation(int64_t userCardId, int32_t lifePoint, int32_t price);

private:
    void findQuestsTeam();
    void showTeams();
    void buildDecksPager();
    engine::Ref<TeamPage> createPage(const UserDeckInfo& team) const;
    void mShowDeckChangeButton();
    void mShowGotoQuestButton();
    std::string teamName() const;
    void pageIndexChanged(GXPager*, size_t oldIndex, size_t newIndex) override;

    UserDeckData::Kind kind_;
    std::vector<UserDeckInfo> teams_;
    int current_;
    Taps taps_;
    // Children
    KemoLabelTTF* name_ = nullptr;
    engine::Menu* startMenu_ = nullptr;
};
