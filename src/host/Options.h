#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace host {

/// In pixels.
struct WindowSize {
    int width = 0;
    int height = 0;
};

/// What the player asked for on the command line; `./play --help` explains each.
struct Options {
    bool headless = false;
    bool fast = false;
    bool skipDrawing = false;
    std::string script;
    std::string shots = ".";
    std::string data; // empty: the player's own folder; headless a fresh one
    std::string stats;
    std::string log;    // a file; empty: the usual one, with less in it
    std::string player; // a prepared one
    std::string open;   // a screen
    std::optional<WindowSize> window;
    std::optional<uint64_t> seed;
    std::optional<int64_t> now; // milliseconds since 1970

    /// The folder of the player's files was made for this run, and goes with it.
    bool freshData = false;
    /// After a restart: how many commands of the script have been played, what the clock showed, and what the
    /// game had asked for in vain.
    size_t resumeAfter = 0;
    std::optional<int64_t> resumeClock;
    std::set<std::string> missing;

    /// Nothing when the arguments make no sense; `problem` then says why.
    static std::optional<Options> parse(const std::vector<std::string>& arguments, std::string& problem);
    /// The arguments that lead to the same options.
    std::vector<std::string> arguments() const;
};

/// Milliseconds since 1970 of a time like "2026-01-10 12:00" or "2026-01-10 12:00:30" in Japan.
std::optional<int64_t> parseTime(const std::string& text);
/// Of a text like "640x1386".
std::optional<WindowSize> parseWindowSize(const std::string& text);

} // namespace host
