#pragma once

#include "engine/text/label.h"

namespace Zyn {

/// One line of text in a box. A line that is too long for it runs through to the left, and begins anew.
class Marquee : public engine::Node {
public:
    static constexpr int kForEver = -1;

    /// Times are frames.
    struct Pace {
        int startWait = 60;
        int perLetter = 10;
        int endWait = 60;
        int repeats = kForEver; ///< after the first pass
    };

    static engine::Ref<Marquee> create() { return engine::make<Marquee>(); }

    /// Takes the place of the line that it had.
    void mRun(const std::string& text, const char* font, float fontSize, engine::Size box, const Pace& pace);
    bool mIsRunning() const { return line_ != nullptr; }

private:
    void mSetAction();
    void passEnded();

    engine::Label* line_ = nullptr; // child
    Pace pace_;
};

} // namespace Zyn
