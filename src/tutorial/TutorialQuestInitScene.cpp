#include "tutorial/TutorialQuestInitScene.h"

#include "battle/BattleScene.h"
#include "battle/TeamPictures.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"

using namespace engine;

namespace {

/// A developer may begin the first real quest here too, whose last lesson needs a supporter.
std::string startFile()
{
    if (Zyn::globals().sTutorialMode > kLastOfflineTutorial) return "tutorial_quest_skill.json";
    return fill("tutorial_%d.json", {TutorialDatabase::getInstance()->getFirstCardId()});
}

} // namespace

static const RegisteredScreen<TutorialQuestInitScene> registered("TutorialQuestInitScene");

void TutorialQuestInitScene::initScene()
{
    showStillPicture(this, Director::get().running());
    const auto start = JSON::parseFile(startFile());
    if (!start) return showReadError();
    readJSON(start->getRoot());
    Zyn::addTextureCacheNameList();
    BattleScene::createTextureCache(true);
}

void TutorialQuestInitScene::readJSON(JSON::Value start)
{
    DungeonData::deleteData(); // the battle may have been left halfway before
    DungeonData& session = DungeonData::sharedData();
    session.tutorialQuest = true;
    session.setData(start);
    session.addZYNBattle(Zyn::globals().sTutorialMode % 100);
    run(call(bind(this, [] { ScreenRegister::open("BattleDeckScene"); })));
}

void TutorialQuestInitScene::showReadError()
{
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK("クエスト情報取得に失敗しました。\nタイトルへ移動します。");
    dialog->mSetTarget(this, [] { ScreenRegister::open("StartScene"); });
    dialog->mShowDialog(this);
}
