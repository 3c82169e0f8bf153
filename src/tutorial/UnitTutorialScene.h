#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/UserAction.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/list/RowButtons.h"
#include "units/fusion/Fusion.h"
#include "units/growth/BalloonList.h"
#include "units/limitbreak/LimitBreakRecords.h"
#include "units/list/UnitTableLayer.h"

/// The guide's lessons on units. They look like the units' own screens and are built of their pieces, but
/// only what he points at can be tapped. For the fusion he has brought the unit that the player's first takes
/// in.
///
/// `Lessons::Unit` names the lesson. Each but the first leads on to the screen that it's about.
class UnitTutorialScene : public gorvanBase::GXScene<UnitTutorialScene>,
                          public HttpJsonloaderDelegate<UnitTutorialScene> {
public:
    void initScene() override;

private:
    // The menu of the units
    void showUnitList();
    void didGetQuestBonus(JSON::Value answer);
    void tapRow(engine::Node& row);

    // The fusion
    void startCompBaseSelectTutorial();
    void startCompConfirmTutorial();
    void startSlavesSelectTutorial();
    void startCompExecuteTutorial();
    void requestTutorialCompositionExecute();
    void showResult(JSON::Value answer);
    void stepPresentTutorial();

    /// UnitTutorialScene_team.cpp
    void startDeckTutorial();

    // The limit break and ability slots: UnitTutorialScene_growth.cpp
    UnitTableLayer* showCandidates(const char* title, std::vector<UserCardInfo> units,
                                   UnitTableLayer::Context context, const engine::Ref<UnitTableMode>& mode);
    void leaveFor(const char* screen);
    void endVisitLesson(bool UserAction::*isFirst, const char* screen);
    void startLimitUnitSelectTutorial();
    void showLimitBreakNeeds(JSON::Value answer);
    void showLimitBreakItem(const engine::Callback& closed);
    void pointAtDetail(float lower);
    void startLimitUnitReviewTutorial();
    void startAbilitySlotLvUpTutorial();
    void showAbilitySlots(JSON::Value answer);

    void httpRefusedCallback(const Refusal& refusal) override;

    // What all steps are made of
    /// Like those of the units' own screens, but their buttons do nothing. Not all have one beside the way
    /// back.
    void showBars(const char* title, const engine::Ref<engine::Sprite>& option = nullptr);
    void showFoot(const engine::Ref<engine::Sprite>& option);
    void showUnitCount(size_t count);
    /// The list of these units. Only that one can be chosen, and then `chosen` is called.
    void showTable(std::vector<UserCardInfo> units, int64_t validId, const engine::Callback& chosen);
    void showConfirm(const engine::Callback& material, const engine::Callback& execute);
    /// Takes the place of what was pointed at before. Without a text the guide says nothing.
    void point(engine::Point finger, const char* text = nullptr, float delaySeconds = 0);

    Fusion fusion_;
    UserCardInfo unit_; ///< that was chosen for a limit break, or for its slots
    LimitBreakNeeds needs_;
    engine::Weak<BalloonList> balloons_; // child
    engine::Node* page_ = nullptr;       // child: the list or the fusion
    engine::Node* modeButton_ = nullptr; // child, above the list for a limit break
    engine::Weak<engine::Node> pointer_; // child
    RowButtons rows_{[this](engine::Node& row) { tapRow(row); }};
};
