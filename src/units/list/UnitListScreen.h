#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "units/list/UnitTableLayer.h"

/// The base of screens that are a list of the player's units between the usual bars:
///
///     void UnitLimitScene::initScene()
///     {
///         buildFrame();
///         requestUnits(&UnitLimitScene::showUnits);
///     }
///     void UnitLimitScene::showUnits()
///     {
///         MainFrame::showTitle(this, "限界突破");
///         MainFrame::showFoot(this, "unit", "limit_break_base_select");
///         addList(context, UnitTableLayer::kNoDial, UnitTableLimitBreakGridMode::create(true));
///         list()->setUnitTapCallback([this](const UserCardInfo& unit) { choose(unit); });
///         listUnits(ownedUnits(canBreakLimit));
///         list()->sortByStoredSortType();
///         UIAnimation::slidIn(list());
///     }
///
/// Such a screen is registered and opened like any other; `create` and `thisInstance` are those of the base.
class UnitListScreen : public gorvanBase::GXScene<UnitListScreen>,
                       public HttpJsonloaderDelegate<UnitListScreen> {
public:
    /// Null while there's none.
    UnitTableLayer* list() const { return child<UnitTableLayer>(kListTag); }

protected:
    using Units = std::vector<UserCardInfo>;
    /// The list lies on the ground, below `MainFrame`'s bars.
    static constexpr int kListZ = 0;
    static constexpr int kListTag = 1100;

    /// Ground, header and footer.
    void buildFrame();
    /// Brings the units and the header up to date, and goes on; never before the screen is on stage.
    void requestUnits(const ScreenCall<>& then);
    /// By their ids; with `isWanted`, only some.
    static Units ownedUnits(const std::function<bool(const UserCardInfo&)>& isWanted = {});

    /// A list without units takes the place of the one before. It is in direct mode, opens the detail on a
    /// long press, and has its sort button on the foot bar from the first sort on.
    UnitTableLayer* addList(UnitTableLayer::Context context, UnitTableLayer::Dial dial,
                            const engine::Ref<UnitTableMode>& mode = nullptr);
    void removeList() { removeChild(kListTag); }
    /// Gives the list these, labelled as new, favourite and in a team. It remains to be sorted.
    void listUnits(Units units, bool graysOutFavorites = false);
    /// For a list of units to be used up: those in a team or in a slot are labelled and grey.
    void grayOutUnitsInUse();

    /// "Units 12/100" below the title.
    void showBoxStatus();
    /// The player comes back from the shop, where the box may have grown.
    void onEnter() override;
    /// After each sort.
    virtual void showUnitSortType();

    void showDetail(const UserCardInfo& unit);
    /// Whether the detail has the button that makes a favourite.
    virtual bool offersFavorite() const { return false; }
    virtual void backFromDetail() {}

private:
    UnitTableLayer::Dial dial_ = UnitTableLayer::kNoDial;
    bool tellsBoxStatus_ = false; ///< each of its lists has "Units 12/100" above it
};
