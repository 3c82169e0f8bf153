#pragma once

#include "battle/store/QuestCardInfo.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/ModalLayer.h"

#include <vector>

/// What a customisation would make of a unit; the detail shows it in yellow.
struct UnitInfoLayerCustomizeParameter {
    int32_t attackBonus = 0;
    int32_t hitPointBonus = 0;
    int32_t charmBonus = 0;
    int32_t reachBonus = 0;
    int32_t tapActionRangeBonus = 0;
    SkillInfo customSkill{}; ///< in the place of the leader skill
    int32_t customAntiAreaSkillId1 = 0;
    int32_t customAntiAreaSkillId2 = 0;
};

/// All about one unit, over the whole screen: its picture, its numbers, and tabs with its skills and its
/// story. A tap on the picture shows that alone.
///
///     UnitInfoLayer::open(this, unit, bind(this, &UnitList::refresh), {.isShowFavorite = true});
///
/// The screen below waits, and has its input back when it's called. The detail removes itself.
class UnitInfoLayer : public ModalLayer {
public:
    struct Options {
        bool isShowFavorite = false;  ///< the button that marks the unit
        bool isShowNewEffect = false; ///< it has just been drawn
        UnitInfoLayerCustomizeParameter custom{};
    };
    enum kActiveTab {
        kActiveTabProfile = 0,
        kActiveTabStand = 1,
        kActiveTabSkill = 2,
        kActiveTabAbility = 3,
        kActiveTabAntiAreaSkill = 4
    };
    /// Where it stands in its screen: z and tag.
    static constexpr int kPlace = 20000;

    static UnitInfoLayer* open(engine::Node* screen, const UserCardInfo& unit,
                               const engine::Callback& closed = {});
    static UnitInfoLayer* open(engine::Node* screen, const UserCardInfo& unit, const engine::Callback& closed,
                               const Options& options);
    /// For the row of a reward: opens the unit over the running screen. Null when the reward is no unit.
    static engine::Ref<MenuItemSpriteButton>
    createDetailButton(const UserCardInfo& unit, const std::string& picture = "btn_unit_detail.png");

    UnitInfoLayer(UserCardInfo unit, engine::Callback closed, Options options);

    bool backKey() override;

private:
    enum Tag {
        kPanelTag = 2,
        kTabBarTag = 7,
        kPictureTag = 8,
        kFavoriteTag = 9,
        kFavoriteEffectTag = 10,
        kNewEffectTag = 11,
        kChainedEffectTag = 12,
        kOverviewTag = 16,
    };
    struct BreakSkill {
        AntiAreaSkillInfo info;
        bool isCustom;
    };

    void show();
    void addPicture();
    void addName();
    void addNewEffect();
    void playNewEffectCommand(const std::string& command);
    void addFavoriteButton();
    void playFavoriteEffect();
    void toggleFavorite();
    void tapPicture();
    void zoomIn();
    void zoomOut();
    void movePicture(engine::Point place, float scale, const engine::Callback& arrived);
    void showNewEffects(bool visible);
    void close();

    // The numbers: UnitInfoLayer_overview.cpp
    void addOverview();
    void addFeatureIcons(engine::Node* overview) const;
    void addNumbers(engine::Node* area) const;
    void addBreakSkillIcons(engine::Node* area) const;
    /// The numbers of the first groups that the unit belongs to, from 1.
    std::vector<int> shownGroups() const;
    const SkillInfo& getLeaderSkill() const;

    // The tabs: UnitInfoLayer_tabs.cpp
    void addTabArea();
    void addTabBar();
    void changeTab(kActiveTab tab);
    void fillSkillTab(engine::Node* panel) const;
    void fillAbilityTab(engine::Node* panel) const;
    void fillAntiAreaSkillTab(engine::Node* panel) const;
    void fillProfileTab(engine::Node* panel) const;
    void fillStandTab(engine::Node* panel) const;
    std::string profileText(const char* key) const;

    UserCardInfo unit_;
    engine::Callback closed_;
    Options options_;
    std::vector<BreakSkill> breakSkills_;
    kActiveTab activeTab_;
    bool isZoomed_ = false;
    bool isBusy_ = true; ///< something moves: taps are dropped
    engine::Node* stage_ =
        nullptr; // child; holds all parts, whose places count from the middle of the screen
};
