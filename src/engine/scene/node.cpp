#include "engine/scene/node.h"

#include "engine/action/running_actions.h"
#include "engine/base/log.h"
#include "engine/director/director.h"

#include <algorithm>
#include <typeinfo>

namespace engine {

Node::Node() = default;

Node::~Node()
{
    for (Node* child : children()) {
        child->parent_ = nullptr;
        child->markWorld();
    }
}

// --- The tree

void Node::addChild(const Ref<Node>& child)
{
    if (!child) return;
    for (const Node* above = this; above; above = above->parent_) {
        if (child != above) continue;
        log(std::string("A node can't be added below itself: ") + typeid(*above).name());
        return;
    }
    // The parent, the argument itself or the stage may change meanwhile, so the child is held here.
    const Ref<Node> held = child;
    if (held->parent_) {
        held->parent_->detach(held, false);
        if (!held->parent_) addChild(held); // else its `onExit` has found it another place
        return;
    }
    insert(held);
    if (onStage_) held->enterStage();
    if (shown_) held->showOnStage();
}

void Node::addChild(const Ref<Node>& child, int z)
{
    if (child) child->setZ(z);
    addChild(child);
}

void Node::addChild(const Ref<Node>& child, int z, int tag)
{
    if (child) child->tag_ = tag;
    addChild(child, z);
}

void Node::remove(bool cleansUp)
{
    if (parent_)
        parent_->detach(this, cleansUp);
    else if (cleansUp)
        cleanUp();
}

void Node::removeChild(Node* child, bool cleansUp)
{
    if (child && child->parent_ == this) detach(child, cleansUp);
}

void Node::removeChild(int tag, bool cleansUp)
{
    removeChild(child(tag), cleansUp);
}

void Node::removeChildren(int tag, bool cleansUp)
{
    if (tag == kNoTag) return;
    for (Node* child : children()) {
        if (child->tag() == tag) detach(child, cleansUp);
    }
}

void Node::removeAllChildren(bool cleansUp)
{
    for (Node* child : children())
        detach(child, cleansUp);
}

void Node::cleanUp()
{
    stopActions();
    stopUpdate();
    stopTimers();
    for (Node* child : children())
        child->cleanUp();
}

void Node::detach(Node* child, bool cleansUp)
{
    const Ref<Node> held = child;
    if (held->onStage_) held->leaveStage(false);
    if (held->covered_) held->forgetCovering();
    if (cleansUp) held->cleanUp();
    if (held->parent_ != this) return; // its `onExit` has taken it away already

    ChildList& list = changeableChildren();
    list.erase(std::ranges::find(list, held));
    held->parent_ = nullptr;
    held->markWorld();
    coverChanged();
    if (held->onStage_) held->leaveStage(false); // its `onExit` has moved this node, and both came back
}

/// A list that nobody walks over; what's being walked over stays as it is.
Node::ChildList& Node::changeableChildren() const
{
    if (!children_)
        children_ = std::make_shared<ChildList>();
    else if (children_.use_count() > 1)
        children_ = std::make_shared<ChildList>(*children_);
    return *children_;
}

void Node::insert(const Ref<Node>& child)
{
    changeableChildren().push_back(child);
    child->parent_ = this;
    child->markWorld();
    child->toFront();
    coverChanged();
}

Children Node::children() const
{
    sortChildren();
    return {this, children_};
}

Node* Node::child(int tag) const
{
    if (tag == kNoTag || !children_) return nullptr;
    sortChildren();
    const auto found = std::ranges::find(*children_, tag, [](const Ref<Node>& child) { return child->tag_; });
    return found == children_->end() ? nullptr : found->get();
}

void Node::setZ(int z)
{
    if (z == z_) return;
    z_ = z;
    toFront();
}

void Node::toFront()
{
    static uint64_t last = 0;
    arrival_ = ++last;
    if (parent_) parent_->childrenSorted_ = false;
}

/// Insertion sort, because as a rule only few children have moved, and not far.
void Node::sortChildren() const
{
    if (childrenSorted_) return;
    childrenSorted_ = true;
    const auto isBefore = [](const Node& a, const Node& b) {
        return a.z_ != b.z_ ? a.z_ < b.z_ : a.arrival_ < b.arrival_;
    };
    ChildList& list = changeableChildren();
    for (size_t i = 1; i < list.size(); ++i) {
        if (!isBefore(*list[i], *list[i - 1])) continue;
        Ref<Node> moved = std::move(list[i]);
        size_t place = i;
        for (; place > 0 && isBefore(*moved, *list[place - 1]); --place)
            list[place] = std::move(list[place - 1]);
        list[place] = std::move(moved);
    }
}

void visit(Node* root, const std::function<void(Node*)>& f)
{
    if (!root) return;
    std::vector<Ref<Node>> nodes{root};
    const auto collect = [&nodes](auto& self, const Node& node) -> void {
        for (Node* child : node.children()) {
            nodes.emplace_back(child);
            self(self, *child);
        }
    };
    collect(collect, *root);
    for (const Ref<Node>& node : nodes)
        f(node);
}

// --- The stage

// Each callback may change the tree around it, so every step asks again where the node stands.

void Node::enterStage()
{
    if (onStage_) return;
    onStage_ = true;
    const bool uncovered = covered_;
    covered_ = false;
    enteredFrame_ = Director::get().frame();
    stageEntered(uncovered);
    onEnter();
    for (Node* child : children()) {
        if (onStage_) child->enterStage();
    }
}

void Node::showOnStage()
{
    if (!onStage_ || shown_) return;
    shown_ = true;
    onShown();
    for (Node* child : children()) {
        if (shown_) child->showOnStage();
    }
}

void Node::leaveStage(bool covered)
{
    for (Node* child : children()) {
        if (child->onStage_) child->leaveStage(covered);
    }
    if (!onStage_) return;
    onStage_ = false;
    shown_ = false;
    covered_ = covered;
    // A child that left may have called another one here, which has come onto the stage.
    for (Node* child : children()) {
        if (child->onStage_) child->leaveStage(covered);
    }
    onExit();
    stageLeft();
}

/// Taken from a covered scene: when it comes back to a stage, it comes as a new node.
void Node::forgetCovering()
{
    if (!covered_) return;
    covered_ = false;
    for (Node* child : children())
        child->forgetCovering();
}

// --- Actions

Action* Node::run(const Ref<Action>& action)
{
    if (!action) return nullptr;
    if (!actions_) actions_ = std::make_unique<NodeActions>(*this);
    return actions_->run(action);
}

Action* Node::run(const Ref<Action>& action, int tag)
{
    Action* running = run(action);
    if (running) running->setTag(tag);
    return running;
}

bool Node::isRunning() const
{
    return actions_ && !actions_->empty();
}

bool Node::isRunning(int tag) const
{
    return action(tag) != nullptr;
}

Action* Node::action(int tag) const
{
    return actions_ && tag != kNoTag ? actions_->find(tag) : nullptr;
}

void Node::stopAction(int tag)
{
    while (Action* found = action(tag))
        actions_->stop(found);
}

void Node::stopActions()
{
    if (actions_) actions_->stopAll();
}

void Node::pauseActions()
{
    if (!actions_) actions_ = std::make_unique<NodeActions>(*this);
    actions_->setPaused(true);
}

void Node::resumeActions()
{
    if (actions_) actions_->setPaused(false);
}

} // namespace engine
