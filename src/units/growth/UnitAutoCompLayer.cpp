/*
 * Plays the automatic strengthening of one unit as a chain of steps, each started by the end of an
 * animation, a delay or a tap. The main effects lead to the rank, then to the two skill levels,
 * the parameter lines and, if there are new ones, the soul chips. Steps for skills that haven't
 * risen are passed over at once. The figures come from `change`, which falls back on the unit's
 * present values where nothing was recorded. A tap during the main effects or the rank box only
 * hurries them; later taps lead on.
 */
#include "units/growth/UnitAutoCompLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitInAnimation.h"
#include "units/sprite/UnitSpriteCreater.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

#include <algorithm>

using namespace engine;
using Records = QuestFinishRecords;

namespace {

enum Tag { kMessageTag = 7, kPanelTag = 9, kParameterBoxTag = 16 };

// About 2.33 seconds, by which the main effects wait when `start` is told that this is the first
// unit.
constexpr float kOpeningSeconds = 7.0f / 3;
constexpr float kHurriedStep = 10;
constexpr int kMostMaterials = 10;
constexpr int64_t kHighestShownRank = 9999;
constexpr float kMessageWidth = 240;

// One line of the parameter box. `number` and `name` make up the file name: 5 and "reach" give
// "unit_automatic_enhance_anime_parameter_05_reach", to which `playGrowth` adds the digits of the
// rise. With a `longestRise` of 2, a rise of 100 has no line.
struct Panel {
    Records::kChangeParameter parameter;
    int number;
    const char* name;
    int longestRise; ///< in digits
};
constexpr Panel kPanels[] = {
    {Records::kLevel, 2, "lv", 2},
    {Records::kAttackWithBonus, 3, "atk", 5},
    {Records::kHitPointWithBonus, 4, "hp", 5},
    {Records::kReach, 5, "reach", 2},
    {Records::kTapActionRange, 6, "range", 2},
};

std::string animation(const std::string& name)
{
    return "unit_automatic_enhance_anime_" + name + "_anime_1.ssd";
}

// 0 counts as one digit. A minus sign would count as well, so the number must not be negative.
int digitsOf(int64_t number)
{
    return static_cast<int>(std::to_string(number).size());
}

bool isTutee()
{
    return TutorialDatabase::getInstance()->isTuteePlayer;
}

} // namespace

void UnitAutoCompLayer::start(bool first)
{
    if (showsBackground_)
        put(this, UnitSpriteCreaterLarge(card_.card.toUserCard()).getBackGround(), View::kCentre);
    if (isAllSkippable()) addSkipButton();
    showMainEffects(first ? kOpeningSeconds : 0);
}

// A player in the tutorial can't skip, whatever the rarity; others can for units below
// `kAlwaysShownRarity`.
bool UnitAutoCompLayer::isAllSkippable() const
{
    return !isTutee() && card_.card.rarity < kAlwaysShownRarity;
}

void UnitAutoCompLayer::showMainEffects(float wait)
{
    const UserCardInfo unit = card_.card.toUserCard();
    const UnitInAnimation figure(unit);
    // The effects are collected so that they can be delayed and hurried together. The flash
    // matters most, because its end is what starts the next step.
    mainEffects_ = {play(animation("char_in"), &figure), play(animation("gion_gyan"))};
    if (card_.autoCompositionTimes > 0) {
        const UnitSpriteCreater coin(unit);
        GXSSTextureChangeDataKemo material;
        material.mAdd("unit_enhance_anime_gouseisozai_dummy_0001.png", coin.getCharacterImageFineName());
        material.mAdd("unit_enhance_anime_gouseisozai_base_0001.png", coin.getCoinImageFileName());
        // Fourteen times are shown as ten: "gouseisozai_0010". With none at all the material
        // animation is left out.
        const int count = std::min(card_.autoCompositionTimes, kMostMaterials);
        mainEffects_.push_back(play(animation(fill("gouseisozai_%04d", {count})), &material));
    }
    mainEffects_.push_back(
        play(animation("flash"), nullptr, bind(this, &UnitAutoCompLayer::showFlashEndTimingEffects)));
    if (wait > 0)
        for (GXSSPlayerKemo* effect : mainEffects_)
            effect->setDelayPlay(wait, true);
    // Comes after the list is complete, so that a tap hurries all of the main effects.
    addFullScreenButton(bind(this, &UnitAutoCompLayer::speedUpMainEffects), NextMark::None);
}

// One tap is enough, so the button goes. Nothing is cut short: the flash still runs to its end and
// leads on from there.
void UnitAutoCompLayer::speedUpMainEffects()
{
    removeFullScreenButton();
    for (GXSSPlayerKemo* effect : mainEffects_)
        effect->setStep(kHurriedStep);
}

void UnitAutoCompLayer::showFlashEndTimingEffects()
{
    // A unit of rank 1 has no plus.
    const int64_t before = change(Records::kRank).before - 1;
    // The shown rank is one less than the real one and stays between 0 and 9999. From rank 4 to 6
    // the box shows 5, one digit, and the rise is 2.
    const int64_t after = std::clamp<int64_t>(change(Records::kRank).after - 1, 0, kHighestShownRank);

    UnitInAnimation rank;
    rank.number("unit_rank_dummy_%02d.png", 4, "unit_rank_%s.png", after);
    GXSSPlayerKemo* box = play(animation(fill("parameter_01_rank_box_%04d", {digitsOf(after)})), &rank,
                               bind(this, &UnitAutoCompLayer::showLevelGaugeUp));
    addFullScreenButton(bind(box, [box] { box->setStep(kHurriedStep); }), NextMark::None);
    // Runs beside the box: the message comes after 0.8 seconds even if a tap has hurried the box,
    // whose own end leads to the skills.
    run(sequence({delay(0.8f), call(bind(this, [this, rise = after - before] { showRankMessage(rise); }))}));
}

void UnitAutoCompLayer::showRankMessage(int64_t rise)
{
    // A rise of 2 or more takes the text for several steps, anything less the one for a single
    // step.
    const char* key = rise < 2 ? "unit_auto_comp_rank_up" : "unit_auto_comp_rank_up_multi";
    const std::string text = fill(commonText(key), {card_.card.name, rise});
    put(this, KemoLabelTTF::create(text, "TT_NewCezanne-B", 10), View::kCentre - Point{0, 45})
        ->shortenWidth(kMessageWidth);
}

void UnitAutoCompLayer::showLevelGaugeUp()
{
    showSkillRise(Records::kSupportSkillLevel, "unit_automatic_enhance_anime_uptext_abilitylv_anime_1.ssd",
                  "unit_auto_comp_ability_up", &UnitAutoCompLayer::showAbilityLevelUpEndTimingEffects);
}

void UnitAutoCompLayer::showAbilityLevelUpEndTimingEffects()
{
    removeFullScreenButton();
    removeChild(kMessageTag);
    showSkillRise(Records::kLinkSkillLevel, "unit_automatic_enhance_anime_uptext_linklv_anime.ssd",
                  "unit_auto_comp_link_skill_up", &UnitAutoCompLayer::showGaugeUpEndTimingEffects);
}

// Shows one skill's rise and leads to `next`: at once when there's no rise, otherwise by a tap
// after the animation and its text. `textKey` is kept as a bare pointer until the animation ends,
// so it has to outlive it, as the literals passed here do.
void UnitAutoCompLayer::showSkillRise(Parameter skill, const char* animation, const char* textKey,
                                      void (UnitAutoCompLayer::*next)())
{
    if (rise(skill) <= 0) return (this->*next)();

    // The box would stand behind the animation if an earlier skill had left it there; it's added
    // again with the text.
    removeChild(kParameterBoxTag);
    play(animation, nullptr, bind(this, [=, this] {
             addParameterBox();
             const std::string text = fill(commonText(textKey), {rise(skill)});
             const FontDefinition looks{.font = "TT_NewCezanne-B", .size = 20, .shadow = kStandardShadow};
             put(this, KemoLabelTTF::create(text, looks), View::kCentre - Point{0, 145}, Anchor::kCentre, 0,
                 kMessageTag)
                 ->shortenWidth(kMessageWidth);
             addFullScreenButton(bind(this, next), NextMark::Shown);
         }));
}

// Reached by a tap or straight from a skill that hasn't risen, so the button and message it clears
// may or may not be there.
void UnitAutoCompLayer::showGaugeUpEndTimingEffects()
{
    removeFullScreenButton();
    removeChild(kMessageTag);
    addParameterBox();

    float wait = 0;
    for (const Panel& panel : kPanels) {
        const int64_t gain = rise(panel.parameter);
        // Each parameter that has risen, apart from the level, puts off the tap by half a second.
        // With level, atk and hp risen that makes 1 second. The lines themselves are all started
        // in this loop.
        if (gain > 0 && panel.parameter != Records::kLevel) wait += 0.5f;
        const auto [before, after] = change(panel.parameter);
        const std::string stem =
            fill("unit_automatic_enhance_anime_parameter_%02d_%s", {panel.number, panel.name});
        // Parameters without a rise get a line too, the one for 0 digits. The common tag lets
        // `showGotLifePoint` remove the lines together.
        if (Node* line = playGrowth(stem, panel.name, panel.longestRise, before, after))
            line->setTag(kPanelTag);
    }
    run(sequence({delay(wait), call(bind(this, &UnitAutoCompLayer::parameterEffectWaite))}));
}

// Soul chips get a step of their own only when some are new and the player isn't in the tutorial.
// Otherwise the next tap ends the effect.
void UnitAutoCompLayer::parameterEffectWaite()
{
    if (!isTutee() && rise(Records::kLifePoint) > 0)
        addFullScreenButton(bind(this, &UnitAutoCompLayer::showGotLifePoint), NextMark::Shown);
    else
        addFullScreenButton(bind(this, &UnitAutoCompLayer::endExecute), NextMark::Shown);
}

void UnitAutoCompLayer::showGotLifePoint()
{
    // The lines make room for the chips; the box stays.
    removeChildren(kPanelTag);
    const auto [before, after] = change(Records::kLifePoint);
    playSoulChips("unit_automatic_enhance_anime_parameter_07_soulchip_get", before, after);
    addFullScreenButton(bind(this, &UnitAutoCompLayer::endExecute), NextMark::Shown);
}

void UnitAutoCompLayer::addParameterBox()
{
    // The box may still be there from the link skill's step, and a second one would lie over it.
    if (child(kParameterBoxTag)) return;
    put(this, "unit_enhance_anime_param_box.png", {0, 0}, Anchor::kLowerLeft, 0, kParameterBoxTag)
        ->setScaleY(1.2f);
}

/// It's there from beginning to end, whatever a tap anywhere else does by then.
void UnitAutoCompLayer::addSkipButton()
{
    const Ref<MenuItemSpriteButton> skip = MenuItemSpriteButton::create(
        "unit_enhance_anime_skip_btn.png", bind(this, &UnitAutoCompLayer::allSkip));
    skip->setPosition(280, 460);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({skip});
    menu->setTouchPriority(-1); // before the tap anywhere
    // Above the tap anywhere, which is added at `kButtonZ` and replaced several times while this
    // button stays.
    addChild(menu, kButtonZ + 1);
}

void UnitAutoCompLayer::allSkip()
{
    // The owner hears of the skip before it hears of the end, and so can tell the two endings
    // apart.
    skipped_();
    endExecute();
}

// A recorded change comes first. Otherwise before and after are both the present value: level 30
// gives 30 and 30, so `rise` is 0 while the value can still be shown.
Records::ChangeParameterData UnitAutoCompLayer::change(Parameter parameter) const
{
    if (card_.changes[parameter].changed()) return card_.changes[parameter];

    const QuestCardInfo& unit = card_.card;
    const auto twice = [](int64_t value) { return Records::ChangeParameterData{value, value}; };
    switch (parameter) {
    case Records::kRank: return twice(unit.rank);
    case Records::kLevel: return twice(unit.level);
    case Records::kAttackWithBonus: return twice(unit.attack);
    case Records::kHitPointWithBonus: return twice(unit.hitPoint);
    case Records::kReach: return twice(unit.reach);
    case Records::kTapActionRange: return twice(unit.tapActionRange);
    default: return {}; // shown only when it has risen
    }
}

int64_t UnitAutoCompLayer::rise(Parameter parameter) const
{
    return change(parameter).after - change(parameter).before;
}
