#pragma once

#include "engine/layout/reader.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"

#include <vector>

/// Hears of the buttons of a layout.
class LytCustomEventListener {
public:
    virtual ~LytCustomEventListener() = default;
    virtual void callbackButtonPressdLyt(int tag) = 0;
};

/// The root of each layout file. Nodes that the file gives to the member "CodeObject" can be found here by
/// their tag, and buttons that call "buttonPressed" tell the listener.
class LytCustomLayer : public engine::Layer, public engine::MemberAssigner, public engine::TapResolver {
public:
    static engine::Ref<LytCustomLayer> create() { return engine::make<LytCustomLayer>(); }

    /// Null when the file names no such node, or it's of another kind.
    engine::Node* getObjectByTag(int tag) const;
    template <class T>
    T* getObjectByTag(int tag) const
    {
        return engine::as<T>(getObjectByTag(tag));
    }
    engine::Label* getLabelByTag(int tag) const { return getObjectByTag<engine::Label>(tag); }
    engine::Sprite* getSpriteByTag(int tag) const { return getObjectByTag<engine::Sprite>(tag); }

    /// It must live as long as the layout: it's the layer that holds it.
    void setListener(LytCustomEventListener* listener) { listener_ = listener; }

    bool assign(const std::string& member, engine::Node* node) override;
    engine::Callback resolve(const std::string& name) override;

private:
    void buttonPressed(engine::Node* sender);

    std::vector<engine::Weak<engine::Node>> nodes_;
    LytCustomEventListener* listener_ = nullptr;
};
