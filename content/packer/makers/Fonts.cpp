#include "Files.h"
#include "Json.h"
#include "makers/Makers.h"

#include <harfbuzz/hb-subset.h>

#include <cmath>
#include <iconv.h>
#include <memory>

namespace content {

namespace {

template <class T, void (*destroy)(T*)>
struct Destroy {
    void operator()(T* object) const { destroy(object); }
};
template <class T, void (*destroy)(T*)>
using Owned = std::unique_ptr<T, Destroy<T, destroy>>;
using Blob = Owned<hb_blob_t, hb_blob_destroy>;
using Face = Owned<hb_face_t, hb_face_destroy>;
using Set = Owned<hb_set_t, hb_set_destroy>;
using Input = Owned<hb_subset_input_t, hb_subset_input_destroy>;

/// Every character that Japanese texts are written with: those of JIS X 0208, with Latin and the half-wide
/// ones.
Set japanese()
{
    Set characters(hb_set_create());
    hb_set_add_range(characters.get(), 0x20, 0x17F);
    hb_set_add_range(characters.get(), 0x2010, 0x203B);
    hb_set_add_range(characters.get(), 0xFF01, 0xFF9F);
    iconv_t converter = iconv_open("UCS-4BE", "EUC-JP");
    for (int row = 0xA1; row <= 0xFE; ++row) {
        for (int cell = 0xA1; cell <= 0xFE; ++cell) {
            char from[] = {char(row), char(cell)}, to[4];
            char *in = from, *out = to;
            size_t left = sizeof from, room = sizeof to;
            if (iconv(converter, &in, &left, &out, &room) == size_t(-1) || room > 0) continue;
            hb_codepoint_t code = 0;
            for (char byte : to)
                code = code << 8 | static_cast<unsigned char>(byte);
            hb_set_add(characters.get(), code);
        }
    }
    iconv_close(converter);
    return characters;
}

std::string bytesOf(const Blob& blob)
{
    unsigned length = 0;
    const char* bytes = hb_blob_get_data(blob.get(), &length);
    return {bytes, length};
}

Face openFace(const std::string& path, unsigned index)
{
    Blob file(hb_blob_create_from_file_or_fail(path.c_str()));
    if (!file) {
        fail("there is no font " + path);
    }
    return Face(hb_face_create(file.get(), index));
}

/// The game's screens leave room for lines that are 1.2 times as high as the letters' size, with the letters
/// in their middle. Fonts for books ask for more, so each is given these measures.
void setLineHeight(hb_face_t* made, unsigned unitsPerSize)
{
    constexpr double kMeasures[] = {0.98, -0.22, 0}; // above the baseline, below it, between lines
    constexpr std::pair<hb_tag_t, size_t> kPlaces[] = {{HB_TAG('h', 'h', 'e', 'a'), 4},
                                                       {HB_TAG('O', 'S', '/', '2'), 68}};
    for (auto [tag, at] : kPlaces) {
        std::string table = bytesOf(Blob(hb_face_reference_table(made, tag)));
        for (const double measure : kMeasures) {
            const long units = std::lround(measure * unitsPerSize);
            table.at(at++) = char(units >> 8);
            table.at(at++) = char(units);
        }
        const Blob changed(
            hb_blob_create(table.data(), unsigned(table.size()), HB_MEMORY_MODE_DUPLICATE, nullptr, nullptr));
        hb_face_builder_add_table(made, tag, changed.get());
    }
}

/// The part of a font that the game needs. `without` names a font that already has what isn't needed here.
std::string subset(const std::string& path, unsigned index, const std::string& without)
{
    const Face face = openFace(path, index);
    Set characters = japanese();
    if (!without.empty()) {
        const Set there(hb_set_create());
        hb_face_collect_unicodes(openFace(without, 0).get(), there.get());
        hb_set_subtract(characters.get(), there.get());
    }
    const Input input(hb_subset_input_create_or_fail());
    hb_set_union(hb_subset_input_unicode_set(input.get()), characters.get());
    hb_subset_input_set_flags(input.get(), HB_SUBSET_FLAGS_NO_HINTING);
    const Face part(hb_subset_or_fail(face.get(), input.get()));
    setLineHeight(part.get(), hb_face_get_upem(face.get()));
    return bytesOf(Blob(hb_face_reference_blob(part.get())));
}

} // namespace

std::vector<Product> makeFonts(const std::string& contentFolder)
{
    std::vector<Product> products;
    const std::string code = codeStamp(contentFolder + "/packer/makers");
    const Json fonts = Json::load(contentFolder + "/art/fonts.json");
    for (const auto& [name, font] : fonts.members()) {
        const std::string path = font["file"].text(), without = font["without"].text();
        const auto index = unsigned(font["index"].number());
        products.push_back({name, "FONTS", font.dump() + code + hex(uint64_t(sizeOf(path))),
                            [=] { return subset(path, index, without); }});
    }
    return products;
}

} // namespace content
