/*
 * Draws two kinds of announcement as a skill begins: a ring that marks its reach and a short scene
 * of words. The action type decides whether and where a ring appears, and showRing plays it on the
 * main layer. The effect type decides on a scene. Its function gets a Scene whose holder node
 * already hangs on the screen, and fills it at once with pieces that come and go by their own
 * delays. Rings and holders run an action that removes them.
 */
#include "battle/view/SkillOverlays.h"

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Pictures.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "game/core/config/LiteralReader.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace Zyn {
namespace {

// --- Rings

/// How a ring looks, by the skill's second parameter.
struct RingLook {
    bool isWhite = false;
    std::optional<Colour> tint;
    bool mayFollow = true;
};

RingLook ringLook(int param)
{
    constexpr Colour kGreen{0, 255, 0}, kBlue{0, 0, 255};
    // The parameter is the index: 4 gives the white picture tinted blue, and a ring that stays
    // where it began.
    static constexpr RingLook kLooks[] = {
        {},
        {false, kGreen, true},
        {false, kGreen, false},
        {true, kBlue, true},
        {true, kBlue, false},
        {false, std::nullopt, false},
        {true, kBlack, true},
        {true, kBlack, false},
    };
    // 0, negative numbers and anything from 8 up give the default look: the untinted ring, which
    // may follow.
    return param > 0 && param < std::ssize(kLooks) ? kLooks[param] : RingLook();
}

/// Where an area lies that is centred on somebody else than its user. `byChoice`: also on the chosen unit or
/// the actor.
Point ringCentre(const Battle& battle, const SkillRecord& record, bool byChoice)
{
    const kAreaType area = record.skillData().attackArea.areaType;
    const ZynBattleData* centre = nullptr;
    // The centre stays null when the search finds nobody or the area is of another type, and the
    // ring then lies at the attack position.
    if (isOneOf(area, {kAreaType::AroundNearest, kAreaType::AroundNearestWithoutIt}))
        centre = mGetNearTargetAroundFromNearBody(record.attackData, record.attackPos);
    if (byChoice && area == kAreaType::AroundChosen) centre = battle.action.skillTarget;
    if (byChoice && area == kAreaType::AroundActor) centre = battle.actor();
    return centre ? centre->body().viewPosition() : record.attackPos;
}

// --- Scenes in words

constexpr float kMiddle = kFieldSize.width / 2;
constexpr float kWidest = 300;
constexpr float kPraiseEnds = 3.8f;
constexpr Colour kDarkRed{58, 10, 2}, kDarkGreen{10, 58, 2};

/// A text of a scene. It is drawn twice, its shadow first.
struct Words {
    std::string text;
    Point at;
    float size = 26;
    float start = 0, end = kPraiseEnds; ///< seconds
    Point anchor = Anchor::kCentre;
    float rotation = 0;
    float width = 0; ///< it is squeezed to that; 0: never
    Colour shadow = kDarkRed;
    Point shadowOffset{3, -3};
};
constexpr Point kSlightShadow{2, -2};

// Keeps the node hidden until 0.1 s after its start, then lets it pop up and shrink to nine
// tenths. With start 0 and end 3.8 it begins to fade at 4.0 and is gone at 4.1. The goal comes
// from the scale that the node has now, so a piece at 1.1 ends at 0.99; set any scale before this
// call.
void mSetSkillEffectFontAnimation(Node& node, float start, float end)
{
    constexpr float kShrinksTo = 0.9f;
    node.setOpacity(0);
    node.run(sequence({
        delay(start + 0.1f),
        together({fadeIn(0.001f), scaleTo(0.1f, node.scaleX() * kShrinksTo, node.scaleY() * kShrinksTo)}),
        delay(end - start),
        fadeOut(0.1f),
    }));
}

// Fills one holder node with pictures and words. The object is needed just for the filling; the
// holder lives on under the screen.
class Scene {
public:
    Scene(Battle& battle, float seconds)
    {
        constexpr int kZ = 10000;
        battle.stage.screen().addChild(holder_, kZ);
        // This removes the holder with whatever is in it, even pieces that have not faded yet. A
        // scene shorter than about 4.1 s thus cuts off words that end at kPraiseEnds.
        holder_->run(sequence({delay(seconds), removeSelf()}));
    }

    void show(const std::string& file, Point at, float scale, float start = 0)
    {
        Sprite* piece = put(holder_, file, at);
        piece->setScale(scale);
        mSetSkillEffectFontAnimation(*piece, start, kPraiseEnds);
    }
    void frame(const std::string& file, float y) { show(file, {kMiddle, y}, 1.1f); }

    /// Gives the width of the words.
    float write(const Words& words)
    {
        addLabel(words, words.at + words.shadowOffset, words.shadow);
        const Node& label = addLabel(words, words.at, kWhite);
        // The content size leaves out the squeeze, so it is multiplied by the scale. The shrink of
        // the animation has not begun yet and is not counted.
        return label.contentSize().width * label.scaleX();
    }
    void addSkillEffectLabel(const std::string& text, Point at, float start = 0)
    {
        write({.text = text, .at = at, .size = 32, .start = start, .width = kWidest});
    }

private:
    Node& addLabel(const Words& words, Point at, Colour colour)
    {
        const FontDefinition font{.font = "TT_TelopMin-B", .size = words.size, .colour = colour};
        KemoLabelTTF* label = put(holder_, KemoLabelTTF::create(words.text, font), at, words.anchor);
        label->setRotation(words.rotation);
        if (words.width > 0) label->shortenWidth(words.width);
        mSetSkillEffectFontAnimation(*label, words.start, words.end);
        return *label;
    }

    Ref<Sprite> holder_ = Sprite::create();
};

void praiseUser(Scene scene, const std::string& name)
{
    // Counted in bytes, not letters: two kana in UTF-8 take six.
    constexpr size_t kShortNameBytes = 6;
    constexpr struct {
        const char* text;
        float x, rotation;
    } kLetters[] = {{"さ", 45, -5}, {"す", 60, -6}, {"が", 75, -2}};

    scene.frame("zyn_attack_01kobun_effectset_frame.png", 390);
    for (const auto& [text, x, rotation] : kLetters)
        scene.write(
            {.text = text, .at = {x, 440}, .size = 18, .rotation = rotation, .shadowOffset = kSlightShadow});
    float width =
        scene.write({.text = name, .at = {95, 440}, .start = 0.6f, .anchor = Anchor::kLeft, .width = 190});
    // A name 100 wide puts the mark at 185, which is where the name ends once it has shrunk to 90.
    // A short name shrinks by less, so its mark goes 10 further to the right: a width of 40 gives
    // 135 instead of 125.
    if (name.size() <= kShortNameBytes) width += 10;
    scene.write(
        {.text = "!", .at = {width + 85, 440}, .start = 0.7f, .anchor = Anchor::kLeft, .rotation = 8});
    scene.show("zyn_attack_01kobun_effectset_tx1.png", {kMiddle, 405}, 1.1f, 1.2f);
    scene.show("zyn_attack_01kobun_effectset_tx2.png", {130, 370}, 1, 2.4f);
    scene.show("zyn_attack_01kobun_effectset_tx3.png", {200, 345}, 1, 2.4f);
}

void foretellLine(Scene scene, const std::string& line)
{
    const LiteralReader texts = LiteralReader::create("battle_systemfonts");
    // The built-in words are the reader's default, and they also step in when the text that it
    // gives is empty.
    const auto text = [&](const char* key, const char* otherwise) {
        const std::string own = texts.getString(key, otherwise);
        return own.empty() ? otherwise : own;
    };
    // Works on its own copy of the words, so the end and the shadow set here replace whatever the
    // calls below give.
    const auto write = [&](Words words) {
        words.end = 3.1f;
        words.shadow = kDarkGreen;
        words.shadowOffset = kSlightShadow;
        scene.write(words);
    };
    write({text("ansel_nextword_first", "次に言うことばは"), {18, 202}, 18, 0.5f, {}, Anchor::kLeft});
    write({.text = line, .at = {kMiddle, 162}, .start = 0.95f, .width = kWidest});
    write({text("ansel_nextword_last", "だろう！"), {293, 123}, 23, 1.75f, {}, Anchor::kRight});
}

void takeOver(Scene scene, const std::string& name)
{
    scene.frame("zyn_attack_follow_effectset_frame.png", 175);
    scene.write({.text = name + "!", .at = {kMiddle, 215}, .width = kWidest});
    scene.write({.text = "わたしが", .at = {kMiddle - 70, 165}, .size = 32, .start = 0.9f});
    scene.write({.text = "つづきます！", .at = {kMiddle + 20, 130}, .size = 32, .start = 0.9f});
}

void hailVictory(Scene scene, const std::string& name)
{
    scene.frame("zyn_attack_victory_effectset_frame.png", 375);
    scene.addSkillEffectLabel("勝利です！", {kMiddle, 395});
    scene.addSkillEffectLabel(name + " 達成！", {kMiddle - 10, 355}, 1);
}

void praiseTarget(Scene scene, const std::string& name)
{
    scene.frame("zyn_attack_01halvorth_effectset_frame.png", 175);
    if (!name.empty()) scene.addSkillEffectLabel(name, {kMiddle - 10, 195});
    scene.addSkillEffectLabel("おみごと！！", {kMiddle + 10, 155});
}

} // namespace

GXSSPlayerKemo& showRing(Battle& battle, const RangeRing& ring)
{
    const char* file = ring.isWhite ? "zyn_system_tab_range_ring_white_anime_1.ssd"
                                    : "zyn_system_tab_range_ring_0001_anime_1.ssd";
    // The picture has a radius of 64 at scale 1, so a radius of 96 gives a scale of 1.5.
    GXSSPlayerKemo& player = playAndStay(battle.stage.mainLayer(), file,
                                         {.at = ring.at,
                                          .z = ring.z,
                                          .scale = ring.radius / RangeRing::kPictureRadius,
                                          .change = ring.change});
    player.run(sequence({delay(ring.seconds), removeSelf()}));
    return player;
}

void showRangeRing(Battle& battle, const SkillRecord& record)
{
    const BattleSkillData& data = record.skillData();
    const RingLook ownLook = ringLook(data.actionTypeParamSub);
    const auto show = [&](Point at, const RingLook& look, bool follows) {
        GXSSPlayerKemo& ring = showRing(
            battle,
            {.at = at, .radius = data.attackArea.areaTypeH, .seconds = 0.5f, .isWhite = look.isWhite});
        if (look.tint) ring.setColour(*look.tint);
        if (follows) ring.mSetPosTraceNode(&record.attackData->node());
    };

    switch (data.actionType) {
    case kActionType::SmashChange:
    case kActionType::HitFromBehindWithUses:
        if (!data.viewAttackArea) break;
        // A ring around the farthest unit needs that unit: when the search finds none, no ring is
        // shown.
        if (data.attackArea.areaType != kAreaType::AroundFarthest)
            show(record.attackPos, ownLook, ownLook.mayFollow);
        else if (const auto* farthest = mGetFarTargetAroundFromNearBody(record.attackData, record.attackPos))
            show(farthest->body().viewPosition(), ownLook, ownLook.mayFollow);
        break;
    case kActionType::SmashChangeTapUpToTap:
        if (data.viewAttackArea) show(record.attackPos, {}, true);
        break;
    case kActionType::ChaseCommandWithRing:
    // viewAttackArea is not asked here: these kinds show their ring in any case.
    case kActionType::ChaseChosenUnitWithRing: show(ringCentre(battle, record, true), ownLook, false); break;
    case kActionType::TapLinkUpToTap:
        // Here the parameter is a switch and not a look: 1 shows a plain ring, any other number
        // shows none.
        if (data.actionTypeParamSub == 1) show(ringCentre(battle, record, true), {}, false);
        break;
    case kActionType::AdditionSmashPrompt:
    case kActionType::AdditionSmashPrompt2:
        // Without byChoice, an area around the chosen unit or the actor is drawn at the attack
        // position.
        if (data.viewAttackArea) show(ringCentre(battle, record, false), {}, false);
        break;
    default: break;
    }
}

void showCharacterOverlay(Battle& battle, const SkillRecord& record)
{
    constexpr float kLongScene = 6;
    const BattleSkillData& data = record.skillData();
    const ZynBattleData* user = record.attackData;
    // Needs the user but no target, so it has to come before the return on an empty target list.
    if (user && data.effectType == kEffectType::CutIn) praiseUser({battle, kLongScene}, user->card().name);
    if (record.targetInfoList.empty()) return;

    const ZynBattleData& target = *record.targetInfoList.front().data;
    switch (data.effectType) {
    case kEffectType::CutInWithTarget:
        if (user) foretellLine({battle, kLongScene}, target.mGetOffenseMessage());
        break;
    // damageRate is read as the seconds that the scene stays on the screen, for this effect type
    // and the two after it.
    case kEffectType::TargetBanner: takeOver({battle, data.damageRate}, target.card().name); break;
    case kEffectType::VictoryBanner: hailVictory({battle, data.damageRate}, target.card().name); break;
    case kEffectType::PraiseBanner: praiseTarget({battle, data.damageRate}, target.card().name); break;
    default: break;
    }
}

} // namespace Zyn
