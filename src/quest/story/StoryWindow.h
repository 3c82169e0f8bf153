#pragma once

#include "engine/sprite/sprite.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <array>
#include <string>

/// A window of five lines in which somebody speaks. Those below 11 are one picture; the others are laid from
/// tiles, to any size, and have a plate for a name. It's hidden until it has a text.
class StoryWindow : public engine::Node {
public:
    static constexpr int kLines = 5;
    static constexpr int kCount = 20;
    static constexpr int kFirstTiled = 11;

    explicit StoryWindow(int number);

    bool isTiled() const { return number_ >= kFirstTiled; }
    /// Takes the places that belong to a character's slot, and its usual size.
    void linkTo(int slot);
    /// `size` is in percent of the picture, or in columns and rows of tiles.
    void setMsgLayer(engine::Point offset, int width, int height);
    void setMsgPos(engine::Point offset) { textPlace_ = textBase_ + offset; }
    void setCurrentMSGFont(float size, engine::Colour colour);
    void setTileName(const std::string& name);
    void setTileNameFlag(bool shown);
    void setLit(bool lit) { frame_->setOpacity(lit ? 255 : 128); }

    /// Puts a text into a line, of which nothing shows yet.
    void setLine(int line, const std::string& text);
    /// Shows so many letters of a line; each counts as one font size wide. A narrator's lines stand closer,
    /// and he has only three.
    void revealLine(int line, int letters, bool isNarration);

private:
    void getTileWin(int columns, int rows);

    const int number_;
    engine::Point base_, textBase_, textPlace_;
    engine::Sprite* frame_ = nullptr;
    std::array<KemoLabelTTF*, kLines> lines_{};
    std::array<int, kLines> lineWidths_{};
    engine::Sprite* plate_ = nullptr;
    KemoLabelTTF* nameLabel_ = nullptr;
    std::string name_;
    bool showsName_ = true;
};
