#include "host/script/ScreenView.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"
#include "engine/text/picture_label.h"
#include "engine/ui/menu.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <set>

namespace host::ScreenView {

namespace {

using engine::Node;
using engine::Rect;

constexpr Rect kScreen{{0, 0}, engine::View::kDesign};

/// "HomeScene" for game::HomeScene, "GXList" for gorvanBase::GXList<Item>.
std::string typeOf(const Node& node)
{
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> full(
        abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, &status), &std::free);
    std::string name = full ? full.get() : typeid(node).name();
    name.erase(std::min(name.find('<'), name.size()));
    const size_t scope = name.rfind("::");
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

std::string textOf(const Node& node)
{
    std::string text;
    if (const auto* label = dynamic_cast<const engine::Label*>(&node)) text = label->text();
    if (const auto* label = dynamic_cast<const engine::PictureLabel*>(&node)) text = label->text();
    std::ranges::replace(text, '\n', ' ');
    return text;
}

std::string pictureOf(const Node& node)
{
    const auto* sprite = dynamic_cast<const engine::Sprite*>(&node);
    return sprite && sprite->texture() ? sprite->texture()->name() : std::string();
}

Rect worldBox(const Node& node)
{
    return node.worldTransform().apply(Rect({}, node.contentSize()));
}

void lookAt(Node& node, Rect visible, std::vector<Seen>& seen)
{
    if (!node.isVisible()) return;
    const Rect box = worldBox(node);
    if (node.clips()) visible = visible.cut(box);
    const engine::Children children = node.children();
    auto lookAtChildren = [&](bool behind) {
        for (Node* child : children) {
            if ((child->z() < 0) == behind) lookAt(*child, visible, seen);
        }
    };
    lookAtChildren(true);
    // A screen without a ground of its own still shows what is in it.
    const bool showsChildren = !children.empty() && !node.dimsChildren();
    const bool transparent = node.hasOpacity() && node.opacity() == 0 && !showsChildren;
    const Rect place = box.cut(visible);
    if (!transparent && (!place.empty() || node.contentSize() == engine::Size())) {
        seen.push_back({&node, textOf(node), pictureOf(node), typeOf(node), place});
    }
    lookAtChildren(false);
}

std::string quotedList(const std::set<std::string>& names)
{
    std::string list;
    for (const std::string& name : names) {
        list += (list.empty() ? "\"" : ", \"") + name + '"';
    }
    return list;
}

void addTree(Node& node, int depth, std::string& lines)
{
    const std::string text = textOf(node);
    const std::string picture = pictureOf(node);
    const auto* layer = dynamic_cast<const engine::Layer*>(&node);
    const auto* item = dynamic_cast<const engine::MenuItem*>(&node);
    char place[120];
    std::snprintf(place, sizeof place, " tag %d z %d at %g %g size %g x %g", node.tag(), node.z(),
                  node.position().x, node.position().y, node.contentSize().width, node.contentSize().height);
    lines += std::string(2 * static_cast<size_t>(depth), ' ') + typeOf(node) + place;
    if (!text.empty()) lines += " \"" + text + '"';
    if (!picture.empty()) lines += " [" + picture + ']';
    if (layer && layer->isTouchable()) lines += " touchable " + std::to_string(layer->touchPriority());
    if (item) lines += item->isEnabled() ? " button" : " disabled button";
    if (!node.isVisible()) lines += " hidden";
    if (node.hasOpacity() && node.opacity() < 255) lines += " opacity " + std::to_string(node.opacity());
    lines += '\n';
    for (Node* child : node.children()) {
        addTree(*child, depth + 1, lines);
    }
}

} // namespace

bool Seen::is(const std::string& what, bool whole) const
{
    if (text == what || picture == what || type == what) return true;
    if (picture.substr(0, picture.rfind('.')) == what) return true;
    return !whole && !what.empty() && text.find(what) != std::string::npos;
}

std::vector<Seen> look()
{
    std::vector<Seen> seen;
    if (Node* scene = engine::Director::get().running()) lookAt(*scene, kScreen, seen);
    return seen;
}

const Seen* find(const std::vector<Seen>& seen, const std::string& what)
{
    for (const bool whole : {true, false}) {
        const auto last =
            std::find_if(seen.rbegin(), seen.rend(), [&](const Seen& one) { return one.is(what, whole); });
        if (last != seen.rend()) return &*last;
    }
    return nullptr;
}

std::string screenName()
{
    const Node* scene = engine::Director::get().running();
    if (!scene) return "nothing";
    const engine::Children children = scene->children();
    return typeOf(children.size() == 1 ? *children[0] : *scene);
}

std::string describe()
{
    std::set<std::string> texts;
    std::set<std::string> pictures;
    for (const Seen& seen : look()) {
        if (!seen.text.empty()) texts.insert(seen.text);
        if (!seen.picture.empty()) pictures.insert(seen.picture);
    }
    std::string lines = "  on screen: " + screenName() + '\n';
    if (!texts.empty()) lines += "  texts: " + quotedList(texts) + '\n';
    if (!pictures.empty()) lines += "  pictures: " + quotedList(pictures) + '\n';
    return lines;
}

std::string tree()
{
    std::string lines;
    if (Node* scene = engine::Director::get().running()) addTree(*scene, 0, lines);
    return lines;
}

} // namespace host::ScreenView
