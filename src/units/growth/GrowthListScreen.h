#pragma once

#include "game/ui/animation/UIAnimation.h"
#include "units/growth/BalloonList.h"
#include "units/list/UnitListScreen.h"

#include <initializer_list>
#include <string>

/// The base of screens that show a list of units that can grow, and a page about the one that was chosen in
/// the list's place. Most lists are in coins or in rows; the player's choice counts for all such screens.
///
///     void UnitLimitScene::initScene()
///     {
///         buildFrame();
///         requestUnits(&UnitLimitScene::showUnits);
///     }
///     void UnitLimitScene::showUnits() { showList(UIAnimation::kRight); }
///     void UnitLimitScene::addUnits(bool inCoins) { …; listUnits(ownedUnits(canBreakLimit)); }
///     void UnitLimitScene::choose() { leaveList(&UnitLimitScene::showConfirmation); }
///     void UnitLimitScene::showConfirmation()
///     {
///         showPage(UnitLimitMenuLayer::create(unit_, …), "限界突破", "limit_break_base_confirm");
///     }
class GrowthListScreen : public UnitListScreen {
protected:
    struct Texts {
        std::string title;
        const char* advice; ///< by its name in "navigation_text_unit.json"
        // When there's no unit that can grow.
        std::string nobody;
        std::string nobodyTitle;
    };
    enum class Looks { Coins, CoinsOrRows };
    explicit GrowthListScreen(const Texts& texts, Looks looks = Looks::CoinsOrRows);

    /// Whether the player comes from one of these, which this screen has replaced. Only while it's built.
    static bool comesFrom(std::initializer_list<std::string_view> screens);

    void showList(UIAnimation::kLocation from);
    /// Adds the list with all that can grow; it's sorted afterwards.
    virtual void addUnits(bool inCoins) = 0;
    /// Makes the list one of balloons. While one is open the list can't be sorted.
    void addBalloons(const BalloonList::Looks& looks, UnitTableLayer::UnitCall wanted);
    /// Shows the help that the first limit break has called for. Who has broken limits before doesn't need
    /// it.
    void explainAbilities();

    /// The list makes way for what `next` shows.
    template <class Screen>
    void leaveList(void (Screen::*next)())
    {
        leave(list(), UIAnimation::kLeft, engine::bind(static_cast<Screen*>(this), next));
    }
    /// Its foot bar leads back to the list, and is lower without advice.
    void showPage(const engine::Ref<engine::Node>& page, const std::string& title, const char* advice);
    /// Shows the page anew; the bars stay.
    void replacePage(const engine::Ref<engine::Node>& page);
    /// Null while the list is shown.
    engine::Node* page() const { return child(kPageTag); }
    /// Goes back to the list.
    void leavePage();
    /// The player has gone back to the list.
    virtual void forgetChoice() {}

    /// Leads to the list when nothing else is shown.
    void httpRefusedCallback(const Refusal& refusal) override;

    engine::Weak<BalloonList> balloons_; ///< of the list, if it has any

private:
    static constexpr int kPageTag = 8, kModeTag = 13;

    bool showsCoins() const;
    void addTable();
    void addModeButton();
    void toggleUnitTableMode();
    void tellThatNobodyCanGrow();
    void leave(engine::Node* shown, UIAnimation::kLocation to, const engine::Callback& next);
    void backToUnitMenu();

    const Texts texts_;
    const Looks looks_;
    const bool wasPushed_;
    float scrolled_ = 1; ///< where the list stood when a page took its place
};
