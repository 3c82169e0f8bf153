#include "quest/modes/QuestTimeAttackRewardPopup.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/text/TimeTexts.h"
#include "quest/modes/BorderRewardPopup.h"
#include "quest/modes/TimeBorders.h"

using namespace engine;

namespace {

using Popup = BorderRewardPopup;

Popup::Stamp stampOf(Popup::Tab tab, const TimeAttackRewardInfo& border, const StageMapTimeAttackInfo& record)
{
    const bool isBeaten = TimeBorders::isReached(border, record.bestTime);
    if (tab == Popup::kRun) return isBeaten ? Popup::Stamp::Reached : Popup::Stamp::None;
    if (isBeaten) return Popup::Stamp::Received;
    return TimeBorders::isReached(border, record.newTime) ? Popup::Stamp::Reached : Popup::Stamp::None;
}

} // namespace

void QuestTimeAttackRewardPopup::show(Node* screen, const StageMapTimeAttackInfo& record)
{
    const std::string unit = LiteralReader::create("time_attack").getString("time_attack_point");
    Popup::Rows rows;
    const auto list = [&](Popup::Tab tab, const TimeBorders::Borders& borders) {
        for (const TimeAttackRewardInfo& border : borders)
            rows[tab].push_back({{{TimeTexts::getTimeString(border.time), 14}, {unit, 14}},
                                 stampOf(tab, border, record),
                                 border.rewards});
    };
    list(Popup::kBest, record.bestTimeRewards);
    list(Popup::kRun, record.timeRewards);
    make<Popup>("time_attack", rows)->show(screen);
}
