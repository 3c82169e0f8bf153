#pragma once

#include "engine/scene/node.h"

#include <cstdint>

class GXSSPlayerKemo;
class KemoLabelTTF;

/// The red badge with a number that waits for the player: gifts, requests, draws. It nods now and then.
class CountBadge : public engine::Node {
public:
    static engine::Ref<CountBadge> create(int32_t count) { return engine::make<CountBadge>(count); }
    explicit CountBadge(int32_t count) : count_(count) {}

    /// The badge is as wide as the number needs.
    void setCount(int32_t count);
    int32_t count() const { return count_; }

    /// Begins anew with nodding, so that the badges of a screen nod together.
    void restart();

    void setColour(engine::Colour colour) override;

protected:
    bool init() override;

private:
    void show();

    int32_t count_;
    GXSSPlayerKemo* ground_ = nullptr; // child
    KemoLabelTTF* number_ = nullptr;   // child
};
