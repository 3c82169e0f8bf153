/*
 * Draws one crowded screen of labels at three window sizes, with outlines, a shadow, a rotation,
 * wrapped Japanese text and a fallback font. The look itself isn't compared; the test asks that
 * the first two fonts load and that few draw calls are needed.
 */
#include "engine/sprite/nine_slice.h"
#include "engine/sprite/progress_bar.h"
#include "engine/text/fonts.h"
#include "engine/text/label.h"
#include "engine/scene/layer.h"
#include "tests/support/Headless.h"
#include <gtest/gtest.h>
using namespace engine;

TEST(Demo, Look)
{
    Files::setFolder("/usr/share/fonts");
    ASSERT_TRUE(Fonts::add("bold", "opentype/mplus/Mplus1-Bold.otf"));
    ASSERT_TRUE(Fonts::add("medium", "opentype/mplus/Mplus1-Medium.otf"));
    // The result isn't asserted, so the test goes on where this font is absent.
    Fonts::add("noto", "opentype/noto/NotoSansCJK-Bold.ttc");
    Fonts::addFallback("noto");
    for (int scale : {1, 2, 3}) {
        // The window grows with the scale while positions stay in points of a 320 x 480 screen.
        Headless screen(320 * scale, 480 * scale);
        Ref<Node> root = Node::create();
        Ref<ColorLayer> back = ColorLayer::create();
        back->setColour({120, 170, 220}); back->setOpacity(255);
        root->addChild(back);
        float y = 450;
        for (float size : {9.0f, 12.0f, 16.0f, 24.0f, 36.0f}) {
            Ref<Label> l = Label::create("ユニット強化 Level 12 AVTo", size > 12 ? "bold" : "medium", size);
            l->setAnchor(0, 1); l->setPosition(10, y);
            // Outlines grow with the text: 2 at size 16, 4.5 at size 36.
            if (size > 12) l->setOutline({27, 22, 54}, size / 8);
            l->setFillColour(size > 12 ? Colour(255, 248, 231) : Colour(27, 22, 54));
            root->addChild(l);
            // Labels hang from their upper left corner, so the next one starts where this one
            // ends.
            y -= l->contentSize().height;
        }
        Ref<Label> w = Label::create("「日本語の文章」は、単語の間に空白がないので、どこでも改行できますが、閉じ括弧や句読点（。）は行頭に置けません。Latin words stay whole, ちょっと。", "medium", 11, {150, 0}, Align::Left);
        w->setAnchor(0, 1); w->setPosition(10, y); w->setFillColour({0, 0, 0});
        root->addChild(w);
        Ref<Label> s = Label::create("影つき\nShadow 鱧", "bold", 28);
        s->setPosition(240, 130); s->setShadow({0, 0, 0}, {2, -2}, 0.6f, 3); s->setFillColour({255, 220, 80});
        root->addChild(s);
        Ref<Label> r = Label::create("回転 Turned", "bold", 18);
        r->setPosition(240, 60); r->setRotation(-20); r->setOutline({200, 30, 60}, 2);
        root->addChild(r);
        screen.shoot(root);
        screen.shoot(root);
        // A background and eight labels must fit into four calls.
        EXPECT_LT(Renderer::get().drawCalls(), 5);
    }
}
