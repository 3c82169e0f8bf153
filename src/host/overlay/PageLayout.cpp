#include "host/overlay/PageLayout.h"

#include "engine/text/font_list.h"
#include "host/overlay/PageSource.h"

#include <filesystem>

using namespace engine;

namespace host {

namespace {

// A manual of 660 KB takes 0.7 s, and its layout 1 MB.
constexpr int kLongestSeconds = 2;
constexpr uint64_t kMostMemory = 512 << 20;
constexpr size_t kLongestLayout = 2 << 20; // all that is in it becomes nodes of the game

/// Beside the program that runs.
std::filesystem::path layoutProgram()
{
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "page_layout";
}

std::string usualFonts()
{
    std::vector<std::string_view> fonts;
    for (const auto& face : facesFor(""))
        fonts.emplace_back(reinterpret_cast<const char*>(face->file().data()), face->file().size());
    return packFonts(fonts);
}

} // namespace

PageLayouter::PageLayouter() : process_(layoutProgram(), usualFonts(), kLongestSeconds, kMostMemory)
{
    process_.begin();
}

std::optional<std::string> PageLayouter::layOut(const std::string& html, Size view, const PageFiles& files)
{
    PageSource source{.view = view, .html = html};
    for (const auto& [link, file] : files) {
        const Size points = file.picture ? file.picture->size() : Size();
        source.files[link] = {points * 2, file.sheet}; // in pixels
    }
    auto layout = process_.ask(source.pack());
    if (layout && (layout->empty() || layout->size() > kLongestLayout)) layout.reset();
    return layout;
}

} // namespace host
