#pragma once

#include <cstdint>

/// A quest that the player was in when the game ended. The quest's own code keeps it and names itself here;
/// before that, there is none.
class InterruptedQuest {
public:
    enum class Kind { Quest, Area, Floor };

    virtual ~InterruptedQuest() = default;

    virtual bool exists() const = 0;
    /// By which the server knows it.
    virtual int64_t challengeId() const = 0;
    /// False when another version of the game has saved it. Then it can only be discarded.
    virtual bool isReadable() const = 0;
    /// It's paid for, and the server hasn't been told of its end.
    virtual bool isRunning() const = 0;
    virtual Kind kind() const = 0;
    /// What was won in it is lost, unless the server has counted it already.
    virtual void discard() = 0;

    /// Goes on where it ended: opens the quest's own screen. The stage maps have been loaded by then.
    virtual void resume() = 0;

    /// The one that was named, which must live on; null when there is none to go back to.
    static InterruptedQuest* get();
    static void use(InterruptedQuest* quest);
};
