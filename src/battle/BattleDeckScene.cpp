#include "battle/BattleDeckScene.h"

#include "battle/BattleScene.h"
#include "battle/Preload.h"
#include "battle/TeamPictures.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TutorialMode.h"
#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/ui/layer/FillBlankUtil.h"

using namespace engine;
using namespace Zyn;

namespace {

const RegisteredScreen<BattleDeckScene> registered("BattleDeckScene");

void setTuning(BattleGlobals& all)
{
    all.mGameMode = kGameModeDeck;
    all.sRetryCount = 0;
    all.sNextUniqueNumber = 1;

    all.mPhysicsMode = 0;
    all.mPhysicsRatio = all.mWaitInterval = all.mMovableTickRatio = all.mContactVelocityRateBase = 1;
    all.mMaxComboBase = std::numeric_limits<int32_t>::max();
    all.mMoveTest = 0;

    all.enemy_base_point = 100;
    all.enemy_blur = 10;
    all.mUseEnemySkillFlag = all.mSkillMissFlag = all.mFieldEventMode = 1;

    all.mShowSkillEffect = all.mShowSkillEffectFast = all.mShowSkillEffectOnlyFirst = false;
    all.mShowSkillEffectOnlyFinish = true;
    all.mShowSkillEffectCycle = 1;
    all.mShowGuideLine = false;
    all.mShowGuideLineTickRatio = 1;
    all.mShowGuideLineComboCount = 2;
    all.mBustupEffect = all.mHeadOrTail = 2;
    all.mBoostEffect = 0;
}

void allowWhatQuestAllows(BattleGlobals& all, const DungeonData::QuestInfo& quest)
{
    all.sDisableTapBomb = !quest.smashEnabled;
    all.sDisableActiveSkill = !quest.skillEnabled;
    all.sDisableBackAttack = !quest.backAttackEnabled;
    all.sDisableOneMore = all.sDisableEnemyMove = all.sDisableEnemySkill = all.sDisableFieldEvent = false;
}

void chooseLesson(BattleGlobals& all, DungeonData& session)
{
    if (all.isTutorial() || session.tutorialQuest) {
        if (!all.isTutorial()) all.sTutorialMode = kTutorialFling;
        all.mHeadOrTail = all.mFieldEventMode = 0;
        return;
    }
    const int questLesson = session.getQuestInfo().tutorialId;
    if (questLesson == kTutorialSmash) all.sDisableTapBomb = false;
    if (questLesson == kTutorialSkill) all.sDisableActiveSkill = false;
    const DungeonData::BattleData* wave = session.getCurrentZYNBattle();
    all.sTutorialMode = wave ? wave->tutorialId : kNoTutorial;
}

void allowWhatLessonAllows(BattleGlobals& all)
{
    switch (all.sTutorialMode) {
    case kTutorialFling:
    case kTutorialSmash:
        all.sDisableOneMore = all.sDisableEnemyMove = all.sDisableFieldEvent = true;
        [[fallthrough]];
    case kTutorialBoss:
    case kTutorialUnitDrop:
    case kTutorialItemDrop:
    case kTutorialSkill:
        all.sDisableTapBomb = all.sTutorialMode == kTutorialFling;
        all.sDisableActiveSkill = all.sTutorialMode != kTutorialSkill;
        all.sDisableEnemySkill = all.sDisableBackAttack = true;
        break;
    case kTutorialBackAttack: all.sDisableBackAttack = false; break;
    case kTutorialLimitBattle:
    case kTutorialSoulChip:
    case kTutorialRoundSkill:
    case kTutorialLimitBattleWalls: break;
    default: all.sTutorialMode = kNoTutorial;
    }
}

} // namespace

BattleDeckScene::BattleDeckScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

void BattleDeckScene::initScene()
{
    showStillPicture(this, Director::get().running());
    run(call(bind(this, &BattleDeckScene::redirectBattleScene)));
}

void BattleDeckScene::redirectBattleScene()
{
    BattleGlobals& all = globals();
    DungeonData& session = DungeonData::sharedData();
    DungeonData::BattleData* wave = session.getCurrentZYNBattle();

    setTuning(all);
    if (!all.sResumed) {
        BattleDeckData::sharedUserDeck().setDeckData(session.getDeckData());
        BattleDeckData::sharedEnemyDeck().setDeckData(wave);
    }
    allowWhatQuestAllows(all, session.getQuestInfo());
    chooseLesson(all, session);
    allowWhatLessonAllows(all);
    all.sIsLimitBreak = session.limitBreak;

    // Every even wave empties the caches at its end.
    if (wave && wave->number > 1 && wave->number % 2 == 1 && !all.sResumed) {
        addTextureCacheNameList();
        GXSSPlayerKemo::createTextureCache(false);
        BattleScene::createTextureCache(false);
    }
    preloadSounds();
    replaceScene<BattleScene>();
}
