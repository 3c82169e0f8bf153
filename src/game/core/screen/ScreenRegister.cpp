/*
 * Maps class names to makers of screens. `RegisteredScreen` objects fill the map during static
 * initialization, and `open` later looks a name up, leaves the old screen, builds the new one and
 * hands it to the director.
 */
#include "game/core/screen/ScreenRegister.h"

#include "engine/base/immortal.h"
#include "engine/base/log.h"

#include <map>

using gorvanBase::GXSceneBaseLayer;
using gorvanBase::GXSceneBaseScene;

namespace {

struct Screen {
    const std::type_info* type;
    ScreenRegister::Maker make;
};

std::map<std::string_view, Screen>& screens()
{
    // Made on first use, since registrations in other files may run in any order. The keys are
    // views, so a name must live as long as the map, as a literal does.
    static auto& all = engine::immortal<std::map<std::string_view, Screen>>();
    return all;
}

} // namespace

void ScreenRegister::add(std::string_view name, const std::type_info& type, Maker maker)
{
    if (has(name)) engine::log("Two screens are called " + std::string(name));
    // A second screen of the same name replaces the first.
    screens()[name] = {&type, maker};
}

bool ScreenRegister::has(std::string_view name)
{
    return screens().contains(name);
}

std::string_view ScreenRegister::nameOf(const GXSceneBaseLayer& screen)
{
    for (const auto& [name, registered] : screens())
        if (*registered.type == typeid(screen)) return name;
    return {};
}

std::string_view ScreenRegister::runningName()
{
    const GXSceneBaseLayer* running = GXSceneBaseScene::runningLayer();
    return running ? nameOf(*running) : std::string_view();
}

bool ScreenRegister::open(std::string_view name, ScreenChange change)
{
    GXSceneBaseLayer* old = GXSceneBaseScene::topLayer();
    auto found = screens().find(name);
    if (found == screens().end()) {
        engine::log("No such screen: " + std::string(name));
        return false;
    }

    // The old screen releases its things before the new one's `initScene` runs, so it can't take
    // away what the new one has just set up.
    if (old) old->leave();
    engine::Ref<GXSceneBaseScene> opened = found->second.make();
    engine::Director& director = engine::Director::get();
    switch (change) {
    case ScreenChange::Replace: director.replace(opened); break;
    case ScreenChange::Push: director.push(opened); break;
    case ScreenChange::Top: director.replaceAll(opened); break;
    }
    return true;
}
