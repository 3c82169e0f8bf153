/*
 * Lets a picture's kind be chosen by name: families() pairs names with drawing functions, and
 * named() finds a line in such a table or fails. The drawing functions share one signature, so
 * that they fit Family::draw and can also call each other on the same pen, as drawFountain does
 * with drawBackground. What is drawn later lies on top, so the order of such calls matters.
 */
#pragma once

#include "Files.h"
#include "Recipe.h"
#include "drawing/Pen.h"
#include "drawing/Surface.h"

#include <vector>

namespace art {

using content::Recipe;

/// A rule that draws every picture of one kind. The picture's size is the pen's.
struct Family {
    // named() compares this as text and stops at the first match, so of two equal names in a table
    // the second is out of reach.
    const char* name;
    // A plain function pointer, which a lambda with captures won't fit; a picture's settings have
    // to come through the recipe.
    void (*draw)(Pen& pen, const Recipe& recipe);
};

// Hands out a reference to one shared table, in the order in which Families.cpp lists it.
const std::vector<Family>& families();

/// The line of a table whose name a recipe gives as its `key`.
template <class Table>
const auto& named(const Table& table, const std::string& key, const std::string& name)
{
    // The result is a reference into the table, so the table has to outlive it; a temporary one
    // would leave it dangling.
    for (const auto& line : table)
        if (name == line.name) return line;
    // Nothing is returned after this call, so it must not come back. The key serves only the
    // message: "element" and "fog" give: there is no element "fog".
    content::fail("there is no " + key + " \"" + name + '"');
}

// A declaration is enough for the signatures below, but a file that calls them needs the full type
// from drawing/Creature.h, because the animal is returned by value.
struct Creature;
/// The animal that a recipe names.
Creature creatureOf(const Recipe& recipe);
// For an animal that is one entry of a list, such as each of the "heroes" on an event's banner.
Creature creatureOf(const content::Json& values);
/// The same without its aura and its ground: for walks and groups.
Creature travellerOf(const content::Json& values);

/// The colours of the recipe's "element", or else its "tone".
Tone toneOrElement(const Recipe& recipe);

// Buttons.cpp
void drawButton(Pen&, const Recipe&);
void drawTileButton(Pen&, const Recipe&);
void drawRoundButton(Pen&, const Recipe&);
void drawMenuRow(Pen&, const Recipe&);
void drawTab(Pen&, const Recipe&);
void drawToggle(Pen&, const Recipe&);

// Panels.cpp
void drawNightPanel(Pen&, const Recipe&);
void drawPanelPiece(Pen&, const Recipe&);
void drawLineFrame(Pen&, const Recipe&);
void drawCornerWall(Pen& pen, const Recipe& recipe);
void drawTextArea(Pen&, const Recipe&);
void drawRule(Pen&, const Recipe&);
void drawBalloon(Pen&, const Recipe&);
void drawRibbon(Pen&, const Recipe&);

// Boards.cpp
void drawBoard(Pen&, const Recipe&);
void drawCellGauge(Pen&, const Recipe&);
void drawOutline(Pen&, const Recipe&);
void drawGaugeSlice(Pen&, const Recipe&);

// Bars.cpp
void drawHeaderBase(Pen&, const Recipe&);
void drawLevelMeter(Pen&, const Recipe&);
void drawGaugeFrame(Pen&, const Recipe&);
void drawGaugeFill(Pen&, const Recipe&);
void drawPurse(Pen&, const Recipe&);
void drawFooterBase(Pen&, const Recipe&);
void drawFooterTab(Pen&, const Recipe&);

void drawTitleBar(Pen&, const Recipe&);
void drawFootBar(Pen&, const Recipe&);
void drawInfoStrip(Pen&, const Recipe&);

// BattleField.cpp
void drawFloor(Pen&, const Recipe&);
void drawBattleCoin(Pen&, const Recipe&);
void drawCoinShard(Pen&, const Recipe&);
void drawBeatenFace(Pen&, const Recipe&);
void drawReach(Pen&, const Recipe&);
void drawChevrons(Pen&, const Recipe&);
void drawTassel(Pen&, const Recipe&);
void drawBlow(Pen&, const Recipe&);
void drawCallingWall(Pen&, const Recipe&);

// BattleMarks.cpp
void drawStateIcon(Pen&, const Recipe&);
void drawAreaSquare(Pen&, const Recipe&);
void drawAreaOutside(Pen&, const Recipe&);

// BattleBars.cpp
void drawBattleHeader(Pen&, const Recipe&);
void drawBattleFooter(Pen&, const Recipe&);
void drawStockPlate(Pen&, const Recipe&);
void drawFigures(Pen&, const Recipe&);
void drawHourglass(Pen&, const Recipe&);
void drawHpBed(Pen&, const Recipe&);
void drawBarFill(Pen&, const Recipe&);
void drawSkillGaugeFrame(Pen&, const Recipe&);
void drawPortraitGround(Pen&, const Recipe&);
void drawPortrait(Pen&, const Recipe&);
void drawCountDisc(Pen&, const Recipe&);
void drawPill(Pen&, const Recipe&);
void drawVeil(Pen&, const Recipe&);

// GachaTop.cpp
void drawGachaPoster(Pen&, const Recipe&);
// The caption's "at" counts y upwards from the picture's foot. The baseline is then lowered by
// 0.36 of the letter size, 7.2 points for size 20, so that the letters stand around that height
// and not on it.
void drawGachaButton(Pen&, const Recipe&);
void drawGachaCount(Pen&, const Recipe&);
void drawGachaTab(Pen&, const Recipe&);

// Icons.cpp
void drawIconPicture(Pen&, const Recipe&);

// Home.cpp
void drawMemberFrame(Pen&, const Recipe&);
void drawMemberWindow(Pen&, const Recipe&);
// The track starts 4 points left of the picture and is lowered to match the climb, so its middle
// line still crosses the left edge exactly "middle" points above the foot. drawBannerFrame reckons
// the same way, so equal "middle" and "band" values put its rails right against the track.
void drawBannerStrip(Pen&, const Recipe&);
void drawBannerFrame(Pen&, const Recipe&);
// Heroes are placed from the right before the title is written, because the place they leave
// limits the title's room. With a width of 300, a band of 50 and two heroes, x goes from 275 to
// 241 to 207, and the title gets 202.
void drawEventBanner(Pen&, const Recipe&);
void drawGarland(Pen&, const Recipe&);
void drawCardButton(Pen&, const Recipe&);
void drawFlash(Pen&, const Recipe&);

// Units.cpp
void drawUnitPiece(Pen&, const Recipe&);
void drawUnitHero(Pen&, const Recipe&);
void drawUnitBust(Pen&, const Recipe&);
void drawUnitFrame(Pen&, const Recipe&);
void drawUnitCompanion(Pen&, const Recipe&);
void drawCoin(Pen&, const Recipe&);
void drawRarityRim(Pen&, const Recipe&);
void drawElementPicture(Pen&, const Recipe&);
void drawUnitName(Pen&, const Recipe&);

// Items.cpp
void drawItem(Pen&, const Recipe&);
void drawHexagon(Pen&, const Recipe&);
void drawHalfHeart(Pen&, const Recipe&);
void drawCoinCover(Pen&, const Recipe&);
void drawValuePlate(Pen&, const Recipe&);
void drawRarityGround(Pen&, const Recipe&);
void drawDial(Pen&, const Recipe&);
void drawHelpPage(Pen&, const Recipe&);
void drawPageText(Pen&, const Recipe&);
void drawElementStrip(Pen&, const Recipe&);
void drawElementDisc(Pen&, const Recipe&);

// Backgrounds.cpp
void drawBackground(Pen&, const Recipe&);
void drawBelt(Pen&, const Recipe&);

// Waiting.cpp
void drawWalkCells(Pen&, const Recipe&);
void drawPeeker(Pen&, const Recipe&);
void drawHintSlide(Pen&, const Recipe&);
void drawRollingHills(Pen&, const Recipe&);

// QuestStart.cpp
void drawSilhouette(Pen&, const Recipe&);
void drawTipPanel(Pen&, const Recipe&);
void drawMist(Pen&, const Recipe&);
void drawCracks(Pen&, const Recipe&);
void drawShout(Pen&, const Recipe&);
void drawSpeedBand(Pen&, const Recipe&);

// Title.cpp
void drawLogo(Pen&, const Recipe&);
void drawHeroes(Pen&, const Recipe&);
void drawNotice(Pen&, const Recipe&);

// Story.cpp
void drawSpeechTile(Pen&, const Recipe&);
void drawNarrationBand(Pen&, const Recipe&);
// StoryMap.cpp
void drawMapRow(Pen&, const Recipe&);
void drawMapFoot(Pen&, const Recipe&);
void drawMapHeader(Pen&, const Recipe&);
void drawFireworkPicture(Pen&, const Recipe&);
void drawMapCloud(Pen&, const Recipe&);
void drawMapLandmark(Pen&, const Recipe&);
void drawStagePlate(Pen&, const Recipe&);
void drawStageThumbnail(Pen&, const Recipe&);
void drawStageTitle(Pen&, const Recipe&);
void drawStageNumber(Pen&, const Recipe&);
void drawAllClear(Pen&, const Recipe&);

// StageList.cpp
void drawFarBackground(Pen&, const Recipe&);
void drawWorldTab(Pen&, const Recipe&);
void drawWorldWindow(Pen&, const Recipe&);
void drawMapBar(Pen&, const Recipe&);
void drawListMark(Pen&, const Recipe&);
void drawRewardChest(Pen&, const Recipe&);
void drawStageRow(Pen&, const Recipe&);
void drawStageFace(Pen&, const Recipe&);
void drawStageTicket(Pen&, const Recipe&);
void drawCardPiece(Pen&, const Recipe&);
void drawMapHost(Pen&, const Recipe&);
void drawTalkWindow(Pen&, const Recipe&);
void drawMapSign(Pen&, const Recipe&);
void drawStripButton(Pen&, const Recipe&);
void drawPlaceView(Pen&, const Recipe&);
void drawPaperSheet(Pen&, const Recipe&);
void drawBoatingLayer(Pen&, const Recipe&);

// QuestList.cpp
void drawNumberBadge(Pen&, const Recipe&);
void drawTreasure(Pen&, const Recipe&);
void drawUnknownDrop(Pen&, const Recipe&);
void drawTreasureGround(Pen&, const Recipe&);
void drawListShade(Pen&, const Recipe&);

// QuestModes.cpp
void drawModePage(Pen&, const Recipe&);
void drawFountain(Pen&, const Recipe&);
void drawTurtle(Pen&, const Recipe&);

// Stalls.cpp
void drawStall(Pen&, const Recipe&);
void drawUnitOffer(Pen&, const Recipe&);

// Events.cpp
void drawEventHead(Pen&, const Recipe&);

// Fortune.cpp
void drawFortuneCard(Pen&, const Recipe&);
// The card's place is cleared to transparency after the glow is painted, so that the light doesn't
// tint the card. The clearing operator is set inside pen.apart to keep it from the edge that is
// stroked last.
void drawCardGlow(Pen&, const Recipe&);
void drawFortuneTeller(Pen&, const Recipe&);

// Gacha.cpp
void drawComet(Pen&, const Recipe&);
void drawBeam(Pen&, const Recipe&);
void drawMoonPicture(Pen&, const Recipe&);
// The pips add up in steps: an odd number gets the middle one, two lie on one diagonal, from 4 on
// the other diagonal joins them, and 6 adds the middle row. So 5 is 1 + 2 + 2.
void drawDie(Pen&, const Recipe&);
void drawDiceBowl(Pen&, const Recipe&);

// Bingo.cpp
void drawPunchBoard(Pen&, const Recipe&);
void drawPunchedHole(Pen&, const Recipe&);

// Options.cpp
void drawOptionsFrame(Pen&, const Recipe&);
void drawVolumeThumb(Pen&, const Recipe&);
void drawChoiceSheet(Pen&, const Recipe&);

// Lights.cpp
void drawGlow(Pen&, const Recipe&);
void drawRays(Pen&, const Recipe&);
void drawRing(Pen&, const Recipe&);
void drawShape(Pen&, const Recipe&);
void drawFinger(Pen&, const Recipe&);

// Letters.cpp
void drawDigitStrip(Pen&, const Recipe&);
void drawDamageDigit(Pen&, const Recipe&);
void drawWords(Pen&, const Recipe&);

} // namespace art
