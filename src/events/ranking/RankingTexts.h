/*
 * Wraps a group's name in the prefix and suffix from the game's texts, or without those in a fixed
 * pattern: A becomes グループA.
 */
#pragma once

#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"

#include <string>

/// What a player's group is called.
inline std::string rankingGroupName(const std::string& name)
{
    const LiteralReader texts = LiteralReader::create("ranking_event");
    if (!texts) return fill("グループ%s", {name});
    return texts.getString("user_ranking_group_name_prefix") + name +
           texts.getString("user_ranking_group_name_suffix");
}
