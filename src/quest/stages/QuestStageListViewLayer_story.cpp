// The buttons around the story's map, and the order in which it shows what the last quest has earned.

#include "quest/stages/QuestStageListViewLayer.h"

#include "engine/director/view.h"
#include "framework/ui/CXToast.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "game/ui/button/GreyingButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/isCovered.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/GlimrockAdventureClearLayer.h"
#include "quest/stages/GlimrockAdventureStageIndexLayer.h"
#include "quest/stages/StageListScene.h"

using namespace engine;

namespace {

constexpr const char* kPartLooks[] = {"normal", "on", "soon"}; // by kPartStatus
constexpr const char* kDifficultyNames[] = {"normal", "hard", "ultimate"};

std::string text(const char* key)
{
    return LiteralReader::create("stage_list").getString(key);
}

} // namespace

void QuestStageListViewLayer::showStory()
{
    refreshGlimrockAdventureLayer();
    mShowTutorialFinger();
    beginEffectsWhenSeen();
}

/// The advice would hide them. Until they come, the map would show what they are about to change.
void QuestStageListViewLayer::beginEffectsWhenSeen()
{
    const bool waits = isCovered(&screen_);
    if (storyMap_) storyMap_->setVisible(!waits || StageListState::sHookCommands.empty());
    waits ? after<&QuestStageListViewLayer::beginEffectsWhenSeen>(0) : checkDialogOrEffectDisplay();
}

void QuestStageListViewLayer::refreshGlimrockAdventureLayer()
{
    showPartButtons();
    showScenarioSkipButton();
    showDifficultyButtons();

    if (storyMap_) storyMap_->remove();
    const auto map = GlimrockAdventureStageIndexLayer::create(
        screen_, bind(this, &QuestStageListViewLayer::checkDialogOrEffectDisplay));
    addChild(map, kBodyZ);
    storyMap_ = map;
    if (map) map->showStageListView();
}

void QuestStageListViewLayer::showPartButtons()
{
    const StageMapData& data = StageMapData::sharedData();
    std::vector<Ref<MenuItem>> tabs;
    for (const StageMapData::kPartStatus status : data.getPartStatusList(data.getCurrentPartIndex())) {
        const int index = static_cast<int>(tabs.size());
        const Callback tapped = bind(this, [this, index] { tapStoryPart(index); });
        tabs.push_back(
            createGreyingButton(fill("adventure_select_icon_qst%02d_%s.png", {index + 1, kPartLooks[status]}),
                                status == StageMapData::kOtherPart ? tapped : nullptr));
    }
    showPartBar(tabs);
}

void QuestStageListViewLayer::tapStoryPart(int index)
{
    StageMapData& data = StageMapData::sharedData();
    data.setPartIndex(index);
    refreshGlimrockAdventureLayer();

    PersonalDatabase& personal = *PersonalDatabase::getInstance();
    if (!storyMap_ || !personal.getPlayChapterStartEffect(index + 1) ||
        data.isAlreadyClearChapterFirstQuest())
        return;
    personal.setPlayChapterStartEffect(index + 1, false);
    storyMap_->showChapterStartEffect();
}

/// Only who has seen all scenes of a part may skip them.
void QuestStageListViewLayer::showScenarioSkipButton()
{
    if (skipButton_) std::exchange(skipButton_, nullptr)->remove();
    if (!StageMapData::sharedData().isAllQuestClear(kNormalDifficulty)) return;

    const Ref<ToggleItem> button =
        ToggleItem::create({createGreyingButton("adventure_scenario_skip_off.png"),
                            createGreyingButton("adventure_scenario_skip_on.png")});
    button->setEnabled(true);
    button->setIndex(PersonalDatabase::getInstance()->getEnabledScenarioSkip() ? 1 : 0);
    button->onTap(bind(this, &QuestStageListViewLayer::tapScenarioSkip));
    button->setPosition(302, 383);
    Menu* menu = put(this, MenuSpriteButtonKemo::create({button}), {}, Anchor::kCentre, kButtonsZ);
    menu->setTouchPriority(kButtonsPriority);
    skipButton_ = menu;
}

void QuestStageListViewLayer::tapScenarioSkip()
{
    PersonalDatabase& personal = *PersonalDatabase::getInstance();
    const bool skips = !personal.getEnabledScenarioSkip();
    personal.setEnabledScenarioSkip(StageMapData::sharedData().getCurrentPartIndex(), skips);
    gorvanApp::ui::CXToast::showMessage(
        text(skips ? "toast_msg_scenario_skip_on" : "toast_msg_scenario_skip_off"), 0, 1);
}

void QuestStageListViewLayer::showDifficultyButtons()
{
    if (difficultyPanel_) std::exchange(difficultyPanel_, nullptr)->remove();
    const StageMapData& data = StageMapData::sharedData();
    if (!data.hasQuestByDifficulty(kHardDifficulty)) return;

    difficultyPanel_ = put(this, "adventure_difficulty_space.png", {160, 0}, Anchor::kFoot, kButtonsZ);
    const Size panel = difficultyPanel_->contentSize();
    Node* upperHalf = put(difficultyPanel_, Node::create(), {0, panel.height / 2}, Anchor::kLowerLeft);
    upperHalf->setContentSize({panel.width, panel.height / 2});
    TouchInterceptLayer::create()->sneakInView(upperHalf);

    std::vector<Ref<MenuItem>> buttons;
    for (int i = 0; i < (data.hasQuestByDifficulty(kUltimateDifficulty) ? 3 : 2); ++i) {
        const kDifficulty difficulty = StageMapData::getDifficultyFromIndex(i);
        const bool isShown = difficulty == data.getDispDifficulty();
        const Callback tapped = bind(this, [this, difficulty] { tapDifficulty(difficulty); });
        const Ref<MenuItem> button = createGreyingButton(
            fill("adventure_bt_difficulty_%s_%s.png", {kDifficultyNames[i], isShown ? "on" : "off"}),
            isShown ? nullptr : tapped);
        button->setPosition(View::kCentre + Point{105 * static_cast<float>(i - 1), -162});
        if (data.isAllQuestClear(difficulty))
            put(button, "qst_difficulty_clear.png", {22, 24}, Anchor::kCentre, 1);
        buttons.push_back(button);
    }
    put(difficultyPanel_, MenuSpriteButtonKemo::create(buttons), {})->setTouchPriority(kButtonsPriority);
}

void QuestStageListViewLayer::tapDifficulty(int difficulty)
{
    StageMapData::sharedData().setDispDifficulty(difficulty);
    refreshGlimrockAdventureLayer();
}

void QuestStageListViewLayer::mShowTutorialFinger()
{
    if (!storyMap_ || StageMapData::sharedData().isTutorialCompleted()) return;
    storyMap_->setupForTutorial();
    addChild(Guide::createFinger({227, 205}), kFingerZ);
}

// --- After a quest

void QuestStageListViewLayer::checkDialogOrEffectDisplay()
{
    const auto isFirstTime = [](bool& shown) { return !std::exchange(shown, true); };
    if (storyMap_ && StageListState::hasHookCommand("open_next_stage")) {
        if (isFirstTime(nextStageEffectShown_)) return storyMap_->showNextStageEffect();
    } else if (storyMap_ && (StageListState::hasHookCommand("complete_stage") ||
                             StageListState::hasHookCommand("ultimate_clear"))) {
        if (isFirstTime(chapterClearEffectShown_)) return storyMap_->showChapterClearEffect();
        if (StageMapData::sharedData().isAllQuestClear() && isFirstTime(openDialogShown_))
            return showNextDifficultyAndChapterOpenDialog();
    }
    StageListState::sHookCommands.clear();
    screen_.checkHelpImage();
}

void QuestStageListViewLayer::showNextDifficultyAndChapterOpenDialog()
{
    const StageMapData& data = StageMapData::sharedData();
    const auto popup = GlimrockAdventureClearLayer::create(
        data.getCurrentPartIndex(), bind(this, &QuestStageListViewLayer::checkDialogOrEffectDisplay));
    const bool isHardest = data.getDispDifficulty() == kUltimateDifficulty;
    popup->addText(text(isHardest ? "dialog_msg_all_difficulty_clear" : "dialog_msg_open_difficulty"));
    if (data.hasNextPartQuest()) popup->addText(text("dialog_msg_open_part"));
    popup->show(&screen_, StageListScene::kPopupZ);
}

void QuestStageListViewLayer::mShowGRAChapterReward(JSON::Value answer)
{
    if (storyMap_) storyMap_->showChapterRewards(answer);
}

void QuestStageListViewLayer::skipChapterReward()
{
    if (storyMap_) storyMap_->skipChapterRewards();
}
