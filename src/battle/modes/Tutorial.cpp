#include "battle/modes/Tutorial.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/flow/TurnEnd.h"
#include "battle/input/SkillButton.h"
#include "battle/menus/Requests.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/TutorialMessages.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitDeath.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

namespace Zyn {
namespace {

using Settings = TutorialMessageSettings;

using enum kTutorialMessageType;

struct BalloonLook {
    const char* picture;
    Point text; ///< from the middle of its left edge
};
/// In the order of `Settings::Balloon`.
constexpr BalloonLook kBalloons[] = {
    {"tutorial_fukidashi_large.png", {10, -3}},
    {"tutorial_fukidashi_small.png", {10, -10}},
    {"tutorial_fukidashi_middle.png", {10, -8}},
    {"tutorial_fukidashi_square_large.png", {0, 0}},
    {"tutorial_fukidashi_square_small.png", {0, 0}},
    {"tutorial_fukidashi_squre_middle.png", {0, 0}},
    {"znf_waku_white.png", {10, 0}},
    {"fukidashi_vessamir.png", {10, 0}},
    {"zyn_roundskill_tutorial_frame.png", {10, 0}},
};

struct Slide {
    Point from, to;
};
/// In the order of `Settings::Place`.
constexpr Slide kSlides[] = {
    {{160, 512.5f}, {160, 412.5f}},
    {{0, 0}, {160, 192.5f}},
    {{160, -17.5f}, {160, 82.5f}},
};

constexpr FontDefinition kText{.font = "TT_TelopMin-H", .size = 14, .align = Align::Left, .colour = kBlack};
constexpr float kTapLockSeconds = 0.3f;

void blackOut(Node& screen)
{
    const Ref<ColorLayer> black = ColorLayer::create(kBlack, 0);
    black->run(sequence({fadeIn(1 / 3.0f), delay(1 / 3.0f), fadeOut(1 / 3.0f), removeSelf()}));
    screen.addChild(black, Stage::kTopZ);
}

void restartWave()
{
    reviveTeamRecords();
    globals().sTutorialRestarted = true;
    leaveBattleFor("BattleDeckScene");
}

} // namespace

// --- Showing a message

void Tutorial::mInitTutorialMessages()
{
    texts_.clear();
    for (int number : {1, 2})
        if (const auto file = JSON::parseFile(fill("tutorial_messages%d.json", {number})))
            for (JSON::Value text : file->getRoot().getValue("messages"))
                texts_.push_back(JSON::getString(text));
}

std::string Tutorial::textOf(kTutorialMessageType id) const
{
    const auto index = static_cast<size_t>(numberOf(id));
    const std::string text = index < texts_.size() ? texts_[index] : "";
    if (!isOneOf(id, {LimitBattleGreeting, WallsGreeting})) return text;
    return fill("%s...", {HeaderData::getData().getNickname()}) + text;
}

void Tutorial::mSetTutorialMessage(kTutorialMessageType id)
{
    if (id == None || id == mTutorialMessageId) return;
    const bool isReplacing = mCleanupTutorialMessage();
    mTutorialMessageId = id;
    showBalloon(id, isReplacing);
    showExtras(id);

    const Settings settings = tutorialMessageSettings(id);
    if (settings.waitsForTap)
        battle_.flow.changeStep(kStepTutorialMessage);
    else if (settings.action == Settings::Action::GoToStep)
        battle_.flow.changeStep(settings.step);
}

void Tutorial::showBalloon(kTutorialMessageType id, bool isReplacing)
{
    const Settings settings = tutorialMessageSettings(id);
    const BalloonLook& look = kBalloons[numberOf(settings.balloon)];
    const Slide& slide = kSlides[numberOf(settings.place)];

    Sprite* balloon = put(&battle_.screen, look.picture, isReplacing ? slide.to : slide.from, Anchor::kCentre,
                          Stage::kTopZ, kBalloonTag);
    if (!isReplacing) balloon->run(moveTo(1 / 12.0f, slide.to));
    put(balloon, KemoLabelTTF::create(textOf(id), kText), look.text + Point{0, middleOf(balloon).y},
        Anchor::kLeft);
    if (!settings.waitsForTap) return;

    constexpr float kNextMarkWidth = 16; // its picture begins at its place
    put(balloon, GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 0),
        {balloon->contentSize().width - 18 - kNextMarkWidth, 20}, Anchor::kLowerLeft)
        ->setDelayPlay(0.5f);
    tapLocked_ = true;
    battle_.stage.after(kTapLockSeconds, bind(&battle_, [this] { mEnableTapInTutorialMessage(); }));
    const auto turner = Guide::createPageTurner(bind(&battle_, [this] { mTapInTutorialMessage(); }));
    battle_.screen.addChild(turner, Stage::kTopZ, kPageTurnerTag);
}

bool Tutorial::mCleanupTutorialMessage()
{
    const bool hadBalloon = battle_.screen.child(kBalloonTag) != nullptr;
    battle_.screen.removeChild(kBalloonTag);
    battle_.screen.removeChild(kPageTurnerTag);
    removeExtras(mTutorialMessageId);
    return hadBalloon;
}

// --- What a tap does

void Tutorial::mTapInTutorialMessage()
{
    if (tapLocked_ || mTutorialMessageId == None) return;
    const Settings settings = tutorialMessageSettings(mTutorialMessageId);
    if (settings.action != Settings::Action::ShowNext) return leaveMessage();

    const bool noneIsLeft = mTutorialMessageId == EnemyBeaten && battle_.field.sEnemyUnitsOnField.empty();
    mSetTutorialMessage(noneIsLeft ? AllEnemiesBeaten : settings.next);
}

void Tutorial::leaveMessage()
{
    mCleanupTutorialMessage();
    switch (mTutorialMessageId) {
    case SkillEnd:
        globals().sTutorialMode = kNoTutorial;
        DungeonData::sharedData().tutorialQuest = false;
        break;
    case SoulChipEnd: globals().sTutorialMode = kTutorialSoulChipDone; break;
    case UnitDropEnd:
    case ItemDropEnd:
        if (!battle_.wave.mWaveWon) break; // the team has fallen, too, or more enemies wait
        mTutorialMessageId = None;
        return battle_.flow.closeBattleScene();
    case AllEnemiesBeaten:
    case BossBeaten: mTutorialMessageId = None; return battle_.requests.nextScene();
    default: break;
    }

    const Settings settings = tutorialMessageSettings(mTutorialMessageId);
    switch (settings.action) {
    case Settings::Action::TryMoveAgain: return restoreField();
    case Settings::Action::RestartWave: return restartWave();
    case Settings::Action::GoToStep:
        if (settings.step == kStepTurnEnd && nextOrderDue) return battle_.order.mSetNextOrder();
        return battle_.flow.changeStep(settings.step);
    default: break;
    }
}

// --- Trying a move again

void Tutorial::mTutorialSave()
{
    if (!globals().isTutorial()) return;
    saved_.clear();
    for (const ZynBattleData& unit : battle_.field.all())
        saved_.push_back({unit.body().position(), unit.mGetCurrentHp(), &unit});
}

void Tutorial::restoreField()
{
    for (ZynBattleData* unit : battle_.field.oldestFirst()) {
        const auto saved = std::ranges::find(saved_, unit, &TutorialSaveData::unit);
        saved == saved_.end() ? leaveField(*unit) : restoreUnit(*unit, *saved);
    }
    battle_.action.mActiveBody = nullptr;
    battle_.field.makeB2CopyWorld({0, 0});

    blackOut(battle_.screen);
    mUpdateObjectPosAll(battle_);
    --battle_.turn.mTurnNumber;
    --battle_.turn.mActionNumber;
    mForceNextRound(battle_, false);
    if (globals().sTutorialMode == kTutorialSkill)
        battle_.points.mAddSkillPoint(SkillPoints::kFull - battle_.points.points());
    globals().sTutorialRestarted = true;
}

void Tutorial::restoreUnit(ZynBattleData& unit, const TutorialSaveData& saved)
{
    unit.mSetCurrentHp(saved.hp);
    unit.body().moveTo(saved.position, unit.body().angle());
    if (unit.mSide != kBattleSideId::Enemy) {
        // A skill that wasn't fired still stands by, and the lesson begins with switching it on.
        const Ref<CharacterSkillInfo> skill = unit.skills.mGetUseSkill(false);
        if (UnitSkills::onStandbySkill(skill)) mRemoveStandbySkill(unit, skill);
        return unit.skills.resetContinuityTurn();
    }

    const int actionsTakenBack = mTutorialMessageId == OneMoreMissed ? 2 : 1;
    for (int i = 0; i < actionsTakenBack; ++i) {
        unit.skills.mChangeActionCount(kActionCountChangeMode::Increase, 1);
        unit.skills.mResetCurrentBreakDown();
    }
}

// --- The start of a turn, and the next wave

bool Tutorial::mSetTutorialResetMessage()
{
    const kTutorialMessageType next = tutorialMessageSettings(mTutorialMessageId).next;
    mSetTutorialMessage(next);
    return next != None;
}

bool Tutorial::mTurnStartTutorialCheck(bool restarted)
{
    if (std::exchange(turnStartChecked_, true) || restarted || battle_.turn.mActionNumber != 1) return false;

    const int32_t lesson = globals().sTutorialMode;
    if (battle_.mode.is(kQuestModeType::LimitBattle) &&
        isOneOf(lesson, {kTutorialLimitBattle, kTutorialLimitBattleWalls})) {
        mSetTutorialMessage(lesson == kTutorialLimitBattle ? LimitBattleGreeting : WallsGreeting);
        return true;
    }
    if (lesson != kTutorialRoundSkill) return false;
    battle_.hud.mCloseRoundInfo(kStepTurnStart);
    mSetTutorialMessage(RoundInfoButton);
    return true;
}

void Tutorial::mSetTutorialMode()
{
    int32_t& lesson = globals().sTutorialMode;
    switch (lesson) {
    case kTutorialFling: lesson = kTutorialSmash; break;
    case kTutorialSmash: lesson = kTutorialBoss; break;
    case kTutorialBoss:
        lesson = kNoTutorial;
        TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kBattle);
        leaveBattleFor("TutorialScene");
        break;
    case kTutorialUnitDrop: lesson = kTutorialItemDrop; break;
    case kTutorialItemDrop:
        lesson = kTutorialSkill;
        DungeonData::sharedData().setResultTutorial(true);
        break;
    case kTutorialSkill:
    case kTutorialBackAttack:
    case kTutorialLimitBattle:
    case kTutorialSoulChip:
    case kTutorialSoulChipDone:
    case kTutorialRoundSkill:
    case kTutorialLimitBattleWalls: lesson = kNoTutorial; break;
    default: break;
    }
}

} // namespace Zyn
