#pragma once

#include "engine/scene/layer.h"
#include "game/ui/list/RowButtons.h"

/// The rows of the menu, which slide in one after the other.
class MenuLayer : public engine::Layer {
public:
    /// `chosen` hears the number of the entry, when its row has sprung back.
    static engine::Ref<MenuLayer> create(std::function<void(int)> chosen)
    {
        return engine::make<MenuLayer>(std::move(chosen));
    }
    explicit MenuLayer(std::function<void(int)> chosen)
        : rows_([chosen = std::move(chosen)](engine::Node& row) { chosen(row.tag()); })
    {
    }

protected:
    bool init() override;

private:
    void showMenuLine();

    RowButtons rows_;
};
