#include "framework/animation/studio/ss5/Player.h"
#include "tests/fuzz/OneFile.h"

using namespace gorvanThirdParty::SpriteStudio::ss5;

/// All animations of what is taken as a project can be played.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const OneFile file(data, size);
    ResourceManager manager;
    const std::string key = manager.addData(file.name());
    const auto player = Player::create(manager);
    if (key.empty() || !player->setData(key)) return 0;
    for (const std::string& name : manager.getAnimationNameList(key)) {
        player->play(name);
        for (int frame = 0; frame < 10; ++frame)
            player->update(1.0f / 60);
    }
    return 0;
}
