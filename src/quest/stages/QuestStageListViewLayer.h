#pragma once

#include "engine/ui/menu.h"
#include "framework/ui/GXInteractionControl.h"
#include "game/core/json/JSON.h"
#include "quest/stages/WorldSelector.h"

class AnimeQuestUI4;
class FadeLayer;
class GlimrockAdventureStageIndexLayer;
class StageListScene;
class StageRowList;

/// What the stage list shows of one part, below the `WorldSelector`:
///
/// - the story: its map, and the buttons around it (QuestStageListViewLayer_story.cpp);
/// - a side map: `AnimeQuestUI4` or `AnimeQuestUI5`;
/// - special stages, ticket stages, or a chapter's cleared ones: a `StageRowList`.
class QuestStageListViewLayer : public engine::Layer,
                                private gorvanBase::GXInteractionControl<QuestStageListViewLayer> {
public:
    /// Of all that fades when one part gives way to another.
    static constexpr float kFadeSeconds = 0.3f;

    /// It is a child of that screen.
    static engine::Ref<QuestStageListViewLayer> create(StageListScene& screen, int part)
    {
        return engine::make<QuestStageListViewLayer>(screen, part);
    }
    QuestStageListViewLayer(StageListScene& screen, int part) : screen_(screen), part_(part) {}

    /// Builds it, once.
    void show();

    // What the screen has heard
    void mShowGRAChapterReward(JSON::Value answer);
    void skipChapterReward();
    void mShowCollectionSheet();
    void resetAnimeSPEventBudge(int frogs);

private:
    enum Z { kBodyZ, kSelectorZ, kButtonsZ, kFingerZ = 10100, kDarkZ = 10102 };
    /// Before the layers that keep touches from the map.
    static constexpr int kButtonsPriority = -998;

    /// The strip of tabs below the selector, in the place of the one before. It keeps touches from the map.
    void showPartBar(const std::vector<engine::Ref<engine::MenuItem>>& tabs);

    // Lists
    void mShowStageList();
    void addHeaderButtons();
    engine::Node* addHeaderButton(const char* picture, engine::Point place, engine::Point anchor,
                                  const engine::Callback& tapped);
    void showQuestGuide();
    void showTicketStages();
    void mFadeInEasily();

    // Side maps
    void showSideMap();
    void showSideMapButtons();

    // Leaving
    void lock() { beginInteractionExclusiveControl(true, kNobody, this); }
    /// `turn` is that of the selector, or 0.
    void switchToPart(int part, int turn = 0);
    void openStage(int stageId);
    FadeLayer* addDark(float seconds);

    // The story
    void showStory();
    void refreshGlimrockAdventureLayer();
    void showPartButtons();
    void showScenarioSkipButton();
    void showDifficultyButtons();
    void mShowTutorialFinger();
    void tapStoryPart(int index);
    void tapScenarioSkip();
    void tapDifficulty(int difficulty);
    /// Plays the next of the things that the last quest has earned; called again when that has ended.
    void beginEffectsWhenSeen();
    void checkDialogOrEffectDisplay();
    void showNextDifficultyAndChapterOpenDialog();

    StageListScene& screen_;
    const int part_;

    // Children; each part has some of them.
    StageRowList* list_ = nullptr;
    AnimeQuestUI4* sideMap_ = nullptr;
    GlimrockAdventureStageIndexLayer* storyMap_ = nullptr;
    engine::Node* partBar_ = nullptr;
    engine::Node* skipButton_ = nullptr;
    engine::Node* difficultyPanel_ = nullptr;
    engine::Node* listSwitch_ = nullptr; // between special and ticket stages

    bool nextStageEffectShown_ = false;
    bool chapterClearEffectShown_ = false;
    bool openDialogShown_ = false;
};
