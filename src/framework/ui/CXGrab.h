#pragma once

#include "engine/render/renderer.h"

namespace gorvanApp::ui::CXGrab {

/// The whole window as the last frame left it, from the top.
inline engine::Image grab()
{
    return engine::Renderer::get().readFrame();
}

} // namespace gorvanApp::ui::CXGrab
