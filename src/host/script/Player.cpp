#include "host/script/Player.h"

#include "framework/core/time/Clock.h"
#include "host/script/ScreenView.h"
#include "host/shell/Shell.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <sstream>

namespace host {

namespace {

constexpr int kFramesPerSecond = 60;
constexpr size_t kLongestRecord = 1000;

} // namespace

/// A word of the script language.
struct Player::Verb {
    const char* name;
    size_t fewest;
    size_t most;
    Steps (Player::*steps)(Words);
    const char* usage;
    size_t numbers = 0;  ///< how many stand at the end when all words are there
    bool orText = false; ///< one text may stand in the place of the first two, X and Y

    bool fits(Words words) const
    {
        if (words.size() < fewest || words.size() > most) return false;
        const size_t missing = (most - words.size()) * (orText ? 2 : 1);
        const size_t last = numbers - std::min(numbers, missing);
        return std::all_of(words.end() - static_cast<ptrdiff_t>(last), words.end(), isNumber);
    }
};

const Player::Verb Player::kVerbs[] = {
    {"until", 1, 2, &Player::until, "until \"TEXT\" [SECONDS]", 1},
    {"until-not", 1, 2, &Player::untilNot, "until-not \"TEXT\" [SECONDS]", 1},
    {"fact", 3, 3, &Player::fact, "fact \"NAME\" = NUMBER, or with != < <= > >=", 1},
    {"until-fact", 3, 4, &Player::untilFact, "until-fact \"NAME\" = NUMBER [SECONDS]", 2},
    {"rest", 0, 0, &Player::rest, "rest"},
    {"tap", 1, 2, &Player::tap, "tap \"TEXT\", or: tap X Y", 2, true},
    {"hold", 2, 3, &Player::hold, "hold X Y SECONDS, or: hold \"TEXT\" SECONDS", 3, true},
    {"drag", 5, 5, &Player::drag, "drag X Y TO-X TO-Y SECONDS", 5},
    {"press", 1, 2, &Player::press, "press \"TEXT\", or: press X Y", 2, true},
    {"move", 2, 3, &Player::move, "move X Y [SECONDS]", 3},
    {"release", 0, 0, &Player::release, "release"},
    {"fingers", 1, 1, &Player::fingers, "fingers 1, or: fingers 2", 1},
    {"scroll-to", 1, 1, &Player::scrollTo, "scroll-to \"TEXT\""},
    {"home", 0, 0, &Player::home, "home"},
    {"open", 1, 1, &Player::open, "open CLASS"},
    {"fling", 1, 3, &Player::fling, "fling [UNIT] TARGET, or: fling UNIT X Y"},
    {"fight", 1, 2, &Player::fight, "fight \"TEXT\" [TURNS]", 1},
    {"fight-well", 1, 2, &Player::fightWell, "fight-well \"TEXT\" [TURNS]", 1},
    {"quest", 1, 1, &Player::quest, "quest ID", 1},
    {"on-to", 1, 1, &Player::onTo, "on-to \"TEXT\""},
    {"poke", 1, 2, &Player::poke, "poke \"TEXT\" [SECONDS]", 1},
    {"touch-about", 1, 2, &Player::touchAbout, "touch-about TOUCHES [SEED]", 2},
    {"leave", 0, 0, &Player::leave, "leave"},
    {"type", 1, 1, &Player::type, "type \"TEXT\""},
    {"back", 0, 0, &Player::back, "back"},
    {"wait", 1, 1, &Player::wait, "wait SECONDS", 1},
    {"shot", 1, 1, &Player::shot, "shot NAME"},
    {"film", 2, 2, &Player::film, "film NAME SECONDS", 1},
    {"tree", 0, 0, &Player::tree, "tree"},
    {"expect", 1, 1, &Player::expect, "expect \"TEXT\""},
    {"expect-not", 1, 1, &Player::expectNot, "expect-not \"TEXT\""},
    {"scene", 1, 1, &Player::scene, "scene CLASS"},
    {"offline", 0, 0, &Player::offline, "offline"},
    {"online", 0, 0, &Player::online, "online"},
    {"answer", 1, 3, &Player::answer,
     "answer STATUS PATH [JSON], or: answer lost PATH, answer blank PATH, answer late PATH SECONDS, "
     "answer bent PATH [SEED], answer off"},
    {"publish", 0, 1, &Player::publish, "publish [TYPE]"},
    {"give", 2, 3, &Player::tellServer, "give TYPE [ID] NUMBER", 2},
    {"send", 2, 3, &Player::tellServer, "send TYPE [ID] NUMBER", 2},
    {"set", 2, 3, &Player::tellServer, "set FIELD VALUE"},
    {"has", 2, 3, &Player::tellServer, "has FIELD [ID] VALUE"},
    {"clock", 1, 1, &Player::clock, "clock \"2026-01-11 04:00:01\""},
    {"background", 0, 0, &Player::background, "background"},
    {"foreground", 0, 0, &Player::foreground, "foreground"},
    {"lose-context", 0, 0, &Player::loseContext, "lose-context"},
    {"restart", 0, 0, &Player::restart, "restart"},
    {"ended", 0, 0, &Player::ended, "ended"},
    {"complete", 0, 0, &Player::complete, "complete"},
    {"asked", 1, 1, &Player::asked, "asked \"toast: TEXT\""},
    {"service", 2, 2, &Player::service, "service NAME ANSWER"},
    {"follow", 1, 1, &Player::follow, "follow LINK"},
    {"notify", 2, 2, &Player::notify, "notify KEY \"MESSAGE\""},
};

int Player::toFrames(float seconds)
{
    return std::max(1, static_cast<int>(std::lround(seconds * kFramesPerSecond)));
}

float Player::number(const std::string& word)
{
    return std::strtof(word.c_str(), nullptr);
}

bool Player::isNumber(const std::string& word)
{
    char* end = nullptr;
    std::strtof(word.c_str(), &end);
    return !word.empty() && *end == '\0';
}

int Player::patience(Words words, size_t index)
{
    return toFrames(index < words.size() ? number(words[index]) : kPatience);
}

std::string Player::check(const std::vector<Command>& commands)
{
    std::string problems;
    for (const Command& command : commands) {
        const Verb* verb = std::ranges::find(kVerbs, command.name, &Verb::name);
        if (verb == std::end(kVerbs)) {
            problems += command.describe() + "\n  there is no such command\n";
        } else if (command.isMisquoted) {
            problems += command.describe() + "\n  a quotation mark is missing\n";
        } else if (!verb->fits(command.words)) {
            problems += command.describe() + "\n  it's written " + verb->usage + '\n';
        } else if ((verb->steps == &Player::shot || verb->steps == &Player::film) &&
                   command.words[0].find('/') != std::string::npos) {
            problems += command.describe() + "\n  a picture's name leads to no other folder\n";
        } else if (verb->steps == &Player::ended && &command != &commands.back()) {
            problems += command.describe() + "\n  nothing can follow it\n";
        }
    }
    return problems;
}

Player::Player(std::vector<Command> commands, std::string shots, Stage& stage)
    : commands_(std::move(commands)), shots_(std::move(shots)), stage_(stage)
{
}

void Player::resumeAfter(size_t played)
{
    if (played > 0) chance_ = static_cast<uint32_t>(gorvanBase::Clock::seconds());
    for (; next_ < std::min(played, commands_.size()); ++next_) {
        command_ = &commands_[next_];
        if (command_->name == "offline" || command_->name == "online" || command_->name == "answer" ||
            command_->name == "publish")
            begin(*command_).advance();
    }
}

bool Player::frame()
{
    listen();
    while (held()) {
        if (!steps_) {
            if (next_ == commands_.size()) return false;
            command_ = &commands_[next_++];
            steps_ = begin(*command_);
        }
        if (!steps_.advance()) break;
        if (!steps_.problem().empty()) fail(*command_, steps_.problem());
        steps_ = {};
    }
    return held();
}

void Player::gameHasEnded()
{
    const size_t unplayed = commands_.size() - next_;
    if (!held() || (!steps_ && unplayed == 0)) return;
    // The tap that ends the game is still under way then.
    if (unplayed <= 1 && commands_.back().name == "ended") return;
    problem_ = "the game has ended";
    // Who touches everything also closes the game, and opens it again.
    if (steps_ && command_->name == "touch-about") {
        countTouches();
        problem_ = stage_.restart(next_);
    }
    if (steps_ && command_->name == "leave") problem_ = stage_.restart(next_ - 1);
    std::printf("%s\n  %s\n", (steps_ ? *command_ : commands_[next_]).describe().c_str(), problem_.c_str());
}

Steps Player::begin(const Command& command)
{
    return (this->*std::ranges::find(kVerbs, command.name, &Verb::name)->steps)(command.words);
}

void Player::fail(const Command& command, const std::string& problem)
{
    problem_ = problem;
    const std::string path = shots_ + "/failed.png";
    stage_.takePicture([path](const engine::Image& picture) { save(picture, path); });
    std::printf("%s\n  %s\n%s  picture: %s\n", command.describe().c_str(), problem.c_str(),
                ScreenView::describe().c_str(), path.c_str());
    if (!deeds_.empty()) std::printf("  last touches:\n");
    for (const std::string& deed : deeds_)
        std::printf("    %s\n", deed.c_str());
    std::fflush(stdout);
}

/// Takes what the game has asked of the shell since the last frame.
void Player::listen()
{
    std::istringstream record(Shell::takeRecord());
    for (std::string line; std::getline(record, line);) {
        asked_.push_back(line);
    }
    while (asked_.size() > kLongestRecord) {
        asked_.pop_front();
    }
}

} // namespace host
