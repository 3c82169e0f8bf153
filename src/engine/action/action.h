#pragma once

#include "engine/action/easing.h"
#include "engine/scene/node.h"

namespace engine {

/// Something that a node does by itself for a while: moves, fades, waits, calls back. `actions.h` has them
/// all.
///
/// An action object runs on one node at a time. `Node::run` and the actions that hold others copy one that is
/// already in use.
class Action : public Object {
public:
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    /// An action of the same kind that hasn't run yet.
    virtual Ref<Action> copy() const = 0;
    /// Endless for `forever`.
    virtual float duration() const { return 0; }
    /// Another node or another action has it; whoever wants the same takes a copy.
    bool isInUse() const { return home_ || isHeld_ || isAdvancing_; }

protected:
    Action() = default;
    Action(const Action& other) : Object(other), tag_(other.tag_) {}

    /// The time that one step may use up. Who ends early leaves the rest to the next.
    struct Moment {
        double seconds;
        /// The first look at an action, in the frame of its `run`: nothing may call back yet.
        bool beginning;
        const Action& root;

        /// False once a callback has stopped, paused or taken away the node on which all this runs.
        bool goesOn() const { return root.mayRun(); }
    };

    /// Gets ready for a new run on `node`. The node stays as it is.
    virtual void rewind(Node* node) = 0;
    /// Uses up time. True when it has ended, and not before.
    virtual bool advance(Moment& moment) = 0;

    // For actions that hold others.
    static Ref<Action> adopt(const Ref<Action>& action);
    static void rewind(Action& action, Node* node) { action.rewind(node); }
    static bool advance(Action& action, Moment& moment) { return action.advance(moment); }

private:
    friend class NodeActions;
    friend class RunningActions;
    enum class State : uint8_t { Idle, Waiting, Running };

    bool mayRun() const;
    int tag_ = kNoTag;
    State state_ = State::Idle;
    bool isHeld_ = false;         // by another action, for good
    bool isAdvancing_ = false;    // its own callback is running
    NodeActions* home_ = nullptr; // null while it doesn't run
    size_t place_ = 0;            // among the running actions
};

/// An action that takes time. Own kinds derive from it:
///
///     class GaugeTo : public IntervalAction {
///     public:
///         GaugeTo(float seconds, int value) : IntervalAction(seconds), to_(value) {}
///         Ref<Action> copy() const override { return make<GaugeTo>(*this); }
///
///     private:
///         void onStart(Node* node) override { gauge_ = as<Gauge>(node); from_ = gauge_->value(); }
///         void onStep(float p) override { gauge_->setValue(from_ + (to_ - from_) * p); }
///         …
///     };
class IntervalAction : public Action {
public:
    explicit IntervalAction(float seconds) : duration_(seconds) {}
    IntervalAction(const IntervalAction& other)
        : Action(other), duration_(other.duration_), easing_(other.easing_)
    {
    }

    float duration() const override { return duration_; }
    float elapsed() const { return static_cast<float>(elapsed_); }
    /// Bends the progress, on top of what bends it already.
    void ease(Easing easing);

protected:
    /// The node that it runs on; null before the first run.
    Node* node() const { return target_; }

    /// Called when its time comes: what the node looks like now is where it starts from.
    virtual void onStart(Node* node) {}
    /// `p` is the eased progress: 0 at the start, at the end exactly 1, with some easings also beyond.
    virtual void onStep(float p) = 0;

private:
    void rewind(Node* node) final;
    bool advance(Moment& moment) final;
    void step(double part);

    float duration_;
    double elapsed_ = 0;
    bool started_ = false;
    Node* target_ = nullptr;
    Easing easing_;
};

} // namespace engine
