#pragma once

#include "engine/base/geometry.h"
#include "game/core/Singleton.h"

#include <map>
#include <optional>

/// Where things glitter, by number, from "glitter.json".
class GlitterInfo : public Singleton<GlitterInfo> {
public:
    GlitterInfo();

    std::optional<engine::Point> getPosition(int number) const;

private:
    std::map<int, engine::Point> positions_;
};
