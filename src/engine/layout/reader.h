#pragma once

#include "engine/base/callback.h"
#include "engine/files/json.h"
#include "engine/layout/loader.h"

#include <string>

namespace engine {

/// Is shown the nodes that a layout names as a member of their screen.
class MemberAssigner {
public:
    virtual ~MemberAssigner() = default;
    /// Called in file order, when the node's own fields are set and before its children are made. True:
    /// taken, nobody else is asked.
    virtual bool assign(const std::string& name, Node* node) = 0;
};

/// Knows what the buttons of a layout call.
class TapResolver {
public:
    virtual ~TapResolver() = default;
    /// An empty callback for a name that it doesn't know.
    virtual Callback resolve(const std::string& name) = 0;
};

/// Builds a tree of nodes from a layout file:
///
///     {"type": "Layer", "size": [320, 200], "children": [
///       {"type": "Sprite", "tag": 1201, "position": [20, 30], "image": "edit.png", "member": "title"}]}
///
/// Fields left out keep the type's default. An unknown field is skipped with a line in the log; an unknown
/// type becomes a plain Node.
class LayoutReader {
public:
    explicit LayoutReader(const LoaderLibrary& library = LoaderLibrary::get()) : library_(library) {}

    /// The root, or null when there's no such file or it's no layout. A root that itself is an assigner or a
    /// resolver is asked before those given here.
    Ref<Node> read(const std::string& file, MemberAssigner* assigner = nullptr,
                   TapResolver* resolver = nullptr);

private:
    Ref<Node> build(const Json& element);
    void setField(const NodeLoader& loader, Node& node, const std::string& field, const Json& value);
    void assign(const std::string& name, Node* node);
    Callback resolve(const std::string& name);

    const LoaderLibrary& library_;
    std::string file_;
    Ref<Node> root_;
    MemberAssigner* assigner_ = nullptr;
    TapResolver* resolver_ = nullptr;
};

} // namespace engine
