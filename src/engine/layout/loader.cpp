/*
 * Turns the fields of a layout element into setter calls on a node. Each loader makes nodes of one
 * type and holds a table from field name to a small function. A name that isn't in the loader's
 * own table goes on to its base's `set`, until NodeLoader gives the last answer. The tables are
 * shared by all nodes and the loaders keep no state of their own. The library at the end finds a
 * loader by its type name.
 */
#include "engine/layout/loader.h"

#include "engine/scene/layer.h"
#include "engine/sprite/nine_slice.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"

#include <string_view>

namespace engine {

namespace {

Point point(const Json& value)
{
    return {value[0].number(), value[1].number()};
}

Size size(const Json& value)
{
    return {value[0].number(), value[1].number()};
}

// [4, 6, 20, 10] gives the origin 4, 6 and a size of 20 by 10.
Rect rect(const Json& value)
{
    return {point(value), Size{value[2].number(), value[3].number()}};
}

Colour colour(const Json& value)
{
    return {value[0].integer(255), value[1].integer(255), value[2].integer(255)};
}

/// The fields of a type: one line each.
template <class T>
using Fields = std::map<std::string_view, void (*)(T&, const Json&)>;

// The node is cast only when the name is in the table, and true means that the setter ran. False
// stands for an unknown name as well as for a node of another type, so in both cases the caller
// goes on to its base. The keys are views, so they must come from text that outlives the table,
// such as literals.
template <class T>
bool setField(const Fields<T>& fields, Node& node, const std::string& field, const Json& value)
{
    const auto found = fields.find(field);
    T* target = found == fields.end() ? nullptr : as<T>(&node);
    if (target) found->second(*target, value);
    return target != nullptr;
}

} // namespace

// The end of the chain: false here means that no loader knew the name. The table holds plain
// function pointers, so its lambdas can't capture anything.
bool NodeLoader::set(Node& node, const std::string& field, const Json& value) const
{
    static const Fields<Node> fields = {
        {"tag", [](Node& n, const Json& v) { n.setTag(v.integer(kNoTag)); }},
        {"z", [](Node& n, const Json& v) { n.setZ(v.integer()); }},
        {"position", [](Node& n, const Json& v) { n.setPosition(point(v)); }},
        {"anchor", [](Node& n, const Json& v) { n.setAnchor(point(v)); }},
        {"cornerPlaced", [](Node& n, const Json& v) { n.setCornerPlaced(v.truth()); }},
        {"size", [](Node& n, const Json& v) { n.setContentSize(size(v)); }},
        {"scale",
         [](Node& n, const Json& v) {
             // [2, 0.5] stretches the axes separately, while a plain 2 scales both.
             if (v.isArray())
                 n.setScale(v[0].number(1), v[1].number(1));
             else
                 n.setScale(v.number(1));
         }},
        {"rotation", [](Node& n, const Json& v) { n.setRotation(v.number()); }},
        {"visible", [](Node& n, const Json& v) { n.setVisible(v.truth(true)); }},
        {"opacity", [](Node& n, const Json& v) { n.setOpacity(v.integer(255)); }},
        {"colour", [](Node& n, const Json& v) { n.setColour(colour(v)); }},
    };
    return setField(fields, node, field, value);
}

Ref<Node> LayerLoader::create() const
{
    return Layer::create();
}

Ref<Node> ColorLayerLoader::create() const
{
    return ColorLayer::create();
}

Ref<Node> SpriteLoader::create() const
{
    return Sprite::create();
}

bool SpriteLoader::set(Node& node, const std::string& field, const Json& value) const
{
    static const Fields<Sprite> fields = {
        {"image", [](Sprite& s, const Json& v) { s.setTexture(v.text()); }},
        {"flip",
         [](Sprite& s, const Json& v) {
             // Both axes are set each time, so [true, false] also takes back an earlier vertical
             // flip.
             s.setFlipX(v[0].truth());
             s.setFlipY(v[1].truth());
         }},
    };
    return setField(fields, node, field, value) || NodeLoader::set(node, field, value);
}

Ref<Node> NineSliceLoader::create() const
{
    return make<NineSlice>();
}

// A name may pass three tables: `centre` is found here, `image` in SpriteLoader and `position` in
// NodeLoader.
bool NineSliceLoader::set(Node& node, const std::string& field, const Json& value) const
{
    static const Fields<NineSlice> fields = {
        {"centre", [](NineSlice& s, const Json& v) { s.setCentre(rect(v)); }},
    };
    return setField(fields, node, field, value) || SpriteLoader::set(node, field, value);
}

// The 12 is also the fallback of `fontSize` below; change them together.
Ref<Node> LabelLoader::create() const
{
    return Label::create("", "", 12);
}

bool LabelLoader::set(Node& node, const std::string& field, const Json& value) const
{
    static const Fields<Label> fields = {
        {"text", [](Label& l, const Json& v) { l.setText(v.text()); }},
        {"font", [](Label& l, const Json& v) { l.setFont(v.text()); }},
        {"fontSize", [](Label& l, const Json& v) { l.setFontSize(v.number(12)); }},
        {"box", [](Label& l, const Json& v) { l.setBox(size(v)); }},
        {"align",
         [](Label& l, const Json& v) {
             const std::string name = v.text();
             // Any name but "left" and "right" centres the text, even a misspelt one, and counts
             // as a known field.
             l.setAlign(name == "left" ? Align::Left : name == "right" ? Align::Right : Align::Centre);
         }},
    };
    return setField(fields, node, field, value) || NodeLoader::set(node, field, value);
}

Ref<Node> MenuLoader::create() const
{
    return Menu::create();
}

bool MenuLoader::set(Node& node, const std::string& field, const Json& value) const
{
    static const Fields<Menu> fields = {
        {"enabled", [](Menu& m, const Json& v) { m.setEnabled(v.truth(true)); }},
    };
    return setField(fields, node, field, value) || LayerLoader::set(node, field, value);
}

Ref<Node> ImageItemLoader::create() const
{
    return make<MenuItem>();
}

// The picture fields take a file name, not a nested element, and each makes a new sprite from it.
bool ImageItemLoader::set(Node& node, const std::string& field, const Json& value) const
{
    static const Fields<MenuItem> fields = {
        {"normal", [](MenuItem& i, const Json& v) { i.setNormalPicture(Sprite::create(v.text())); }},
        {"selected", [](MenuItem& i, const Json& v) { i.setSelectedPicture(Sprite::create(v.text())); }},
        {"disabled", [](MenuItem& i, const Json& v) { i.setDisabledPicture(Sprite::create(v.text())); }},
        {"enabled", [](MenuItem& i, const Json& v) { i.setEnabled(v.truth(true)); }},
    };
    return setField(fields, node, field, value) || NodeLoader::set(node, field, value);
}

LoaderLibrary& LoaderLibrary::get()
{
    static LoaderLibrary library;
    return library;
}

// These names are taken before the game can add its own, and `add` keeps the first loader, so a
// game type needs a name of its own.
LoaderLibrary::LoaderLibrary()
{
    // LayoutReader falls back on this one for unknown types without checking for null, so it has
    // to stay.
    add("Node", std::make_unique<NodeLoader>());
    add("Layer", std::make_unique<LayerLoader>());
    add("ColorLayer", std::make_unique<ColorLayerLoader>());
    add("Sprite", std::make_unique<SpriteLoader>());
    add("NineSlice", std::make_unique<NineSliceLoader>());
    add("Label", std::make_unique<LabelLoader>());
    add("Menu", std::make_unique<MenuLoader>());
    add("ImageItem", std::make_unique<ImageItemLoader>());
}

void LoaderLibrary::add(const std::string& type, std::unique_ptr<NodeLoader> loader)
{
    // When the name is taken, `try_emplace` doesn't move from the argument, and the refused loader
    // is destroyed with it on return.
    loaders_.try_emplace(type, std::move(loader));
}

// The pointer stays good while the library lives: entries are never removed, and a map doesn't
// move them when others are added.
const NodeLoader* LoaderLibrary::find(const std::string& type) const
{
    const auto found = loaders_.find(type);
    return found == loaders_.end() ? nullptr : found->second.get();
}

} // namespace engine
