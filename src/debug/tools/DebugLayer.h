#pragma once

#include "debug/tools/DebugMenu.h"
#include "engine/ui/scroll_view.h"

/// A menu for developers over a running screen. Two fingers that are pulled down together open it; a tap
/// beside it closes it.
class DebugLayer : public engine::Layer {
public:
    static engine::Ref<DebugLayer> create() { return engine::make<DebugLayer>(); }

    void mOpen();
    void mClose();
    bool isOpen() const { return isOpen_; }

    void update(float seconds) override;
    void touchesBegan(const engine::Touches& touches) override;
    void touchesMoved(const engine::Touches& touches) override;
    void touchesEnded(const engine::Touches& touches) override;
    bool touchBegan(engine::Touch*) override { return isOpen_; }
    void touchEnded(engine::Touch*) override { mClose(); }

protected:
    bool init() override;
    /// Adds an item below the others. Those of derived classes count from `kFirstOwnTag`.
    void addItem(int tag, const std::string& text);
    /// An item was tapped.
    virtual void chosen(int tag);

    static constexpr int kFirstOwnTag = 4;
    DebugMenu& menu() const { return *menu_; }

private:
    enum Tag { kCloseTag = 1, kTimesTag = 2, kObjectsTag = 3 };
    /// How far the two first fingers have moved down.
    struct Pull {
        float began = 0, moved = 0;
    };

    void mRefresh();

    bool isOpen_ = false;
    Pull pulls_[2];
    // Children
    engine::Layer* ground_ = nullptr;
    engine::ScrollView* list_ = nullptr;
    DebugMenu* menu_ = nullptr;
};
