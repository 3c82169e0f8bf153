#pragma once

/// A quest that the player was in when the game ended. The quest's own code keeps it and names itself here;
/// before that, there is none.
class InterruptedQuest {
public:
    enum class Kind { Quest, Area, Floor };

    virtual ~InterruptedQuest() = default;

    virtual bool exists() const = 0;
    virtual Kind kind() const = 0;
    /// What was won in it is lost.
    virtual void discard() = 0;

    /// Goes on where it ended: opens the quest's own screen. The stage maps have been loaded by then.
    virtual void resume() = 0;

    /// The one that was named, which must live on; null when there is none to go back to.
    static InterruptedQuest* get();
    static void use(InterruptedQuest* quest);
};
