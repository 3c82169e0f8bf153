// The numbers that rise from a hit or a healing.

#include "battle/view/Effects.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {

// Builds one animated picture per glyph, with the sign of `amount` choosing the kind: above zero
// is damage, anything else is healing. A zero gives null unless `forced`, and a forced zero is
// drawn as a healing, a plus and a 0.
Ref<Node> gCreateDamageLayer(int64_t amount, kRelation relation, bool forced)
{
    if (amount == 0 && !forced) return nullptr;
    const DamageFontOption& font = PersonalDatabase::getInstance()->getDamageFontOption();
    const bool heals = amount <= 0;
    const bool isStrong = !heals && relation == kRelation::Strong;
    const char* colour = isStrong ? "red" : relation == kRelation::Weak ? "blue" : "white";

    std::vector<std::string> glyphs;
    if (heals) glyphs.push_back(font.healPlusFileName);
    // The minus sign is dropped, since the plus picture already stands for a healing: -250 becomes
    // plus, 2, 5, 0.
    for (char digit : std::to_string(amount))
        if (digit != '-')
            glyphs.push_back(heals ? fill(font.healFileName, {digit - '0'})
                                   : fill(font.damageFileName, {colour, digit - '0'}));

    const int count = static_cast<int>(glyphs.size());
    const int style = count == 1 ? 1 : 2;
    const std::string animation =
        heals ? fill("zyn_etc_heal_numbers_%04d_root.ssd", {style})
              : fill("zyn_etc_damage_numbers_%s_%04d_root.ssd", {isStrong ? "l" : "m", style});
    // The font's `weak` values go with the Strong relation; they widen the step too, so that
    // larger digits keep their distance.
    const float scale = isStrong ? font.weakScale : 1;
    const int step =
        toInteger<int>(static_cast<float>(font.fontSize) * scale +
                       static_cast<float>(font.fontKerning + (isStrong ? font.weakFontKerning : 0)));

    // The digits zigzag, and come from the right.
    const Ref<Node> number = Node::create();
    number->setTag(kDamageNumberTag);
    for (int i = 0; i < count; ++i) {
        GXSSTextureChangeDataKemo change;
        change.mAdd(heals ? "zyn_heal_numbers_dummy.png" : "zyn_damage_numbers_dummy.png",
                    glyphs[static_cast<size_t>(i)]);
        // Centres the row on the node: three glyphs with a step of 20 stand at -20, 0 and 20.
        const Point at{static_cast<float>(step / 2 * (1 - count) + step * i),
                       font.upDownShifted * (i % 2 == 0 ? 3.2f : -3.2f)};
        // The last glyph has no delay and each one to its left waits 3 frames more: 6, 3, 0 for
        // three glyphs.
        playAndStay(*number, animation,
                    {.at = at, .scale = scale, .delay = 3 * (count - 1 - i), .change = &change});
    }
    return number;
}

} // namespace Zyn
