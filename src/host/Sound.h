#pragma once

namespace host {

/// Lets the game's sound go to the desktop's loudspeaker.
void useLoudspeaker();

/// Lets the game's sound go nowhere, at the speed at which frames pass: what lasts 60 frames with a
/// loudspeaker lasts 60 frames without one, however fast they follow each other.
void useSilence();
/// With silence: a frame has passed.
void passSilentFrame();

} // namespace host
