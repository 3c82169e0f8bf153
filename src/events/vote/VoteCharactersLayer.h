#pragma once

#include "events/rewards/AllotGrid.h"
#include "events/vote/VoteInfo.h"

#include <functional>

/// The candidates of a vote, each with its points, among whom the player shares out the tickets.
class VoteCharactersLayer : public AllotGrid {
public:
    using Changed = std::function<void(size_t candidate, int32_t count)>;

    explicit VoteCharactersLayer(Changed changed) : changed_(std::move(changed)) {}

    void show(const VoteInfo& vote);

private:
    engine::Ref<engine::Node> createCell(size_t index) override;
    void countChanged(size_t index, int32_t count) override { changed_(index, count); }

    Changed changed_;
    std::vector<VoteCharacterInfo> candidates_;
};
