#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace gorvanBase::util {

/// Tells how the time of a frame divides among four tags, for the line of figures on the screen.
///
/// Tags nest: what runs inside another tag counts for the inner one only. Ten periods are kept; averages and
/// maxima are over them. Other tags than 0 to 3 are ignored.
class GXTagTimer {
public:
    static constexpr int kTags = 4;
    static constexpr int kPeriods = 10;

    static GXTagTimer& globalInstance();

    void start(int tag);
    void stop();
    void stopAll();
    /// -1 when none runs.
    int getCurrentTag() const { return active_.empty() ? -1 : active_.back(); }

    /// The milliseconds of a tag in this period.
    double getLog(int tag) const;
    void setLog(int tag, double milliseconds);

    /// Works out averages and, at the tenth period, maxima.
    void calcLog();
    double getLogAverage(int tag) const;
    double getLogMax(int tag) const;

    /// Ends all tags and begins the next period.
    void cleanup();

    /// Counts for a tag as long as it lives.
    class scope {
    public:
        explicit scope(int tag) { globalInstance().start(tag); }
        ~scope() { globalInstance().stop(); }
        scope(const scope&) = delete;
        scope& operator=(const scope&) = delete;
    };

private:
    /// Gives the time since the last mark to the current tag.
    void mark();

    std::vector<int> active_;
    int64_t marked_ = 0; // microseconds
    int period_ = 0;
    std::array<std::array<double, kTags>, kPeriods> log_ = {};
    std::array<double, kTags> average_ = {};
    std::array<double, kTags> maximum_ = {};
};

} // namespace gorvanBase::util
