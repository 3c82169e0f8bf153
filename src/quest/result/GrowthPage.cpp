#include "quest/result/GrowthPage.h"

#include "game/core/text/fill.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"
#include "quest/result/UnitLevelUpPopup.h"

#include <algorithm>
#include <utility>

using namespace engine;
using namespace ResultMotions;
using GrowthUnits::Unit;

namespace {

constexpr ExpGauge::Looks kGauge{"rst_unit_gauge.png", {1, -10}, 0.7f, 0.85f};
constexpr int kPopupZ = 100;

/// How the supporter stands to the player.
struct Guest {
    const char* frame;
    int badge;
};
Guest guestOf(const SupporterInfo& supporter)
{
    if (!supporter.friendly) return {"srt_score_mvpframe_guest.png", 6};
    return supporter.favorite ? Guest{"srt_score_mvpframe_bestfriend.png", 7}
                              : Guest{"srt_score_mvpframe_friend.png", 5};
}

int percentBefore(const Unit& unit)
{
    if (unit.wasAtMax) return 100;
    return ExpGauge::percentage(unit.exp.before, unit.currentLevelStartExp.before,
                                unit.levelUpNeedExp.before);
}

int percentAfter(const Unit& unit)
{
    if (unit.wasAtMax || unit.isAtMax) return 100;
    return ExpGauge::percentage(unit.exp.after, unit.currentLevelStartExp.after, unit.levelUpNeedExp.after);
}

void setGrowthUnitLevelMaxLabel(Node* frame)
{
    Sprite* word = put(frame, "zyn_ui_gaugemaxtxt.png", {34, 3}, Anchor::kLowerLeft, 23);
    word->setScale(0.65f); // the experience stands above
    fadeInAfter(word, 0);
}

} // namespace

GrowthPage::GrowthPage(const std::vector<Unit>& units, ResultTaps& taps)
    : taps_(taps), sound_(put(this, make<GaugeSound>(), {}))
{
    float x = 0;
    for (const Unit& unit : units) {
        const int index = static_cast<int>(members_.size());
        members_.push_back({unit});
        addGauge(index, x);
        addMarks(index);
        x += static_cast<float>(index + 61);
    }
    playForever(this, {fill("rst_05_result_mvpexp_mvp_is_0%d_glow.ssd", {mvpIndex_ + 1}), View::kCentre, 5});
    addTeam();
    showGrowthUnits();
}

bool GrowthPage::hasCommandSkillLevelUp() const
{
    return std::ranges::any_of(members_, GrowthUnits::isCommandSkillLevelUp, &Member::unit);
}

void GrowthPage::addGauge(int index, float x)
{
    Member& member = members_.back();
    const Unit& unit = member.unit;
    member.frame =
        put(this, "rst_unit_gaugeframe.png", {x, index % 2 ? 44.0f : 15.0f}, Anchor::kLowerLeft, 9);
    member.gauge = ExpGauge::addTo(member.frame, kGauge, percentBefore(unit));
    if (unit.wasAtMax) setGrowthUnitLevelMaxLabel(member.frame);

    member.level = put(member.frame, KemoLabelTTF::create(fill("%3d", {unit.level.before}), kNumberFont, 11),
                       {5.5f, 14}, Anchor::kLowerLeft, 23);
    const std::string gained = fill("+%d", {unit.exp.after - unit.exp.before});
    Node* gain =
        put(member.frame, KemoLabelTTF::create(gained, {.font = kNumberFont, .size = 10, .colour = kYellow}),
            {30, 13.5f}, Anchor::kLowerLeft, 23);
    for (Node* part : std::initializer_list<Node*>{member.frame, member.level, gain})
        fadeInAfter(part, 0);
}

void GrowthPage::addMarks(int index)
{
    const Unit& unit = members_.back().unit;
    const std::string mark = fill("rst_05_result_mvpexp_mvp_is_0%d.ssd", {index + 1});
    if (GrowthUnits::isCommandSkillLevelUp(unit))
        playOnce(this, {mark, View::kCentre + Point{5, unit.mvp ? 20.0f : 0.0f}, 43,
                        replacing({{"srt_mvp_bonustxt_2.png", "srt_mvp_bonustxt_3.png"}})})
            ->setDelayPlay(0.2f);
    if (unit.mvp) {
        playOnce(this, {mark, View::kCentre, 10})->setDelayPlay(0.2f);
        mvpIndex_ = index;
    }
}

void GrowthPage::addTeam()
{
    const SupporterInfo& supporter = DungeonData::sharedData().getSupporterInfo();
    GXSSTextureChangeDataKemo faces;
    const auto show = [&](int index, int number) {
        faces.mAdd(fill("srt_score_mvp_unit_dummy_0%d.png", {index + 1}),
                   fill("srt_score_mvp_unit_%d.png", {number}));
    };
    for (int index = 0; const Member& member : members_)
        show(index++, member.unit.number);
    if (supporter.card.number > 0) show(kSupporterIndex, supporter.card.number);

    playOnce(this, {"rst_04_result_unit_exp_back.ssd", View::kCentre, 4, faces});
    playOnce(this, {"rst_04_result_unit_exp_insert.ssd", View::kCentre, 6,
                    replacing({{"srt_score_mvpframe_friend.png", guestOf(supporter).frame}})});
}

void GrowthPage::showGrowthUnits()
{
    const SupporterInfo& supporter = DungeonData::sharedData().getSupporterInfo();
    const bool isMember = mvpIndex_ < std::ssize(members_);
    Unit mvp;
    if (isMember) {
        mvp = members_[static_cast<size_t>(mvpIndex_)].unit;
    } else {
        mvp.number = supporter.card.number;
        mvp.characterId = supporter.card.character.characterId;
        mvp.serifs = GrowthUnits::serifsOf(mvp.characterId);
    }
    const int badge = isMember ? mvpIndex_ + 1 : guestOf(supporter).badge;

    playOnce(this, {"rst_03_result_back_animation.ssd", View::kCentre, 2,
                    replacing({{"rst_character_00_mvp.png", fill("zyn_popup_%d_l.png", {mvp.number})}})});
    playOnce(this, {"rst_03_result_front_animation.ssd", View::kCentre, 8,
                    replacing({{"cmn_charaname_dummy.png", fill("cmn_charaname_%06d.png", {mvp.characterId})},
                               {"srt_mvp_leader.png", fill("srt_mvp_%d.png", {badge})}})});
    fadeInAfter(put(this, createSerif(GrowthUnits::anyOf(mvp.serifs), 200), {160, 234}, Anchor::kCentre, 11),
                1.2f, 0.2f);
}

void GrowthPage::animateGrowthUnitsExpProgressBar(const Callback& finished)
{
    finished_ = finished;
    for (Member& member : members_) {
        const Unit& unit = member.unit;
        member.isFilled = unit.wasAtMax || !unit.exp.changed();
        if (member.isFilled) continue;
        // At the top the gauge stays full instead of beginning anew.
        const int64_t levels = int64_t{unit.level.after} - unit.level.before - (unit.isAtMax ? 1 : 0);
        member.gauge->fill(levels, percentAfter(unit), bind(this, [this, &member] {
                               member.isFilled = true;
                               goOn();
                           }));
    }
    goOn();
}

void GrowthPage::skipGrowthUnitsExpGauge()
{
    if (!finished_ || popup_) return;
    for (Member& member : members_) {
        member.gauge->jumpTo(percentAfter(member.unit));
        member.isFilled = true;
    }
    goOn();
}

void GrowthPage::goOn()
{
    if (popup_) return;
    const auto due = std::ranges::find_if(members_, [](const Member& member) {
        return member.isFilled && GrowthUnits::isLevelUp(member.unit) && !member.unit.levelUpShown;
    });
    const bool allFilled = std::ranges::all_of(members_, &Member::isFilled);
    growthUnitsGaugeActionStartStop(due == members_.end() && !allFilled);
    if (due != members_.end())
        growthUnitsLevelUp(*due);
    else if (allFilled)
        std::exchange(finished_, {})();
}

void GrowthPage::growthUnitsGaugeActionStartStop(bool run)
{
    sound_->setTicking(run);
    for (Member& member : members_)
        if (!member.isFilled) member.gauge->setPaused(!run);
}

void GrowthPage::growthUnitsLevelUp(Member& member)
{
    member.unit.levelUpShown = true;
    member.level->setText(fill("%3d", {member.unit.level.after}));
    member.level->setColour(kOrange);
    if (member.unit.isAtMax) setGrowthUnitLevelMaxLabel(member.frame);

    const auto place = static_cast<int>(&member - members_.data()) + 1;
    playOnce(this, {fill("rst_05_unit_lvup_character_0%d.ssd", {place}), View::kCentre, 43});
    popup_ = put(this, make<UnitLevelUpPopup>(member.unit), {}, Anchor::kLowerLeft, kPopupZ);
    later(this, 1.2f, bind(this, [this] {
              taps_.addNextFullScreenTap(bind(this, &GrowthPage::growthUnitsLevelUpCloseCallBack));
          }));
}

void GrowthPage::growthUnitsLevelUpCloseCallBack()
{
    popup_->close();
    popup_ = nullptr;
    goOn();
}
