#include "quest/result/ScoreFrames.h"

#include "engine/text/picture_label.h"
#include "game/core/text/fill.h"
#include "quest/result/ResultMotions.h"
#include "units/sprite/UnitInAnimation.h"

#include <algorithm>

using namespace engine;
using namespace ResultMotions;

namespace {

constexpr Point kAbove{0, 75};
constexpr const char* kTextNextRank = "次のRankまで %2lld";
constexpr ExpGauge::Looks kGauge{"rst_score_gauge.png", {32, -11.5f}, 1, 0.98f};
constexpr int32_t kMostCountedGold = 999'999;

const char* partPicture(int32_t chapterId)
{
    switch (chapterId) {
    case 1: return "rst_score_head_part1.png";
    case 2: return "rst_score_head_part2.png";
    case 3: return "rst_score_head_part3.png";
    case 4:
    case 5: return "rst_score_head_part4.png";
    case 100:
    case 200: return "rst_score_head_specialadv.png";
    default: return "rst_score_head_normaladv.png";
    }
}

int percentOf(const DungeonData::UserData& user)
{
    return ExpGauge::percentage(user.exp, user.minExp, user.maxExp);
}

GXSSTextureChangeDataKemo goldDigits(int32_t amount)
{
    GXSSTextureChangeDataKemo digits;
    for (int place = 1; place <= 6; ++place, amount /= 10)
        digits.mAdd(fill("rst_moneynumber_fix_%04d.png", {place}),
                    fill("rst_moneynumber_%d.png", {amount % 10}));
    return digits;
}

} // namespace

TitleFrame::TitleFrame(int32_t chapterId, const std::string& title)
{
    put(this, "rst_score_head_titlebg.png", {-22, 412}, Anchor::kLowerLeft);
    Sprite* head = put(this, "rst_score_headbg.png", {-20, 429}, Anchor::kLowerLeft);
    put(head, partPicture(chapterId), {180, 6}, Anchor::kFoot);
    put(head, "rst_score_head_eptxt.png", {22, -2}, Anchor::kLowerLeft);
    put(this, KemoLabelTTF::create(title, {.font = "TT_TelopMin-B", .size = 16, .shadow = kStandardShadow}),
        {160, 422})
        ->shortenWidth(17 * 16);

    setPosition(kAbove);
    run(eased(moveTo(0.8f, {0, 0}), backInOut));
}

void TitleFrame::leave()
{
    run(sequence({eased(moveTo(0.4f, kAbove), backInOut), removeSelf()}));
}

UserExpFrame::UserExpFrame(const User& before, const User& after, int32_t gained)
    : before_(before), after_(after), gained_(gained),
      plate_(put(this, "rst_score_exp.png", {0, 345}, Anchor::kLowerLeft)),
      sound_(put(this, make<GaugeSound>(), {}))
{
}

void UserExpFrame::showUserExpGauge()
{
    gauge_ = ExpGauge::addTo(plate_, kGauge, percentOf(before_));
    showLevel(before_.level);
    put(plate_,
        KemoLabelTTF::create(fill("+ %d", {gained_}), {.font = kNumberFont, .size = 15, .colour = kYellow}),
        {92, 23}, Anchor::kLowerLeft, 22);
    missing_ = put(plate_, KemoLabelTTF::create("", kNumberFont, 11), {180, 23.5f}, Anchor::kLowerLeft, 22);
    showMissing(before_.maxExp - before_.exp + 1);
}

void UserExpFrame::showLevel(int32_t level)
{
    if (level_) level_->remove();
    level_ = put(plate_, BitmapLabel::create(fill("%3d", {level}), "cmn_lv_number.fnt"), {33.5f, 13.5f},
                 Anchor::kLowerLeft, 22);
    if (level_ && level > 999) level_->setScale(0.75f);
}

void UserExpFrame::animateUserExpProgressBar(const Callback& filled)
{
    isMoving_ = true;
    sound_->setTicking(true);
    gauge_->fill(int64_t{after_.level} - before_.level, percentOf(after_), bind(this, [this, filled] {
                     stand();
                     filled();
                 }));
}

void UserExpFrame::followGauge()
{
    if (!isMoving_ || gained_ <= 0) return;
    const auto span = static_cast<float>(after_.maxExp - after_.minExp);
    showMissing(static_cast<int64_t>(span - span * gauge_->percent() / 100));
}

void UserExpFrame::skipUserExpGauge()
{
    gauge_->jumpTo(percentOf(after_));
    stand();
}

void UserExpFrame::stand()
{
    isMoving_ = false;
    sound_->setTicking(false);
    showMissing(std::max<int64_t>(after_.maxExp - after_.exp, 1));
}

void UserExpFrame::showMissing(int64_t exp)
{
    missing_->setText(fill(kTextNextRank, {exp}));
}

GoldFrame::GoldFrame(int32_t owned, int32_t gained, int32_t bonus, int32_t most)
    : gained_(gained), sum_(std::min<int64_t>(int64_t{owned} + gained + bonus, std::max(owned, most)))
{
    Sprite* plate = put(this, "rst_score_gold.png", {0, 290}, Anchor::kLowerLeft);
    purse_ = put(plate, KemoLabelTTF::create(std::to_string(owned), kNumberFont, 15), {84, 22},
                 Anchor::kLowerLeft);
    counter_ = playOnce(this, {"rst_11_money_number_appear_0004.ssd", {160, 313}, 2, goldDigits(0)});
}

void GoldFrame::setChengeGoldSlot(bool animated)
{
    if (gained_ <= 0) return;
    fadeAway(counter_, 0.2f);
    const int32_t amount = std::min(gained_, kMostCountedGold);
    counter_ = playOnce(this, {fill("rst_12_slot_000%d_digits.ssd", {std::ssize(std::to_string(amount))}),
                               {160, 220},
                               1,
                               goldDigits(amount)});
    if (!animated) counter_->setFrameNo(counter_->getTotalFrame() - 1);
}

bool GoldFrame::isRolling() const
{
    return counter_->isRun();
}

void GoldFrame::addUpChengeCurrentGold()
{
    if (!sum_) return;
    purse_->setText(std::to_string(*sum_));
    purse_->setColour(kYellow);
    fadeInAfter(purse_, 0, 0.3f);
    sum_.reset();
}
