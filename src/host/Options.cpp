#include "host/Options.h"

#include <algorithm>
#include <charconv>
#include <ctime>

namespace host {

namespace {

constexpr int64_t kJapanAheadOfGreenwich = 9 * 3600;

struct Flag {
    const char* name;
    bool Options::*field;
};
constexpr Flag kFlags[] = {
    {"--headless", &Options::headless},
    {"--fast", &Options::fast},
    {"--skip-drawing", &Options::skipDrawing},
    {"--fresh-data", &Options::freshData},
};

struct Text {
    const char* name;
    std::string Options::*field;
};
constexpr Text kTexts[] = {
    {"--script", &Options::script}, {"--shots", &Options::shots},   {"--data", &Options::data},
    {"--stats", &Options::stats},   {"--player", &Options::player}, {"--open", &Options::open},
    {"--log", &Options::log},
};

template <typename Number>
std::optional<Number> toNumber(const std::string& text)
{
    Number number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

bool takeFlag(Options& options, const std::string& name)
{
    for (const Flag& flag : kFlags) {
        if (name == flag.name) return options.*flag.field = true;
    }
    return false;
}

/// False when the option is unknown or its value makes no sense.
bool takeValue(Options& options, const std::string& name, const std::string& value)
{
    for (const Text& text : kTexts) {
        if (name != text.name) continue;
        options.*text.field = value;
        return !value.empty();
    }
    if (name == "--window") return (options.window = parseWindowSize(value)).has_value();
    if (name == "--seed") return (options.seed = toNumber<uint64_t>(value)).has_value();
    if (name == "--now") return (options.now = parseTime(value)).has_value();
    if (name == "--missing") {
        options.missing.insert(value);
        return true;
    }
    if (name == "--resume-clock") return (options.resumeClock = toNumber<int64_t>(value)).has_value();
    if (name == "--resume-after") {
        options.resumeAfter = toNumber<size_t>(value).value_or(0);
        return options.resumeAfter > 0;
    }
    return false;
}

} // namespace

std::optional<Options> Options::parse(const std::vector<std::string>& arguments, std::string& problem)
{
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (takeFlag(options, name)) continue;
        if (i + 1 < arguments.size() && takeValue(options, name, arguments[i + 1])) {
            ++i;
            continue;
        }
        problem =
            "I don't understand \"" + name + (i + 1 < arguments.size() ? " " + arguments[i + 1] : "") + '"';
        return std::nullopt;
    }
    return options;
}

std::vector<std::string> Options::arguments() const
{
    std::vector<std::string> result;
    for (const Flag& flag : kFlags) {
        if (this->*flag.field) result.push_back(flag.name);
    }
    auto add = [&result](const char* name, const std::string& value) {
        result.insert(result.end(), {name, value});
    };
    for (const Text& text : kTexts) {
        if (!(this->*text.field).empty()) add(text.name, this->*text.field);
    }
    if (window) add("--window", std::to_string(window->width) + 'x' + std::to_string(window->height));
    if (seed) add("--seed", std::to_string(*seed));
    if (resumeClock) add("--resume-clock", std::to_string(*resumeClock));
    if (resumeAfter) add("--resume-after", std::to_string(resumeAfter));
    for (const std::string& name : missing)
        add("--missing", name);
    return result;
}

std::optional<int64_t> parseTime(const std::string& text)
{
    for (const char* format : {"%Y-%m-%d %H:%M:%S", "%Y-%m-%d %H:%M", "%Y-%m-%d"}) {
        std::tm parts = {};
        const char* end = strptime(text.c_str(), format, &parts);
        if (end && *end == '\0') return (timegm(&parts) - kJapanAheadOfGreenwich) * 1000;
    }
    return std::nullopt;
}

std::optional<WindowSize> parseWindowSize(const std::string& text)
{
    const size_t cross = std::min(text.find('x'), text.size());
    const auto width = toNumber<int>(text.substr(0, cross));
    const auto height = toNumber<int>(text.substr(std::min(cross + 1, text.size())));
    constexpr int kLargest = 4096; // what every graphics card can draw
    if (!width || !height || std::min(*width, *height) < 1 || std::max(*width, *height) > kLargest)
        return std::nullopt;
    return WindowSize{*width, *height};
}

} // namespace host
