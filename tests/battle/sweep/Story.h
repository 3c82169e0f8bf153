#pragma once

#include "tests/battle/AnyBattle.h"

/// A fixed story in which much happens: launches with taps, contacts of all sorts, the enemies' turn, a heal,
/// a death on both sides, reinforcements, a new turn and a second wave. `tell` gives all that can be noticed
/// of it, so that two tellings with different skills can be compared.
class Story : public AnyBattle {
protected:
    /// The skills that take part, as their files have them.
    struct Skills {
        std::string everybodys = "{}"; ///< an ability of all units on both sides
        std::string command = "{}";    ///< the hero's, with which it flies
        std::string leaders = "{}";
        std::function<void()> atStart = [] {};
    };

    Story();
    /// Opens its battle, in which nothing has happened yet.
    void begin(const Skills& skills);
    std::string tell(const Skills& skills);
    /// Whether the story goes otherwise than the `plain` one. It ends where it does.
    bool differs(const Skills& skills, const std::string& plain);
    /// Lines of the log that aren't told.
    std::function<bool(const std::string&)> leavesOut = [](const std::string&) { return false; };
    bool looks = false; ///< whether it is told what one sees and hears
    bool callsCommand = true; ///< whether the hero flies with its command
    /// Before each wave opens.
    std::function<void()> atWave = [] {};
    /// In each frame.
    std::function<void()> atFrame = [] {};

    static std::string fileOf(int skill);
    int ability_, command_, leaders_; // the skills' ids
    const int given_ = skill("{}"); ///< for a skill that comes with a state

private:
    bool isThere(const std::string& name) const;
    void happens(int launch);
    void noteField();
    void noteScreen();
    bool goesOn() override;

    std::string told_;
    size_t linesTold_ = 0;
    const std::string* plain_ = nullptr;
    int frame_ = 0;
    uint64_t wave_ = 0;
};
