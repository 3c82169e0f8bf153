#pragma once

#include "engine/scene/node.h"
#include "host/overlay/PageLayout.h"
#include "host/overlay/PageMark.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace host {

/// A page of HTML as nodes: labels, coloured boxes and sprites. One pixel of its style sheets is one point.
/// It runs no scripts, and its corners are all square.
class HtmlPage : public engine::Node {
public:
    /// What a `PageLayouter` made of it for this view, with the same files. It's as wide as the view, and at
    /// least as high.
    HtmlPage(std::string_view layout, engine::Size view, const PageFiles& files);

    /// The links of pictures and style sheets that the page would look better with.
    const std::vector<std::string>& missing() const { return missing_; }

    /// Where the link at a place in this node leads, as the page spells it; empty when there is none.
    std::string linkAt(engine::Point place) const;

private:
    void add(const PageMark& mark, const std::string& text, const PageFiles& files);
    engine::Rect placeOf(const PageMark& mark) const;

    std::vector<std::string> missing_;
    std::vector<std::pair<engine::Rect, std::string>> links_;
};

} // namespace host
