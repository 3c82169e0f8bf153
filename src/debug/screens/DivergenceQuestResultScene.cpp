/*
 * Shows the result of a quest in a DivergenceQuestResultLayer. In debug mode the layer is made at
 * once from the session's data; otherwise the quest is reported to the server first, and the layer
 * follows when the answer has been read. Both ways meet in showResult(). The static flags have to
 * be set before the screen opens, because initScene() reads them.
 */
#include "debug/screens/DivergenceQuestResultScene.h"

#include "battle/menus/QuestReport.h"
#include "game/core/handover/StoryVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "quest/result/DivergenceQuestResultLayer.h"

using namespace Zyn;

static const RegisteredScreen<DivergenceQuestResultScene> registered("DivergenceQuestResultScene");

void DivergenceQuestResultScene::initScene()
{
    if (!sDebugResultMode) return askForResult();
    DungeonData::sharedData().setResultTutorial(sTutorialMode);
    showResult(DungeonData::sharedData().getUserData());
}

void DivergenceQuestResultScene::askForResult()
{
    const DungeonData& session = DungeonData::sharedData();
    // Each report gets a new GUID as its request key, and the answer comes in through didFinish().
    ask(Method::kPost, QuestReport::path(session),
        QuestReport::body(session, {.requestKey = UtilFunc::getGuid()}),
        &DivergenceQuestResultScene::didFinish);
}

void DivergenceQuestResultScene::didFinish(JSON::Value answer)
{
    DungeonData& session = DungeonData::sharedData();
    // A copy, taken before readAnswer() gets the session to work on, so that the layer receives
    // the values from before the answer.
    const DungeonData::UserData before = session.getUserData();
    QuestReport::readAnswer(session, answer);
    showResult(before);
}

void DivergenceQuestResultScene::showResult(const DungeonData::UserData& before)
{
    const engine::Ref<DivergenceQuestResultLayer> result =
        DivergenceQuestResultLayer::create({.story = advBossEndCallback,
                                            .stageList = questSelectCallBack,
                                            .questSelect = questSelectCallBack,
                                            .friendSuggestion = friendSuggestionCallBack});
    result->setDebugMode(sDebugResultMode);
    result->setBeforeUserData(before);
    result->setScene(this);
    addChild(result, 1);
}

void DivergenceQuestResultScene::friendSuggestionCallBack()
{
    ScreenRegister::open("FriendSuggestionScene");
}

void DivergenceQuestResultScene::questSelectCallBack()
{
    // The flag is static and would otherwise turn the next debug result into a lesson too.
    sTutorialMode = false;
    ScreenRegister::open("QuestSelectScene");
}

void DivergenceQuestResultScene::advBossEndCallback()
{
    sTutorialMode = false;
    // AdvScene is opened by name only, so the story is set beforehand. A scenario ID of 12 gives
    // "quest_12_end".
    StoryVisit::mAdvName = fill("quest_%d_end", {DungeonData::getSelectedQuestScenarioID()});
    ScreenRegister::open("AdvScene");
}
