#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "game/core/json/JSON.h"
#include "game/ui/gift/GiftUtil.h"

#include <string>
#include <vector>

struct ChapterRewardInfo {
    GiftUtil::Gift gift;
    std::string mainElement;
    std::string name;
    int32_t quantity = 0;
};

/// What a part of the story gives when all its stages are cleared.
class ChapterRewards {
public:
    void setChapterReawrd(JSON::Value answer);
    bool empty() const { return rewards_.empty(); }

    /// Presents the first unit among them over the screen. `ended` is called at once when there is none.
    void showMedal(engine::Node* screen, int z, const engine::Callback& ended) const;
    /// Lists them all.
    void showDialog(engine::Node* screen, const engine::Callback& closed) const;

private:
    std::vector<ChapterRewardInfo> rewards_;
};
