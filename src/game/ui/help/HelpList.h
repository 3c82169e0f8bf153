#pragma once

#include "engine/scene/layer.h"
#include "game/ui/list/RowButtons.h"

#include <string>
#include <vector>

/// The rows of the help: a button for each title.
class HelpList : public engine::Layer {
public:
    /// `chosen` hears which one was tapped, when that has sprung back.
    static engine::Ref<HelpList> create(const std::vector<std::string>& titles,
                                        std::function<void(size_t)> chosen);
    explicit HelpList(std::function<void(size_t)> chosen)
        : rows_([chosen = std::move(chosen)](engine::Node& row) { chosen(static_cast<size_t>(row.tag())); })
    {
    }

private:
    static engine::Ref<engine::Node> makeRow(const std::string& title);

    RowButtons rows_;
};
