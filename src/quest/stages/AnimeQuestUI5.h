#pragma once

#include "quest/stages/AnimeStageStrip.h"

/// The second side map: the pictures of its latest episode, over its stages.
struct AnimeQuestUI5 {
    /// Empty while the server doesn't list the map.
    static engine::Ref<engine::Node> create(AnimeStageStrip::Chosen chosen);
};
