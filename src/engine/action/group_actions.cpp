// Actions that happen at once, and those that put others in order.

#include "engine/action/actions.h"
#include "engine/action/tween.h"

#include <algorithm>
#include <limits>

namespace engine {

namespace {

/// Times this close count as equal.
constexpr double kTolerance = 0.0001;

/// Does one thing to the node. Whoever may call the game back waits for the frame after `run`.
template <class F>
class Instant : public Action {
public:
    Instant(F act, bool callsBack) : act_(act), callsBack_(callsBack) {}
    Ref<Action> copy() const override { return make<Instant>(*this); }

private:
    void rewind(Node* node) override { node_ = node; }
    bool advance(Moment& moment) override
    {
        // The time stays untouched and the action counts as not ended, so a sequence waits at this
        // step until it is advanced again.
        if (moment.beginning && callsBack_) return false;
        act_(*node_);
        return true;
    }

    F act_;
    bool callsBack_;
    Node* node_ = nullptr;
};

template <class F>
Ref<Action> instant(F act, bool callsBack = false)
{
    return make<Instant<F>>(act, callsBack);
}

std::vector<Ref<Action>> copies(const std::vector<Ref<Action>>& actions)
{
    std::vector<Ref<Action>> copies;
    for (const Ref<Action>& action : actions)
        copies.push_back(action->copy());
    return copies;
}

/// An action that holds others. Its members are its own: whatever is in use elsewhere was copied.
class Group : public Action {
public:
    explicit Group(const std::vector<Ref<Action>>& members)
    {
        for (const Ref<Action>& member : members) {
            // Null members are dropped here, so the loops below needn't check for them. An action
            // listed twice works too: the first adopt marks it as held, and the second then takes
            // a copy.
            if (member) members_.push_back(adopt(member));
        }
    }
    // Members are copied as well, so the two groups don't share any running state. The counters of
    // the derived kinds come over as they stand, which is why a copy has to be rewound before it
    // advances.
    Group(const Group& other) : Action(other), members_(copies(other.members_)) {}

protected:
    std::vector<Ref<Action>> members_;
    Node* node_ = nullptr;
};

class Sequence : public Group {
public:
    using Group::Group;
    Ref<Action> copy() const override { return make<Sequence>(*this); }
    float duration() const override
    {
        float sum = 0;
        for (const Ref<Action>& step : members_)
            sum += step->duration();
        return sum;
    }

private:
    void rewind(Node* node) override
    {
        node_ = node;
        present_ = 0;
        // Just the first step is made ready; advance rewinds each later one when its turn comes.
        // That also lets a sequence run again inside a Repeat.
        if (!members_.empty()) Action::rewind(*members_[0], node);
    }
    bool advance(Moment& moment) override
    {
        while (present_ < members_.size()) {
            // An ended step leaves its unused time in the moment for the next one. With steps of
            // 0.1 and 0.5 s, a frame of 0.15 s finishes the first and gives 0.05 to the second.
            if (!Action::advance(*members_[present_], moment)) return false;
            if (++present_ == members_.size()) break;
            Action::rewind(*members_[present_], node_);
            // Checked after the next step was rewound: if a callback pauses the node, present_
            // already points to a step that is ready to start, and the finished one isn't run
            // twice.
            if (!moment.goesOn()) return false;
        }
        return true;
    }

    size_t present_ = 0;
};

class Together : public Group {
public:
    using Group::Group;
    Ref<Action> copy() const override { return make<Together>(*this); }
    float duration() const override
    {
        float longest = 0;
        for (const Ref<Action>& member : members_)
            longest = std::max(longest, member->duration());
        return longest;
    }

private:
    void rewind(Node* node) override
    {
        for (const Ref<Action>& member : members_)
            Action::rewind(*member, node);
        ended_.assign(members_.size(), false);
    }
    bool advance(Moment& moment) override
    {
        const double given = moment.seconds;
        double rest = given;
        for (size_t i = 0; i < members_.size(); ++i) {
            if (ended_[i]) continue;
            // Every member gets the whole time of the frame, not what the one before it left over.
            // For members of 0.1 and 0.3 s and a frame of 0.4 s, 0.3 and 0.1 are left, and the
            // smaller is passed on.
            moment.seconds = given;
            ended_[i] = Action::advance(*members_[i], moment);
            rest = std::min(rest, moment.seconds);
            // After a callback has stopped the node, the members that follow get nothing of this
            // frame. Their ended_ stays false, so the group doesn't end early.
            if (!moment.goesOn()) break;
        }
        moment.seconds = rest; // that of the longest
        // True for an empty group as well, which thus ends at once and leaves its time unused.
        return std::ranges::all_of(ended_, [](bool ended) { return ended; });
    }

    std::vector<bool> ended_;
};

class Repeat : public Group {
public:
    static constexpr int kForever = -1;

    Repeat(const Ref<Action>& action, int times) : Group({action}), times_(times) {}
    Ref<Action> copy() const override { return make<Repeat>(*this); }
    float duration() const override
    {
        if (members_.empty()) return 0;
        if (times_ == kForever) return std::numeric_limits<float>::infinity();
        return members_[0]->duration() * static_cast<float>(times_);
    }

private:
    void rewind(Node* node) override
    {
        node_ = node;
        left_ = times_;
        if (!members_.empty()) Action::rewind(*members_[0], node);
    }
    bool advance(Moment& moment) override
    {
        if (members_.empty()) return true;
        // Several rounds fit into one frame: with rounds of 0.2 s and 0.5 s to spend, two are
        // finished and the third gets 0.1. With a count of 0 the member isn't run at all. kForever
        // is negative, so left_ isn't counted down and the loop doesn't end by it.
        while (left_ != 0) {
            const double before = moment.seconds;
            if (!Action::advance(*members_[0], moment)) return false;
            if (left_ > 0 && --left_ == 0) return true;
            Action::rewind(*members_[0], node_);
            if (!moment.goesOn()) return false;
            // An endless round that takes no time is done once a frame, or the frame would never end.
            if (times_ == kForever && before - moment.seconds < kTolerance) return false;
        }
        return true;
    }

    int times_;
    int left_ = 0;
};

/// Lets the time of a group run faster and slower.
class EasedGroup : public Group {
public:
    EasedGroup(const Ref<Action>& group, Easing easing) : Group({group}), easing_(std::move(easing)) {}
    Ref<Action> copy() const override { return make<EasedGroup>(*this); }
    float duration() const override { return members_[0]->duration(); }

private:
    void rewind(Node* node) override
    {
        elapsed_ = given_ = 0;
        Action::rewind(*members_[0], node);
    }
    bool advance(Moment& moment) override
    {
        const double length = duration();
        elapsed_ += moment.seconds;
        const bool isLast = elapsed_ + kTolerance >= length;
        // The last step doesn't ask the curve, which also keeps a group of length 0 from being
        // divided by.
        const float part = isLast ? 1 : easing_(static_cast<float>(elapsed_ / length));
        // For a group of 2 s with easeIn(2), 1 s on the clock gives a part of 0.25, so 0.5 s is
        // due. A curve above 1 is held at the group's length. In the last step all the elapsed
        // time is due, including what goes beyond the end, so that the surplus can be passed on.
        const double due = isLast ? elapsed_ : std::min(part, 1.0f) * length;
        // Where the curve turns back, the group gets no time until the curve has passed given_
        // again.
        moment.seconds = std::max(0.0, due - given_);
        given_ += moment.seconds;
        // A curve that touches 1 early can finish the group before its time. The action still
        // lasts until the clock runs out, and until then it leaves no time to its successor.
        const bool ended = Action::advance(*members_[0], moment) && isLast;
        if (!ended) moment.seconds = 0;
        return ended;
    }

    Easing easing_;
    double elapsed_ = 0; // by the clock
    double given_ = 0;   // to the group
};

class OnNode : public Group {
public:
    OnNode(const Ref<Node>& node, const Ref<Action>& action) : Group({action}), other_(node) {}
    Ref<Action> copy() const override { return make<OnNode>(*this); }
    float duration() const override { return members_[0]->duration(); }

private:
    // The node handed in is ignored in favour of other_. Whether the action goes on after a
    // callback still depends on the node that runs the outermost action.
    void rewind(Node*) override { Action::rewind(*members_[0], other_); }
    bool advance(Moment& moment) override { return Action::advance(*members_[0], moment); }

    Ref<Node> other_;
};

} // namespace

Ref<Action> show()
{
    return instant([](Node& node) { node.setVisible(true); });
}

Ref<Action> hide()
{
    return instant([](Node& node) { node.setVisible(false); });
}

Ref<Action> place(Point position)
{
    return instant([position](Node& node) { node.setPosition(position); });
}

Ref<Action> call(Callback callback)
{
    return instant([callback](Node& node) { callback(&node); }, true);
}

Ref<Action> removeSelf()
{
    // Counts as calling back, so the node isn't removed in the frame of its run.
    return instant([](Node& node) { node.remove(); }, true);
}

Ref<Action> delay(float seconds)
{
    // The steps do nothing; the tween is there for its clock, which hands surplus time to the next
    // step.
    return tween(seconds, [](Node&) { return [](float) {}; });
}

Ref<Action> sequence(std::vector<Ref<Action>> steps)
{
    return make<Sequence>(steps);
}

Ref<Action> together(std::vector<Ref<Action>> members)
{
    return make<Together>(members);
}

Ref<Action> repeat(const Ref<Action>& action, int times)
{
    // Negative counts become 0, since -1 would otherwise be taken for kForever.
    return make<Repeat>(action, std::max(times, 0));
}

Ref<Action> forever(const Ref<Action>& action)
{
    return make<Repeat>(action, Repeat::kForever);
}

Ref<Action> eased(const Ref<Action>& action, Easing easing)
{
    if (!action || !easing) return action;
    // Easing changes the action itself, so it is done on a copy and the caller's stays as it was.
    const Ref<Action> own = action->copy();
    // A timed action bends its own progress and may overshoot. Anything else is wrapped, and its
    // time is bent instead.
    if (auto* interval = as<IntervalAction>(own)) {
        interval->ease(std::move(easing));
        return own;
    }
    return make<EasedGroup>(own, std::move(easing));
}

Ref<Action> onNode(const Ref<Node>& node, const Ref<Action>& action)
{
    // The null can be passed on to a group, which leaves it out.
    if (!node || !action) return nullptr;
    return make<OnNode>(node, action);
}

} // namespace engine
