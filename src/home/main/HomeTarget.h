#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Where banners and the event button lead. The server names the places by number.
struct HomeTarget {
    std::string_view screen;
    int32_t part = 0; ///< of the stage list; 0 elsewhere

    /// Nothing for numbers that lead nowhere, and for those that don't lead to a screen.
    static std::optional<HomeTarget> ofPage(int32_t page);

    /// `url` is for the page that opens an address, of the web or of another app.
    static void open(int32_t page, const std::string& url);
};
