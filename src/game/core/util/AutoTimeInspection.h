#pragma once

#include "engine/text/label.h"

#include <ctime>
#include <string>

/// A text that flows in from the left, stays for a while and flows out to the right. `y` is its upper edge;
/// the times are seconds. The caller adds it.
engine::Ref<engine::Label> gSetFlowMessage(const std::string& text, float y, float inTime, float stayTime,
                                           float outTime);

/// Measures what its block costs the processor, and writes it over the screen while `DebugData::showsTimes`
/// is set:
///
///     const AutoTimeInspection time("CacheTest");
class AutoTimeInspection {
public:
    explicit AutoTimeInspection(std::string label) : label_(std::move(label)) {}
    AutoTimeInspection(const AutoTimeInspection&) = delete;
    AutoTimeInspection& operator=(const AutoTimeInspection&) = delete;
    ~AutoTimeInspection();

private:
    std::clock_t start_ = std::clock();
    std::string label_;
};
