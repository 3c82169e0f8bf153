#include "engine/text/label.h"

#include "engine/scene/layer.h"
#include "engine/text/fonts.h"
#include "engine/text/picture_label.h"
#include "engine/text/text_lines.h"
#include "engine/text/utf8.h"
#include "tests/engine/picture.h"
#include "tests/support/Allocations.h"
#include "tests/support/Headless.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr const char* kFonts = "/usr/share/fonts/opentype/";

class LabelTest : public testing::Test {
protected:
    LabelTest()
    {
        Fonts::removeAll();
        Fonts::add("bold", kFonts + std::string("mplus/Mplus1-Bold.otf"));
        Fonts::add("code", kFonts + std::string("mplus/Mplus1Code-Regular.otf"));
    }
};

/// The text of each line, by how many characters fit.
std::vector<std::string> linesOf(const std::string& text, float width)
{
    const TextLines lines = layOut(text, "code", 10, {width, 0});
    std::vector<std::string> found;
    const std::u32string characters = charactersOf(text);
    size_t next = 0;
    for (const TextLines::Line& line : lines.lines) {
        std::string one;
        for (size_t i = line.firstGlyph; i < line.endGlyph; ++i, ++next) {
            while (characters[next] == U'\n')
                ++next;
            char32_t c = characters[next];
            if (c < 0x80)
                one += static_cast<char>(c);
            else
                one += {static_cast<char>(0xE0 | c >> 12), static_cast<char>(0x80 | (c >> 6 & 0x3F)),
                        static_cast<char>(0x80 | (c & 0x3F))};
        }
        found.push_back(one);
    }
    return found;
}

/// How often one frame asks for memory.
size_t allocationsToDraw(const Ref<Node>& node)
{
    const size_t before = allocations();
    Renderer::get().beginFrame(Target::of(View::get()));
    node->visit(Renderer::get());
    Renderer::get().endFrame();
    return allocations() - before;
}

} // namespace

TEST_F(LabelTest, SizeIsRightAtOnceAndEqualsTheMeasuredOne)
{
    Ref<Label> label = Label::create("短い", "bold", 12, {100, 0});
    const float one = label->contentSize().height;
    const std::string longer = "もっと長い文章なので、何行にもなるはずです。";
    label->setText(longer);
    EXPECT_EQ(label->contentSize(), Fonts::measure(longer, "bold", 12, {100, 0}));
    EXPECT_EQ(label->contentSize().width, 100);
    EXPECT_GE(label->contentSize().height, 2.5f * one);

    label->setBox({});
    EXPECT_EQ(label->contentSize(), Fonts::measure(longer, "bold", 12));
    EXPECT_EQ(label->contentSize().height, one);
    const Size plain = label->contentSize();
    label->setOutline({0, 0, 0}, 3);
    label->setShadow({0, 0, 0}, {5, 5}, 1, 2);
    EXPECT_EQ(label->contentSize(), plain);
    label->setBox({50, 200});
    EXPECT_EQ(label->contentSize(), Size(50, 200));
}

TEST_F(LabelTest, BreaksLinesWhereReadersExpectIt)
{
    struct Case {
        const char* name;
        const char* text;
        float width; // ten points a Japanese character, five a Latin one
        std::vector<std::string> lines;
    };
    const Case cases[] = {
        {"between Japanese characters", "あいうえおか", 30, {"あいう", "えおか"}},
        {"no closing mark begins a line", "あいう。えお", 30, {"あい", "う。", "えお"}},
        {"no opening mark ends one", "あい「うえ」", 30, {"あい", "「う", "え」"}},
        {"small kana stay with the letter before", "あいちょう", 30, {"あい", "ちょう"}},
        {"words stay whole", "one two three", 40, {"one two ", "three"}},
        {"a word that fits nowhere is parted", "abcdefghij", 25, {"abcde", "fghij"}},
        {"between a word and Japanese", "ab漢字cd", 20, {"ab漢", "字cd"}},
        {"rather between phrases", "あいう えおか", 50, {"あいう ", "えおか"}},
        {"but not far from the end", "あ いうえお", 40, {"あ いう", "えお"}},
        {"before a word, as kanji tell", "これは長い文章です", 60, {"これは長い", "文章です"}},
        {"as katakana tell", "再度ゲームにログイン頂きます", 120, {"再度ゲームにログイン", "頂きます"}},
        {"also in the middle of the line",
         "あしたには天気がよくなるらしい",
         100,
         {"あしたには", "天気がよくなるらしい"}},
        {"after を, also before hiragana", "お時間をあけてください", 80, {"お時間を", "あけてください"}},
        {"after commas and before quotes",
         "あいう、えおか「きくけ」",
         60,
         {"あいう、", "えおか", "「きくけ」"}},
        {"but not inside of a verb", "あとで受け取ります", 60, {"あとで", "受け取ります"}},
        {"nor inside of a draw's name",
         "星ふり10連ガシャを引きますか",
         65,
         {"星ふり", "10連ガシャを", "引きますか"}},
        {"nor inside of a polite ending", "あけています", 50, {"あけてい", "ます"}},
        {"before よろしい, that has no kanji",
         "はじめになりますがよろしいですか",
         110,
         {"はじめになりますが", "よろしいですか"}},
        {"no last line of one letter",
         "電波状況の良い場所でお試しください",
         160,
         {"電波状況の良い場所で", "お試しください"}},
        {"where the next word would have begun, no short line follows",
         "あいうえお。かきく漢けこさしすせそたちつて",
         100,
         {"あいうえお。", "かきく漢けこさしすせ", "そたちつて"}},
        {"at line feeds", "ab\n\ncd", 100, {"ab", "", "cd"}},
    };
    for (const Case& c : cases)
        EXPECT_EQ(linesOf(c.text, c.width), c.lines) << c.name;
}

TEST_F(LabelTest, FontsFillInForOneAnother)
{
    Fonts::add("latin", kFonts + std::string("mplus/MplusCodeLatin60-Bold.otf"));
    // The Latin font has no kanji: they're as wide as the default font's.
    EXPECT_EQ(Fonts::measure("漢字", "latin", 20).width, Fonts::measure("漢字", "bold", 20).width);
    EXPECT_EQ(Fonts::measure("W", "no such key", 20), Fonts::measure("W", "bold", 20));
    EXPECT_EQ(Fonts::measure("W", "MPLUS1Code-Regular", 20), Fonts::measure("W", "code", 20));
    EXPECT_NE(Fonts::measure("W", "code", 20), Fonts::measure("W", "bold", 20));
    EXPECT_EQ(Fonts::measure("a\tb\x01\r", "code", 20), Fonts::measure("ab", "code", 20));
    EXPECT_FALSE(Fonts::add("bad", Bytes(1000, 'x')));
    EXPECT_FALSE(Fonts::add("bad", "no such file.otf"));
}

TEST_F(LabelTest, BrokenTextIsShownAsFarAsItGoes)
{
    EXPECT_EQ(charactersOf("a\xE3\x81"), U"a\xFFFD\xFFFD");
    EXPECT_EQ(charactersOf("\xC0\xAF\xF5"), U"\xFFFD\xFFFD\xFFFD");
    EXPECT_EQ(charactersOf("\xED\xA0\x80"), U"\xFFFD\xFFFD\xFFFD");
    EXPECT_EQ(charactersOf("é漢𠮷"), U"é漢𠮷");
}

TEST_F(LabelTest, EndlessTextEndsWithAWholeLetter)
{
    std::string text;
    for (int i = 0; i < 100'000; ++i)
        text += "漢";
    const TextLines lines = layOut(text, "code", 10, {});
    ASSERT_EQ(lines.glyphs.size(), 33'333u);
    EXPECT_EQ(lines.glyphs.back().index, lines.glyphs.front().index);
}

TEST_F(LabelTest, ColoursStayApartAndTheTintMultipliesThem)
{
    Headless screen(640, 960);
    Ref<Label> label = Label::create("■", "bold", 100);
    label->setPosition(160, 240);
    label->setFillColour({255, 0, 0});
    label->setOutline({0, 0, 255}, 6);
    label->setShadow({0, 255, 0}, {30, 0}, 2);
    const Image picture = screen.shoot(label);
    EXPECT_GT(count(picture, kRed), 5000);
    EXPECT_GT(count(picture, kBlue), 1000);
    EXPECT_GT(count(picture, kGreen), 1000);
    label->setColour({128, 128, 128});
    const Image dark = screen.shoot(label);
    EXPECT_NEAR(count(dark, {128, 0, 0}), count(picture, kRed), 50);
    EXPECT_NEAR(count(dark, {0, 0, 128}), count(picture, kBlue), 50);
}

TEST_F(LabelTest, FadesAsAWhole)
{
    // Neither outline nor shadow may shine through the letters.
    Headless screen(640, 960);
    Ref<Label> label = Label::create("■■", "bold", 40);
    label->setPosition(160, 240);
    label->setOutline({0, 0, 255}, 8);
    label->setShadow({0, 255, 0}, {10, 10}, 1);
    const Image full = screen.shoot(label);
    label->setOpacity(102);
    const Image faded = screen.shoot(label);
    EXPECT_GT(count(full, kPaper), 3000);
    EXPECT_NEAR(count(faded, {102, 102, 102}), count(full, kPaper), 50);
    EXPECT_NEAR(count(faded, {0, 0, 102}), count(full, kBlue), 50);
}

TEST_F(LabelTest, FadesAlsoWhenItIsTooLongForOnePicture)
{
    Headless screen(640, 960);
    std::string text = "■";
    for (int line = 0; line < 1000; ++line)
        text += "\n■";
    Ref<Label> label = Label::create(text, "bold", 20);
    label->setPosition(160, 240);
    label->setOutline({0, 0, 255}, 1);
    const int letters = count(screen.shoot(label), kPaper);
    label->setOpacity(102);
    const Pixel letterOverOutline{102, 102, 163};
    EXPECT_NEAR(count(screen.shoot(label), letterOverOutline), letters, letters / 10);
    EXPECT_EQ(allocationsToDraw(label), 0) << "it would try for a picture in every frame";
}

TEST_F(LabelTest, IsSharpAtEveryWindowSize)
{
    // The larger the window, the smaller the part of the letters' pixels that are neither full nor empty.
    float softBefore = 1;
    for (int scale : {1, 2, 4}) {
        Headless screen(320 * scale, 480 * scale);
        Ref<Label> label = Label::create("国際", "bold", 24);
        label->setPosition(160.3f, 240.7f);
        const Image picture = screen.shoot(label);
        const int full = count(picture, kPaper);
        const int soft = picture.width() * picture.height() - full - count(picture, kNothing);
        const float part = static_cast<float>(soft) / static_cast<float>(full + soft);
        EXPECT_LT(part, softBefore * 0.7f) << scale;
        softBefore = part;
    }
}

TEST_F(LabelTest, CutShowsTheLeftPartUntilTheNextText)
{
    Headless screen(640, 960);
    Ref<Label> label = Label::create("■■■■", "bold", 20);
    label->setAnchor(0, 0);
    const int whole = count(screen.shoot(label), kPaper);
    const Size size = label->contentSize();
    label->cutWidth(size.width / 2);
    EXPECT_EQ(label->contentSize().width, size.width / 2);
    EXPECT_EQ(count(screen.shoot(label), kPaper), whole / 2);
    label->setText("■■■■");
    EXPECT_EQ(label->contentSize(), size);
}

TEST_F(LabelTest, LettersStayAsTheyAreWhenThousandsOfOthersHaveBeenDrawn)
{
    Headless screen(320, 480);
    const auto draw = [&screen](const Ref<Label>& label) {
        label->setPosition(160, 240);
        const Image picture = screen.shoot(label);
        return std::string(reinterpret_cast<const char*>(picture.pixels()), picture.byteCount());
    };
    const Ref<Label> kept = Label::create("夜まつり", "bold", 20);
    const std::string before = draw(kept);
    std::string others;
    for (char letter = '!'; letter <= '~'; ++letter)
        others += letter;
    for (float size = 8; size < 40; ++size)
        draw(Label::create(others, "bold", size, {300, 0}));
    EXPECT_TRUE(draw(kept) == before);
    EXPECT_TRUE(draw(Label::create("夜まつり", "bold", 20)) == before);
}

TEST_F(LabelTest, ManyLabelsAreOneDrawCallAndNeedNoMemory)
{
    Headless screen(640, 960);
    Ref<Node> scene = Node::create();
    for (int i = 0; i < 30; ++i) {
        Ref<Label> label = Label::create("数 " + std::to_string(i), "bold", 12);
        label->setPosition(100, static_cast<float>(i) * 15);
        label->setOutline({0, 0, i}, 1);
        scene->addChild(label);
    }
    screen.shoot(scene);
    EXPECT_EQ(Renderer::get().drawCalls(), 1);
    EXPECT_EQ(allocationsToDraw(scene), 0);
}

TEST(PictureLabels, PutTheirPicturesInARow)
{
    const TemporaryFolder folder;
    Files::setFolder(folder.path());
    stripes(40, 8, {kRed, kGreen, kBlue, kPaper}).save(folder / "digits.png");
    std::ofstream(folder / "letters.fnt")
        << "info face=\"My Font\" size=8\n"
           "common lineHeight=20 base=16\n"
           "page id=0 file=\"digits.png\"\n"
           "chars count=2\n"
           "char id=65 x=0 y=0 width=10 height=8 xoffset=0 yoffset=2 xadvance=12 page=0\n"
           "char id=28450 x=10 y=0 width=10 height=8 xoffset=2 yoffset=2 xadvance=12\n"
           "char id=66 x=broken\n"
           "kernings count=1\n"
           "kerning first=65 second=28450 amount=-4";
    Headless screen(320, 480);

    Ref<DigitLabel> digits = DigitLabel::create("2x0", "digits.png", {5, 4});
    digits->setAnchor(0, 0);
    EXPECT_EQ(digits->contentSize(), Size(10, 4)); // "x" has no cell
    const Image first = screen.shoot(digits);
    EXPECT_EQ(pixel(first, 2, 2), kBlue);
    EXPECT_EQ(pixel(first, 7, 2), kRed);

    Ref<BitmapLabel> letters = BitmapLabel::create("A漢", "letters.fnt");
    ASSERT_TRUE(letters);
    letters->setAnchor(0, 0);
    EXPECT_EQ(letters->contentSize(), Size(10, 10)) << "both advances, and 2 points closer";
    const Image second = screen.shoot(letters);
    EXPECT_EQ(pixel(second, 2, 7), kRed);
    EXPECT_EQ(pixel(second, 6, 7), kGreen);
    EXPECT_EQ(pixel(second, 6, 9), kNothing);

    letters->setText("漢漢\nA");
    EXPECT_EQ(letters->contentSize(), Size(12, 20));
    const Image lines = screen.shoot(letters);
    EXPECT_EQ(pixel(lines, 8, 17), kGreen);
    EXPECT_EQ(pixel(lines, 2, 7), kRed);
    EXPECT_EQ(BitmapLabel::create("A", "missing.fnt"), nullptr);
    Textures::removeAll();
}
