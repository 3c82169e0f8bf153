#pragma once

#include "engine/files/json.h"
#include "engine/scene/node.h"

#include <map>
#include <memory>
#include <string>

namespace engine {

/// Makes the nodes of one type of a layout file, and understands the fields that may stand there for them.
/// The game's own types derive from the loader of the engine's type below theirs:
///
///     class CoinLoader : public SpriteLoader {
///     public:
///         Ref<Node> create() const override { return CoinSprite::create(); }
///     };
class NodeLoader {
public:
    virtual ~NodeLoader() = default;

    virtual Ref<Node> create() const { return Node::create(); }
    /// Sets one field. False when the type has none of that name. Overrides ask the base for what they don't
    /// know.
    virtual bool set(Node& node, const std::string& field, const Json& value) const;
};

class LayerLoader : public NodeLoader {
public:
    Ref<Node> create() const override;
};

class ColorLayerLoader : public LayerLoader {
public:
    Ref<Node> create() const override;
};

/// `image` and `flip`, which is [x, y].
class SpriteLoader : public NodeLoader {
public:
    Ref<Node> create() const override;
    bool set(Node& node, const std::string& field, const Json& value) const override;
};

/// A sprite with a stretchable `centre`: [x, y, width, height] in points from the top left.
class NineSliceLoader : public SpriteLoader {
public:
    Ref<Node> create() const override;
    bool set(Node& node, const std::string& field, const Json& value) const override;
};

/// `text`, `font`, `fontSize`, `box` and `align`, which is "left", "centre" or "right".
class LabelLoader : public NodeLoader {
public:
    Ref<Node> create() const override;
    bool set(Node& node, const std::string& field, const Json& value) const override;
};

class MenuLoader : public LayerLoader {
public:
    Ref<Node> create() const override;
    bool set(Node& node, const std::string& field, const Json& value) const override;
};

/// A menu item: the pictures `normal`, `selected` and `disabled`, and `enabled`. The reader sees to `onTap`.
class ImageItemLoader : public NodeLoader {
public:
    Ref<Node> create() const override;
    bool set(Node& node, const std::string& field, const Json& value) const override;
};

/// Which loader makes which type of layout files. It begins with Node, Layer, ColorLayer, Sprite, NineSlice,
/// Label, Menu and ImageItem.
class LoaderLibrary {
public:
    /// The one that the game adds its types to.
    static LoaderLibrary& get();
    LoaderLibrary();

    /// A name that is there already keeps its first loader.
    void add(const std::string& type, std::unique_ptr<NodeLoader> loader);
    /// Null for an unknown type.
    const NodeLoader* find(const std::string& type) const;

private:
    std::map<std::string, std::unique_ptr<NodeLoader>> loaders_;
};

} // namespace engine
