#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Action;
class Children;
class NodeActions;
class Renderer;

inline constexpr int kNoTag = -1;

/// A thing on the screen, or a place that holds others. A plain node draws nothing.
///
/// A screen is built by adding nodes to nodes:
///
///     Ref<Sprite> coin = Sprite::create("coin.png");
///     coin->setPosition({40, 300});
///     addChild(coin, 3, kCoinTag);                     // z 3; the parent keeps it
///     coin->run(sequence({fadeOut(0.5f), removeSelf()}));
///
/// A node holds its children and only points to its parent. What runs on it (actions, updates, timers) lives
/// in it, runs while it's on the stage, and ends with `remove`.
class Node : public Object {
public:
    static Ref<Node> create() { return make<Node>(); }
    Node();
    ~Node() override;

    // --- The tree

    /// Adds a child, with its own z and tag where none is named. One that has a parent is first taken away
    /// from it; its actions and timers go on.
    void addChild(const Ref<Node>& child);
    void addChild(const Ref<Node>& child, int z);
    void addChild(const Ref<Node>& child, int z, int tag);

    /// Takes this node away from its parent, and ends the actions and timers of the whole subtree. With false
    /// they rest, and go on when the node is added again.
    void remove(bool cleansUp = true);
    void removeChild(Node* child, bool cleansUp = true);
    /// The first child with the tag; `removeChildren(tag)` takes them all.
    void removeChild(int tag, bool cleansUp = true);
    void removeChildren(int tag, bool cleansUp = true);
    void removeAllChildren(bool cleansUp = true);
    /// Ends the actions, updates and timers of this node and of everything below it.
    void cleanUp();

    Node* parent() const { return parent_; }
    /// The children in drawing order. A walk over them survives changes: one removed meanwhile is skipped,
    /// one added waits for the next walk.
    Children children() const;
    /// The first child with the tag in drawing order, or null.
    Node* child(int tag) const;
    /// The same as a T; null when the child is something else.
    template <class T>
    T* child(int tag) const
    {
        return as<T>(child(tag));
    }

    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    /// Children below z 0 are drawn behind their parent, the others before it, the highest last. Among equals
    /// the one that was added last, or whose z changed last, is drawn last.
    int z() const { return z_; }
    void setZ(int z);
    /// Draws the node last among its equals.
    void toFront();

    // --- Place and shape

    /// Counts from the lower left corner of the parent's content box, to this node's anchor; with corner
    /// placement to its lower left corner.
    Point position() const { return position_; }
    void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point{x, y}); }

    /// The point around which the node is scaled and turned, in parts of its content size.
    Point anchor() const { return anchor_; }
    void setAnchor(Point anchor);
    void setAnchor(float x, float y) { setAnchor(Point{x, y}); }
    /// Whether `position` is the place of the lower left corner instead of the anchor. Layers begin that way.
    bool isCornerPlaced() const { return cornerPlaced_; }
    void setCornerPlaced(bool cornerPlaced);

    Size contentSize() const { return contentSize_; }
    virtual void setContentSize(Size size);

    float scaleX() const { return scale_.x; }
    float scaleY() const { return scale_.y; }
    float scale() const { return scale_.x; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    void setScaleX(float x) { setScale(x, scale_.y); }
    void setScaleY(float y) { setScale(scale_.x, y); }

    /// Degrees, clockwise.
    float rotation() const { return rotation_; }
    void setRotation(float degrees);

    /// The content box, scaled and turned, in the parent's space. Children don't count.
    Rect bounds() const;
    /// From this node's own space to the world and back. Off stage the world is the topmost ancestor's space.
    Point toWorld(Point local) const { return worldTransform().apply(local); }
    Point toLocal(Point world) const { return worldTransform().inverse().apply(world); }
    Transform localTransform() const; ///< to the parent's space
    const Transform& worldTransform() const;

    // --- Looks

    /// A hidden node hides everything below it. What runs on them goes on.
    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible);

    /// Opacity and colour act on this node, not on its children. Every fade and tint comes through these
    /// functions, so a popup can override them and hand the value to its parts. Both saturate at 0 and 255.
    virtual int opacity() const { return opacity_; }
    virtual void setOpacity(int opacity);
    virtual Colour colour() const { return colour_; }
    virtual void setColour(Colour colour);
    /// Whether the opacity of this node means anything; a plain node or layer shows nothing of its own.
    virtual bool hasOpacity() const { return false; }
    /// Multiplies the opacity of everything below with that of this node.
    void setDimsChildren(bool dims) { dimsChildren_ = dims; }
    bool dimsChildren() const { return dimsChildren_; }

    /// Cuts this node and everything below it at its content box.
    void setClips(bool clips)
    {
        clips_ = clips;
        coverChanged();
    }
    bool clips() const { return clips_; }

    /// Draws the subtree. Override it to prepare something around the drawing of the whole, and call the
    /// base.
    virtual void visit(Renderer& renderer);

    // --- What happens

    /// The node is in the tree of the running scene.
    bool isOnStage() const { return onStage_; }
    /// These run when the node is added to the stage or taken from it, and when its scene is uncovered or
    /// covered: `onEnter` parents first, then `onShown` for the whole tree; `onExit` children first. There's
    /// no need to call the base.
    virtual void onEnter() {}
    virtual void onShown() {}
    virtual void onExit() {}

    /// Runs an action on this node; off stage it begins when the node enters. An action that is already in
    /// use elsewhere is copied. Gives the action that runs.
    Action* run(const Ref<Action>& action);
    Action* run(const Ref<Action>& action, int tag);
    /// An action counts as running until the callback of its last step has returned.
    bool isRunning() const;
    bool isRunning(int tag) const;
    Action* action(int tag) const;
    void stopAction(int tag); ///< all with the tag
    void stopActions();
    void pauseActions();
    void resumeActions();

protected:
    /// Draws the node itself, in its own space, with `drawnOpacity` and `drawnColour`. Overrides don't call
    /// the base: that is how a node says that it draws nothing.
    virtual void draw(Renderer& renderer);
    /// The box in its own space that `draw` stays in. A node that names none is drawn even where nobody sees
    /// it.
    virtual std::optional<Rect> drawnBox() const { return std::nullopt; }
    /// To be called when `drawnBox` has changed for another reason than the content size.
    void drawnBoxChanged();

    /// The stored opacity, which an overridden `opacity` may hide, times that of the ancestors that dim.
    uint8_t drawnOpacity() const { return static_cast<uint8_t>(static_cast<float>(opacity_) * dim_ + 0.5f); }
    Colour drawnColour() const { return colour_; }

    /// The engine's own part of entering and leaving, before `onEnter` and after `onExit`, so that the game
    /// may override those without calling the base. `uncovered`: it stood there before another scene covered
    /// its own.
    virtual void stageEntered(bool uncovered) {}
    virtual void stageLeft() {}

private:
    friend class Children;
    friend class Director;
    friend class RunningActions;
    friend class Scheduler;
    using ChildList = std::vector<Ref<Node>>;

    /// What the drawing of a subtree covers, in its topmost node's space.
    struct Cover {
        bool endless = false;
        Rect box; // empty: nothing

        void add(const Cover& other);
    };

    ChildList& changeableChildren() const;
    void sortChildren() const;
    void insert(const Ref<Node>& child);
    void detach(Node* child, bool cleansUp);

    void enterStage();
    void showOnStage();
    void leaveStage(bool covered);
    void forgetCovering();

    void placeChanged();
    void markWorld();
    void coverChanged();
    const Cover& cover() const;
    Cover coverInParent() const;
    bool isSeen(Renderer& renderer) const;
    void visitChild(Node& child, Renderer& renderer) const;
    void setDrawnOffset(Point offset);

    Node* parent_ = nullptr;
    /// Null without children. Copied when it changes while somebody walks over it.
    mutable std::shared_ptr<ChildList> children_;
    std::unique_ptr<NodeActions> actions_;

    int tag_ = kNoTag;
    int z_ = 0;
    uint64_t arrival_ = 0; // orders equals

    Point position_;
    Point anchor_;
    Point scale_{1, 1};
    float rotation_ = 0;
    Size contentSize_;
    Point drawnOffset_; // where a shake has moved the picture

    mutable Transform world_;
    mutable Cover cover_;
    float dim_ = 1; // what the ancestors leave of the opacity; set by the parent's visit

    uint64_t enteredFrame_ = 0;
    Colour colour_;
    uint8_t opacity_ = 255;
    bool cornerPlaced_ : 1 = false;
    bool visible_ : 1 = true;
    bool dimsChildren_ : 1 = false;
    bool clips_ : 1 = false;
    bool onStage_ : 1 = false;
    bool shown_ : 1 = false;
    bool covered_ : 1 = false; // its scene waits below another one
    bool drawsNothing_ : 1 = false;
    mutable bool worldIsOld_ : 1 = true; // then those of all descendants are old as well
    mutable bool coverIsOld_ : 1 = true; // then those of all ancestors are old as well
    mutable bool childrenSorted_ : 1 = true;
};

/// The children of a node as they were when the walk began; see `Node::children`.
///
///     for (Node* button : bar->children()) button->setVisible(false);
class Children {
public:
    class Iterator {
    public:
        Iterator(const Children& walk, size_t index) : walk_(&walk), index_(index) { skipRemoved(); }
        Node* operator*() const { return (*walk_)[index_]; }
        Iterator& operator++()
        {
            ++index_;
            skipRemoved();
            return *this;
        }
        bool operator==(const Iterator& other) const { return index_ == other.index_; }

    private:
        void skipRemoved()
        {
            while (index_ < walk_->size() && (*walk_)[index_]->parent() != walk_->parent_)
                ++index_;
        }
        const Children* walk_;
        size_t index_;
    };

    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, size()}; }
    size_t size() const { return list_ ? list_->size() : 0; }
    bool empty() const { return size() == 0; }
    Node* operator[](size_t index) const { return (*list_)[index].operator->(); }

private:
    friend class Node;
    Children(const Node* parent, std::shared_ptr<Node::ChildList> list)
        : parent_(parent), list_(std::move(list))
    {
    }

    const Node* parent_;
    std::shared_ptr<Node::ChildList> list_;
};

/// Calls `f` for `root` and everything below it, parents first, as the tree stood at the start. Who was taken
/// from the tree meanwhile is still visited. Inside a node's own functions write `engine::visit`.
void visit(Node* root, const std::function<void(Node*)>& f);

} // namespace engine
