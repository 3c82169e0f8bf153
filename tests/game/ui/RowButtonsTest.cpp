#include "game/ui/list/RowButtons.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

constexpr Point kFirst{100, 380}, kSecond{100, 340};
constexpr int kAnswer = 20; // frames from a tap to its answer

/// Two rows, one below the other.
class ListRows : public StageTest {
protected:
    ListRows()
    {
        for (int tag : {1, 2}) {
            const Ref<Node> row = Node::create();
            row->setContentSize({320, 40});
            row->setTag(tag);
            list->addItem(row);
        }
        list->registerEventHandler(&rows);
        list->buildListView();
        scene->addChild(list);
        frames(1);
    }

    const Ref<GXListView> list = GXListView::create({0, 400}, {320, 300});
    std::vector<int> answers;
    RowButtons rows{[this](Node& row) { answers.push_back(row.tag()); }};
};

} // namespace

TEST_F(ListRows, AnswerOnceAndAfterwardsAgain)
{
    const std::pair<std::vector<Point>, int> cases[] = {
        {{kFirst}, 1}, {{kFirst, kFirst}, 1}, {{kFirst, kFirst, kFirst}, 1}, {{kSecond, kFirst}, 2}};
    for (const auto& [taps, expected] : cases) {
        answers.clear();
        for (Point at : taps) {
            Hand::tap(at);
            frames(2);
        }
        frames(kAnswer);
        EXPECT_EQ(answers, std::vector{expected}) << taps.size();
    }
}

TEST_F(ListRows, DoNotAnswerOnceTheScreenIsLeft)
{
    int wait = 0;
    for (Hand::tap(kFirst); answers.empty(); ++wait)
        frames(1);
    Hand::tap(kFirst);
    frames(wait - 1);
    director.push(Scene::create()); // the back key was a little faster
    frames(1);
    EXPECT_EQ(answers.size(), 1);
}

TEST_F(ListRows, HearNoTapWhileAButtonIsAboutToAnswer)
{
    struct : SinkingRows {
        void itemTouchSelected(GXListView*, GXListViewEventArgs*) override { ++taps; }
        int taps = 0;
    } atOnce;
    list->registerEventHandler(&atOnce);
    const Ref<Node> picture = Node::create();
    picture->setContentSize({40, 40});
    const auto button = MenuItemSpriteButton::create(picture);
    scene->addChild(button);
    button->activate();
    Hand::tap(kFirst);
    EXPECT_EQ(atOnce.taps, 0);
    frames(kAnswer);
    Hand::tap(kFirst);
    EXPECT_EQ(atOnce.taps, 1);
}

TEST_F(ListRows, LetGoOfAFingerThatScrolls)
{
    Hand::drag(kFirst, kSecond, 4);
    Hand::up(kSecond);
    frames(kAnswer);
    EXPECT_TRUE(answers.empty());
}
