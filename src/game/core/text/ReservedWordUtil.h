#pragma once

#include <string>

/// Words that stand in descriptions for what the player has reached.
namespace ReservedWordUtil {

/// Replaces the first "[CLTotalLoginDays]" and the first "[CLUserRank]". Before the player's record is read,
/// the days are "?" and a text with a rank is empty.
std::string ReplaceExponent(std::string text);

} // namespace ReservedWordUtil
