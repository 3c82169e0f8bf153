#pragma once

// What is loaded before a wave, so that no hit waits for a file.

namespace Zyn {

/// Names the battle's own animations and pictures to the shared caches.
void listBattlePictures();
void preloadSounds();

} // namespace Zyn
