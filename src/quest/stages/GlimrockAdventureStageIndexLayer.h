#pragma once

#include "framework/ui/CXLineListView.h"
#include "framework/ui/GXInteractionControl.h"
#include "quest/stages/ChapterRewards.h"
#include "quest/stages/GlimrockAdventureChapterUI.h"

#include <memory>
#include <vector>

class StageListScene;

/// The story's map, of the part and difficulty that `StageMapData` shows: a road that climbs from the first
/// stage to the header. A tap on an open plate leads to that stage; one on the header of a cleared part lists
/// its rewards. While an effect plays, the map can't be touched.
class GlimrockAdventureStageIndexLayer
    : public engine::Layer,
      private gorvanApp::ui::CXListViewEventListener,
      private gorvanBase::GXInteractionControl<GlimrockAdventureStageIndexLayer> {
public:
    /// `effectEnded` follows the opening of a stage and the list of rewards. Null when the part can't be
    /// drawn.
    static engine::Ref<GlimrockAdventureStageIndexLayer> create(StageListScene& screen,
                                                                const engine::Callback& effectEnded)
    {
        return engine::make<GlimrockAdventureStageIndexLayer>(screen, effectEnded);
    }
    GlimrockAdventureStageIndexLayer(StageListScene& screen, engine::Callback effectEnded)
        : screen_(screen), effectEnded_(std::move(effectEnded))
    {
    }

    /// Builds it, and scrolls to the stage that was chosen last, or else to the newest.
    void showStageListView();
    /// Puts the first stage under the lesson's finger, and holds it there.
    void setupForTutorial();

    /// The newest stage opens.
    void showNextStageEffect();
    /// The header lights up; then the rewards are asked for.
    void showChapterClearEffect();
    /// The first visit to a part begins at its foot.
    void showChapterStartEffect();
    /// Takes the answer to the screen's request.
    void showChapterRewards(JSON::Value answer);
    /// The server has refused; a tap on the header asks again.
    void skipChapterRewards();

    void update(float seconds) override;

protected:
    bool init() override;

private:
    using UI = GlimrockAdventureChapterUIBase;

    // The list's items are the header, the rows from the last stage to the first, and the foot.
    engine::Node* header() const { return item(0); }
    engine::Node* rowNode(size_t stage) const { return item(stage + 1); }
    size_t footItem() const { return rows_.size() + 1; }
    engine::Node* item(size_t index) const { return list_->getItem(index)->getNode(); }

    void readRows();
    size_t getLatestStageIndex() const;
    /// Where the device remembers the stage that was chosen in this part and difficulty.
    int getSelectedStageIndex() const;
    bool hasWalks() const { return partIndex_ >= 2; }

    /// The next visit to the map begins there.
    void comeBackTo(size_t stage);
    void scrollBy(float share);
    float halfARow() const;
    float halfTheList() const;

    /// The stage whose open plate is under the finger, or at most `above` points below it.
    std::optional<size_t> stageAt(const engine::Touch* touch, float above = 0) const;
    bool isAtRewards(const engine::Touch* touch) const;
    void itemTouchBegan(gorvanApp::ui::CXListView* list, gorvanApp::ui::CXListViewEventArgs* args) override;
    void itemTouchSelected(gorvanApp::ui::CXListView* list,
                           gorvanApp::ui::CXListViewEventArgs* args) override;

    // Effects (GlimrockAdventureStageIndexLayer_effects.cpp)
    void lock() { beginInteractionExclusiveControl(true, kNobody, this); }
    void unlock() { endInteractionExclusiveControl(); }
    void showNextStageEffectForPart3(size_t stage);
    GXSSPlayerKemo* showNextStageEffectFlash(size_t stage, engine::Point place, int z);
    void showChapterStartEffectEnd();
    void requestGlimrockAdventureChapterReward(bool showsMedal);
    void showRewardDialog();
    void showChapterClearEffectEnd();

    StageListScene& screen_;
    const engine::Callback effectEnded_;
    int partIndex_ = 0;
    std::unique_ptr<UI> ui_;
    std::vector<UI::Row> rows_;                         // the last stage first
    gorvanApp::ui::CXVerticalListView* list_ = nullptr; // child

    engine::Weak<GXSSPlayerKemo> clearEffect_;
    ChapterRewards rewards_;
    bool showsMedal_ = false;
};
