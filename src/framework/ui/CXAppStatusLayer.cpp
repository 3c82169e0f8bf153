/*
 * Draws a debugging overlay from text labels, two half-transparent grounds and a bar of coloured
 * segments. init makes the parts once and keeps them in members; the setters only hang them into
 * the node tree, take them out or recolour them. On a refresh, update first writes new texts into
 * the visible labels and then lets layOut stack them, because their places depend on the size of
 * the texts. The log is a ring of labels whose next slot is oldestLog_; addLog fills it at once,
 * and the next refresh puts the lines in order.
 */
#include "framework/ui/CXAppStatusLayer.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "framework/core/time/GXTagTimer.h"
#include "framework/platform/GXAppPlatform.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

namespace gorvanApp::ui {

using engine::BitmapLabel;
using engine::ColorLayer;
using engine::Node;
using engine::Ref;
using gorvanBase::util::GXTagTimer;

namespace {

constexpr int ZORDER_BG_LAYER = 0;
constexpr int ZORDER_LABEL_LAYER = 1;
constexpr int ZORDER_TIMER_BAR_LAYER = 2;
constexpr engine::Point kTopRight{1, 1};
constexpr int kHalfOpacity = 128;
constexpr float kUsualFrameRate = 60;
/// Asking for the memory costs more than all else here.
constexpr int kRefreshesBetweenMemory = 50;

// The values go through C varargs, so their types must match the format: a 64-bit number is cast
// to long long for %lld. Text beyond 119 characters is cut off.
template <typename... Values>
std::string fill(const char* format, Values... values)
{
    std::array<char, 120> text;
    std::snprintf(text.data(), text.size(), format, values...);
    return text.data();
}

/// How the time of a frame divides among the tags: averages in the first row, maxima below.
class TimerBar : public Node {
protected:
    void draw(engine::Renderer& renderer) override
    {
        // One colour for each tag, in the order of the letters in the categories text: U white, V
        // red, D green, O yellow.
        constexpr std::array<engine::Colour, GXTagTimer::kTags> kColours = {
            engine::Colour{255, 255, 255}, {255, 0, 0}, {0, 255, 0}, {255, 255, 0}};
        const engine::Size size = contentSize();
        const float row = size.height * 0.0035f;
        const GXTagTimer& timer = GXTagTimer::globalInstance();
        for (const bool maxima : {false, true}) {
            // Both rows start at the left edge. With a height of 1000 a row is 3.5 high, the
            // averages stand at y 996.5 and the maxima at 993.
            engine::Rect bar{0, size.height - (maxima ? 2 : 1) * row, 0, row};
            for (int tag = 0; tag < GXTagTimer::kTags; ++tag) {
                const double time = maxima ? timer.getLogMax(tag) : timer.getLogAverage(tag);
                // A time of 10 takes 0.3 of the width, and the next tag's segment begins where
                // this one ends.
                bar.width = static_cast<float>(time) * size.width * 0.03f;
                renderer.rect(bar, kColours[static_cast<size_t>(tag)]);
                bar.x += bar.width;
            }
        }
    }
};

} // namespace

Ref<CXAppStatusLayer> CXAppStatusLayer::create(const std::string& font, size_t logLines)
{
    return engine::make<CXAppStatusLayer>(font, logLines);
}

bool CXAppStatusLayer::init()
{
    setContentSize(engine::View::kDesign);
    // The array has no initial values of its own. Starting at 60 gives the minimum and the mean
    // something sensible to work on from the first refresh.
    frameRates_.fill(kUsualFrameRate);
    for (Ref<ColorLayer>* ground : {&infoGround_, &logGround_}) {
        *ground = ColorLayer::create(engine::kBlack, kHalfOpacity);
        (*ground)->setCornerPlaced(false);
        (*ground)->setAnchor(kTopRight);
    }
    for (Ref<BitmapLabel>& info : infos_) {
        info = makeLabel();
        if (!info) return false;
    }
    for (size_t line = 0; line < logLines_; ++line) {
        log_.push_back(makeLabel());
        log_.back()->setOpacity(kHalfOpacity);
    }
    timerBar_ = engine::make<TimerBar>();
    timerBar_->setContentSize(contentSize());

    setVisibleInfoBG(true);
    for (const Ref<BitmapLabel>& info : infos_) {
        setVisibleNode(info, true, ZORDER_LABEL_LAYER);
    }
    setVisibleFpsTimerBar(true);
    setVisibleLogBG(true);
    setVisibleLog(true);
    startUpdate();
    return Node::init();
}

Ref<BitmapLabel> CXAppStatusLayer::makeLabel()
{
    Ref<BitmapLabel> label = BitmapLabel::create("", font_);
    if (!label) return nullptr;
    label->setAnchor(kTopRight);
    label->setColour(GREEN.colour);
    return label;
}

/// Hidden parts are taken out of the tree.
void CXAppStatusLayer::setVisibleNode(Node* node, bool visible, int z)
{
    // update and layOut go by this flag, not by the place in the tree, so both have to change
    // together. The members still hold a node that is taken out, so it can be added again.
    node->setVisible(visible);
    if (!visible) {
        node->remove();
    } else if (!node->parent()) {
        addChild(Ref<Node>(node), z);
    }
}

void CXAppStatusLayer::setVisibleInfoBG(bool visible)
{
    setVisibleNode(infoGround_, visible, ZORDER_BG_LAYER);
}

void CXAppStatusLayer::setVisibleMemoryInfo(bool visible)
{
    setVisibleNode(infos_[kMemory], visible, ZORDER_LABEL_LAYER);
}

void CXAppStatusLayer::setVisibleTexCacheInfo(bool visible)
{
    setVisibleNode(infos_[kTextures], visible, ZORDER_LABEL_LAYER);
}

void CXAppStatusLayer::setVisibleFpsInfo(bool visible)
{
    setVisibleNode(infos_[kFrameRate], visible, ZORDER_LABEL_LAYER);
}

void CXAppStatusLayer::setVisibleCategoryMsecInfo(bool visible)
{
    setVisibleNode(infos_[kCategories], visible, ZORDER_LABEL_LAYER);
}

void CXAppStatusLayer::setVisibleFpsTimerBar(bool visible)
{
    setVisibleNode(timerBar_, visible, ZORDER_TIMER_BAR_LAYER);
}

void CXAppStatusLayer::setVisibleLog(bool visible)
{
    showsLog_ = visible;
    for (const Ref<BitmapLabel>& line : log_) {
        setVisibleNode(line, visible, ZORDER_LABEL_LAYER);
    }
}

void CXAppStatusLayer::setVisibleLogBG(bool visible)
{
    setVisibleNode(logGround_, visible, ZORDER_BG_LAYER);
}

void CXAppStatusLayer::setInfoBGColor(const Colour& colour)
{
    infoGround_->setColour(colour.colour);
    infoGround_->setOpacity(colour.opacity);
}

void CXAppStatusLayer::setVarLogBGColor(const Colour& colour)
{
    logGround_->setColour(colour.colour);
    logGround_->setOpacity(colour.opacity);
}

void CXAppStatusLayer::setInfoTextcolor(const Colour& colour)
{
    for (const Ref<BitmapLabel>& info : infos_) {
        info->setColour(colour.colour);
        info->setOpacity(colour.opacity);
    }
}

// Overwrites the oldest label and moves on round the ring. With 3 lines and oldestLog_ at 2, the
// text goes into slot 2 and oldestLog_ becomes 0, so layOut reads slots 0, 1, 2 with the new line
// last.
void CXAppStatusLayer::addLog(const Colour& colour, const std::string& text)
{
    // Without labels the remainder below would divide by zero.
    if (log_.empty()) return;
    BitmapLabel& line = *log_[oldestLog_];
    line.setText(text);
    line.setColour(colour.colour);
    line.setOpacity(colour.opacity);
    oldestLog_ = (oldestLog_ + 1) % log_.size();
}

void CXAppStatusLayer::clearLog()
{
    // Writing as many empty lines as there are labels blanks each of them once and brings
    // oldestLog_ back to where it was.
    for (size_t line = 0; line < log_.size(); ++line) {
        addLog(GREEN, "");
    }
}

void CXAppStatusLayer::update(float seconds)
{
    ++frame_;
    if (frame_ % updateTiming_ != 0) return;
    // Reached on refreshes only: with updateTiming_ at 2 the memory is asked for at frames 100,
    // 200 and so on, and the label stays empty until the first of them.
    if (infos_[kMemory]->isVisible() && frame_ % (kRefreshesBetweenMemory * updateTiming_) == 0) {
        const int64_t used = gorvanBase::GXAppPlatform::instance().getUsedMemorySize(gorvanBase::kMiB);
        infos_[kMemory]->setText(fill("use memory=%lld MB", static_cast<long long>(used)));
    }
    if (infos_[kTextures]->isVisible()) {
        const auto size = static_cast<long long>(engine::Textures::bytes() >> 20);
        infos_[kTextures]->setText(fill("texcache count=%d size=%lld MB", engine::Textures::count(), size));
    }
    if (infos_[kFrameRate]->isVisible()) showFrameRate(seconds);
    if (infos_[kCategories]->isVisible()) {
        const GXTagTimer& timer = GXTagTimer::globalInstance();
        // Shown in hundredths without decimals, padded to three digits: 0.16 becomes 016 and 1.25
        // becomes 125.
        const auto average = [&](int tag) { return timer.getLogAverage(tag) * 100; };
        const auto most = [&](int tag) { return timer.getLogMax(tag) * 100; };
        infos_[kCategories]->setText(fill("U:%03.0f:%03.0f V:%03.0f:%03.0f D:%03.0f:%03.0f O:%03.0f:%03.0f",
                                          average(0), most(0), average(1), most(1), average(2), most(2),
                                          average(3), most(3)));
    }
    layOut();
}

void CXAppStatusLayer::showFrameRate(float seconds)
{
    // A step of 0.02 seconds gives 50. A step of zero or less gives 0 instead of a division by
    // zero, and a very short one is capped at the director's own rate.
    const float now = seconds <= 0 ? 0 : std::min(1 / seconds, 1 / engine::Director::kFrameSeconds);
    frameRates_[static_cast<size_t>(frame_) % LENGTH_FPS_LOG] = now;
    const auto [least, most] = std::ranges::minmax(frameRates_);
    const float mean = std::accumulate(frameRates_.begin(), frameRates_.end(), 0.0f) / LENGTH_FPS_LOG;
    infos_[kFrameRate]->setText(
        fill("fps=%2.0f max=%2.0f min=%2.0f avg=%2.0f", now, most, std::min(least, kUsualFrameRate), mean));
}

/// The figures stand below one another in the corner, the log below them with its oldest line first.
void CXAppStatusLayer::layOut()
{
    std::vector<Node*> infos;
    for (const Ref<BitmapLabel>& info : infos_) {
        if (info->isVisible()) infos.push_back(info);
    }
    const float top = stack(infos, infoGround_, contentSize().height);
    if (!showsLog_) return;
    std::vector<Node*> lines;
    for (size_t i = 0; i < log_.size(); ++i) {
        lines.push_back(log_[(oldestLog_ + i) % log_.size()]);
    }
    stack(lines, logGround_, top);
}

/// Returns where the block ends below.
float CXAppStatusLayer::stack(const std::vector<Node*>& lines, Node* ground, float top)
{
    // Each line hangs from the lower edge of the one before: from a top of 640, two lines of
    // height 20 stand at 640 and 620, and 600 is returned. The ground becomes as wide as the
    // widest line.
    engine::Size block;
    for (Node* line : lines) {
        line->setPosition(contentSize().width, top - block.height);
        block.width = std::max(block.width, line->contentSize().width);
        block.height += line->contentSize().height;
    }
    ground->setPosition(contentSize().width, top);
    ground->setContentSize(block);
    return top - block.height;
}

} // namespace gorvanApp::ui
