#pragma once

#include "framework/ui/CXVirtualListView.h"
#include "units/custom/UnitCustomDataModel.h"

/// What the tabs of the customisation tell their screen.
class UnitCustomBaseLayerDelegate {
public:
    virtual ~UnitCustomBaseLayerDelegate() = default;
    /// The player has chosen something.
    virtual void didUpdateCustom() = 0;
    virtual void didTapLimitBreak(kUnitCustomParameterType type) = 0;
    virtual void didTapInit() = 0;
};

enum kUnitCustomLayerType {
    kCustomParameterTab = 0,
    kCustomSizeTab = 1,
    kCustomLeaderSkillTab = 2,
    kCustomAntiAreaSkillTab = 3,
};

/// A tab of the customisation: a list, and what else it shows around that.
class UnitCustomBaseLayer : public engine::Layer, protected gorvanApp::ui::CXVirtualListViewEventListener {
public:
    explicit UnitCustomBaseLayer(UnitCustomBaseLayerDelegate& delegate) : delegate_(delegate) {}

    /// Something was chosen, also on another tab; with `isNew` the unit itself has changed.
    virtual void refresh(bool isNew) = 0;

protected:
    struct ListLooks {
        size_t columns = 1;
        engine::Size item;
        engine::Size view;
        engine::Point place; ///< of the view's lower left corner
        float rowGap = 4;
        float left = 0;   ///< margin; 0 puts the rows in the middle
        float bottom = 0; ///< margin, so that the last row comes above the bars
        bool scrolls = true;
    };
    /// Takes the place of the one before it, at the same height.
    void showListView(size_t count, const ListLooks& looks);
    gorvanApp::ui::CXVirtualListView* listView() const { return list_; }

    static const UnitCustomDataModel& model() { return *UnitCustomDataModel::getInstance(); }
    /// Takes the choice over, unless the energy isn't enough for all that is chosen then.
    static bool choose(const UnitCustomDataModel& choice);
    UnitCustomBaseLayerDelegate& delegate() const { return delegate_; }

    static constexpr int kPanelZ = 2; ///< over the list

private:
    UnitCustomBaseLayerDelegate& delegate_;            // the screen that the tab is in
    gorvanApp::ui::CXVirtualListView* list_ = nullptr; // child
};

struct UnitCustomLayerFactory {
    /// Null for a tab that there isn't.
    static engine::Ref<UnitCustomBaseLayer> createLayer(int type, UnitCustomBaseLayerDelegate& delegate);
};
