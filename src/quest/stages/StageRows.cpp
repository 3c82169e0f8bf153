#include "quest/stages/StageRows.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "quest/rewards/StageUtil.h"

#include <algorithm>
#include <charconv>

using namespace engine;

namespace {

enum Z { kTicketZ = 43, kCountdownZ = 52, kNoticeZ, kStaminaZ, kTagZ = 59 };

constexpr const char* kPlainRow = "qst_stage_btn_bg_normal.png";
constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

FontDefinition::Shadow shadowOf(Colour colour)
{
    return {.colour = colour, .offset = {1.5f, -1.5f}, .opacity = 0.55f};
}

/// "ffc53d"; a pair that is no number counts as 0.
Colour colourOf(std::string_view digits)
{
    int channels[3] = {};
    for (size_t i = 0; i < 3 && digits.size() >= 2 * i + 2; ++i)
        std::from_chars(&digits[2 * i], &digits[2 * i] + 2, channels[i], 16);
    return {channels[0], channels[1], channels[2]};
}

// --- Which stages are listed

bool isShown(const StageMapSpotInfo& spot, int64_t now)
{
    const auto conditions = StageMapData::sharedData().getStageMapConditionInfo(spot.stageId);
    return spot.visible || std::ranges::any_of(conditions, [&](const StageMapConditionInfo& one) {
               return one.isOpenAt(now);
           });
}

// --- What a row shows

Ref<Sprite> createGround(const std::string& picture)
{
    Ref<Sprite> row = ColorBlendSpriteKemo::create(UtilFunc::isFileExist(picture) ? picture : kPlainRow);
    row->setDimsChildren(true);
    return row;
}

void addTitle(Node* row, const std::string& title, Colour shadow)
{
    const FontDefinition looks{
        .font = "TT_TelopMin-H", .size = 14, .align = Align::Left, .shadow = shadowOf(shadow)};
    put(row, KemoLabelTTF::create(title, looks), {60, 24}, Anchor::kLeft)->shortenWidth(216);
}

/// The small print, which ends at `right`.
void addNote(Node* row, const std::string& text, Point right, int z, Colour colour, Colour shadow = kBlack)
{
    const FontDefinition looks{
        .size = 11, .align = Align::Right, .colour = colour, .shadow = shadowOf(shadow)};
    put(row, KemoLabelTTF::create(text, looks), right, Anchor::kRight, z);
}

bool mIsNew(const StageMapSpotInfo& spot)
{
    return std::ranges::any_of(spot.quests, [](const StageMapQuestInfo& quest) {
        return AnyPurposeQuestDatabase::isNew(std::to_string(quest.questId));
    });
}

void addProgress(Node* row, int part, const StageMapSpotInfo& spot)
{
    if (spot.isCharacterBattle && !spot.progressLabel.empty()) {
        const bool isTicket = part == StagePart::kTicket;
        put(row, fill("qst_%scharabattle_rank_clear_%s.png", {isTicket ? "ticket_" : "", spot.progressLabel}),
            isTicket ? Point{row->contentSize().width - 22, 0} : Point{20, 29}, Anchor::kLowerLeft);
    } else if (spot.status == StageStatus::kCleared && !spot.isCharacterBattle && !spot.eventSoulPoker) {
        put(row, "qst_stage_btn_clear.png", {61, 34}, Anchor::kLowerLeft);
    } else if (spot.status == StageStatus::kOpen && StagePart::isScenario(part) && mIsNew(spot)) {
        put(row, "qst_stage_btn_new.png", {-8, 25}, Anchor::kLowerLeft)
            ->run(forever(sequence({fadeIn(0.5f), fadeOut(0.5f)})));
    }
}

void addStaminaMark(Node* row, const StageMapSpotInfo& spot)
{
    const float share = QuestChoice::sGetCurrentStageStaminaReduceCoefficient(spot.stageId, &spot);
    if (share >= 1) return;
    const bool isFree = QuestChoice::isFree(share);
    put(row, isFree ? "qst_icon_stamina_zero.png" : "qst_icon_stamina_half.png", {isFree ? 54.f : 114.f, 54},
        Anchor::kUpperLeft, kStaminaZ);
}

/// One countdown, and every notice that runs.
void addTimes(Node* row, const StageMapSpotInfo& spot, int64_t now)
{
    bool hasCountdown = false;
    for (const StageMapConditionInfo& time :
         StageMapData::sharedData().getStageMapConditionInfo(spot.stageId)) {
        if (!QuestChoice::sWithinStageConditionLevelRange(time)) continue;
        const Colour colour = colourOf(time.noticeColor), shadow = colourOf(time.closingLimitShadowColor);
        if (!hasCountdown && time.isOpenAt(now)) {
            const auto countdown = StageRows::countdownText(time.closingLimit - now);
            if (countdown) addNote(row, *countdown, {274, 10}, kCountdownZ, colour, shadow);
            hasCountdown = countdown.has_value();
        }
        if (!time.hasNoticeAt(now)) continue;
        addNote(row, time.notice, {258, 38}, kNoticeZ, colour, shadow);
        if (time.kind != 0) addStaminaMark(row, spot);
    }
}

void addTicket(Node* row, const QuestTicketInfo& ticket, int64_t now)
{
    put(row,
        ticket.ticketImageType >= 1 ? fill("qst_stage_ticket_image_%02d.png", {ticket.ticketImageType})
                                    : fill("qst_stage_ticket_%02d.png", {ticket.ticketType}),
        {-5, -5}, Anchor::kLowerLeft, kTicketZ);
    put(row, fill("qst_stage_btn_title_%d.png", {ticket.cardNumber}), {31, 25}, Anchor::kCentre, kTicketZ);

    std::string held = fill("所持チケット：%d枚", {ticket.quantity});
    if (const auto end = UtilFunc::parseTime(ticket.lastValidPeriod, "%Y-%m-%d %H:%M:%S"); end > now)
        held += fill(" 残り：%ld分", {(*end - now) / kMinute});
    addNote(row, held, {274, 10}, kCountdownZ, {245, 237, 37});

    std::string terms = ticket.ticketType == QuestTicketInfo::kForAPeriod
                            ? fill("時間開放：%d分", {ticket.limit})
                            : "1回のみ";
    if (!ticket.expiration.empty()) terms += fill("(%sまで有効)", {ticket.expirationString});
    addNote(row, terms, {274, 40}, kCountdownZ, kWhite);
}

} // namespace

std::vector<const StageMapSpotInfo*> StageRows::listedSpots(int part, const StageMapChapterInfo& chapter,
                                                            int64_t now)
{
    std::vector<const StageMapSpotInfo*> listed;
    for (const StageMapSpotInfo& spot : chapter.spots) {
        if (part == StagePart::kTicket && !QuestChoice::hasUsableTicket(spot.stageId)) continue;
        if (spot.status == StageStatus::kClosed) continue;
        if (spot.status == StageStatus::kEndOfList) break;
        if (StageStatus::canEnter(spot.status)) {
            if (StagePart::isScenario(part) && spot.status != StageStatus::kCleared) break;
            if (!isShown(spot, now)) continue;
        }
        listed.push_back(&spot);
    }
    std::ranges::reverse(listed);
    return listed;
}

std::optional<std::string> StageRows::lockText(const std::vector<StageMapChronicleStageInfo>& chronicle,
                                               const StageMapSpotInfo* top)
{
    using Entry = StageMapChronicleStageInfo;
    auto next = chronicle.begin();
    if (top) {
        const auto last = std::ranges::find(chronicle, top->stageId, &Entry::stageId);
        if (last == chronicle.end() || last->order == -1) return std::nullopt;
        next = std::ranges::upper_bound(chronicle, last->order, {}, &Entry::order);
    }
    return next != chronicle.end() ? std::optional(next->text) : std::nullopt;
}

std::optional<std::string> StageRows::countdownText(int64_t secondsLeft)
{
    if (secondsLeft < kHour) return fill("残り：%ld分", {secondsLeft / kMinute});
    if (secondsLeft < kDay) return fill("残り：%ld時間", {secondsLeft / kHour});
    if (secondsLeft < 30 * kDay) return fill("残り：%ld日", {secondsLeft / kDay});
    return std::nullopt;
}

std::optional<std::string> StageRows::chestPicture(int rewards, std::string_view prefix)
{
    if (rewards != StageRewards::kWaiting && rewards != StageRewards::kAllReceived) return std::nullopt;
    return fill("%sqst_treasure_chest_%s.png",
                {prefix, rewards == StageRewards::kWaiting ? "close" : "open"});
}

Ref<Node> StageRows::mCreateRow(int part, const StageMapSpotInfo& spot, int64_t now)
{
    const bool isScenario = StagePart::isScenario(part), isTicket = part == StagePart::kTicket;
    const Ref<Sprite> row = createGround(isScenario ? fill("qst_stage_btn_bg_scenario_%d.png", {part})
                                                    : StageUtil::getSashFileName(spot.sashNumber));
    if (!isTicket && spot.bossImageNumber != 0)
        put(row, fill("qst_stage_btn_title_%d.png", {spot.bossImageNumber}), {}, Anchor::kLowerLeft);
    addTitle(row, spot.title, kBlack);
    addProgress(row, part, spot);

    if (!isTicket) addTimes(row, spot, now);
    const QuestTicketInfo* ticket = HeaderData::getData().getUserQuestTicket(spot.stageId);
    if (isTicket && ticket && StageStatus::canEnter(spot.status)) addTicket(row, *ticket, now);

    if (!isScenario && spot.tagNumber >= 1)
        put(row, fill("qst_tag_%02d.png", {spot.tagNumber}), {0, -4}, Anchor::kLowerLeft, kTagZ);
    if (const auto chest = chestPicture(spot.allQuestRewardComplete); chest && !spot.eventTimeAttack)
        put(row, *chest, {row->contentSize().width - 22, row->contentSize().height - 4});
    return row;
}

Ref<Node> StageRows::createLockRow(const std::string& text)
{
    const Ref<Sprite> row = createGround("qst_stage_btn_bg_scenario_lock.png");
    addTitle(row, text, {166, 166, 166});
    return row;
}
