/*
 * Checks the rules of the scene tree: drawing order, tags, geometry, opacity, culling, and the
 * order of the callbacks when nodes enter and leave the stage. Most tests hang nodes into the
 * fixture's `scene`, change something and read the result from the tree itself. Where drawing
 * matters, `Probe` notes when it's drawn and how opaque; where entering and leaving matter,
 * `Diary` writes a line of signs: + for entered, ! for shown, - for left. `Hasty`, `King` and
 * `Mover` change the tree from inside those callbacks.
 */
#include "engine/director/view.h"
#include "engine/render/renderer.h"

#include "tests/engine/stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class NodeTest : public StageTest {
protected:
    /// Draws the scene's tree into nothing.
    void draw()
    {
        Renderer& renderer = Renderer::get();
        // A default view instead of the test window; what is looked at is which nodes are asked to
        // draw.
        renderer.beginFrame(Target::of(View()));
        scene->visit(renderer);
        renderer.endFrame();
    }
    /// Tags in the order of drawing, as `visit` sees them.
    static std::vector<int> order(const Node& parent)
    {
        std::vector<int> tags;
        for (Node* child : parent.children())
            tags.push_back(child->tag());
        return tags;
    }
    static Ref<Node> tagged(int tag)
    {
        Ref<Node> node = Node::create();
        node->setTag(tag);
        return node;
    }
};

/// Notes when and how it's drawn.
class Probe : public Node {
public:
    Probe(int tag, std::vector<int>& drawn) : drawn_(drawn) { setTag(tag); }
    uint8_t opacityInPicture = 0;
    // In the node's own space. Without a value the node can't be culled.
    std::optional<Rect> box;

protected:
    void draw(Renderer&) override
    {
        drawn_.push_back(tag());
        // The opacity after ancestors had their say, unlike `opacity()`, which is the node's own.
        opacityInPicture = drawnOpacity();
    }
    std::optional<Rect> drawnBox() const override { return box; }

private:
    std::vector<int>& drawn_;
};

TEST_F(NodeTest, ChildrenAreDrawnByZThenByArrival)
{
    // By z: 4 at -1, then 2 and 5 at 0, then 1 and 3 at 5, equals in the order they came.
    for (const auto& [tag, z] : {std::pair{1, 5}, {2, 0}, {3, 5}, {4, -1}, {5, 0}})
        scene->addChild(tagged(tag), z);
    EXPECT_THAT(order(*scene), ElementsAre(4, 2, 5, 1, 3));

    scene->child(1)->setZ(5);
    EXPECT_THAT(order(*scene), ElementsAre(4, 2, 5, 1, 3)) << "the same z changes nothing";
    scene->child(3)->setZ(0);
    EXPECT_THAT(order(*scene), ElementsAre(4, 2, 5, 3, 1)) << "last among its new equals";
    // To the front of its equals only: 2 passes 5 and 3 but stays behind 1, whose z is 5.
    scene->child(2)->toFront();
    EXPECT_THAT(order(*scene), ElementsAre(4, 5, 3, 2, 1));
}

TEST_F(NodeTest, NegativeChildrenAreDrawnBehindTheirParent)
{
    std::vector<int> drawn;
    const Ref<Probe> parent = make<Probe>(0, drawn);
    parent->addChild(make<Probe>(1, drawn), 0);
    parent->addChild(make<Probe>(2, drawn), -1);
    scene->addChild(parent);
    draw();
    EXPECT_THAT(drawn, ElementsAre(2, 0, 1));

    drawn.clear();
    // An invisible parent takes its children with it, also the one behind it.
    parent->setVisible(false);
    draw();
    EXPECT_TRUE(drawn.empty());
}

TEST_F(NodeTest, ATagNamesTheFirstInDrawingOrder)
{
    const Ref<Node> above = Node::create(), below = Node::create();
    scene->addChild(above, 27, 51);
    scene->addChild(below, 26, 51);
    // The lower z wins although that node was added later.
    EXPECT_EQ(scene->child(51), below);
    EXPECT_EQ(scene->child(kNoTag), nullptr);

    // No child has this tag, and nothing happens.
    scene->removeChild(7);
    // Takes away just the first match, `below`; `removeChildren` further down takes each one.
    scene->removeChild(51);
    EXPECT_THAT(order(*scene), ElementsAre(51));
    scene->addChild(below);
    scene->removeChildren(51);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(NodeTest, AWalkSurvivesChanges)
{
    for (int tag = 1; tag <= 4; ++tag)
        scene->addChild(tagged(tag));
    std::vector<int> seen;
    // The loop goes on over the children as they were at its start, less those removed before
    // their turn: 3 is skipped, 5 isn't visited, and 2 isn't met again at its new place.
    for (Node* child : scene->children()) {
        seen.push_back(child->tag());
        if (child->tag() != 2) continue;
        scene->removeChild(1);
        scene->removeChild(3);
        scene->addChild(tagged(5));
        child->toFront();
    }
    EXPECT_THAT(seen, ElementsAre(1, 2, 4));
    // From 1 2 3 4 the removals leave 2 4, the newcomer makes it 2 4 5, and 2 then goes to the
    // end.
    EXPECT_THAT(order(*scene), ElementsAre(4, 5, 2));
}

TEST_F(NodeTest, CannotBeAddedBelowItself)
{
    const Ref<Node> parent = node(), child = Node::create();
    parent->addChild(child);
    // Both this and adding a node to itself would close a circle; they are refused without a
    // change to the tree.
    child->addChild(parent);
    child->addChild(child);
    EXPECT_EQ(parent->parent(), scene);
    EXPECT_TRUE(child->children().empty());
}

/// Where the corners of a 100 x 50 box land.
struct Placement {
    const char* name;
    Point anchor;
    bool cornerPlaced;
    float scale;
    float rotation;
    Rect bounds;
};
// Each box is 100 x 50 at (10, 10). With the anchor in the middle it starts at (10 - 50, 10 - 25).
// Corner placed, its middle is at (60, 35), and half the size around that starts at (35, 22.5). A
// quarter turn clockwise sends the long side down, from 10 to -90. An anchor of 2 shifts the box
// left by 200, to -190.
const Placement kPlacements[] = {
    {"the anchor lands on the position", {0.5f, 0.5f}, false, 1, 0, {-40, -15, 100, 50}},
    {"corner placed", {0.5f, 0.5f}, true, 1, 0, {10, 10, 100, 50}},
    {"corner placed, shrunk around the anchor", {0.5f, 0.5f}, true, 0.5f, 0, {35, 22.5f, 50, 25}},
    {"turned clockwise around the corner", {0, 0}, false, 1, 90, {10, -90, 50, 100}},
    {"mirrored", {0, 0}, false, -1, 0, {-90, -40, 100, 50}},
    {"an anchor outside", {2, 0}, false, 1, 0, {-190, 10, 100, 50}},
};

TEST_F(NodeTest, PlacesItsBox)
{
    for (const Placement& c : kPlacements) {
        SCOPED_TRACE(c.name);
        const Ref<Node> box = Node::create();
        box->setContentSize({100, 50});
        box->setPosition(10, 10);
        box->setAnchor(c.anchor);
        box->setCornerPlaced(c.cornerPlaced);
        box->setScale(c.scale);
        box->setRotation(c.rotation);
        const Rect bounds = box->bounds();
        // Sine and cosine don't give exact corners, hence the tolerance.
        EXPECT_NEAR(bounds.x, c.bounds.x, 1e-4);
        EXPECT_NEAR(bounds.y, c.bounds.y, 1e-4);
        EXPECT_NEAR(bounds.width, c.bounds.width, 1e-4);
        EXPECT_NEAR(bounds.height, c.bounds.height, 1e-4);
    }
}

TEST_F(NodeTest, AShrunkLayerStaysInTheMiddle)
{
    const Ref<Layer> popup = Layer::create();
    popup->setScale(0.5f);
    scene->addChild(popup);
    // A layer scales around its middle, (160, 240): half of that distance remains, so the corner
    // lands at (80, 120). A plain node would shrink towards its corner.
    EXPECT_EQ(popup->toWorld({0, 0}), (Point{80, 120}));
    EXPECT_EQ(popup->toLocal({160, 240}), (Point{160, 240}));
}

TEST_F(NodeTest, TheWorldFollowsEveryAncestor)
{
    const Ref<Node> top = node(), middle = Node::create(), leaf = Node::create();
    top->addChild(middle);
    middle->addChild(leaf);
    // Asked before anything moves, so that a transform remembered from here would give wrong
    // answers below.
    EXPECT_EQ(leaf->toWorld({}), Point());
    top->setPosition(5, 0);
    middle->setScale(2);
    leaf->setPosition(10, 10);
    // From the leaf outwards: (1 + 10, 0 + 10) is (11, 10), doubled (22, 20), and 5 to the right
    // (27, 20).
    EXPECT_EQ(leaf->toWorld({1, 0}), (Point{27, 20}));
    top->setPosition(0, 0);
    EXPECT_EQ(leaf->toWorld({}), (Point{20, 20}));
    middle->remove();
    // `middle` no longer hangs below `top`, so this must not reach the leaf.
    top->setPosition(100, 0);
    EXPECT_EQ(leaf->toWorld({}), (Point{20, 20})) << "off stage the topmost ancestor is the world";
    // A scale of 0 can't be inverted; `toLocal` answers with the origin instead of infinities.
    middle->setScale(0);
    EXPECT_EQ(leaf->toLocal({3, 4}), Point()) << "a flattened space has no way back";
}

TEST_F(NodeTest, OpacityActsOnOneNodeUnlessItDims)
{
    std::vector<int> drawn;
    const Ref<Node> group = node(), inner = Node::create();
    const Ref<Probe> picture = make<Probe>(1, drawn);
    group->addChild(inner);
    inner->addChild(picture);
    // Without `setDimsChildren` even a fully transparent group leaves its descendants as they are.
    group->setOpacity(0);
    draw();
    EXPECT_EQ(picture->opacityInPicture, 255);

    group->setOpacity(128);
    group->setDimsChildren(true);
    // Doesn't count for the picture, since `inner` itself doesn't dim; it does pass on the dimming
    // of `group`.
    inner->setOpacity(10);
    picture->setOpacity(200);
    draw();
    // 128 * 200 / 255 is 100.4, kept as 100. The picture's own value stays 200.
    EXPECT_EQ(picture->opacityInPicture, 100);
    EXPECT_EQ(picture->opacity(), 200);

    // Values outside 0 to 255 are clamped; cutting 300 down to a byte would give 44.
    picture->setOpacity(300);
    EXPECT_EQ(picture->opacity(), 255);
    picture->setOpacity(-1);
    EXPECT_EQ(picture->opacity(), 0);
}

TEST_F(NodeTest, DrawsOnlyWhatCanBeSeen)
{
    std::vector<int> drawn;
    const Ref<Node> list = node();
    const auto add = [&](int tag, Point place, std::optional<Rect> box) {
        const Ref<Probe> probe = make<Probe>(tag, drawn);
        probe->box = box;
        probe->setPosition(place);
        list->addChild(probe);
        return probe;
    };
    const Rect square(0, 0, 20, 20);
    // Half of this square is still on the screen, while the other one at 400 is beyond the width
    // of 320.
    const Ref<Probe> near = add(1, {-10, 0}, square);
    const Ref<Probe> far = add(2, {400, 0}, square);
    draw();
    EXPECT_THAT(drawn, ElementsAre(1));

    drawn.clear();
    // Moving the list alone swaps the two: the near one is now at -310, the far one at 100.
    list->setPosition(-300, 0);
    draw();
    EXPECT_THAT(drawn, ElementsAre(2));

    drawn.clear();
    // On screen this is 310 - 300 = 10. A box of the list remembered from before would miss it.
    near->setPosition(310, 0);
    draw();
    EXPECT_THAT(drawn, ElementsAre(1, 2)) << "the subtree's box has followed its child";

    drawn.clear();
    add(3, {5000, 0}, std::nullopt);
    draw();
    EXPECT_THAT(drawn, ElementsAre(1, 2, 3)) << "who names no box is always drawn";

    drawn.clear();
    list->setPosition(0, 0);
    list->setContentSize({50, 50});
    list->setClips(true);
    draw();
    // The squares at 310 and 400 lie outside the 50 x 50 box. The third names no box, so it's
    // asked to draw even though clipping would hide it.
    EXPECT_THAT(drawn, ElementsAre(3)) << "clipped at the content box";
}

/// Writes down what happens to it.
class Diary : public Node {
public:
    Diary(std::string name, std::string& book) : name_(std::move(name)), book_(book) {}
    void onEnter() override { book_ += "+" + name_; }
    void onShown() override { book_ += "!" + name_; }
    void onExit() override { book_ += "-" + name_; }

private:
    std::string name_;
    std::string& book_;
};

TEST_F(NodeTest, EntersParentsFirstAndLeavesChildrenFirst)
{
    std::string book;
    const Ref<Diary> screen = make<Diary>("A", book);
    screen->addChild(make<Diary>("c", book), 2);
    screen->addChild(make<Diary>("b", book), 1);
    // Building a tree off the stage calls nobody.
    EXPECT_EQ(book, "");
    scene->addChild(screen);
    // Everyone has entered before the first is shown. "b" comes before "c" by its z, though it was
    // added later.
    EXPECT_EQ(book, "+A+b+c!A!b!c");
    book.clear();
    screen->remove();
    EXPECT_EQ(book, "-b-c-A");
}

/// Builds its child only when it enters, and leaves as soon as it's shown.
class Hasty : public Diary {
public:
    Hasty(std::string& book) : Diary("H", book), book_(book) {}
    void onEnter() override
    {
        Diary::onEnter();
        // Added while the parent is entering, the child must enter in the same pass, and just
        // once.
        addChild(make<Diary>("i", book_));
    }
    void onShown() override
    {
        Diary::onShown();
        remove();
    }

private:
    std::string& book_;
};

TEST_F(NodeTest, MayChangeTheTreeWhileItEnters)
{
    std::string book;
    scene->addChild(make<Hasty>(book));
    // There is no "!i": the child leaves with its parent before its turn to be shown comes.
    EXPECT_EQ(book, "+H+i!H-i-H");
    EXPECT_TRUE(scene->children().empty());
}

/// Calls a successor when it goes.
class King : public Node {
public:
    explicit King(Ref<Node> successor) : successor_(std::move(successor)) {}
    // While `onExit` runs, the node still has its parent.
    void onExit() override { parent()->addChild(successor_); }

private:
    Ref<Node> successor_;
};

TEST_F(NodeTest, WhoArrivesWhileItsParentLeavesLeavesAsWell)
{
    std::string book;
    const Ref<Node> court = node();
    const Ref<Diary> prince = make<Diary>("P", book);
    court->addChild(make<King>(prince));
    court->remove();
    // Being a child and being on stage are separate: the prince stays with the court, but the
    // court is gone.
    EXPECT_EQ(prince->parent(), court);
    EXPECT_FALSE(prince->isOnStage());
    // The court was still on stage when the prince arrived, so he enters and is shown before he
    // leaves with it.
    EXPECT_EQ(book, "+P!P-P");
}

/// Moves somebody when it goes, itself or its parent.
class Mover : public Node {
public:
    std::function<void()> move;
    void onExit() override
    {
        // The function is taken out before it's called, so if the move makes this node leave
        // again, it won't run twice.
        if (move) std::exchange(move, nullptr)();
    }
};

TEST_F(NodeTest, StandsInOnePlaceAlsoWhenSomebodyIsMovedAsItLeaves)
{
    const Ref<Node> home = node(), refuge = node(), goal = node();
    const Ref<Mover> mover = make<Mover>();
    home->addChild(mover);
    mover->move = [&] { refuge->addChild(mover); };
    // Taking the mover from its home sends it to the refuge in the middle of this call. The later
    // move wins, and the goal must not list it as well.
    goal->addChild(mover);
    EXPECT_EQ(mover->parent(), refuge);
    EXPECT_TRUE(mover->isOnStage());
    EXPECT_TRUE(goal->children().empty());

    // This time the parent is moved while its child is being removed; the child must still end up
    // nowhere and off the stage.
    mover->move = [&] { goal->addChild(refuge); };
    mover->remove();
    EXPECT_EQ(refuge->parent(), goal);
    EXPECT_FALSE(mover->parent() || mover->isOnStage());
}

TEST_F(NodeTest, VisitWalksACopyParentsFirst)
{
    const Ref<Node> a = tagged(1), b = tagged(2), c = tagged(3);
    scene->addChild(a);
    a->addChild(b);
    scene->addChild(c);
    std::vector<int> tags;
    visit(scene, [&](Node* node) {
        tags.push_back(node->tag());
        // Children are removed as soon as their parent is visited and still get their turn, as the
        // walk had them before it began. The first tag, `kNoTag`, is the scene's own.
        node->removeAllChildren();
    });
    EXPECT_THAT(tags, ElementsAre(kNoTag, 1, 2, 3));
}

} // namespace
} // namespace engine
