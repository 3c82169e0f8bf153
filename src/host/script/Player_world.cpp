// The commands that play the world around the game: its servers, the clock, the phone.

#include "host/script/Player.h"

#include "framework/core/time/Clock.h"
#include "host/Options.h"
#include "host/Server.h"
#include "host/shell/Shell.h"

#include <algorithm>
#include <cstdlib>

namespace host {

Steps Player::offline(Words)
{
    if (!stage_.server()) co_return "there is no server";
    stage_.server()->setOffline(true);
    co_return kHeld;
}

Steps Player::online(Words)
{
    if (!stage_.server()) co_return "there is no server";
    stage_.server()->setOffline(false);
    co_return kHeld;
}

Steps Player::answer(Words words)
{
    if (!stage_.server()) co_return "there is no server";
    if (words[0] == "off") {
        stage_.server()->clearAnswers();
    } else if (words[0] == "lost" && words.size() == 2) {
        stage_.server()->loseAnswer(words[1]);
    } else if (words[0] == "blank" && words.size() == 2) {
        stage_.server()->blankAnswer(words[1]);
    } else if (words[0] == "bent" && words.size() > 1) {
        const auto seed = words.size() > 2 ? std::strtoul(words[2].c_str(), nullptr, 10) : command_->line;
        stage_.server()->bendAnswers(words[1], static_cast<uint32_t>(seed));
    } else if (words[0] == "late" && words.size() == 3 && isNumber(words[2])) {
        stage_.server()->delayAnswers(words[1], number(words[2]));
    } else if (words.size() < 2 || !isNumber(words[0])) {
        co_return "it's written answer STATUS PATH [JSON]";
    } else {
        stage_.server()->setAnswer(std::atoi(words[0].c_str()), words[1], words.size() > 2 ? words[2] : "");
    }
    co_return kHeld;
}

Steps Player::publish(Words words)
{
    if (!stage_.server()) co_return "there is no server";
    const std::string type = words.empty() ? "" : words[0];
    co_return stage_.server()->renewContent(type) ? kHeld : "the game downloads nothing of that type";
}

Steps Player::tellServer(Words words)
{
    std::string line = command_->name;
    for (const std::string& word : words)
        line += " " + word;
    co_return stage_.server() ? stage_.server()->run(line) : "there is no server";
}

Steps Player::clock(Words words)
{
    const std::optional<int64_t> time = parseTime(words[0]);
    if (!time) co_return "that's no time";
    namespace Clock = gorvanBase::Clock;
    Clock::setOffset(Clock::getOffset() + *time - Clock::milliseconds());
    co_return kHeld;
}

Steps Player::background(Words)
{
    stage_.setBackground(true);
    co_return kHeld;
}

Steps Player::foreground(Words)
{
    stage_.setBackground(false);
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::loseContext(Words)
{
    co_return stage_.loseContext() ? kHeld : "there is no new context";
}

Steps Player::restart(Words)
{
    co_return stage_.restart(next_);
}

/// Only waits: `gameHasEnded` knows this line.
Steps Player::ended(Words)
{
    for (int frames = toFrames(kPatience); frames > 0; --frames)
        co_await kNextFrame;
    co_return "the game goes on";
}

Steps Player::complete(Words)
{
    std::string all;
    for (const std::string& name : stage_.missing())
        all += "\n    " + name;
    co_return all.empty() ? kHeld : "the game has asked in vain for:" + all;
}

Steps Player::asked(Words words)
{
    const auto line = std::ranges::find_if(
        asked_, [&](const std::string& one) { return one.find(words[0]) != std::string::npos; });
    if (line == asked_.end()) {
        std::string all = "the game hasn't asked the shell for it; it asked for:";
        for (const std::string& one : asked_) {
            all += "\n    " + one;
        }
        co_return all;
    }
    asked_.erase(line);
    co_return kHeld;
}

Steps Player::service(Words words)
{
    Shell::setAnswer(words[0], words[1]);
    co_return kHeld;
}

Steps Player::follow(Words words)
{
    if (!Shell::followLink(words[0])) co_return "no web page is open";
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::notify(Words words)
{
    Shell::notify(words[0], words[1]);
    co_await kNextFrame;
    co_return kHeld;
}

} // namespace host
