// What differs between the modes on the screen.

#include "battle/modes/QuestMode.h"

#include "battle/Battle.h"
#include "battle/menus/Requests.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

constexpr int kWaveDigitTag = 56; // in the header
enum ScreenTag { kStartEffectTag = 45, kMenuHintTag = 63, kSkipButtonTag = 69 };

void addDigit(Node& header, const std::string& strip, int digit, Point position, int z, int tag)
{
    constexpr Size kDigit{17, 22};
    put(&header, strip, position, Anchor::kLowerLeft, z, tag)
        ->setTextureRect({{static_cast<float>(digit) * kDigit.width, 0}, kDigit});
}

const char* startEffectOf(kQuestModeType mode)
{
    switch (mode) {
    case kQuestModeType::LimitBattle: return "zyn_system_limitbattle_battlestart_action_anime.ssd";
    case kQuestModeType::SoulPoker: return "zyn_system_soulpoker_battlestart_action_anime.ssd";
    case kQuestModeType::TimeAttack: return "zyn_system_timeattack_battlestart_action_anime.ssd";
    default: return nullptr;
    }
}

void mCallBackLimitStartEffect(Node* effect)
{
    const Point offScreen{-View::kDesign.width, View::kCentre.y};
    effect->run(sequence({delay(0.3f), eased(moveTo(0.2f, offScreen), expoOut), removeSelf()}));
}

} // namespace

// --- The top bar and the openings

void QuestMode::init_ReinforceLayout()
{
    Node& header = battle_.stage.headerLayer();
    const int stock = mGetEnemyStockCountByQuestModeType();
    if (!hasWalls()) {
        const bool timed = is(kQuestModeType::TimeAttack);
        addDigit(header, "zyn_turn_math.png", DungeonData::sharedData().getNowRoundNumber() % 10,
                 timed ? Point{102, 14} : Point{155, 16}, 12, kWaveDigitTag);
        if (timed) put(&header, "hourglass_1.png", {165, 10}, Anchor::kLowerLeft, 12, Stage::kHourglassTag);
        if (stock > 0)
            put(&header, "zyn_ui_enemystocbg.png", {View::kDesign.width + 3, 41}, Anchor::kUpperRight, 12,
                Hud::kEnemyPlateTag);
    }
    if (!mShowEnemyStockCountByQuestModeType(stock)) return;
    addDigit(header, "zyn_enemystock_math.png", stock % 10, {303, 15}, 13, Hud::kEnemyOnesTag);
    addDigit(header, "zyn_enemystock_math.png", std::min(stock / 10, 9), {288, 15}, 13, Hud::kEnemyTensTag);
}

float QuestMode::mShowBattleStartEffectByQuestModeType(float delay)
{
    const char* file = startEffectOf(mQuestModeType);
    if (!file || DungeonData::sharedData().getNowRoundNumber() != 1) return 0;

    GXSSPlayerKemo& effect =
        playAndStay(battle_.stage.startNode(), file, {.at = View::kCentre, .tag = kStartEffectTag});
    effect.setDelayPlay(delay);
    effect.setCallbackForEndOfAnimation(mCallBackLimitStartEffect);
    return seconds(effect.getTotalFrame()) + 0.6f;
}

void QuestMode::mShowBossMessageByQuestModeType(const Ref<Node>& label)
{
    if (is(kQuestModeType::SoulPoker)) return;
    Node& opening = battle_.stage.startNode();
    if (!hasWalls() && opening.parent()) {
        label->setPosition(50, 210);
        opening.addChild(label, 1);
    } else {
        label->setPosition(50, 130);
        battle_.stage.mainLayer().addChild(label, Stage::kTopZ);
    }
}

// --- A soul poker's two buttons

void QuestMode::mAddMenuButtonEffectIfNeeded()
{
    if (menuHintDone || !mNeedsCallButtonByQuestModeType()) return;
    menuHintDone = true;
    mRemoveMenuButtonEffect();
    playEndlessly(battle_.screen, "zyn_system_soulpoker_menu_button_anime.ssd",
                  {.at = View::kCentre, .z = 11, .tag = kMenuHintTag});
}

void QuestMode::mRemoveMenuButtonEffect()
{
    battle_.screen.removeChild(kMenuHintTag);
}

void QuestMode::mShowEndEffectSkipButtonIfNeeded()
{
    if (!mNeedsEndEffectSkipButtonByQuestModeType() || battle_.screen.child(kSkipButtonTag)) return;
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        "unit_enhance_anime_skip_btn.png", bind(&battle_, [this] { mDidTapEndEffectSkip(); }));
    button->setPosition(View::kDesign.width - 40, View::kDesign.height - 20);
    battle_.screen.addChild(MenuSpriteButtonKemo::create({button}), Stage::kTopZ, kSkipButtonTag);
}

void QuestMode::removeEndEffectSkipButton()
{
    battle_.screen.removeChild(kSkipButtonTag);
}

void QuestMode::mDidTapEndEffectSkip()
{
    constexpr int kLastFrames = 160; // these are always shown
    removeEndEffectSkipButton();
    if (auto* effect = battle_.screen.child<GXSSPlayerKemo>(Stage::kVictoryTag))
        effect->setFrameNo(std::max(effect->getFrameNo(), effect->getTotalFrame() - kLastFrames));
    battle_.stage.after(2, bind(&battle_, [this] { battle_.requests.nextSceneDo(); }));
}

} // namespace Zyn
