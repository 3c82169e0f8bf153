#pragma once

#include "engine/base/geometry.h"
#include "host/script/Script.h"
#include "host/script/Steps.h"

#include <deque>
#include <set>
#include <string>
#include <vector>

namespace host {

class Server;

/// What a script can have done to the running game beside touching it. The host implements it.
class Stage {
public:
    virtual ~Stage() = default;

    /// Saves the picture of the next frame.
    virtual void savePicture(const std::string& path) = 0;
    /// Afterwards: whether it could be drawn and written.
    virtual bool pictureIsSaved() const = 0;
    virtual void setBackground(bool background) = 0;
    virtual bool loseContext() = 0;
    /// Ends the process as a kill would and starts it again; the script goes on behind `line`.
    virtual void restart(size_t line) = 0;
    /// The pictures, animations and sounds that the game has asked for in vain.
    virtual std::set<std::string> missing() const = 0;
    /// Null when the game runs without servers.
    virtual Server* server() = 0;
};

/// Plays the game by a script, a frame at a time, as a player with eyes and one finger would.
class Player {
public:
    /// `name` is what problems are reported with. Pictures go to the folder `shots`.
    Player(std::string name, std::vector<Command> commands, std::string shots, Stage& stage);

    /// After a restart: goes on behind this line. What was said about the servers before it holds again.
    void resumeBehind(size_t line);

    /// To be called before each frame. False when the script has ended.
    bool frame();
    /// Every line held so far.
    bool held() const { return problem_.empty(); }

private:
    using Words = const std::vector<std::string>&;
    struct Verb;
    static const Verb kVerbs[];

    Steps begin(const Command& command);
    void fail(const Command& command, const std::string& problem);
    void listen();

    Steps until(Words words);
    Steps tap(Words words);
    Steps hold(Words words);
    Steps drag(Words words);
    Steps poke(Words words);
    Steps type(Words words);
    Steps back(Words words);
    Steps wait(Words words);
    Steps shot(Words words);
    Steps tree(Words words);
    Steps expect(Words words);
    Steps expectNot(Words words);
    Steps scene(Words words);
    Steps offline(Words words);
    Steps online(Words words);
    Steps answer(Words words);
    Steps clock(Words words);
    Steps background(Words words);
    Steps foreground(Words words);
    Steps loseContext(Words words);
    Steps restart(Words words);
    Steps complete(Words words);
    Steps asked(Words words);
    Steps service(Words words);
    Steps follow(Words words);
    Steps notify(Words words);

    Steps tapPlace(engine::Point at, int frames);
    Steps tapThing(std::string what, int frames);

    const std::string name_;
    const std::vector<Command> commands_;
    const std::string shots_;
    Stage& stage_;

    size_t next_ = 0;
    const Command* command_ = nullptr; // the running one
    Steps steps_;
    std::string problem_;
    std::deque<std::string>
        asked_; // what the game asked of the shell, until a line of the script has named it
};

} // namespace host
