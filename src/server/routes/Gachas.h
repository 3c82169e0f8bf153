#pragma once

#include "server/api/Call.h"
#include "server/rules/Gachas.h"

#include <string_view>

namespace server {

/// The game shows the message and asks anew what is open.
inline Answer refuseDraw(std::string_view why = "このガシャは現在開催されておりません")
{
    constexpr int kIsOver = 11005;
    return fail(kIsOver, why);
}
/// Other units have come since the player agreed to the offer, or it's paid already.
inline Answer refuseOffer()
{
    return refuseDraw("ガシャの内容が変わりました。\nもう一度お試しください。");
}

// Trials share their paths with all other draws, whose routes ask these.

/// Nothing when the trial may be drawn, or its units be bought.
std::optional<Answer> refuseTrial(Call& call, const Gacha& gacha);
/// Gives the player the units that they have looked at.
Answer buyTrial(Call& call, const Gacha& gacha);

} // namespace server
