#include "battle/store/DungeonData.h"
#include "game/core/handover/DebugData.h"
#include "game/core/handover/StoryVisit.h"
#include "game/core/platform/KemoPlayGameService.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/start/QuestBridgeScene.h"
#include "quest/story/ScriptLayer.h"

using namespace engine;

namespace {

/// Plays the story scene that `StoryVisit` names: before a quest, before its boss, or after it. The name's
/// ending also says where the player goes from here.
class AdvScene : public gorvanBase::GXScene<AdvScene> {
public:
    AdvScene() { FillBlankUtil::changeBelt(FillBlankUtil::kBlack); }

private:
    void initScene() override
    {
        const int category =
            gGetDebugData().isStoryPreview ? 0 : DungeonData::sharedData().getQuestInfo().scenarioCategory;
        FreshResources::check(this, Redirect::Adv, bind(this, &AdvScene::startScene), category);
    }

    void startScene()
    {
        const Ref<ScriptLayer> story = ScriptLayer::create();
        addChild(story);
        story->load(StoryVisit::mAdvName + ".sc");
        story->start();
        story_ = story;
        startUpdate();
    }

    void update(float) override
    {
        if (!story_->checkEnd()) return;
        stopUpdate();
        SoundManager::getAudio()->stopALL();
        story_->remove();
        if (std::exchange(gGetDebugData().isStoryPreview, false)) return leavePreview();

        const auto is = [](const char* kind) { return StoryVisit::mAdvName.find(kind) != std::string::npos; };
        if (is("_op")) return openBridge(QuestBridgeScene::kStart);
        if (is("_boss")) return openBridge(QuestBridgeScene::kBoss);
        if (is("_end")) return leaveQuest();
        ScreenRegister::open("MyPageScene");
    }

    /// There is no quest to go on with.
    static void leavePreview()
    {
        ScreenRegister::open(std::exchange(gGetDebugData().isAging, false) ? "DebugAdvMultiScene"
                                                                           : "MyPageScene");
    }

    void openBridge(QuestBridgeScene::kType type)
    {
        QuestBridgeScene::setType(type, DungeonData::getSelectedQuestScenarioID());
        replaceScene<QuestBridgeScene>();
    }

    void leaveQuest()
    {
        KemoPlayGameService::scenarioAchievement(DungeonData::getSelectedQuestScenarioID(), true);
        const DungeonData& quest = DungeonData::sharedData();
        const SupporterInfo& supporter = quest.getSupporterInfo();
        const bool isStranger =
            !supporter.friendly && !QuestSupportersData::sharedData().isSupporterNPC(supporter, true);
        const bool suggests = isStranger && !quest.getQuestInfo().noFriendSuggestion;
        ScreenRegister::open(suggests ? "FriendSuggestionScene" : "QuestSelectScene");
    }

    ScriptLayer* story_ = nullptr; // child
};

const RegisteredScreen<AdvScene> registered("AdvScene");

} // namespace
