#pragma once

#include "engine/director/app.h"

/// Every dialog and every element of the game's interface, each behind a button with its name: what the
/// player scripts beside it take their pictures of, and the place to try out a new one.
class Gallery : public engine::App {
public:
    bool launched() override;
};
