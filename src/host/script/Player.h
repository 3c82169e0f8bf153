#pragma once

#include "engine/base/geometry.h"
#include "engine/files/image.h"
#include "host/Fingers.h"
#include "host/script/Script.h"
#include "host/script/Steps.h"
#include "host/script/Ways.h"

#include <deque>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace host {

class Server;

/// What a script can have done to the running game beside touching it. The host implements it.
class Stage {
public:
    virtual ~Stage() = default;

    /// Hands over the picture of the next frame, if one is drawn.
    virtual void takePicture(std::function<void(const engine::Image&)> taker) = 0;
    /// A request, a download or a picture is on its way, in real time.
    virtual bool othersWork() const = 0;
    virtual void setBackground(bool background) = 0;
    virtual bool loseContext() = 0;
    /// Ends the process as a kill would and starts it again; the script goes on after so many commands.
    /// Returns only when that can't be done, and says why.
    virtual std::string restart(size_t played) = 0;
    /// The pictures, animations, sounds and screens that the game has asked for in vain.
    virtual std::set<std::string> missing() const = 0;
    /// Null when the game runs without servers.
    virtual Server* server() = 0;
    virtual const Ways& ways() const = 0;
};

/// Plays the game by a script, a frame at a time, as a player with eyes and one finger would.
class Player {
public:
    /// What is wrong with the commands, a line each; empty when all can be played.
    static std::string check(const std::vector<Command>& commands);

    /// The commands have been checked. Pictures go to the folder `shots`.
    Player(std::vector<Command> commands, std::string shots, Stage& stage);

    /// After a restart: goes on after so many commands. What they said about the servers holds again.
    void resumeAfter(size_t played);

    /// To be called before each frame. False when the script has ended.
    bool frame();
    /// There will be no more frames. Unless the script is through or expects that, it has failed.
    void gameHasEnded();
    /// Every line held so far.
    bool held() const { return problem_.empty(); }

private:
    using Words = const std::vector<std::string>&;
    struct Verb;
    static const Verb kVerbs[];

    static constexpr float kPatience = 30; ///< seconds that a command waits for something to appear
    static constexpr int kFinger = -2, kSecondFinger = -3; ///< the mouse and real fingers have other numbers
    static constexpr int kTapFrames = 2;
    static int toFrames(float seconds);
    static float number(const std::string& word);
    static bool isNumber(const std::string& word);
    /// In frames: the seconds of the word at `index`, where the line is that long.
    static int patience(Words words, size_t index);

    Steps begin(const Command& command);
    void fail(const Command& command, const std::string& problem);
    /// Other users may open the picture, unlike the player's files.
    static bool save(const engine::Image& picture, const std::string& path);
    void listen();

    // Player_eyes.cpp
    Steps until(Words words);
    Steps untilNot(Words words);
    Steps expect(Words words);
    Steps expectNot(Words words);
    Steps scene(Words words);
    Steps fact(Words words);
    Steps untilFact(Words words);
    Steps rest(Words words);
    Steps shot(Words words);
    Steps film(Words words);
    Steps tree(Words words);

    // Player_hands.cpp
    Steps tap(Words words);
    Steps hold(Words words);
    Steps press(Words words);
    Steps move(Words words);
    Steps release(Words words);
    Steps fingers(Words words);
    Steps drag(Words words);
    Steps scrollTo(Words words);
    Steps onTo(Words words);
    Steps type(Words words);
    Steps back(Words words);
    Steps wait(Words words);
    Steps home(Words words);
    Steps open(Words words);
    Steps quest(Words words);
    Steps tapPlace(engine::Point at, int frames);
    Steps tapThing(std::string what, int frames, float seconds);
    Steps moveFinger(engine::Point to, int frames);

    // Player_whims.cpp
    Steps poke(Words words);
    Steps touchAbout(Words words);
    Steps leave(Words words);
    Steps stroke(engine::Point from, engine::Point to, int frames, std::optional<engine::Point> second);
    Steps disturb(uint32_t chance);
    void countTouches() const;
    void note(std::string deed);

    // Player_battle.cpp
    Steps fling(Words words);
    Steps fight(Words words);
    Steps fightWell(Words words);
    Steps fightUntil(Words words, bool well);
    Steps flingNext(size_t tries);
    Steps sling(engine::Point from, engine::Point goal);
    Steps smash(std::string unit);

    // Player_world.cpp
    Steps offline(Words words);
    Steps online(Words words);
    Steps answer(Words words);
    Steps publish(Words words);
    Steps tellServer(Words words);
    Steps clock(Words words);
    Steps background(Words words);
    Steps foreground(Words words);
    Steps loseContext(Words words);
    Steps restart(Words words);
    Steps ended(Words words);
    Steps complete(Words words);
    Steps asked(Words words);
    Steps service(Words words);
    Steps follow(Words words);
    Steps notify(Words words);

    const std::vector<Command> commands_;
    const std::string shots_;
    Stage& stage_;

    uint32_t chance_ = 0; ///< on the way home; another one after each restart
    size_t next_ = 0;
    const Command* command_ = nullptr; // the running one
    Steps steps_;
    std::string problem_;
    Fingers hand_{kFinger, kSecondFinger};
    /// What the game asked of the shell, until a line of the script has named it.
    std::deque<std::string> asked_;
    /// What `touch-about` and `leave` did last, for whoever reads why they failed.
    std::deque<std::string> deeds_;
    int touches_ = 0; // of this `touch-about`
};

} // namespace host
