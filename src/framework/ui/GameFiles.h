#pragma once

/// Lets the engine find pictures, fonts, layouts and animations where the game keeps them: in archives, in
/// downloaded containers and in its folders. JPEG XR pictures count among them.
void useGameFiles();
