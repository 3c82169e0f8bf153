/*
 * Builds the one table that ties a family's name to the function that draws it. The functions are
 * declared in Families.h and defined elsewhere, so a new entry needs its declaration there as well
 * as a line here. A look-up finds an entry only if the spelling agrees to the letter, spaces and
 * case included.
 */
#include "families/Families.h"

namespace art {

const std::vector<Family>& families()
{
    // Filled on the first call and kept until the program ends, so references to its entries stay
    // valid.
    static const std::vector<Family> all = {
        {"button", drawButton},
        {"tile button", drawTileButton},
        {"round button", drawRoundButton},
        {"menu row", drawMenuRow},
        {"toggle", drawToggle},
        {"panel", drawNightPanel},
        {"panel piece", drawPanelPiece},
        {"text area", drawTextArea},
        {"rule", drawRule},
        {"balloon", drawBalloon},
        {"ribbon", drawRibbon},
        {"header", drawHeaderBase},
        {"level meter", drawLevelMeter},
        {"gauge frame", drawGaugeFrame},
        {"gauge", drawGaugeFill},
        {"purse", drawPurse},
        {"footer", drawFooterBase},
        {"footer tab", drawFooterTab},
        {"icon", drawIconPicture},
        {"member frame", drawMemberFrame},
        {"member window", drawMemberWindow},
        {"banner strip", drawBannerStrip},
        {"banner frame", drawBannerFrame},
        {"event banner", drawEventBanner},
        {"garland", drawGarland},
        {"card button", drawCardButton},
        {"flash", drawFlash},
        {"unit piece", drawUnitPiece},
        {"unit hero", drawUnitHero},
        {"unit bust", drawUnitBust},
        {"unit name", drawUnitName},
        {"coin", drawCoin},
        {"rarity rim", drawRarityRim},
        {"element", drawElementPicture},
        {"background", drawBackground},
        {"belt", drawBelt},
        {"digits", drawDigitStrip},
        {"words", drawWords},
    };
    return all;
}

} // namespace art
