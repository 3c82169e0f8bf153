#include "framework/animation/studio/SSPlayer.h"
#include "tests/fuzz/OneFile.h"

/// What is taken as an animation can be played.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const OneFile file(data, size);
    const auto player = gorvanThirdParty::SpriteStudio::SSPlayer::create(file.name());
    for (int frame = 0; frame < 30; ++frame)
        player->update(1.0f / 60);
    return 0;
}
