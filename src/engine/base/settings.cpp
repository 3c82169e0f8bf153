#include "engine/base/settings.h"

#include "engine/base/immortal.h"
#include "engine/base/log.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <limits>

#include <fcntl.h>
#include <unistd.h>

namespace engine {

namespace {

/// Writes the bytes and waits until they're on the disk, so that a rename never brings an empty file forward.
bool writeThrough(const std::string& path, std::string_view bytes)
{
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    bool isWritten = true;
    while (isWritten && !bytes.empty()) {
        const ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count > 0)
            bytes.remove_prefix(static_cast<size_t>(count));
        else
            isWritten = count < 0 && errno == EINTR;
    }
    isWritten = isWritten && ::fsync(file) == 0;
    return ::close(file) == 0 && isWritten;
}

} // namespace

Settings& Settings::get()
{
    static Settings& settings = immortal<Settings>();
    return settings;
}

/// One setting a line: its value, a space, and its name up to the end of the line.
void Settings::open(std::string path)
{
    path_ = std::move(path);
    values_.clear();
    changed_ = false;
    std::ifstream file(path_);
    for (std::string line; std::getline(file, line);) {
        double value = 0;
        const auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), value);
        if (error != std::errc() || std::isnan(value)) continue;
        if (end == line.data() + line.size() || *end != ' ') continue;
        values_[line.substr(static_cast<size_t>(end - line.data()) + 1)] = value;
    }
}

bool Settings::flush()
{
    if (!changed_) return true;
    if (path_.empty()) return false; // nobody has said where
    std::string text;
    for (const auto& [key, value] : values_) {
        char number[32];
        text.append(number, std::to_chars(number, number + sizeof number, value).ptr);
        text += ' ' + key + '\n';
    }
    const std::string fresh = path_ + ".new";
    std::error_code error;
    if (writeThrough(fresh, text))
        std::filesystem::rename(fresh, path_, error);
    else
        error = std::make_error_code(std::errc::io_error);
    if (error)
        log("The settings can't be written: " + path_);
    else
        changed_ = false;
    return !error;
}

double Settings::get(std::string_view key, double fallback) const
{
    const auto found = values_.find(key);
    return found == values_.end() ? fallback : found->second;
}

int Settings::getInt(std::string_view key, int fallback) const
{
    using Limits = std::numeric_limits<int>;
    const double value = get(key, fallback);
    return static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

float Settings::getFloat(std::string_view key, float fallback) const
{
    return static_cast<float>(get(key, fallback));
}

bool Settings::getBool(std::string_view key, bool fallback) const
{
    return get(key, fallback) != 0;
}

void Settings::set(std::string_view key, double value)
{
    const auto [place, isNew] = values_.try_emplace(std::string(key), value);
    changed_ |= isNew || place->second != value;
    place->second = value;
}

} // namespace engine
