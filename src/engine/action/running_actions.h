#pragma once

#include "engine/action/action.h"

#include <vector>

namespace engine {

/// All actions that run or wait anywhere, in order of start. Only points to them: their nodes hold them.
class RunningActions {
public:
    static RunningActions& get();

    /// Moves everything on by one frame that has begun and may go on.
    void step();
    /// Begins what was started in this frame, or whose node has entered the stage in it.
    void begin();

    /// Draws the node off its place in this frame; the next `step` puts it back.
    void shake(Node& node, Point offset);

private:
    friend class NodeActions;

    void add(Action& action);
    void forget(Action& action);
    void advance(Action& action, double seconds, bool beginning);
    void closeGaps();
    void endShakes();

    std::vector<Action*> actions_; // null: ended
    std::vector<Weak<Node>> shaken_;
    bool hasGaps_ = false;
};

/// The actions of one node, which holds them.
class NodeActions {
public:
    explicit NodeActions(Node& node) : node_(node) {}
    ~NodeActions() { stopAll(); }
    NodeActions(const NodeActions&) = delete;
    NodeActions& operator=(const NodeActions&) = delete;

    Action* run(const Ref<Action>& action);
    void stop(Action* action);
    void stopAll();
    Action* find(int tag) const;
    bool empty() const { return actions_.empty(); }

    void setPaused(bool paused) { paused_ = paused; }
    /// Whether actions may move the node now.
    bool mayRun() const { return !paused_ && node_.isOnStage(); }

private:
    friend class RunningActions;

    Node& node_;
    std::vector<Ref<Action>> actions_;
    bool paused_ = false;
};

} // namespace engine
