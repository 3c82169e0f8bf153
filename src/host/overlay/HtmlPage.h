#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <memory>
#include <string>

namespace host {

/// A page of HTML, laid out and made into nodes: labels, coloured boxes and sprites. One pixel of its style
/// sheets is one point. It runs no scripts, and its corners are all square.
class HtmlPage : public engine::Node {
public:
    /// The bytes of a picture or style sheet that the page names, as it names it; null while there are none.
    using Source = std::function<const std::string*(const std::string& link)>;

    /// It's as wide as the view, and at least as high.
    HtmlPage(const std::string& html, engine::Size view, Source source);
    ~HtmlPage() override;

    /// False for a page that the layout can't bear: one too long, too deep or with too many tables in tables.
    /// It stays empty.
    bool isLaidOut() const { return isLaidOut_; }

    /// Where the link at a place in this node leads, as the page spells it; empty when there is none.
    std::string linkAt(engine::Point place) const;

private:
    class Painter;
    std::unique_ptr<Painter> painter_;
    const bool isLaidOut_;
};

} // namespace host
