#include "game/ui/layout/LytUtil.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layout/KemoMenuItemImage.h"

using namespace engine;

namespace {

/// The engine's loader of a kind, for a class that derives from that kind.
template <class Base, class T>
class LoaderOf : public Base {
    Ref<Node> create() const override { return T::create(); }
};

LoaderLibrary& gameLibrary()
{
    static const bool once = [] {
        LoaderLibrary& library = LoaderLibrary::get();
        library.add("LytCustomLayer", std::make_unique<LoaderOf<LayerLoader, LytCustomLayer>>());
        library.add("KemoLabelTTF", std::make_unique<LoaderOf<LabelLoader, KemoLabelTTF>>());
        library.add("KemoMenuItemImage", std::make_unique<LoaderOf<ImageItemLoader, KemoMenuItemImage>>());
        library.add("GXSSPlayerKemo", std::make_unique<LoaderOf<SpriteLoader, GXSSPlayerKemo>>());
        return true;
    }();
    static_cast<void>(once);
    return LoaderLibrary::get();
}

} // namespace

Ref<Node> LytUtil::loadNodeFromLyt(const std::string& file)
{
    return LayoutReader(gameLibrary()).read(file);
}

Ref<LytCustomLayer> LytUtil::loadCustomLayerFromLyt(const std::string& file)
{
    const Ref<Node> root = loadNodeFromLyt(file);
    return as<LytCustomLayer>(root.get());
}
