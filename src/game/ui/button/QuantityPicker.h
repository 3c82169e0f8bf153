#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class MenuItem;
}
class KemoLabelTTF;

/// Minus, a number in its box, plus, from left to right or from below. A tap on the box pulls down a list of
/// numbers. Its position is the middle of the box:
///
///     const auto picker = QuantityPicker::create({.limit = owned}, [this](int count) { showPrice(count); });
///     put(this, picker, {238, 299});
///
/// The function may hold the picker's parent: it's called by the picker alone.
class QuantityPicker : public engine::Node {
public:
    /// A part of a list of the screen. A bar over that list gets a finger first. The numbers can be pulled
    /// down even when there's but one.
    struct Row {
        /// The numbers are about to be pulled down: brings the picker to where they have room, and tells
        /// their upper edge on the screen. Without a row they hang at the box.
        std::function<float()> opening;
    };
    struct Options {
        int value = 0;
        int least = 0;
        int limit = 0;
        bool hasList = true;
        /// What the list offers, as far as the limit allows it. Empty: every number.
        std::vector<int> offered{};
        /// Minus and plus go from one of these to the next, too.
        bool hasOnlyOffered = false;
        /// For a picker that scrolls with a list of the screen.
        std::optional<Row> row{};
        int rowsSeen = 5;        ///< of a longer list
        std::string text = "%d"; ///< around the number in the box
        bool isUpright = false;
        std::string boxImage = "cpn_frame_quantity.png";
        float fontSize = 13;
    };
    using Changed = std::function<void(int value)>;

    static engine::Ref<QuantityPicker> create(const Options& options, const Changed& changed)
    {
        return engine::make<QuantityPicker>(options, changed);
    }
    QuantityPicker(Options options, Changed changed);

    int value() const { return options_.value; }
    // These two tell nobody. The value stays within its bounds.
    void setValue(int value);
    void setLimit(int limit);
    void setOffered(const std::vector<int>& values) { options_.offered = values; }

protected:
    bool init() override;

private:
    void pick(int value);
    void step(int direction);
    void showList();
    std::vector<int> offeredValues() const;

    Options options_;
    Changed changed_;
    // Below it in the tree.
    engine::MenuItem *minus_ = nullptr, *box_ = nullptr, *plus_ = nullptr;
    KemoLabelTTF* number_ = nullptr;
};
