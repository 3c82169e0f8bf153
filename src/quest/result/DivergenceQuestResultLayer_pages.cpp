// From the team's gauges to the last drop.

#include "quest/result/DivergenceQuestResultLayer.h"

#include "framework/ui/CXToast.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/result/DropFrame.h"
#include "quest/result/GrowthPage.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"
#include "quest/result/ScoreFrames.h"

using namespace engine;
using namespace ResultMotions;
using Result = DivergenceQuestResultLayer;
using enum Result::kEvent;

namespace {

/// A character battle's team doesn't grow; its page shows the rank.
Ref<Node> showCharaBattleResult(const DungeonData::QuestInfo& quest)
{
    const Ref<Node> page = Node::create();
    const std::string rank =
        fill("qst_charabt_unit_%04d_rank_%s.png", {quest.descriptionBgId, quest.characterBattleRank});
    playOnce(page, {.file = "zyn_system_charabattle_result_main_anime.ssd",
                    .change = replacing({{"charabattle_rank_dummy.png", rank}})});
    return page;
}

} // namespace

// Chooses the first page. A character battle has no gauges to fill and goes straight to the wait
// before the experience page; growth_ stays unset then, which tutorialSequenceStep checks. Either
// page is kept in firstPage_, so updateEventUserExpInit can move it away without knowing which it
// is.
void Result::startQuestResult()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kQuestResult);
    SoundManager::getAudio()->playJIN(SOUND_JIN::kVictory);

    const DungeonData& session = DungeonData::sharedData();
    if (session.getEventCharacterBattle()) {
        firstPage_ =
            put(this, showCharaBattleResult(session.getQuestInfo()), {}, Anchor::kLowerLeft, kGrowthPageZ);
        later(this, 0.3f, request(NextUserExpAndBonusPageWait));
    } else {
        growth_ = put(this, make<GrowthPage>(growthUnits_, *taps_), {}, Anchor::kLowerLeft, kGrowthPageZ);
        firstPage_ = growth_.get();
        later(this, 0.3f, request(GrowthUnitsInit));
    }
}

void Result::showBackgroundImage()
{
    fadeInAfter(put(this, "srt_bg.png", {0, 0}, Anchor::kLowerLeft, kBackgroundZ), 0);
}

void Result::updateEventGrowthUnits()
{
    // Touches are allowed only once the gauges start, so a tap finds an animation that is already
    // running. When the gauges are done they request the next page.
    later(this, 0.3f, bind(this, [this] {
              setTouchable(true);
              growth_->animateGrowthUnitsExpProgressBar(request(NextUserExpAndBonusPageInit));
          }));
    if (growth_->hasCommandSkillLevelUp())
        later(this, 0.7f, [] { SoundManager::getAudio()->playSE(SOUND_SE::kSkillLevelUp); });
    setChangeEvent(GrowthUnitsWait);
}

// Touches pause for half a second, then the tab shows that a tap leads on. Without a tap the
// experience page is requested after 7 s.
void Result::updateEventNextUserExpAndBonusPageWait()
{
    setTouchable(false);
    later(this, 0.5f, bind(this, [this] {
              setTouchable(true);
              taps_->showNextResultTab();
          }));
    later(this, 7, request(UserExpInit));
}

void Result::updateEventUserExpInit()
{
    setTouchable(false);
    taps_->hideNextResultTab();
    // Beside its units the page has more sky, which hides the field until the next ground has come.
    firstPage_->run(sequence({eased(moveBy(0.4f, -kOneScreen), sineInOut), delay(0.1f), removeSelf()}));
    showBackgroundImage();

    DungeonData& session = DungeonData::sharedData();
    const DungeonData::ResultData& result = session.getResultData();
    const auto add = [this](const auto& frame) {
        addChild(frame, kFrameZ);
        return frame;
    };
    title_ = add(make<TitleFrame>(session.getQuestInfo().chapterId, DungeonData::getSelectedQuestTitle()));
    // before_ holds the player as the quest began, and the session's data the player as of now;
    // the gauge runs from one to the other.
    exp_ = add(make<UserExpFrame>(before_, session.getUserData(), result.exp));
    const HeaderData& player = HeaderData::getData();
    // The header still holds the money from before the quest, since closeQuest refreshes it only
    // on leaving. That makes it the amount to count up from.
    gold_ = add(
        make<GoldFrame>(player.getMoney(), result.money, result.constantBonusMoney, player.getMaxMoney()));
    drops_ = add(make<DropFrame>(result));
    for (Node* frame : std::initializer_list<Node*>{exp_, gold_, drops_})
        slideIn(frame);

    exp_->showUserExpGauge();
    // The gauge starts half a second after the frames begin to slide in. From UserExpWait on,
    // watchAnimations follows it until afterUserExpGauge picks the next event.
    later(this, 0.5f, bind(this, [this] {
              exp_->animateUserExpProgressBar(bind(this, &Result::afterUserExpGauge));
              setTouchable(true);
              setChangeEvent(UserExpWait);
          }));
}

void Result::afterUserExpGauge()
{
    setChangeEvent(exp_->isUserLevelUp() ? UserLevelUp : GoldBonusInit);
}

void Result::updateEventUserLevelUp()
{
    SoundManager::getAudio()->playJIN(SOUND_JIN::kUserLevelUp);
    playOnce(this, {"rst_10_user_lvup_anime_1.ssd",
                    {160, 250},
                    kLevelUpZ,
                    replacing({{"rst_lvup.png", "srt_userlvup.png"}})})
        ->setCallbackForEndOfAnimation(request(UserLevelPopTapWait));
    exp_->showLevel(DungeonData::sharedData().getUserData().level);
}

void Result::updateEventGoldBonus()
{
    // Without a constant bonus there is no prize to show, and the gold starts counting at once.
    if (DungeonData::sharedData().getResultData().constantBonusMoney <= 0) return setChangeEvent(Gold);

    // The confetti outlasts the prize: it falls through the gold and the drops until
    // updateEventAutoCompInit hides it.
    drops_->showConfetti();
    GXSSPlayerKemo* prize =
        playOnce(this, {"quest_result_gold_winning_0002_anime.ssd", View::kCentre, kTopZ});
    // The tap is added only when the animation has ended, so the prize can't be dismissed before
    // it has been seen.
    prize->setCallbackForEndOfAnimation(
        bind(this, [this] { taps_->addNextFullScreenTap(bind(this, &Result::endGoldBonusCallback)); }));
    goldBonus_ = prize;
    setChangeEvent(GoldBonusWait);
}

void Result::endGoldBonusCallback()
{
    const std::string text = LiteralReader::create("quest_result").getString("gold_bonus");
    if (!text.empty()) gorvanApp::ui::CXToast::showMessage(text, 0, 1);
    goldBonus_->remove();
    setChangeEvent(Gold);
}

// Moves the result on when a running animation has ended. It does nothing while a change of event
// is pending; otherwise the same ending could be handled twice, and a second ++slot_ would pass
// over a drop.
void Result::watchAnimations()
{
    if (requested_ != current_) return;
    if (current_ == UserExpWait) {
        exp_->followGauge();
    } else if (current_ == GoldWait && !gold_->isRolling()) {
        gold_->addUpChengeCurrentGold();
        setChangeEvent(drops_->itemCount() > 0 ? Item : UnitInit);
    } else if (current_ == ItemWait && !drops_->isRevealing(slot_)) {
        // Items advance the slot here, before any scrolling. Units keep theirs until
        // updateEventUnitNext, because the new unit's card still needs it. With 7 items, the end
        // of slot 6 makes slot_ 7, which is the first unit.
        ++slot_;
        needsScrollAction(slot_ < drops_->itemCount() ? Item : UnitInit);
    } else if (current_ == UnitWait && !drops_->isRevealing(slot_)) {
        needsScrollAction(NewUnit);
    }
}

void Result::needsScrollAction(kEvent next)
{
    // Remembers what was due, so that it can follow once the list has scrolled.
    afterScroll_ = next;
    setChangeEvent(drops_->needsScrollAction(slot_) ? ItemScroll : next);
}

void Result::updateEventItem()
{
    drops_->reveal(slot_);
    setChangeEvent(ItemWait);
}

void Result::updateEventUnit()
{
    drops_->reveal(slot_);
    setChangeEvent(UnitWait);
}

// Opens the remaining items together and leaves slot_ on the last one, so watchAnimations finishes
// as if it had come there by itself. With 7 items and slot_ at 2, slots 3 to 6 open and slot_ ends
// at 6.
void Result::skipNextItem()
{
    while (slot_ + 1 < drops_->itemCount())
        drops_->reveal(++slot_);
}

// Stops at the first new unit, or at the last slot, so that skipping never passes over a new
// unit's card. If the current unit is new, nothing happens.
void Result::skipNextUnit()
{
    while (!drops_->isNewUnit(slot_) && slot_ + 1 < drops_->slotCount())
        drops_->reveal(++slot_);
}

void Result::updateEventNewUnit()
{
    // A unit the player already had needs no card. For a new one the chain is the mark's
    // animation, the card, a tap that closes it, and then UnitNext; touches stay off until that
    // tap.
    if (!drops_->isNewUnit(slot_)) return setChangeEvent(UnitNext);

    setTouchable(false);
    drops_->markAsNew(slot_)->setCallbackForEndOfAnimation(bind(this, &Result::updateEventNewUnitPreview));
    setChangeEvent(NewUnitWait);
}

void Result::updateEventNewUnitPreview()
{
    newUnit_ = put(drops_, make<NewUnitCard>(drops_->unitIn(slot_)), {}, Anchor::kLowerLeft, 37);
    // Gives the card 0.9 s to appear before a tap can close it.
    after<&Result::updateEventNewUnitCard>(0.9f);
}

void Result::updateEventNewUnitCard()
{
    taps_->addNextFullScreenTap(bind(this, [this] {
        newUnit_->close(request(UnitNext));
        setTouchable(true);
    }));
}

void Result::updateEventUnitNext()
{
    // Counts on before comparing. With 10 slots, slot 8 leads to 9 and another unit, slot 9 leads
    // to 10 and the finish.
    setChangeEvent(++slot_ < drops_->slotCount() ? Unit : Finish);
}
