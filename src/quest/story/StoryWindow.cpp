#include "quest/story/StoryWindow.h"

#include "game/ui/layer/put.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr int kFrameZ = 206, kTextZ = 250;
constexpr int kTile = 32, kUsualColumns = 6, kUsualRows = 7;
constexpr int kMostTiles = 32; // a side; no screen holds more
constexpr float kLinePitch = 18, kNameWidth = 110;
constexpr FontDefinition kText{.size = 12, .align = Align::Left, .vertical = VerticalAlign::Top};

/// By the character's slot.
constexpr Point kBases[] = {{90, 204}, {90, -31}, {90, 244}, {90, 9},  {230, 244},
                            {230, 9},  {90, 244}, {160, 0},  {160, 25}};

const char* pictureOf(int window)
{
    return window == 0   ? "scenario_telop_narration.png"
           : window < 10 ? "scenario_fukidashi_narration_0001.png"
                         : "event_baloon_ex.png";
}

/// The tiles of an edge take turns between two pictures.
std::string tileAt(int column, int row, int columns, int rows)
{
    const bool isLeft = column == 0, isRight = column == columns - 1;
    const bool isTop = row == 0, isFoot = row == rows - 1;
    std::string tile = "center";
    if (isTop || isFoot)
        tile = std::string(isTop ? "top" : "und") + (isLeft       ? "left"
                                                     : isRight    ? "right"
                                                     : column % 2 ? "mid"
                                                                  : "mid2");
    else if (isLeft || isRight)
        tile = std::string(isLeft ? "midleft" : "midright") + (row % 2 ? "" : "2");
    return "scenario_hukidasi_" + tile + ".png";
}

} // namespace

StoryWindow::StoryWindow(int number) : number_(number)
{
    setAnchor(Anchor::kFoot);
    setVisible(false);
    if (isTiled()) {
        setContentSize(Size(kTile * (kUsualColumns - 1), kTile * (kUsualRows - 1)));
        getTileWin(kUsualColumns, kUsualRows);
    } else {
        const Ref<Sprite> picture = Sprite::createOrEmpty(pictureOf(number));
        setContentSize(picture->contentSize());
        frame_ = put(this, picture, {0, contentSize().height}, Anchor::kUpperLeft, kFrameZ);
    }
    for (KemoLabelTTF*& line : lines_)
        line = put(this, KemoLabelTTF::create("　", kText), {}, Anchor::kLeft, kTextZ);
}

/// The frame hangs from the window's upper left corner, whatever its size. Its tiles reach half a tile beyond
/// it.
void StoryWindow::getTileWin(int columns, int rows)
{
    if (std::min(columns, rows) < 2 || std::max(columns, rows) > kMostTiles) return;
    const Size size(kTile * (columns - 1), kTile * (rows - 1));
    if (frame_ && frame_->contentSize() == size) return;
    if (frame_) frame_->remove();

    frame_ = put(this, Sprite::create(), {0, contentSize().height}, Anchor::kUpperLeft, kFrameZ);
    frame_->setContentSize(size);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            put(frame_, tileAt(column, row, columns, rows), Point(kTile * column, size.height - kTile * row));

    const Point top{size.width / 2, size.height};
    plate_ = put(frame_, "scenario_hukidasi_nameplate.png", top);
    nameLabel_ = put(frame_, KemoLabelTTF::create("", {.size = 12}), top);
    setTileName(name_);
    setTileNameFlag(showsName_);
}

void StoryWindow::linkTo(int slot)
{
    base_ = kBases[slot];
    textBase_ = textPlace_ = slot == 7   ? Point{15, 24}
                             : slot == 8 ? Point{52, 30}
                                         : Point(10, isTiled() ? 92 : 80);
    isTiled() ? setMsgLayer({}, kUsualColumns, kUsualRows) : setMsgLayer({}, 100, 100);
}

void StoryWindow::setMsgLayer(Point offset, int width, int height)
{
    setPosition(base_ + offset);
    isTiled() ? getTileWin(width, height) : frame_->setScale(width / 100.0f, height / 100.0f);
}

void StoryWindow::setCurrentMSGFont(float size, Colour colour)
{
    for (KemoLabelTTF* line : lines_) {
        line->setFontSize(size);
        line->setFillColour(colour);
    }
}

void StoryWindow::setTileName(const std::string& name)
{
    name_ = name;
    if (!nameLabel_) return;
    nameLabel_->setText(name);
    nameLabel_->setScale(1);
    nameLabel_->shortenWidth(kNameWidth);
}

void StoryWindow::setTileNameFlag(bool shown)
{
    showsName_ = shown;
    if (!nameLabel_) return;
    nameLabel_->setVisible(shown);
    plate_->setVisible(shown);
}

void StoryWindow::setLine(int line, const std::string& text)
{
    lines_[line]->setText(""); // the same text again must end its cut, too
    lines_[line]->setText(text);
    lineWidths_[line] = static_cast<int>(std::ceil(lines_[line]->contentSize().width));
    lines_[line]->cutWidth(0);
    lines_[line]->setVisible(false);
}

void StoryWindow::revealLine(int line, int letters, bool isNarration)
{
    constexpr int kLinesOfNarration = 3;
    if (isNarration && line >= kLinesOfNarration) return;
    const float size = lines_[0]->fontSize();
    const float height =
        isNarration ? (kLinesOfNarration - 1 - line) * size * 1.3f : (kLines - 1 - line) * kLinePitch;
    lines_[line]->cutWidth(std::clamp(static_cast<int>(size * letters), 0, lineWidths_[line]));
    lines_[line]->setPosition(textPlace_ + Point{0, height});
    lines_[line]->setVisible(true);
}
