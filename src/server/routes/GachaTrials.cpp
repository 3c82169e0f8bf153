#include "server/routes/Gachas.h"

#include "server/rules/Deeds.h"
#include "server/rules/GachaTrials.h"

namespace server {

namespace {

// The game has texts for both.
constexpr int kIsTaken = 11003, kDayIsOver = 11004;

} // namespace

std::optional<Answer> refuseTrial(Call& call, const Gacha& gacha)
{
    const GachaTrial trial = loadTrial(call, gacha);
    if (trial.isTaken) return fail(kIsTaken, "本日分は既に入手しています。");
    if (trial.units.empty()) return std::nullopt;
    const std::string whyNot = whyNotTaken(call, gacha);
    if (whyNot.empty()) return std::nullopt;
    return refuseDraw(whyNot);
}

Answer buyTrial(Call& call, const Gacha& gacha)
{
    if (std::optional<Answer> refused = refuseTrial(call, gacha)) return *refused;
    if (loadTrial(call, gacha).units.empty()) return fail(kDayIsOver, "リセット時刻を過ぎています。");
    if (!payDraw(call, gacha, call.body.getValue("transaction_id").asInteger())) return badRequest();
    Array cards = takeTrial(call, gacha).cards;
    noteDeed(call, Deed::DrawGacha, std::ssize(cards));
    return Object{{"user_get_cards", std::move(cards)}, {"dpoint", call.player.diamonds()}};
}

} // namespace server
