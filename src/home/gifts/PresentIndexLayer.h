#pragma once

#include "game/ui/list/RowButtons.h"
#include "home/gifts/PresentInfo.h"

#include <functional>

/// The rows of the gift box, with the number of gifts that wait. An empty box says so.
class PresentIndexLayer : public engine::Layer, private SinkingRows {
public:
    using Chosen = std::function<void(size_t index)>;

    explicit PresentIndexLayer(Chosen chosen) : chosen_(std::move(chosen)) {}

    /// Shows these. The rows in view stay in view, counted from the top.
    void refreshPresentIndex(const PresentIndexInfo& gifts);

private:
    void showQuantityLabel();
    void showPresentEmptyDialog();
    void showPresentIndex(const PresentIndexInfo& gifts, float distanceFromTop);

    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

    const Chosen chosen_;
    GXListView* list_ = nullptr; // child; null while the box is empty
};
