#include "battle/BattleScene.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/DungeonData.h"
#include "debug/screens/chooseFirstBattle.h"
#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <array>
#include <map>

using namespace engine;

namespace {

enum Group {
    kDifficulty,
    kMode,
    kSpeed,
    kEffects,
    kShake,
    kStop,
    kMiss,
    kBustup,
    kFieldEvents,
    kEnemySkills,
    kFirstMove,
    kBoost,
    kGroups
};

enum Mode {
    kTutorial = 1,
    kDebug = 2,
    kThreeAgainstFive = 5,
    kFixed = 7,
    kMany = 8,
    kLimitBreak = 9,
    kFirstLesson = 10,
    kLastLesson = 12
};

/// Five enemies, three of them at once; three; or a boss.
int32_t waveOf(int mode)
{
    switch (mode) {
    case kThreeAgainstFive:
    case kMany: return 1;
    case kLimitBreak: return 3;
    default: return 2;
    }
}

constexpr Size kButton{70, 25};
constexpr float kStep = 80; ///< from one button of a row to the next

struct Option {
    const char* text = nullptr;
    int value = 0;
};
struct Row {
    Group group;
    Point corner; ///< of the first button
    std::array<Option, 4> options;
};

/// A touch belongs to the first row that it lies in.
constexpr Row kRows[] = {
    {kDifficulty, {0, 420}, {{{"かなり弱い", 1}, {"少し弱い", 2}, {"普通", 3}, {"対等", 4}}}},
    {kMode, {45, 380}, {{{"ﾁｭｰﾄﾘｱﾙ", kTutorial}, {"ﾃﾞﾊﾞｯｸﾞ", kDebug}, {"3v5", kThreeAgainstFive}}}},
    {kMode, {45, 355}, {{{"固定", kFixed}, {"大量", kMany}, {"限界突破", kLimitBreak}}}},
    {kMode, {45, 330}, {{{"T2-1", kFirstLesson}, {"T2-2", 11}, {"T2-3", kLastLesson}}}},
    {kSpeed, {0, 310}, {{{"速度通常", 1}, {"3/4", 2}, {"0.9", 3}, {"1.2", 4}}}},
    {kEffects, {0, 270}, {{{"ｴﾌｪｸﾄあり", 1}, {"ｴﾌｪｸﾄなし", 3}, {"とどめ時", 6}, {"精算とどめ", 8}}}},
    {kShake, {160, 455}, {{{"ROT_SD無", 1}, {"ROT_SD有", 2}}}},
    {kStop, {0, 230}, {{{"0/60秒", 1}, {"5/60秒", 2}, {"10/60秒", 3}, {"15/60秒", 4}}}},
    {kMiss, {80, 190}, {{{"Miss なし", 1}, {"Miss あり", 2}}}},
    {kBustup, {45, 150}, {{{"BU戦闘", 1}, {"引＋相手", 2}, {"全部", 3}, {"引くのみ", 4}}}},
    {kFieldEvents, {45, 110}, {{{"FEなし", 1}, {"FEあり", 2}, {"投擲もあり", 3}}}},
    {kEnemySkills, {80, 85}, {{{"敵スキルなし", 1}, {"敵スキルあり", 2}}}},
    {kFirstMove, {45, 60}, {{{"先攻", 1}, {"後攻", 2}, {"ランダム", 3}}}},
    {kBoost, {80, 35}, {{{"演出加速無", 1}, {"演出加速有", 2}}}},
};

/// Starts a battle without the server, with the switches that were chosen. They stay in force for the battles
/// that follow.
class BattleScene_DebugTop : public gorvanBase::GXScene<BattleScene_DebugTop> {
    void initScene() override
    {
        for (const Row& row : kRows) {
            Point place = row.corner;
            for (const Option& option : row.options) {
                if (!option.text) break;
                buttons_[row.group][option.value] =
                    addButton(option.text, place, values_[row.group] == option.value);
                place.x += kStep;
            }
        }
        addButton("戻る", {0, 455}, true);
        put(this, Label::create("START", "TT_NewCezanne-M", 30), {160, 15});
        setTouchable(true);
    }

    static Rect lookOf(bool isSelected) { return {{0, isSelected ? 0 : kButton.height}, kButton}; }

    Sprite* addButton(const char* text, Point place, bool isSelected)
    {
        Sprite* button =
            put(this, Sprite::create("buttons.png", lookOf(isSelected)), place, Anchor::kLowerLeft);
        put(button, KemoLabelTTF::create(text, {.size = 14, .colour = kBlack}), {35, 12})
            ->shortenWidth(kButton.width - 6);
        return button;
    }

    void touchesEnded(const Touches& touches) override
    {
        constexpr float kRowsEnd = 100;
        for (const Touch* touch : touches) {
            const Point at = touch->location();
            if (kBack.contains(at)) return popScene();
            if (choose(at) || at.y >= kRowsEnd) return;
        }
        start();
    }

    /// False when no row lies there. Between two buttons of a row nothing is chosen anew, though none of them
    /// looks chosen then.
    bool choose(Point at)
    {
        const auto row = std::ranges::find_if(kRows, [at](const Row& row) {
            return at.y >= row.corner.y && at.y <= row.corner.y + kButton.height;
        });
        if (row == std::end(kRows)) return false;
        std::map<int, Sprite*>& buttons = buttons_[row->group];
        for (const auto& [value, button] : buttons)
            button->setTextureRect(lookOf(false));
        for (const Option& option : row->options) {
            if (!option.text || !buttons[option.value]->bounds().contains(at)) continue;
            buttons[option.value]->setTextureRect(lookOf(true));
            values_[row->group] = option.value;
        }
        return true;
    }

    void start();
    void startLesson(int32_t wave);
    bool openQuest(const char* file, int32_t wave);

    static constexpr Rect kBack{0, 465, kButton.width, 15}; ///< the upper part of its button

    std::array<int, kGroups> values_{2, kDebug, 1, 6, 1, 4, 1, 3, 1, 2, 3, 1};
    std::array<std::map<int, Sprite*>, kGroups> buttons_; ///< by their values; children
};

const RegisteredScreen<BattleScene_DebugTop> registered("BattleScene_DebugTop");

void BattleScene_DebugTop::start()
{
    constexpr int32_t kEndlessCombo = std::numeric_limits<int32_t>::max();
    const auto chosen = [this](Group group) { return values_[group]; };
    // What the first, second … option stands for.
    const auto value = [&](Group group, std::initializer_list<float> meanings) {
        return meanings.begin()[chosen(group) - 1];
    };

    BattleScene::createTextureCache(true);
    Zyn::BattleGlobals& all = Zyn::globals();
    all = {}; // the last quest may have forbidden this or that
    all.enemy_base_point = 100;
    all.mContactVelocityRateBase = value(kDifficulty, {0.25f, 0.5f, 0.75f, 1});
    all.mMaxComboBase = chosen(kDifficulty) == 4 ? kEndlessCombo : chosen(kDifficulty);

    const int mode = chosen(kMode);
    if (mode == kTutorial) {
        chooseFirstBattle(kTutorialFling);
        ScreenRegister::open("TutorialQuestInitScene");
        return;
    }
    if (mode >= kFirstLesson) return startLesson(mode - kFirstLesson + 1);

    if (mode == kLimitBreak) {
        all.sIsLimitBreak = true;
        all.mContactVelocityRateBase = 1;
        all.mMaxComboBase = kEndlessCombo;
    }

    all.mPhysicsRatio = 1;
    all.mWaitInterval = value(kSpeed, {1, 1.5f, 1.1111112f, 0.8333333f});

    all.mShowSkillEffect = chosen(kEffects) == 1;
    all.mShowSkillEffectFast = chosen(kEffects) == 3;
    all.mShowSkillEffectOnlyFinish = chosen(kEffects) == 6;
    all.mShowSkillEffectCycle = 1;
    all.mHideSkillEffectStopTick = value(kStop, {0, 0.083333336f, 0.16666667f, 0.25f});

    all.mShowGuideLineTickRatio = 1;
    all.mMoveTest = 0;
    all.mSkillMissFlag = chosen(kMiss) - 1;
    all.mBustupEffect = chosen(kBustup) - 1;
    all.mFieldEventMode = chosen(kFieldEvents) - 1;
    all.mUseEnemySkillFlag = chosen(kEnemySkills) - 1;
    all.mHeadOrTail = chosen(kFirstMove) - 1;
    all.mBoostEffect = chosen(kBoost) - 1;
    all.mRotShakeDelay = chosen(kShake) - 1;
    all.mMovableTickRatio = 1;
    all.enemy_blur = 50;

    if (!openQuest("tutorial_quest.json", waveOf(mode))) return;
    // Not by way of `BattleDeckScene`, which would put the switches back.
    BattleDeckData::sharedUserDeck().setDeckData(DungeonData::sharedData().getDeckData());
    BattleDeckData::sharedEnemyDeck().setDeckData(DungeonData::sharedData().getCurrentZYNBattle());
    replaceScene<BattleScene>();
}

void BattleScene_DebugTop::startLesson(int32_t wave)
{
    if (!openQuest("tutorial_quest_skill.json", wave)) return;
    constexpr int32_t kLessons[] = {kTutorialUnitDrop, kTutorialItemDrop, kTutorialSkill};
    Zyn::globals().sTutorialMode = kLessons[wave - 1];
    DungeonData::sharedData().skillTutorial = true;
    ScreenRegister::open("BattleDeckScene");
}

/// Begins with a wave of a quest that the game brings along.
bool BattleScene_DebugTop::openQuest(const char* file, int32_t wave)
{
    const auto quest = JSON::parseFile(file);
    if (!quest) {
        KemoDialog::createDialogOK("クエスト情報取得に失敗しました。")->mShowDialog(this);
        return false;
    }
    BattleResumeDatabase::getInstance()->clearData(); // it would be mixed up with this one
    DungeonData::deleteData();
    DungeonData::sharedData().setData(quest->getRoot());
    DungeonData::sharedData().addZYNBattle(wave);
    Zyn::globals().mGameMode = Zyn::kGameModeDeck;
    return true;
}

} // namespace
