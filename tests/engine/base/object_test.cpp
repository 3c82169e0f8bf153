/*
 * Checks how long objects live and how callbacks and notices deal with that. An object whose last
 * holder has gone is dead to weak references at once but is destroyed only at the end of the
 * frame, so plain pointers to it can be used until then. Callbacks bound to a target and notices
 * for a listener fall silent as soon as it is dead. Mortal counts destructions and Listener writes
 * down what it hears, which makes both visible to the tests.
 */
#include "engine/base/notices.h"

#include "tests/engine/stage.h"

namespace engine {
namespace {

// A named holder can be observed; a temporary can't, for nobody would hold the object.
static_assert(std::is_convertible_v<Ref<Node>&, Node*>);
static_assert(!std::is_convertible_v<Ref<Node>, Node*>);
static_assert(std::is_convertible_v<Ref<Layer>, Ref<Node>>);
static_assert(!std::is_convertible_v<Ref<Node>, Ref<Layer>>);

/// Notes its own end.
class Mortal : public Node {
public:
    explicit Mortal(int& deaths) : deaths_(deaths) {}
    ~Mortal() override { ++deaths_; }

private:
    // The counter must outlive the node, whose end may come frames after its last holder went.
    int& deaths_;
};

class ObjectTest : public StageTest {
protected:
    int deaths = 0;
};

TEST_F(ObjectTest, DiesAtTheEndOfTheFrameInWhichItsLastHolderWent)
{
    Ref<Mortal> mortal = make<Mortal>(deaths);
    const Weak<Mortal> seen = mortal;
    // Kept to look at the object between the loss of its last holder and the end of the frame.
    Mortal* plain = mortal;
    mortal = nullptr;
    EXPECT_EQ(seen.get(), nullptr);
    EXPECT_EQ(deaths, 0);
    EXPECT_EQ(plain->refs(), 0);
    frames(1);
    EXPECT_EQ(deaths, 1);
}

TEST_F(ObjectTest, LivesWhenItIsTakenBackInTheSameFrame)
{
    const Ref<Node> left = node(), right = node();
    Mortal* child = nullptr;
    {
        const Ref<Mortal> made = make<Mortal>(deaths);
        left->addChild(made);
        child = made;
    }
    // The parent was the last holder, so nothing holds the child between these two calls. Adding
    // it again before the frame ends saves it.
    child->remove();
    right->addChild(child);
    frames(2);
    EXPECT_EQ(deaths, 0);
    EXPECT_EQ(child->parent(), right);
}

TEST_F(ObjectTest, MayRemoveItsScreenInItsOwnCallback)
{
    int deathsInCallback = -1;
    {
        const Ref<Node> screen = make<Mortal>(deaths);
        const Ref<Node> item = make<Mortal>(deaths);
        scene->addChild(screen);
        screen->addChild(item);
        // Removing the screen also takes away the item whose call is still running. Neither may be
        // destroyed before the callback returns, so the count read inside is 0 and both go at the
        // end of that frame.
        item->run(call([&](Node* sender) {
            sender->parent()->remove();
            deathsInCallback = deaths;
        }));
    }
    frames(1);
    EXPECT_EQ(deaths, 0);
    frames(1);
    EXPECT_EQ(deathsInCallback, 0);
    EXPECT_EQ(deaths, 2);
}

class Refusing : public Mortal {
public:
    using Mortal::Mortal;

protected:
    bool init() override { return false; }
};

TEST_F(ObjectTest, IsNullWhenInitRefuses)
{
    // The refused object has been constructed all the same, so it still has to be destroyed.
    EXPECT_EQ(make<Refusing>(deaths), nullptr);
    frames(1);
    EXPECT_EQ(deaths, 1);
}

class Listener : public Object {
public:
    void plain() { heard += "plain "; }
    void withSender(Node* sender) { heard += sender ? "node " : "nobody "; }
    void withData(Object*, int* data) { heard += std::to_string(*data) + " "; }
    std::string heard;
};

TEST_F(ObjectTest, CallbacksPassWhatTheFunctionAsksFor)
{
    const Ref<Listener> listener = make<Listener>();
    const Ref<Scene> sender = Scene::create();
    int data = 7;
    Listener* target = listener;
    bind(target, &Listener::plain)(sender, &data);
    bind(target, &Listener::withSender)(sender, &data);
    // A Listener is an Object but not a Node, so a function asking for a Node gets null instead of
    // a wrongly cast pointer.
    bind(target, &Listener::withSender)(listener, &data);
    bind(target, &Listener::withData)(sender, &data);
    EXPECT_EQ(listener->heard, "plain node nobody 7 ");
}

TEST_F(ObjectTest, CallbacksOfTheDeadDoNothing)
{
    Ref<Listener> listener = make<Listener>();
    Listener* target = listener;
    int calls = 0;
    const Callback member = bind(target, &Listener::plain);
    // The function itself doesn't use the target; binding only ties it to the target's life.
    const Callback free = bind(target, [&calls] { ++calls; });
    free();
    listener = nullptr;
    member();
    free();
    // Reading through the plain pointer is valid here because no frame has ended since the last
    // holder went.
    EXPECT_EQ(target->heard, "");
    EXPECT_EQ(calls, 1);
}

TEST_F(ObjectTest, CallbacksMayReplaceThemselves)
{
    Callback callback;
    std::string order;
    // The assignment replaces the function while it is running. Its captured text is used
    // afterwards, so the running function must be kept until it returns.
    callback = [&, kept = std::string("first ")] {
        callback = [&] { order += "second "; };
        order += kept;
    };
    callback();
    callback();
    EXPECT_EQ(order, "first second ");
}

TEST_F(ObjectTest, NoticesReachWhoListensWhenTheyArePosted)
{
    Notices notices;
    const Ref<Listener> first = make<Listener>(), second = make<Listener>(), late = make<Listener>();
    Ref<Listener> dead = make<Listener>();
    int deadCalls = 0;
    // Changes the list of listeners while a notice goes round: one that is stopped must not be
    // reached any more, and one that is new has to wait for the next post.
    notices.listen(first, "gifts", bind(first.get(), [&] {
                       first->plain();
                       notices.stop(second, "gifts");
                       notices.listen(late, "gifts", bind(late.get(), &Listener::plain));
                   }));
    // This callback isn't bound to the listener, so it is up to the notices to leave out the dead.
    notices.listen(dead, "gifts", count(deadCalls));
    notices.listen(second, "gifts", bind(second.get(), &Listener::plain));
    dead = nullptr;

    notices.post("other");
    notices.post("gifts");
    EXPECT_EQ(first->heard, "plain ");
    EXPECT_EQ(second->heard, "") << "stopped by the first one";
    EXPECT_EQ(late->heard, "") << "began while the notice went round";
    EXPECT_EQ(deadCalls, 0);

    notices.stop(first, "gifts");
    notices.post("gifts");
    EXPECT_EQ(first->heard, "plain ");
    EXPECT_EQ(late->heard, "plain ");
}

} // namespace
} // namespace engine
