#pragma once

#include "engine/base/geometry.h"
#include "engine/render/texture.h"
#include "framework/core/threading/SeparateProcess.h"

#include <chrono>
#include <map>
#include <optional>
#include <string>

namespace host {

/// A picture or style sheet that a page names.
struct PageFile {
    std::string sheet;
    engine::Ref<engine::Texture> picture; // null for a style sheet
};
/// Those that have come, by the link that the page gives them.
using PageFiles = std::map<std::string, PageFile>;

/// Lays out one page of HTML, in a process of its own (src/host/layout/). Pages come from outside, some take
/// hours or all memory, and nobody can tell which: so each is tried, and given up after two seconds.
///
/// Who takes the process over by a page knows the page, its files and the game's fonts, and can make the game
/// fetch any address: so no other page may be laid out by the same one.
class PageLayouter {
public:
    /// The process knows the fonts that are there now. It starts meanwhile: do it while the page is fetched.
    PageLayouter();

    /// The marks of the page in the order of painting (PageMark.h); nothing for one that asks for too much.
    std::optional<std::string> layOut(const std::string& html, engine::Size view, const PageFiles& files);

    /// What its process has computed in its life. It may be another one after a page that was given up.
    std::chrono::nanoseconds computed() { return process_.computed(); }

private:
    gorvanBase::Threading::SeparateProcess process_;
};

} // namespace host
