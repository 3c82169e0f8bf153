#pragma once

#include "engine/director/app.h"

/// A few small screens that need no content: what the tests of host and player scripts play on, and a place
/// to try the engine out.
class Playground : public engine::App {
public:
    bool launched() override;
};
