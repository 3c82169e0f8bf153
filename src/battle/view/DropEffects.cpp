/*
 * Shows a drop from its leap onto the field until it is counted. showDrop chains the stages by
 * delays in frames: the jump, a glow, then an aura that flies to the counter, where the count is
 * updated on arrival. In the two tutorial modes for drops the chain stops before the flight, and a
 * still picture and a looping aura wait under tags of their own. The jump plays on the main layer
 * but the glow and the auras on the screen, so the position is converted in between.
 */
#include "battle/view/DropEffects.h"

#include "battle/Battle.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TutorialMode.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/gift/TicketUtil.h"

using namespace engine;

namespace Zyn {

namespace {

using DropInfo = QuestCardInfo::DropInfo;

constexpr Point kCounter{280, 100};
constexpr int kDropZ = 8;
constexpr int kAuraZ = 20;

struct DropLook {
    const char* dummy;
    const char* animation;
    const char* whenComplete; ///< for the drop that completes the quest's collection
    float scale;
};
constexpr DropLook kCardLook{"zyn_system_battle_drop_unit_0001_unit_dummy.png",
                             "zyn_system_battle_drop_unit_0001_anime_1.ssd",
                             "zyn_system_dropcomplete_item_get_0001_unit.ssd", 0.746667f};
constexpr DropLook kItemLook{"zyn_system_battle_drop_item_0001.png",
                             "zyn_system_battle_drop_item_0001_anime_1.ssd",
                             "zyn_system_dropcomplete_item_get_0002_item.ssd", 1};

bool waitsForLesson()
{
    return globals().sTutorialMode == kTutorialUnitDrop || globals().sTutorialMode == kTutorialItemDrop;
}

/// True only once.
bool completesCollection(const DropInfo& drop)
{
    // Besides answering, this clears the target, so later drops of the same content play the
    // ordinary animation. It must therefore be asked just once for a drop, as jumpOut does.
    DungeonData::QuestInfo& quest = DungeonData::sharedData().getQuestInfo();
    if (drop.contentId != quest.completeTargetContentId ||
        drop.contentType != quest.completeTargetContentType)
        return false;
    quest.completeTargetContentId = -1;
    return true;
}

// Runs when the jump ends during a lesson, and puts a still picture in the same parent with the
// same place and scale, so that the drop stays to be seen.
void mTutorialSetCoinSprite(Node* drop)
{
    const bool isItem = globals().sTutorialMode == kTutorialItemDrop;
    const Ref<Sprite> still =
        picture(isItem ? MaterialUtil::mGetLimitItemIconName(1) : "coin_m_n.png", drop->position());
    still->setScale(drop->scale());
    drop->parent()->addChild(still, kDropZ, kWaitingDropPictureTag);
}

/// Gives the frames of the jump.
int jumpOut(Node& field, const DropInfo& drop, Point at, int delay)
{
    const DropLook& look = drop.contentType == "Card" ? kCardLook : kItemLook;
    GXSSTextureChangeDataKemo change;
    change.mAdd(look.dummy, dropPicture(drop));
    GXSSPlayerKemo& jump =
        playOnce(field, completesCollection(drop) ? look.whenComplete : look.animation,
                 {.at = at, .z = kDropZ, .scale = look.scale, .delay = delay, .change = &change});
    if (waitsForLesson()) {
        jump.setTag(kWaitingDropTag);
        jump.setCallbackForEndOfAnimation(mTutorialSetCoinSprite);
    }
    return jump.getTotalFrame();
}

void mAddDropDisappearEffect(Battle& battle)
{
    playOnce(battle.stage.screen(), "zyn_system_battle_drop_getaura_disappear_anime_1.ssd",
             {.at = kCounter, .z = kAuraZ});
    battle.hud.mUpdateDropCount();
}

GXSSPlayerKemo& addAura(Battle& battle, const std::string& file, Point at, int delay, int tag)
{
    GXSSPlayerKemo& aura =
        playEndlessly(battle.stage.screen(), file, {.at = at, .z = kAuraZ, .tag = tag, .delay = delay});
    // The aura is turned when the way to the counter is longer across than down. From (100, 200)
    // it is 180 across and 100 down, so it turns; from (250, 300) it is 30 and 200, and it does
    // not.
    if (kCounter.x - at.x > at.y - kCounter.y) aura.setRotation(90);
    return aura;
}

} // namespace

std::string dropPicture(const DropInfo& drop)
{
    const std::string& type = drop.contentType;
    if (type == "Card")
        return fill(drop.onlySupport ? "ability_coin_m_%s.png" : "coin_m_%s.png",
                    {BattleUnitData::getRarityName(drop.rarity)});
    if (type == "QuestTicket") return TicketUtil::getTicketBaseFile(static_cast<int>(drop.ticketType));
    return MaterialUtil::dropIconName(type, drop.contentId);
}

int showDrop(Battle& battle, const DropInfo& drop, Point at, int delay)
{
    // From here on delay is the frame in which the jump ends, and that is also the result: 10 and
    // a jump of 40 frames give 50. With a glow of 20 frames the aura then waits until 70.
    delay += jumpOut(battle.stage.mainLayer(), drop, at, delay);

    // This adds the layer's place at rest, not where it may be at the moment.
    const Point onScreen = at + Stage::kRestPosition;
    const int glow = playOnce(battle.stage.screen(), "zyn_system_battle_drop_getaura_appear_anime_1.ssd",
                              {.at = onScreen, .z = kAuraZ, .tag = kDropAuraTag, .delay = delay})
                         .getTotalFrame();
    if (waitsForLesson())
        addAura(battle, "zyn_system_battle_drop_get_aura_tutorial_anime_1.ssd", onScreen, delay + glow,
                kWaitingAuraTag);
    else
        flyToDropCounter(battle, onScreen, delay + glow);
    return delay;
}

void flyToDropCounter(Battle& battle, Point from, int wait)
{
    // The animation is held back by wait in frames and the sequence by the same time in seconds,
    // so the aura sets off as it appears. It loops endlessly, so the last step has to remove it.
    addAura(battle, "zyn_system_battle_drop_get_aura_anime_1.ssd", from, wait, kDropAuraTag)
        .run(sequence({delay(seconds(wait)), moveTo(1 / 3.0f, kCounter),
                       call(bind(&battle, [&battle] { mAddDropDisappearEffect(battle); })), removeSelf()}));
}

} // namespace Zyn
