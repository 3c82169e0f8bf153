/*
 * Turns the JSON of a layout file into a tree of nodes, from the root down. `read` parses the file
 * and puts what the build needs into members; `build` then makes a node, sets its fields, reports
 * its member name and calls itself for the children. Since that state is shared by the whole
 * build, a reader can work on only one layout at a time.
 */
#include "engine/layout/reader.h"

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/ui/menu.h"

namespace engine {

Ref<Node> LayoutReader::read(const std::string& file, MemberAssigner* assigner, TapResolver* resolver)
{
    const std::optional<Bytes> bytes = Files::read(file);
    if (!bytes) {
        log("No such layout: " + file);
        return nullptr;
    }
    std::string error;
    const std::optional<Json> layout =
        Json::parse({reinterpret_cast<const char*>(bytes->data()), bytes->size()}, &error);
    if (!layout || !layout->isObject()) {
        log("layout " + file + " is damaged: " + error);
        return nullptr;
    }
    file_ = file;
    assigner_ = assigner;
    resolver_ = resolver;
    // `build` takes the node it makes as the root only while this is null.
    root_ = nullptr;
    build(*layout);
    return std::move(root_);
}

Ref<Node> LayoutReader::build(const Json& element)
{
    const std::string type = element["type"].text("Node");
    const NodeLoader* loader = library_.find(type);
    if (!loader) {
        log("layout " + file_ + ": unknown type " + type);
        loader = library_.find("Node");
    }
    const Ref<Node> node = loader->create();
    // Must come before the fields and children, because `resolve` and `assign` ask the root first,
    // even for the root's own `onTap`.
    if (!root_) root_ = node;

    // A new picture brings its own size and looks, so those that the file wants come last.
    for (const bool last : {false, true}) {
        for (const auto& [field, value] : element.members()) {
            const bool isAboutPicture = field == "size" || field == "opacity" || field == "colour";
            if (isAboutPicture == last) setField(*loader, *node, field, value);
        }
    }
    if (const std::string member = element["member"].text(); !member.empty()) assign(member, node);

    for (const Json& child : element["children"].items()) {
        if (child.isObject()) node->addChild(build(child));
    }
    return node;
}

void LayoutReader::setField(const NodeLoader& loader, Node& node, const std::string& field, const Json& value)
{
    if (field == "type" || field == "member" || field == "children") return;
    // On a node that's no MenuItem, `onTap` goes to the loader like any other field.
    if (MenuItem* item = field == "onTap" ? as<MenuItem>(&node) : nullptr) {
        item->onTap(resolve(value.text()));
        return;
    }
    if (!loader.set(node, field, value)) log("layout " + file_ + ": unknown field " + field);
}

void LayoutReader::assign(const std::string& name, Node* node)
{
    MemberAssigner* root = dynamic_cast<MemberAssigner*>(root_.get());
    // False from the root passes the name on to the assigner given to `read`.
    if (root && root->assign(name, node)) return;
    if (assigner_) assigner_->assign(name, node);
}

Callback LayoutReader::resolve(const std::string& name)
{
    if (TapResolver* root = dynamic_cast<TapResolver*>(root_.get())) {
        // An empty callback from the root counts as no answer.
        if (Callback found = root->resolve(name)) return found;
    }
    return resolver_ ? resolver_->resolve(name) : Callback();
}

} // namespace engine
