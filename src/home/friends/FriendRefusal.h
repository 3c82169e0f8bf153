#pragma once

#include "game/core/net/Refusal.h"

/// What the player reads when the server won't do something about friends.
namespace FriendRefusal {

inline constexpr const char* kFullList = "フレンド登録がいっぱいです。\nこれ以上登録出来ません。";
inline constexpr const char* kNobody = "ご指定のIDのユーザーは存在しません。";

/// The server's own word goes before the texts for its codes; `otherwise` is for codes without one.
Refusal::Texts textsFor(const Refusal& refusal, const char* otherwise);

/// Also an answer without "errors" is a refusal, unless its status is "ok".
std::optional<Refusal> byStatus(JSON::Value answer);

} // namespace FriendRefusal
