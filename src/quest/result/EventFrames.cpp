#include "quest/result/EventFrames.h"

#include "engine/ui/menu.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/dialog/PopupFrame.h"
#include "quest/result/ResultMotions.h"

#include <algorithm>

using namespace engine;
using namespace ResultMotions;
using PointEvent = DungeonData::tPointEventResult;

namespace {

constexpr float kSPEventFrameTop = 440;
constexpr const char* kSPEventFrameImage = "qstFlame_sadamept.png";
constexpr const char* kDamageEventFrameImage = "result_text_area.png";
constexpr const char* kEventDefeatCountBackImage = "ptFlame_ST.png";
constexpr int32_t kDamageEvent = 3;
constexpr float kFadeSeconds = 0.5f;

/// A frame and what is written in it, in points of the screen as if it were the only one.
class Panel : public PopupFrame {
public:
    Panel(float top, float height, const std::string& title)
        : PopupFrame({top, height / 2, title, "cmn_frame_title.png"}), head(top + 38),
          foot(top - height / 2 - 48)
    {
    }

    /// What a number is, and the box in which it will stand.
    void addRow(const std::string& name, const char* box, Point middle, float spread)
    {
        put(this, name, middle - Point{spread, 0});
        put(this, box, middle + Point{spread, 0});
    }

    KemoLabelTTF* write(const std::string& text, Point place, Colour colour = kWhite, float size = 16,
                        Point anchor = Anchor::kLowerRight)
    {
        const FontDefinition looks{.font = "TT_TelopMin-B", .size = size, .colour = colour};
        KemoLabelTTF* label = put(this, KemoLabelTTF::create(text, looks), place, anchor);
        label->shortenWidth(110);
        return label;
    }

    void writeGain(int64_t gain, Point lowerLeft)
    {
        write(fill("＋%lld", {gain}), lowerLeft, kOrange, 16, Anchor::kLowerLeft);
    }

    const float head, foot;
};

std::string plus(int64_t points)
{
    return fill("+%lld", {points});
}

void addPlayerRow(Panel& panel, const PointEvent& event, float y)
{
    panel.addRow(fill("txt_pt_personal_%04d.png", {event.id}), kSPEventFrameImage, {117.5f, y}, 52.5f);
    panel.write(UtilFunc::getPointString(event.userEventPoint, event.userPointNumberOnly), {225, y - 8});
    panel.write(plus(event.eventPoint), {280, y - 8}, kOrange);
    panel.write("Pt", {300, y - 11}, kWhite, 14);
}

void writeTotal(Panel& panel, const PointEvent& event, int64_t total, Point place)
{
    if (event.hideInfoForTotal)
        panel.write("?????????", place, kGray);
    else
        panel.write(UtilFunc::getPointString(total, event.totalPointNumberOnly), place);
}

/// Takes no tap until it can be seen.
void addSharingButton(Panel& panel, const char* picture, const char* text, float x, const Callback& share,
                      float wait)
{
    const Ref<Sprite> pressed = Sprite::createOrEmpty(picture);
    pressed->setColour({128, 128, 128});
    const Ref<MenuItem> button = MenuItem::create(Sprite::createOrEmpty(picture), pressed);
    button->onTap(share);
    put(button, KemoLabelTTF::create(text, "TT_TelopMin-B", 14), {42, 10}, Anchor::kLowerLeft);

    const Ref<Menu> menu = Menu::create();
    put(menu, button, {x, 320}, Anchor::kLowerLeft);
    put(&panel, menu, {0, 0});
    menu->setTouchPriority(-1); // before the tap that leaves the result
    menu->setEnabled(false);
    later(menu, wait + kFadeSeconds, bind(menu.get(), [menu = menu.get()] { menu->setEnabled(true); }));
}

Ref<Panel> createOwnPointsPanel(const PointEvent& event)
{
    const bool hasBonus = event.eventPointByCard > 0;
    const Ref<Panel> panel =
        hasBonus ? make<Panel>(420, 100, event.title) : make<Panel>(400, 70, event.title);
    addPlayerRow(*panel, event, hasBonus ? 400 : 380);
    if (hasBonus) {
        panel->write("(ユニットボーナスPt", {165, 365}, kWhite, 15, Anchor::kFoot);
        panel->write(plus(event.eventPointByCard), {280, 365}, {255, 240, 0});
        panel->write("Pt)", {307, 365}, kWhite, 14);
    }
    return panel;
}

Ref<Panel> createDamageEventFrame(const PointEvent& event)
{
    const Ref<Panel> panel = make<Panel>(kSPEventFrameTop, 150, event.title);
    panel->addRow("total_damege_label.png", kDamageEventFrameImage, {110, 415}, 50);
    writeTotal(*panel, event, std::max<int64_t>(event.totalEventPointGoal - event.totalEventPoint, 0),
               {215, 407});
    panel->addRow("result_damage_label.png", kDamageEventFrameImage, {110, 380}, 50);
    panel->write(UtilFunc::getPointString(event.userEventPoint, event.userPointNumberOnly), {215, 372});
    constexpr float kPlace = 254, kEndOfBox = 223;
    KemoLabelTTF* gain = panel->write(plus(event.eventPoint), {kPlace, 378}, kOrange);
    gain->setPosition(std::max(kPlace, kEndOfBox + gain->bounds().width), 378);
    put(panel, "damege_label.png", {254, 370}, Anchor::kRight);
    return panel;
}

Ref<Panel> createCommonPointsPanel(const PointEvent& event, const QuestExits& exits, float wait)
{
    const bool hasTwitter = event.hasTwitter && exits.shareOnTwitter;
    const bool hasLine = event.hasLine && exits.shareOnLine;
    const Ref<Panel> panel = make<Panel>(kSPEventFrameTop, hasTwitter || hasLine ? 220 : 150, event.title);
    panel->addRow(fill("txt_pt_total_%04d.png", {event.id}), kSPEventFrameImage, {117.5f, 415}, 52.5f);
    writeTotal(*panel, event, event.totalEventPoint, {225, 407});
    addPlayerRow(*panel, event, 380);

    const bool hasBoth = hasTwitter && hasLine;
    if (hasTwitter)
        addSharingButton(*panel, "btn_tweet.png", "Twitterで共有", hasBoth ? 20 : 80, exits.shareOnTwitter,
                         wait);
    if (hasLine)
        addSharingButton(*panel, "btn_line.png", "LINEで共有", hasBoth ? 160 : 80, exits.shareOnLine, wait);
    return panel;
}

Ref<Panel> showPointEventResult(const PointEvent& event, const QuestExits& exits, float wait)
{
    if (event.eventPoint <= 0) return nullptr;
    if (event.totalEventPoint <= 0) return createOwnPointsPanel(event);
    return event.pointType == kDamageEvent ? createDamageEventFrame(event)
                                           : createCommonPointsPanel(event, exits, wait);
}

Ref<Panel> showDefeatEventResult(const DungeonData::tDefeatEventResult& event)
{
    if (event.defeatCount <= 0) return nullptr;
    const Ref<Panel> panel = make<Panel>(kSPEventFrameTop, 100, event.name);
    const auto addRow = [&](const char* name, int64_t count, float y) {
        panel->addRow(name, kEventDefeatCountBackImage, {135, y}, 50);
        panel->write(UtilFunc::getPointString(count), {244, y - 8});
        panel->writeGain(event.defeatCount, {252, y - 8});
    };
    addRow("txt_tc_total.png", event.totalDefeatCount, 423);
    addRow("txt_tc_parsonal.png", event.userDefeatCount, 390);
    return panel;
}

Ref<Panel> showRankingEventResultIfNeeded(const DungeonData::tRankingEventResult& event)
{
    if (event.rankingPoint <= 0) return nullptr;
    const Ref<Panel> panel = make<Panel>(kSPEventFrameTop, 100, event.name);
    panel->addRow("ranking_event_label.png", kSPEventFrameImage, {123, 413}, 39);
    panel->write(UtilFunc::getPointString(event.totalRankingPoint), {217, 405});
    panel->writeGain(event.rankingPoint, {226, 405});
    return panel;
}

} // namespace

std::vector<Ref<Node>> EventFrames::createPages(const DungeonData& session, const QuestExits& exits,
                                                float wait)
{
    constexpr float kOverlap = 20; // each covers the foot of the last
    constexpr float kLowestFoot = 130;
    std::vector<Ref<Node>> pages;
    float foot = 0; // of the panel above
    for (const Ref<Panel>& panel : {showPointEventResult(session.getResultPointEvent(), exits, wait),
                                    showDefeatEventResult(session.getResultDefeatEvent()),
                                    showRankingEventResultIfNeeded(session.getResultRankingEvent())}) {
        if (!panel) continue;
        float shift = foot + kOverlap - panel->head;
        if (pages.empty() || panel->foot + shift < kLowestFoot) {
            shift = 0;
            pages.push_back(Node::create());
        }
        put(pages.back(), panel, {0, shift}, Anchor::kLowerLeft);
        foot = panel->foot + shift;
    }
    for (const Ref<Node>& page : pages) {
        page->setDimsChildren(true);
        fadeInAfter(page, wait, kFadeSeconds);
    }
    return pages;
}
