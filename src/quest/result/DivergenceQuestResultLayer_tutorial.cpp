// The guide explains a new player's first result.

#include "quest/result/DivergenceQuestResultLayer.h"

#include "game/ui/layer/put.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "game/ui/tutorial/QuestResultTutorialUtility.h"
#include "quest/result/GrowthPage.h"

using namespace engine;
using Result = DivergenceQuestResultLayer;
using enum Result::kEvent;
using namespace QuestResultTutorialUtility;

namespace {

struct Pointer {
    Point place;
    float width, height; ///< as scales
};

struct Step {
    Result::kEvent event;
    // Empty where there is nothing to point at; the message then appears without a pointer.
    std::optional<Pointer> pointer;
    kResultTutorialMessageId message;
    float boxY;
    bool grows;
};

// Lists the steps in the order in which their events come. Only the step at the front is ever
// compared with the current event, so one listed too early would hold back all that follow it.
std::vector<Step> stepsFor(size_t members, int mvp)
{
    // Cards stand 61 apart, and those with an even index 25 lower. An mvp of 2 gives a column of
    // 122, so its card is pointed at in (160, 85) and its gauge in (157, 58).
    const float column = 61 * static_cast<float>(mvp);
    const float lower = mvp % 2 ? 0 : 25; // every second one stands higher
    const Pointer mvpCard{{38 + column, 110 - lower}, 0.6f, 1.15f};
    std::optional<Pointer> mvpGauge;
    // The supporter gets no pointer to a gauge.
    if (mvp != GrowthPage::kSupporterIndex) mvpGauge = {{35 + column, 83 - lower}, 0.5f, 0.3f};
    const Pointer gauges = members > 3 ? Pointer{{125, 45}, 2, 0.5f} : Pointer{{98, 45}, 1.6f, 0.5f};
    const Pointer drops{{160, 245}, 2.4f, 0.7f};
    return {
        {NextUserExpAndBonusPageInit, Pointer{{82, 435}, 1.3f, 0.7f}, kWhatIsMvp, 10, true},
        {NextUserExpAndBonusPageInit, mvpCard, kThisIsMvp, 220, false},
        {NextUserExpAndBonusPageInit, gauges, kExperience, 220, false},
        {NextUserExpAndBonusPageInit, mvpGauge, kMvpExperience, 220, false},
        {UnitInit, drops, kItems, 10, true},
        {UnitInit, drops, kItemsUse, 10, false},
        {Finish, drops, kUnits, 10, true},
        {Finish, drops, kUnitsKept, 10, false},
    };
}

} // namespace

// True while a message is open or has just been opened, false when the guide has nothing to show.
// Each call opens one box at most, and tutorialStep_ remembers how far the guide has come.
bool Result::tutorialSequenceStep()
{
    if (guideBox_ && guideBox_->parent()) return true;
    if (hasBegun_) return false;

    const std::vector<Step> steps = growth_ ? stepsFor(growth_->memberCount(), growth_->mvpIndex())
                                            : stepsFor(0, GrowthPage::kSupporterIndex);
    if (tutorialStep_ == steps.size() || steps[tutorialStep_].event != current_) return false;

    const Step& step = steps[tutorialStep_++];
    if (step.pointer)
        guidePointer_ = put(this, PointerSquare::create(step.pointer->width, step.pointer->height),
                            step.pointer->place, Anchor::kCentre, kPointerZ);
    const Ref<Node> box = createMessageBox(step.message, step.grows, true, {160, step.boxY});
    addChild(box, kMessageZ);
    guideBox_ = box;
    // Touches pause as the box appears, so a tap meant for the page doesn't hit it at once.
    // touchDelay follows after 0.5 s.
    setTouchable(false);
    after<&Result::touchDelay>(0.5f);
    return true;
}
