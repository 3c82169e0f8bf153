#pragma once

#include "engine/render/texture.h"
#include "engine/scene/node.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// A text whose characters are pictures. Lines break at "\n" and begin at the left.
class PictureLabel : public Node {
public:
    const std::string& text() const { return text_; }
    void setText(const std::string& text);
    bool hasOpacity() const override { return true; }

protected:
    /// A character's picture; lengths in points.
    struct Letter {
        Rect rect;    // in the texture, from the top left
        Point offset; // from the pen at the line's top to the picture's upper left, y downward
        float advance = 0;
    };
    PictureLabel();
    void draw(Renderer& renderer) override;
    std::optional<Rect> drawnBox() const override;

    virtual std::optional<Letter> letter(char32_t character) const = 0;
    /// How much farther apart than usual these two stand.
    virtual float kerning(char32_t before, char32_t after) const { return 0; }
    virtual float lineHeight() const = 0;

    Ref<Texture> texture_;

private:
    struct Placed {
        Rect place;
        Rect rect;
    };
    std::string text_;
    std::vector<Placed> letters_;
    Rect drawnBox_;
};

/// Reads its letters from a ".fnt" text file and the page that this names.
class BitmapLabel : public PictureLabel {
public:
    /// Null, and one line in the log, when the file or its page is missing.
    static Ref<BitmapLabel> create(const std::string& text, const std::string& fontFile);
    BitmapLabel(const std::string& text, const std::string& fontFile);

protected:
    bool init() override;
    std::optional<Letter> letter(char32_t character) const override;
    float kerning(char32_t before, char32_t after) const override;
    float lineHeight() const override { return font_->lineHeight; }

private:
    /// A font as its file describes it.
    struct Font {
        std::string page;
        float lineHeight = 0;
        std::map<char32_t, Letter> letters;
        std::map<std::pair<char32_t, char32_t>, float> kernings;
    };
    /// Reads each file once.
    static std::shared_ptr<const Font> read(const std::string& name);

    std::shared_ptr<const Font> font_;
    const std::string firstText_;
};

/// Takes its letters from a strip of equal cells, row by row from the top left: "0" to "9", for example.
class DigitLabel : public PictureLabel {
public:
    /// `cell` in points; `first` is the character in the first cell. Null when there's no such picture.
    static Ref<DigitLabel> create(const std::string& text, const std::string& strip, Size cell,
                                  char32_t first = U'0');
    DigitLabel(const std::string& text, const std::string& strip, Size cell, char32_t first);

protected:
    bool init() override;
    std::optional<Letter> letter(char32_t character) const override;
    float lineHeight() const override { return cell_.height; }

private:
    const Size cell_;
    const char32_t first_;
    const std::string firstText_;
};

} // namespace engine
