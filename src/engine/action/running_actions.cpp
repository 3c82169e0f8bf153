/*
 * Plays the actions of all nodes, frame by frame. Running one puts it, waiting, into its node's
 * list, which holds it, and into the common list, which only points to it. The begin pass starts
 * waiting actions with a step of no time, and leaves those whose node is paused or off the stage
 * for a later pass; step then moves the started ones on by a sixtieth of a second. Both ways of
 * ending, by itself or by a stop, take the action out of both lists.
 */
#include "engine/action/running_actions.h"

#include "engine/base/immortal.h"
#include "engine/director/director.h"

#include <algorithm>

namespace engine {

RunningActions& RunningActions::get()
{
    static RunningActions& actions = immortal<RunningActions>();
    return actions;
}

void RunningActions::step()
{
    endShakes();
    const size_t count = actions_.size(); // those that start meanwhile begin at the end of the frame
    for (size_t i = 0; i < count; ++i) {
        Action* action = actions_[i];
        if (action && action->mayRun()) advance(*action, 1.0 / 60, false);
    }
    closeGaps();
}

void RunningActions::begin()
{
    // The size is read anew each time, so an action started from within this loop still begins in
    // this pass.
    for (size_t i = 0; i < actions_.size(); ++i) {
        Action* action = actions_[i];
        if (!action || action->state_ != Action::State::Waiting || !action->home_->mayRun()) continue;
        action->state_ = Action::State::Running;
        advance(*action, 0, true);
    }
    closeGaps();
}

void RunningActions::advance(Action& action, double seconds, bool beginning)
{
    Action::Moment moment{seconds, beginning, action};
    action.isAdvancing_ = true;
    const bool ended = action.advance(moment);
    action.isAdvancing_ = false;
    // A stop may have dropped the last Ref, but the object is then only parked, so home_ can still
    // be read.
    if (!ended || !action.home_) return; // still going, or stopped by its own callback
    action.home_->stop(&action);
}

void RunningActions::add(Action& action)
{
    action.place_ = actions_.size();
    actions_.push_back(&action);
}

void RunningActions::forget(Action& action)
{
    // Only blanked, because a loop may be walking the list by index, and the place_ of the others
    // must stay true until closeGaps renumbers them.
    actions_[action.place_] = nullptr;
    hasGaps_ = true;
}

void RunningActions::closeGaps()
{
    if (!hasGaps_) return;
    hasGaps_ = false;
    std::erase(actions_, nullptr);
    for (size_t i = 0; i < actions_.size(); ++i)
        actions_[i]->place_ = i;
}

void RunningActions::shake(Node& node, Point offset)
{
    node.setDrawnOffset(offset);
    shaken_.emplace_back(&node);
}

void RunningActions::endShakes()
{
    for (const Weak<Node>& node : shaken_) {
        if (node) node->setDrawnOffset({});
    }
    shaken_.clear();
}

Action* NodeActions::run(const Ref<Action>& action)
{
    // What is in use already gets copied, so stopping this run takes the returned pointer, not the
    // one passed in.
    const Ref<Action> running = action->isInUse() ? action->copy() : action;
    running->home_ = this;
    running->state_ = Action::State::Waiting;
    running->rewind(&node_);
    actions_.push_back(running);
    RunningActions::get().add(*running);
    return running;
}

void NodeActions::stop(Action* action)
{
    const auto place =
        std::ranges::find(actions_, action, [](const Ref<Action>& held) { return held.get(); });
    if (place == actions_.end()) return;
    RunningActions::get().forget(*action);
    action->home_ = nullptr;
    action->state_ = Action::State::Idle;
    actions_.erase(place);
}

void NodeActions::stopAll()
{
    while (!actions_.empty())
        stop(actions_.back());
}

Action* NodeActions::find(int tag) const
{
    const auto found = std::ranges::find(actions_, tag, [](const Ref<Action>& held) { return held->tag(); });
    return found == actions_.end() ? nullptr : found->get();
}

} // namespace engine
