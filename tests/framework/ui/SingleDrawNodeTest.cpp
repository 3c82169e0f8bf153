#include "framework/ui/SingleDrawNode.h"

#include "tests/engine/picture.h"
#include "tests/support/Headless.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(SingleDrawNode, IsFilledOrAnOutline)
{
    Headless screen(320, 480);
    const Ref<SingleDrawNode> node = SingleDrawNode::create();
    node->setColor(1, 0, 0, 1);
    node->setVertices({{10.5f, 10.5f}, {50.5f, 10.5f}, {50.5f, 50.5f}, {10.5f, 50.5f}});
    const Image filled = screen.shoot(node);
    EXPECT_EQ(pixel(filled, 30, 30), kRed);
    EXPECT_EQ(pixel(filled, 60, 30), kNothing);

    node->setDrawFill(false);
    const Image open = screen.shoot(node);
    EXPECT_EQ(pixel(open, 30, 30), kNothing);
    EXPECT_EQ(pixel(open, 30, 10), kRed);
    EXPECT_EQ(pixel(open, 10, 30), kNothing);
    node->setClosePolygon(true);
    EXPECT_EQ(pixel(screen.shoot(node), 10, 30), kRed);
}

TEST(SingleDrawNode, MakesEllipses)
{
    const Ref<SingleDrawNode> node = SingleDrawNode::create();
    node->setCircle({100, 100}, 10, 4, 2, 1);
    ASSERT_EQ(node->vertices().size(), 5u);
    EXPECT_NEAR(node->vertices()[0].x, 120, 1e-3);
    EXPECT_NEAR(node->vertices()[1].y, 110, 1e-3);
    EXPECT_NEAR(node->vertices()[4].x, 120, 1e-3);
}
