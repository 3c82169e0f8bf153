#pragma once

#include "framework/ui/GXListView.h"

#include <functional>

/// The rows of the menu, which slide in one after the other.
class MenuLayer : public engine::Layer, public GXListViewEventListener {
public:
    /// `chosen` hears the number of the entry, when its row has sprung back.
    static engine::Ref<MenuLayer> create(std::function<void(int)> chosen)
    {
        return engine::make<MenuLayer>(std::move(chosen));
    }
    explicit MenuLayer(std::function<void(int)> chosen) : chosen_(std::move(chosen)) {}

    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchEnded(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchCancelled(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

protected:
    bool init() override;

private:
    void showMenuLine();
    void choose(engine::Node* row);

    const std::function<void(int)> chosen_;
    bool isChoosing_ = false; ///< a row was tapped and is springing back
};
