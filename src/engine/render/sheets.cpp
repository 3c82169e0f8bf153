/*
 * Packs small pictures into shared square GL textures. `add` asks the sheets in turn for a slot,
 * opens a new sheet when none has room, uploads the picture with its border and returns the inner
 * area as fractions of the sheet; `remove` turns those fractions back into the slot's corner and
 * frees it. Rows stack from y 0 and slots fill a row without gaps, which is what splitting and
 * merging rely on. Both first forget the sheets of an earlier GL context.
 */
#include "engine/render/sheets.h"

#include "engine/base/immortal.h"
#include "engine/files/files.h"
#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

#include <cmath>

namespace engine {

namespace {

constexpr int kLargestPixels = 256 * 256;
constexpr int kLargestSide = 1024;
/// Each picture's edge is repeated around it: where it's scaled or turned, the card reads half a pixel
/// beyond.
constexpr int kBorder = 1;
/// Rows have few heights, so that a new picture fits where an old one was.
constexpr int kRowStep = 16;

// Clamping y repeats the first and last rows, so 10 by 10 pixels become 12 by 12, or 576 bytes.
// Both sides must be at least 1, as the clamp needs a row to stay in.
Bytes withBorder(int width, int height, const uint8_t* rgba)
{
    const int fullWidth = width + 2 * kBorder;
    Bytes pixels(static_cast<size_t>(fullWidth) * (height + 2 * kBorder) * 4);
    uint8_t* to = pixels.data();
    for (int y = -kBorder; y < height + kBorder; ++y) {
        const uint8_t* row = rgba + static_cast<size_t>(std::clamp(y, 0, height - 1)) * width * 4;
        to = std::copy_n(row, 4, to);
        to = std::copy_n(row, width * 4, to);
        to = std::copy_n(row + (width - 1) * 4, 4, to);
    }
    return pixels;
}

} // namespace

unsigned makeGlTexture()
{
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return name;
}

Sheets& Sheets::get()
{
    static Sheets& sheets = immortal<Sheets>();
    return sheets;
}

// Takes the first free slot that is wide enough in a row of exactly the rounded height, else
// starts a new row below the last. Sizes include the border.
std::optional<Point> Sheets::Sheet::take(int width, int height)
{
    // Rounds up to a step: 34 becomes 48, while 32 stays 32.
    const int rowHeight = (height + kRowStep - 1) / kRowStep * kRowStep;
    for (Row& row : rows) {
        if (row.height != rowHeight) continue;
        for (size_t i = 0; i < row.slots.size(); ++i) {
            const Slot slot = row.slots[i];
            if (slot.isUsed || slot.width < width) continue;
            // `slot` is a copy, so its old width outlives this overwrite and the insert, which may
            // move the array.
            row.slots[i] = {slot.x, width, true};
            if (slot.width > width) {
                row.slots.insert(row.slots.begin() + static_cast<ptrdiff_t>(i) + 1,
                                 {slot.x + width, slot.width - width, false});
            }
            return Point(static_cast<float>(slot.x), static_cast<float>(row.y));
        }
    }
    const int y = rows.empty() ? 0 : rows.back().y + rows.back().height;
    if (y + rowHeight > kSide) return std::nullopt;
    rows.push_back({y, rowHeight, {{0, width, true}, {width, kSide - width, false}}});
    return Point(0, static_cast<float>(y));
}

void Sheets::Sheet::free(int x, int y)
{
    for (Row& row : rows) {
        if (row.y != y) continue;
        for (size_t i = 0; i < row.slots.size(); ++i) {
            if (row.slots[i].x == x) row.slots[i].isUsed = false;
        }
        // Free neighbours become one.
        for (size_t i = row.slots.size() - 1; i > 0; --i) {
            // Going backwards, an erase shifts only slots that were already looked at, and a run
            // of free ones folds into its first.
            Slot& before = row.slots[i - 1];
            if (before.isUsed || row.slots[i].isUsed) continue;
            before.width += row.slots[i].width;
            row.slots.erase(row.slots.begin() + static_cast<ptrdiff_t>(i));
        }
    }
    const auto isEmpty = [](const Row& row) { return row.slots.size() == 1 && !row.slots[0].isUsed; };
    // Only rows at the end can go, because the next row's y comes from the last one. An empty row
    // in between waits for a picture of its height.
    while (!rows.empty() && isEmpty(rows.back()))
        rows.pop_back();
}

void Sheets::forgetOldContext()
{
    if (context_ == Renderer::get().context()) return;
    context_ = Renderer::get().context();
    // The GL textures went with their context. Deleting them by name here could hit new ones that
    // have the same names.
    sheets_.clear();
}

std::optional<Point> Sheets::findRoom(int width, int height, unsigned& glName)
{
    forgetOldContext();
    for (Sheet& sheet : sheets_) {
        glName = sheet.glName;
        if (auto place = sheet.take(width, height)) return place;
    }
    return std::nullopt;
}

std::optional<TextureSpot> Sheets::add(int width, int height, const uint8_t* rgba)
{
    // Both limits count without the border: 1024 by 64 is just let in, 1024 by 65 has too many
    // pixels.
    if (width * height > kLargestPixels || std::max(width, height) > kLargestSide) return std::nullopt;
    const int fullWidth = width + 2 * kBorder;
    const int fullHeight = height + 2 * kBorder;
    TextureSpot spot;
    std::optional<Point> place = findRoom(fullWidth, fullHeight, spot.glName);
    if (!place) {
        spot.glName = makeGlTexture();
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, kSide, kSide, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // This can't fail: the largest side with its border is 1026, which rounds to a row of
        // 1040, and the sheet is empty.
        place = sheets_.emplace_back(Sheet{spot.glName, {}}).take(fullWidth, fullHeight);
    }
    glBindTexture(GL_TEXTURE_2D, spot.glName);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(place->x), static_cast<GLint>(place->y), fullWidth,
                    fullHeight, GL_RGBA, GL_UNSIGNED_BYTE, withBorder(width, height, rgba).data());
    // Leaves the border out: a picture 64 wide in the slot at x 0 gets x 1/2048 and width 64/2048.
    spot.area = Rect((place->x + kBorder) / kSide, (place->y + kBorder) / kSide,
                     static_cast<float>(width) / kSide, static_cast<float>(height) / kSide);
    return spot;
}

void Sheets::remove(const TextureSpot& spot)
{
    forgetOldContext();
    for (size_t i = 0; i < sheets_.size(); ++i) {
        if (sheets_[i].glName != spot.glName) continue;
        sheets_[i].free(static_cast<int>(std::lround(spot.area.x * kSide)) - kBorder,
                        static_cast<int>(std::lround(spot.area.y * kSide)) - kBorder);
        // `free` has dropped empty rows at the end, so no rows means no pictures. A sole sheet
        // stays, which saves allocating it anew for the next picture.
        if (!sheets_[i].rows.empty() || sheets_.size() == 1) return;
        glDeleteTextures(1, &sheets_[i].glName);
        sheets_.erase(sheets_.begin() + static_cast<ptrdiff_t>(i));
        return;
    }
}

} // namespace engine
