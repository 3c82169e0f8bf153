#pragma once

#include "engine/base/callback.h"
#include "framework/ui/GXListView.h"

#include <functional>

/// The rows of the help: a button for each title.
class HelpList : public engine::Layer, public GXListViewEventListener {
public:
    /// `chosen` hears which one was tapped, when that has sprung back.
    static engine::Ref<HelpList> create(const std::vector<std::string>& titles,
                                        std::function<void(size_t)> chosen);

    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchEnded(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchCancelled(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

private:
    static engine::Ref<engine::Node> makeRow(const std::string& title);

    std::function<void(size_t)> chosen_;
};
