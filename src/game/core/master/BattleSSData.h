#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// An animation that the battle plays, and where and when.
struct BattleSSData {
    /// A picture of the animation that is replaced by another.
    struct ChangeTextureData {
        std::string name;
        std::string changeName;
        int32_t kind = 0;
    };
    /// When it's played at all.
    struct IfData {
        int32_t operationType = 0;
        int32_t conditionType = 0;
        int32_t conditionTypeParam = 0;
    };

    int32_t ownerId = 0; ///< the skill or area skill it belongs to
    std::string filename;
    int32_t directionKind = 0;
    int32_t zKind = 0;
    int32_t position = 0;
    int32_t traceKind = 0;
    int32_t noWaitKind = 0;
    int32_t finishPopupKind = 0;
    int32_t delayKind = 0;
    int32_t addDelayFrame = 0;
    int32_t rot = 0;
    int32_t offsetX = 0;
    int32_t offsetY = 0;
    int32_t scale = 0;
    std::vector<ChangeTextureData> textures;
    std::vector<IfData> createConditions;
};
