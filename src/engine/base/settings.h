#pragma once

#include <map>
#include <string>
#include <string_view>

namespace engine {

/// Small numbers and switches that outlive the program. Changes are kept in memory until `flush`.
class Settings {
public:
    /// The game's own. The host names its file before the game starts.
    static Settings& get();

    Settings() = default;
    /// A missing file holds no setting.
    explicit Settings(std::string path) { open(std::move(path)); }
    void open(std::string path);

    int getInt(std::string_view key, int fallback = 0) const;
    float getFloat(std::string_view key, float fallback = 0) const;
    bool getBool(std::string_view key, bool fallback = false) const;

    void setInt(std::string_view key, int value) { set(key, value); }
    void setFloat(std::string_view key, float value) { set(key, value); }

    /// Writes the file whole or not at all. False when it couldn't be written; the old one then still stands.
    bool flush();

private:
    double get(std::string_view key, double fallback) const;
    void set(std::string_view key, double value);

    std::string path_;
    std::map<std::string, double, std::less<>> values_; // a double holds every int and every float exactly
    bool changed_ = false;
};

} // namespace engine
