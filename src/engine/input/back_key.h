#pragma once

namespace engine {

/// The back key was pressed: the layers on stage that hear it are asked, last entered first, until one says
/// that it has used the key. So a dialog answers before the screen below it. One switched on meanwhile isn't
/// asked.
void pressBackKey();

} // namespace engine
