#include "engine/director/director.h"
#include "framework/core/io/Directory.h"
#include "quest/story/ScriptLayer.h"
#include "tests/fuzz/OneFile.h"

/// Any file can be played, by a player who taps.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    using namespace engine;
    gorvanBase::IO::Directory::initialize("/dev/null"); // keeps nothing
    const OneFile file(data, size);
    const Ref<Scene> scene = Scene::create();
    const Ref<ScriptLayer> story = ScriptLayer::create();
    scene->addChild(story);
    Director& director = Director::get();
    director.running() ? director.replace(scene) : director.push(scene);

    story->load(file.name());
    story->start();
    for (int frame = 0; frame < 300 && !story->checkEnd(); ++frame) {
        director.step();
        story->touchesEnded({nullptr});
    }
    return 0;
}
