#pragma once

#include "framework/ui/GXListView.h"

#include <functional>

/// Rows of a list that sink under the finger. Who listens says in itemTouchSelected() what a tap does at
/// once. While a button is about to answer they hear no finger: both would do what they say.
class SinkingRows : public GXListViewEventListener {
public:
    /// Whether the row is one to tap; the others lie still.
    virtual bool sinks(const engine::Node& row) const { return true; }

    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchCancelled(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchEnded(GXListView* list, GXListViewEventArgs* args) override;
};

/// Makes buttons of a list's rows: each sinks under the finger and springs back, and then answers, once.
///
///     RowButtons rows_{[this](engine::Node& row) { open(row.tag()); }}; // lives as long as the list
///     …
///     list->registerEventHandler(&rows_);
class RowButtons : public SinkingRows {
public:
    explicit RowButtons(std::function<void(engine::Node& row)> tapped) : tapped_(std::move(tapped)) {}

    /// They answer a fifth of a second sooner.
    void setIsRapid(bool isRapid) { isRapid_ = isRapid; }

    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

private:
    const std::function<void(engine::Node& row)> tapped_;
    bool isRapid_ = false;
};
