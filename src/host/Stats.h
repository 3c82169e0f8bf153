#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace host {

/// What a run has cost, for `--stats`.
class Stats {
public:
    /// `missing` is what was so before a restart.
    explicit Stats(std::set<std::string> missing) : missing_(std::move(missing)) {}

    /// Around the frame's work, on the frame thread.
    void beginFrame();
    void endFrame();
    /// Every line of the log passes here, on any thread: it tells which pictures, animations, sounds and
    /// screens were missing.
    void readLogLine(const std::string& line);
    std::set<std::string> missing() const;

    bool save(const std::string& path) const;

private:
    struct Screen {
        uint32_t dearestOpening = 0; // the frame in which it appeared
        std::vector<uint32_t> laterFrames;
    };

    std::vector<uint32_t> frameMicroseconds_;
    int64_t frameBegan_ = 0;
    int mostDrawCalls_ = 0;
    size_t mostNodes_ = 0;
    int mostTextures_ = 0;
    size_t mostTextureBytes_ = 0;
    std::map<std::string, Screen> screens_;
    Screen* screen_ = nullptr; // that is shown now
    uint64_t lastScene_ = 0;   // its id: a new screen may take the place of the old one in memory

    mutable std::mutex mutex_; // guards what follows
    std::set<std::string> missing_;
};

} // namespace host
