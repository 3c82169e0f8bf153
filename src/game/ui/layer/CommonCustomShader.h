#pragma once

#include "engine/render/program.h"

/// Programs that change how a sprite is drawn: `sprite->setProgram(...)`.
struct CommonCustomShader {
    /// Takes the colours out of a picture.
    static engine::Ref<engine::Program> createAveratgeColorShader();
};
