#pragma once

#include "game/core/net/Refusal.h"

/// What the server says about a ranking that is over is for the player; nothing else is.
inline const Refusal::Texts kRankingRefusals = {{26000, Refusal::kServersMessage},
                                                {26001, Refusal::kServersMessage},
                                                {Refusal::kOtherCodes, "予期せぬエラーが発生しました。"}};
