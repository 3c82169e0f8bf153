#pragma once

#include "debug/tools/DebugMenu.h"
#include "engine/text/label.h"
#include "game/core/json/JSON.h"

#include <string>
#include <vector>

/// A story scene in the developers' lists, or a chapter with a list of its own.
struct DebugScenarioInfo {
    std::string title;
    std::string scenario; ///< the script's name without its ending, or the file of the chapter's list
    int32_t stage = 0;    ///< whose pictures are needed

    /// "list" of an answer; empty when an entry lacks its title or its scenario.
    static std::vector<DebugScenarioInfo> readList(JSON::Value answer);
    /// Plays it, for no quest.
    void play() const;
};

/// A list of them, ten to a page, and a line that tells when the server doesn't answer. The screen asks it in
/// each frame what was chosen.
class ScenarioMenu : public engine::Node {
public:
    using List = std::vector<DebugScenarioInfo>;
    enum Level { kChapters, kScenarios };

    /// From its first page on.
    void show(const List& list, Level level);
    Level level() const { return level_; }

    static constexpr int kNothing = -1, kBack = -2;
    /// Or the index of an entry.
    int chosen();

    enum kConnectStatus { kIdle = 0, kConnecting = 1, kFailed = 2 };
    void setConnectStatus(kConnectStatus status);

protected:
    bool init() override;

private:
    /// The numbers of the lines.
    enum Line { kPreviousPage = 3, kNextPage = 4, kFirstEntry = 6, kLastEntry = 15, kBackLine = 16 };
    static constexpr int kEntries = kLastEntry - kFirstEntry + 1;

    int count() const { return static_cast<int>(list_.size()); }
    int lastPage() const { return list_.empty() ? 0 : (count() - 1) / kEntries; }
    void fillLines();

    List list_;
    Level level_ = kChapters;
    int page_ = 0;
    // Children
    DebugMenu* lines_ = nullptr;
    DebugMenu* pages_ = nullptr;
    engine::Label* status_ = nullptr;
};
