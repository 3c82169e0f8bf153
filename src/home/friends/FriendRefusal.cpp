#include "home/friends/FriendRefusal.h"

Refusal::Texts FriendRefusal::textsFor(const Refusal& refusal, const char* otherwise)
{
    if (!refusal.message.empty()) return {};
    return {{3001, kNobody},
            {3002, "既にフレンド登録済みです。"},
            {3003, "友達のフレンド登録がいっぱいです。\nこれ以上登録出来ません。"},
            {3004, kFullList},
            {Refusal::kOtherCodes, otherwise}};
}

std::optional<Refusal> FriendRefusal::byStatus(JSON::Value answer)
{
    if (JSON::getString(answer, "status") == "ok") return std::nullopt;
    return Refusal{.code = Refusal::kOtherCodes};
}
