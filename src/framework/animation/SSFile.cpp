/*
 * Turns the bytes of an animation file into an SSFile and back. Both directions start at `fields`
 * for the whole file, which works down through lists, frames and entries to single numbers and
 * texts; each list calls `fields` again for its items. An error doesn't break off the walk but
 * clears `good_`, which is looked at once at the end, so a half-read or half-written result never
 * gets out.
 */
#include "framework/animation/SSFile.h"

#include <bit>
#include <cstring>
#include <limits>
#include <type_traits>

// `fields` below is the one description of the format. A Reader or a Writer walks through it; both take
// their values by reference, in the order in which they stand in the file, little-endian and unpadded.
namespace {

// Once failed, it stays failed: nothing more is taken and values keep what they held. It only
// points into the bytes, which must outlive it.
class Reader {
public:
    static constexpr bool kReads = true;

    explicit Reader(std::span<const uint8_t> bytes) : rest_(bytes) {}

    bool good() const { return good_; }
    void fail() { good_ = false; }

    template <class Number>
    void number(Number& value)
    {
        if (!take(sizeof value)) return;
        // Copied because numbers in the file may lie at addresses that don't suit their type.
        std::memcpy(&value, taken_, sizeof value);
    }

    /// Both kinds of length fail when negative. Nothing is set aside for a count before its items have
    /// been read, so a bent count can't ask for more memory than the file is long.
    template <class Length, class List>
    void list(List& items)
    {
        Length count = 0;
        number(count);
        if (count < 0) fail();
        items.clear();
        // The `fields` for the items stand further down; they are found when the template is used,
        // because Reader belongs to their namespace.
        for (Length i = 0; i < count && good_; ++i)
            fields(*this, items.emplace_back());
    }

    void text(std::string& value)
    {
        uint16_t length = 0;
        number(length);
        if (take(length)) value.assign(reinterpret_cast<const char*>(taken_), length);
    }

private:
    bool take(size_t size)
    {
        if (size > rest_.size()) fail();
        if (!good_) return false;
        taken_ = rest_.data();
        rest_ = rest_.subspan(size);
        return true;
    }

    std::span<const uint8_t> rest_;
    const uint8_t* taken_ = nullptr;
    bool good_ = true;
};

class Writer {
public:
    static constexpr bool kReads = false;

    bool good() const { return good_; }
    // Moves the bytes out, so it can be called only once, after good().
    std::vector<uint8_t> take() { return std::move(bytes_); }

    template <class Number>
    void number(const Number& value)
    {
        auto* raw = reinterpret_cast<const uint8_t*>(&value);
        bytes_.insert(bytes_.end(), raw, raw + sizeof value);
    }

    template <class Length, class List>
    void list(const List& items)
    {
        length<Length>(items.size());
        for (auto& item : items)
            fields(*this, item);
    }

    void text(const std::string& value)
    {
        length<uint16_t>(value.size());
        bytes_.insert(bytes_.end(), value.begin(), value.end());
    }

private:
    template <class Length>
    void length(size_t size)
    {
        // 40000 images are too many for an int16_t, which ends at 32767, while 40000 parts fit a
        // uint16_t. The cut-off number is still written, but writeSSFile then drops everything.
        if (size > static_cast<size_t>(std::numeric_limits<Length>::max())) good_ = false;
        number(static_cast<Length>(size));
    }

    std::vector<uint8_t> bytes_;
    bool good_ = true;
};

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in the file");

// The comma fold runs from left to right, so the order of the arguments is the order in the file.
template <class Io, class... Numbers>
void numbers(Io& io, Numbers&... values)
{
    (io.number(values), ...);
}

// The same walk serves a const value being written and a fresh one being read.
template <class Io, class T>
using Value = std::conditional_t<Io::kReads, T, const T>;

template <class Io>
void fields(Io& io, Value<Io, std::string>& name)
{
    io.text(name);
}

template <class Io>
void fields(Io& io, Value<Io, GXSSUserData>& data)
{
    for (auto& word : data.reserved)
        io.number(word);
    io.text(data.text);
}

template <class Io>
void fields(Io& io, Value<Io, GXSSEntry>& e)
{
    // Each number takes as many bytes as its member's type, so changing a type in GXSSEntry
    // changes the format.
    numbers(io, e.part, e.flags, e.sourceX, e.sourceY, e.sourceWidth, e.sourceHeight, e.x, e.y, e.originX,
            e.originY, e.alpha, e.reserved, e.rotation, e.scaleX, e.scaleY);
    // A fresh entry starts with 0 here, which stays if reading fails. When read, each number above
    // 0 announces user data; when written, it's 1 or 0.
    int16_t hasUserData = e.userData ? 1 : 0;
    io.number(hasUserData);
    if (hasUserData <= 0) return;
    // A reader has to make the object before it can be filled; a writer gets here only if there is
    // one.
    if constexpr (Io::kReads) e.userData = std::make_unique<GXSSUserData>();
    fields(io, *e.userData);
}

template <class Io>
void fields(Io& io, Value<Io, GXSSFrame>& frame)
{
    io.template list<int16_t>(frame);
}

template <class Io>
void fields(Io& io, Value<Io, GXSSPart>& part)
{
    numbers(io, part.reservedA, part.reservedB, part.image);
    io.text(part.name);
}

template <class Io>
void fields(Io& io, Value<Io, SSFile>& file)
{
    // SSFile has no place for these three: reading passes over what the file holds there, and
    // writing puts 0.
    uint32_t header = 0;
    uint8_t unusedByte = 0;
    int16_t unusedWord = 0;

    io.number(header);
    io.template list<int16_t>(file.images);
    io.template list<int16_t>(file.data.frames);
    io.template list<uint16_t>(file.data.parts);
    numbers(io, file.data.word0, file.data.word1, file.data.framesPerSecond, unusedByte, unusedWord);
}

// With 3 parts, the indexes 0 to 2 are good, and -1 or 3 reject the file. It can't be checked
// during the walk, since the parts come after the frames.
bool partsExist(const GXSSData& data)
{
    for (auto& frame : data.frames)
        for (auto& entry : frame)
            if (entry.part < 0 || static_cast<size_t>(entry.part) >= data.parts.size()) return false;
    return true;
}

} // namespace

std::optional<SSFile> readSSFile(std::span<const uint8_t> bytes)
{
    SSFile file;
    Reader reader(bytes);
    fields(reader, file);
    // Bytes left over after the last field are no error.
    if (!reader.good() || !partsExist(file.data)) return std::nullopt;
    return file;
}

std::optional<std::vector<uint8_t>> writeSSFile(const SSFile& file)
{
    Writer writer;
    fields(writer, file);
    if (!writer.good()) return std::nullopt;
    return writer.take();
}
