/*
 * Draws skill points as two bars, one over the other: the main bar up to lap_ and the over bar for
 * what lies beyond, up to overMax_. mAddCount sets a target and moves the bars there at once,
 * while a band over the difference shrinks for half a second in update. Then value_ takes the
 * target and settle redraws everything for the state of rest. target_ is kAtRest whenever no
 * change is running.
 */
#include "battle/view/SkillGauge.h"

#include "battle/view/Pictures.h"

#include <algorithm>

using namespace engine;
using Zyn::picture;

namespace {

// The fill and cost bands are children of the two bars, the others of the gauge itself.
enum Tag {
    kChangeTag = 2,
    kOverChangeTag = 3,
    kMaxEffectTag = 4,
    kFillTag = 5,
    kOverFillTag = 6,
    kCostTag = 7,
    kOverCostTag = 8,
    kOverLimitTag = 9,
};

constexpr const char* kBar = "zyn_skill_gage02.png";
constexpr const char* kGain = "zyn_skill_gage03.png";
constexpr const char* kLoss = "zyn_skill_gage04.png";
constexpr const char* kFill = "zyn_skill_gage05.png";
constexpr const char* kOverFill = "zyn_skill_gage06.png";

constexpr Point kCorner{0, 0};
constexpr Point kBarPosition{26, 8};
// A full band has five segments of 200 points, so 1000 points in all.
constexpr int kSegmentPoints = 200;
constexpr float kSegments = 5;
constexpr float kChangeSeconds = 0.5f;

Size wholeSize(const Sprite& sprite)
{
    // The texture's size, not the sprite's: the bars and bands are cropped again and again, and
    // each crop must start from the full picture.
    return sprite.texture() ? sprite.texture()->size() : Size();
}

float part(int points, int whole)
{
    return whole < 1 ? 0 : static_cast<float>(points) / static_cast<float>(whole);
}

/// Lays a band over a bar. `from` and `length` are parts of the band's picture.
void addBand(Node& bar, const char* name, float from, float length, int z, Tag tag)
{
    Ref<Sprite> band = picture(name);
    const Size size = wholeSize(*band);
    band->setTextureRect({0, 0, length * size.width, size.height});
    band->setAnchor(0, 0.5f);
    band->setPosition(from * size.width, size.height / 2);
    bar.addChild(band, z, tag);
}

float wholeSegments(int points)
{
    // The integer division drops a segment that isn't full: 450 points give 2 segments, or 0.4 of
    // the band.
    return static_cast<float>(points / kSegmentPoints) / kSegments;
}

} // namespace

Ref<SkillGauge> SkillGauge::create(int value, int lap, int overMax)
{
    return make<SkillGauge>(value, lap, overMax);
}

bool SkillGauge::init()
{
    if (!ColorLayer::init()) return false;
    setContentSize({});

    const Ref<Sprite> mainBar = picture(kBar, kBarPosition, kCorner);
    const Ref<Sprite> overBar = picture(kBar, kBarPosition, kCorner);
    mainBar_ = mainBar;
    overBar_ = overBar;
    // The gaps in the z order are for the bands: a change on the main bar goes to 3, below the
    // over bar at 6, and one on the over bar to 7, below the frame at 10.
    addChild(picture("zyn_ui_gaugebg.png", {13, 6.5f}, kCorner), 0);
    addChild(mainBar, 2);
    addChild(overBar, 6);
    addChild(picture("zyn_ui_gaugeframe.png", {0, 0}, kCorner), 10);
    addChild(picture("zyn_skill_icon01.png", {1, 0}, kCorner), 11);

    settle();
    startUpdate();
    return true;
}

void SkillGauge::mAddCount(int delta, int overMax)
{
    // The limit can grow but not shrink, and it is taken over even if no points are added.
    overMax_ = std::max(overMax_, overMax);
    if (delta == 0) return;

    const bool wasChanging = target_ != kAtRest;
    // A change that comes during another adds to its target: on the way to 500, a gain of 100 aims
    // at 600. The result stays between 0 and overMax_.
    target_ = std::max(0, std::min((wasChanging ? target_ : value_) + delta, overMax_));
    if (wasChanging) value_ = target_;
    elapsed_ = 0;
    mUpdateView(target_);
    // The effect of a full bar goes at once, but it appears only in settle, when the change has
    // ended.
    if (target_ < lap_) removeChildren(kMaxEffectTag);

    const bool isLoss = delta < 0;
    // On a loss the segments that are no longer full must vanish right away; on a gain the new
    // ones wait for settle.
    if (isLoss) {
        mSetFillBar(target_);
        mUpdateOverPartition(target_);
    }
    // The old bands may have the picture of the opposite change.
    removeChild(kChangeTag);
    removeChild(kOverChangeTag);
    addChild(picture(isLoss ? kLoss : kGain), 3, kChangeTag);
    addChild(picture(isLoss ? kLoss : kGain), 7, kOverChangeTag);
    showChangeOnOneLap(0);
}

void SkillGauge::update(float seconds)
{
    if (target_ == kAtRest) return;
    elapsed_ += seconds;
    if (elapsed_ >= kChangeSeconds) {
        // settle draws value_, so it has to be taken over first.
        value_ = std::exchange(target_, kAtRest);
        settle();
        return;
    }
    // With a lap of 1000, both 900 to 1100 and 1000 to 900 cross. 1200 to 1000 doesn't, as it
    // stays on the over bar.
    const bool crossesLaps = (target_ > lap_ && value_ <= lap_) || (target_ < lap_ && value_ >= lap_);
    if (crossesLaps)
        showChangeAcrossLaps(elapsed_ / kChangeSeconds);
    else
        showChangeOnOneLap(elapsed_ / kChangeSeconds);
}

void SkillGauge::mSetCostBar(int cost)
{
    constexpr int kPointsOfBand = 1000;
    const auto mark = [](Node& bar, int end, int points, int z, Tag tag) {
        addBand(bar, kLoss, part(end - points, kPointsOfBand), part(points, kPointsOfBand), z, tag);
    };

    mClearCostBar();
    // The cost is taken from the over bar first. With 1300 points, a lap of 1000 and a cost of
    // 500, the over bar marks its 300 and the main bar the 200 from 800 to 1000.
    if (const int over = value_ - lap_; over > 0) {
        mark(*overBar_, over, std::min(cost, over), 9, kOverCostTag);
        cost -= over;
    }
    if (cost >= 1) mark(*mainBar_, std::min(value_, lap_), cost, 5, kCostTag);
}

void SkillGauge::mClearCostBar()
{
    mainBar_->removeChild(kCostTag);
    overBar_->removeChild(kOverCostTag);
}

// --- At rest

void SkillGauge::settle()
{
    mUpdateView(value_);
    mUpdateMaxEffect();
    mUpdateOverPartition(value_);
    mSetFillBar(value_);
    removeChild(kChangeTag);
    removeChild(kOverChangeTag);
}

void SkillGauge::mUpdateView(int value)
{
    // With a lap of 1000, 1300 points fill the main bar and put 300 on the over bar.
    mUpdateBar(*mainBar_, std::min(value, lap_));
    mUpdateBar(*overBar_, std::max(value - lap_, 0));
}

void SkillGauge::mUpdateBar(Sprite& bar, int points) const
{
    const Size size = wholeSize(bar);
    // Cropped rather than scaled, so the picture isn't squeezed.
    bar.setTextureRect({0, 0, part(points, lap_) * size.width, size.height});
}

void SkillGauge::mSetFillBar(int value)
{
    mainBar_->removeChild(kFillTag);
    overBar_->removeChild(kOverFillTag);

    const float filled = wholeSegments(std::min(value, lap_));
    if (filled > 0) addBand(*mainBar_, kFill, 0, filled, 4, kFillTag);
    if (value <= lap_) return;
    const int over = value - lap_;
    // At the limit the last segment counts even if it is cut short. With a lap of 1000 and a limit
    // of 1500, 1500 points fill 0.5 of the band, but 1450 only 0.4.
    addBand(*overBar_, kOverFill, 0, value == overMax_ ? part(over, lap_) : wholeSegments(over), 8,
            kOverFillTag);
}

void SkillGauge::mUpdateMaxEffect()
{
    if (value_ < lap_) {
        removeChildren(kMaxEffectTag);
    } else if (!child(kMaxEffectTag)) {
        // Both pictures share one tag, which is why they are removed with removeChildren.
        addChild(picture("zyn_ui_gaugemaxfire.png", {172, 16}, kCorner), 14, kMaxEffectTag);
        addChild(picture("zyn_ui_gaugemaxtxt.png", {180, 8}, kCorner), 14, kMaxEffectTag);
    }
}

void SkillGauge::mUpdateOverPartition(int value)
{
    removeChild(kOverLimitTag);
    // The mark is for a limit inside a segment: one of 1500 gets it when reached, one of 1600 ends
    // on a border and needs none.
    if (value != overMax_ || overMax_ % kSegmentPoints == 0) return;
    const Point atLimit{21.5f + static_cast<float>(overMax_ - lap_) / 5.4f, 5.5f};
    addChild(picture("zyn_ui_breakgaugeframe.png", atLimit, kCorner), 13, kOverLimitTag);
}

// --- The band over a change

void SkillGauge::showChangeOnOneLap(float progress)
{
    if (value_ > lap_)
        showChange({}, {value_ - lap_, target_ - lap_}, progress);
    else
        showChange({value_, target_}, {}, progress);
}

void SkillGauge::showChangeAcrossLaps(float progress)
{
    // `now` moves from the old value to the target and already contains the progress, so
    // showChange gets 0 for it below. From 900 to 1100 with a lap of 1000, the band covers 950 to
    // 1000 at a quarter of the time, and 1050 to 1100 at three quarters.
    const int now =
        static_cast<int>(static_cast<float>(value_) + static_cast<float>(target_ - value_) * progress);
    if (target_ > value_ && now > lap_)
        showChange({}, {now - lap_, target_ - lap_}, 0);
    else if (target_ > value_)
        showChange({now, lap_}, {}, 0);
    else if (now >= lap_)
        showChange({lap_, target_}, {now - lap_, 0}, 0);
    else
        showChange({now, target_}, {}, 0);
}

void SkillGauge::showChange(Span first, Span second, float progress)
{
    // An empty span gives its band no width, which hides it.
    mSetBarEffect(kChangeTag, first, progress);
    mSetBarEffect(kOverChangeTag, second, progress);
}

void SkillGauge::mSetBarEffect(int tag, Span span, float progress)
{
    Sprite* band = child<Sprite>(tag);
    if (!band) return;
    const Size size = wholeSize(*band);
    const float from = part(span.from, lap_) * size.width;
    const float to = part(span.to, lap_) * size.width;
    const float width = std::abs(to - from);

    // Either way it shrinks towards `to`.
    const float gone = from < to ? width * progress : 0;
    // A gain loses its left end and a loss its right: halfway from 200 to 600 the band covers 400
    // to 600, and halfway from 600 to 200 it covers 200 to 400.
    band->setTextureRect({gone, 0, width * (1 - progress), size.height});
    band->setAnchor(kCorner);
    band->setPosition(kBarPosition + Point{std::min(from, to) + gone, 0});
}
