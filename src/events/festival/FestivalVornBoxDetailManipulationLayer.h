#pragma once

#include "framework/ui/GXListView.h"

class KemoDialog;
class KemoLabelTTF;

/// Items that the player can choose for the festival's box. They are samples, so nothing is sent.
class FestivalVornBoxDetailManipulationLayer : public engine::Layer, private GXListViewEventListener {
public:
    FestivalVornBoxDetailManipulationLayer();

private:
    static constexpr int kCheckTag = 0;

    void mAddSelectBox();
    void mCreateLimitBreakItemList();
    void mUpdateSelectedCount();
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;
    void mCallbackClickDecideButton();
    void mAssignLimitBreakItem(KemoDialog* dialog);
    void mRemoveSelectedItem();

    GXListView* list_ = nullptr;    // child
    KemoLabelTTF* count_ = nullptr; // child of the bar below the list
};
