/*
 * Runs the result screen as a machine of events. setScene picks how to begin; after that, pages
 * and taps ask for the next event through setChangeEvent, and update takes up the request in the
 * next frame and begins it once. The session supplies the results, while before_ holds the player
 * as he was before the quest. It has to be set before setScene starts the events.
 */
#include "quest/result/DivergenceQuestResultLayer.h"

#include "battle/store/BattleOverlays.h"
#include "engine/base/log.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/result/DebugResult.h"
#include "quest/result/DivergenceQuestResultLevelUpPopup.h"
#include "quest/result/DropFrame.h"
#include "quest/result/GrowthPage.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"
#include "quest/result/ScoreFrames.h"

#include <utility>

using namespace engine;
using Result = DivergenceQuestResultLayer;
using enum Result::kEvent;

namespace {

Ref<Node> makeResult(Layer& screen, const Result::User& before, const QuestExits& exits)
{
    const Ref<Result> result = Result::create(exits);
    result->setBeforeUserData(before);
    // Needs before_, so it follows setBeforeUserData; setScene comes last because it starts the
    // events.
    result->setLimitBreakHelp();
    result->setScene(&screen);
    return result;
}

// The initialiser runs as the program loads, and hangs makeResult into the battle's overlays
// without a call from elsewhere.
const bool registered = (BattleOverlays::get().result = makeResult);

} // namespace

Result::DivergenceQuestResultLayer(const QuestExits& exits)
    : exits_(exits), isResultTutorial_(DungeonData::sharedData().getResultData().resultTutorial),
      taps_(put(this, make<ResultTaps>(), {}, Anchor::kLowerLeft, kTapsZ))
{
}

void Result::setLimitBreakHelp()
{
    constexpr int kRank = HelpImageLayer::kAbilityHelpStageListLevel;
    // Only the step across kRank counts: a player who was there already gets no help, nor does one
    // whose level before is 0.
    if (before_.level > 0 && before_.level < kRank && DungeonData::sharedData().getUserData().level >= kRank)
        StageListState::sShowsAbilityHelp = true;
}

void Result::setScene(Node* screen)
{
    screenTouches_.beginInteractionExclusiveControl(true, gorvanBase::InteractionControl::kNobody, screen);
    addChild(TouchEffectLayer::create(), kTopZ);
    setTouchMode(TouchMode::Single);
    setHearsBackKey(true);
    startUpdate();

    DungeonData& session = DungeonData::sharedData();
    // In debug mode before_ is overwritten too.
    growthUnits_ =
        isDebugMode_ ? DebugResult::setDebugInfo(session, before_) : GrowthUnits::setGrowthUnitsData(session);

    const DungeonData::ZYNResult* lastWave = session.getLastZYNBattle();
    const int stage = MapPlace::sGetLastContentId();
    // A missing or unfinished last wave counts as giving up, and is checked ahead of the tutorial
    // stages.
    if (!lastWave || !lastWave->finished)
        startQuestGiveUp();
    else if (StageMapData::isSoulChipTutorialStage(stage))
        showSpecialStageTutorial("trl_tchip_popup.png");
    else if (StageMapData::isRoundSkillTutorialStage(stage))
        showSpecialStageTutorial("trl_tround_popup.png");
    else
        startQuestResult();
}

void Result::setChangeEvent(kEvent event)
{
    const auto isAmongDrops = [](kEvent one) { return one >= Item && one <= ItemScroll; };
    // Compares positions in the enum, so its order matters. From ItemScroll a request for Unit
    // goes back and is accepted; from GoldWait one for Gold is dropped.
    if (event > current_ || (isAmongDrops(current_) && isAmongDrops(event))) requested_ = event;
}

Callback Result::request(kEvent event)
{
    return bind(this, [this, event] { setChangeEvent(event); });
}

void Result::update(float)
{
    if (requested_ != current_) {
        current_ = requested_;
        hasBegun_ = false;
    }
    // While the guide speaks, hasBegun_ stays false for a new event, so it begins once the guide
    // has finished.
    if (isResultTutorial_ && tutorialSequenceStep()) return;
    // Marked as begun before the call; a request made inside beginEvent waits for the next frame.
    if (!std::exchange(hasBegun_, true)) beginEvent();
    watchAnimations();
}

void Result::beginEvent()
{
    switch (current_) {
    case GrowthUnitsInit: return updateEventGrowthUnits();
    case NextUserExpAndBonusPageInit: return setChangeEvent(NextUserExpAndBonusPageWait);
    case NextUserExpAndBonusPageWait: return updateEventNextUserExpAndBonusPageWait();
    case UserExpInit: return updateEventUserExpInit();
    case UserLevelUp: return updateEventUserLevelUp();
    case UserLevelPopTapWait:
        return DivergenceQuestResultLevelUpPopup::open(
            this, kPopupZ, before_, DungeonData::sharedData().getUserData(), request(GoldBonusInit));
    case GoldBonusInit: return updateEventGoldBonus();
    case Gold: gold_->setChengeGoldSlot(true); return setChangeEvent(GoldWait);
    case Item: return updateEventItem();
    // With no drops, slot_ 0 is not below 0, and the result goes straight to Finish.
    case UnitInit: return setChangeEvent(slot_ < drops_->slotCount() ? Unit : Finish);
    case Unit: return updateEventUnit();
    case NewUnit: return updateEventNewUnit();
    case UnitNext: return updateEventUnitNext();
    // afterScroll_ is read here, so it must be set before ItemScroll begins.
    case ItemScroll: return drops_->scrollTo(slot_, request(afterScroll_));
    case Finish: setTouchable(false); return after<&Result::addQuestResultEndTapButton>(0.1f);
    case AutoComp: return updateEventAutoComp();
    default: return; // it waits
    }
}

void Result::touchEnded(Touch*)
{
    if (guidePointer_) guidePointer_->remove();
    if (guideBox_) guideBox_->remove();
    // A new player is to see everything.
    if (!isResultTutorial_ || current_ == NextUserExpAndBonusPageWait) updateEventSkip();
}

/// Who hurries the counting goes on to hurry through the pages.
std::string_view Result::purposeAt(Point) const
{
    return Guide::kTurnPage;
}

void Result::updateEventSkip()
{
    // A change is already under way, so a further tap before the next frame can't skip twice.
    if (requested_ != current_) return;
    switch (current_) {
    case GrowthUnitsWait:
        return ResultMotions::later(growth_, 0.2f, bind(growth_.get(), &GrowthPage::skipGrowthUnitsExpGauge));
    case NextUserExpAndBonusPageWait: return setChangeEvent(UserExpInit);
    case UserExpWait: exp_->skipUserExpGauge(); return afterUserExpGauge();
    case GoldWait:
        // The gold is hurried once; further taps while it is still counting do nothing.
        if (std::exchange(goldSkipped_, true)) return;
        gold_->setChengeGoldSlot(false);
        return gold_->addUpChengeCurrentGold();
    case ItemWait: return skipNextItem();
    case UnitWait: return skipNextUnit();
    default: return;
    }
}

bool Result::backKey()
{
    log(fill("DivergenceQuestResultLayer: keyBackClicked, mCurrentEvent = %d", {static_cast<int>(current_)}));
    return true;
}
