#include "host/script/ScreenView.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/files/json.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"
#include "engine/text/picture_label.h"
#include "engine/ui/menu.h"
#include "framework/core/io/File.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <map>
#include <memory>
#include <set>
#include <typeindex>

namespace host::ScreenView {

namespace {

using engine::Node;
using engine::Rect;

constexpr Rect kScreen{{0, 0}, engine::View::kDesign};

/// "MenuScene" for game::MenuScene, "GXList" for gorvanBase::GXList<Item>.
std::string nameOf(const std::type_info& type)
{
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> full(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    std::string name = full ? full.get() : type.name();
    name.erase(std::min(name.find('<'), name.size()));
    const size_t scope = name.rfind("::");
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

const std::string& typeOf(const Node& node)
{
    static std::map<std::type_index, std::string> known; // a script looks at every node in every frame
    std::string& name = known[typeid(node)];
    if (name.empty()) name = nameOf(typeid(node));
    return name;
}

std::string withoutEnding(const std::string& picture)
{
    return picture.substr(0, picture.rfind('.'));
}

std::map<std::string, std::string>& captions()
{
    static std::map<std::string, std::string> byPicture;
    return byPicture;
}

std::string pictureOf(const Node& node)
{
    const auto* sprite = dynamic_cast<const engine::Sprite*>(&node);
    return sprite && sprite->texture() ? sprite->texture()->name() : std::string();
}

std::string textOf(const Node& node)
{
    std::string text;
    if (const auto* label = dynamic_cast<const engine::Label*>(&node)) text = label->text();
    if (const auto* label = dynamic_cast<const engine::PictureLabel*>(&node)) text = label->text();
    if (const auto caption = captions().find(withoutEnding(pictureOf(node))); caption != captions().end())
        text = caption->second;
    std::ranges::replace(text, '\n', ' ');
    return text;
}

/// Whether `part` stands in `text` without cutting a number in two: "200" isn't in "12000".
bool holdsPart(const std::string& text, const std::string& part)
{
    const auto isDigit = [](char sign) { return sign >= '0' && sign <= '9'; };
    for (size_t at = text.find(part); !part.empty() && at != std::string::npos;
         at = text.find(part, at + 1)) {
        const bool cutsFront = isDigit(part.front()) && at > 0 && isDigit(text[at - 1]);
        const bool cutsEnd = isDigit(part.back()) && isDigit(text[at + part.size()]);
        if (!cutsFront && !cutsEnd) return true;
    }
    return false;
}

bool isWithin(const Node* node, const Node* ancestor)
{
    while (node && node != ancestor)
        node = node->parent();
    return node;
}

/// Takes away what was seen before the dialog, but for what the dialog itself stands in.
void cover(std::vector<Seen>& seen, const Node& dialog)
{
    std::erase_if(seen, [&](const Seen& one) {
        const engine::MenuItem* button = one.button();
        const auto* menu = button ? dynamic_cast<const engine::Layer*>(button->parent()) : nullptr;
        return !isWithin(&dialog, one.node) && !(menu && menu->isTouchable());
    });
}

/// Things in one row differ by a few points in height.
bool isReadBefore(const Seen* one, const Seen* other)
{
    constexpr float kRowHeight = 8;
    const auto order = [](engine::Point at) { return std::pair(-std::round(at.y / kRowHeight), at.x); };
    return order(one->place.centre()) < order(other->place.centre());
}

Rect worldBox(const Node& node)
{
    return node.worldTransform().apply(Rect({}, node.contentSize()));
}

void lookAt(Node& node, Rect visible, std::vector<Seen>& seen)
{
    if (!node.isVisible()) return;
    const auto* covering = dynamic_cast<const gorvanBase::Covering*>(&node);
    if (covering && covering->coversWhatIsBelow()) cover(seen, node);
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
    const engine::Point middle = worldBox(node).centre();
    char place[200];
    std::snprintf(place, sizeof place, " tag %d z %d at %g %g size %g x %g (tap %.0f %.0f)", node.tag(),
                  node.z(), node.position().x, node.position().y, node.contentSize().width,
                  node.contentSize().height, middle.x, middle.y);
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
    return withoutEnding(picture) == what || (!whole && holdsPart(text, what));
}

engine::MenuItem* Seen::button() const
{
    Node* owner = node;
    while (owner && !dynamic_cast<engine::MenuItem*>(owner))
        owner = owner->parent();
    return static_cast<engine::MenuItem*>(owner);
}

void readCaptions(const std::string& path)
{
    const auto file = engine::Json::parse(gorvanBase::IO::File::read(path).value_or(""));
    if (!file) return;
    for (const auto& [picture, caption] : file->members()) {
        captions()[picture] = caption.text();
        // All states of a button say the same.
        for (const char* state : {"_off", "_on"})
            captions().emplace(picture + state, caption.text());
    }
}

std::vector<Seen> look()
{
    std::vector<Seen> seen;
    if (Node* scene = engine::Director::get().running()) lookAt(*scene, kScreen, seen);
    lookAt(engine::Director::get().overlay(), kScreen, seen);
    return seen;
}

const Seen* find(const std::vector<Seen>& seen, const std::string& what)
{
    size_t ordinal = 0;
    const size_t mark = what.rfind('@');
    const char* end = what.data() + what.size();
    const bool isCounted =
        mark != std::string::npos && std::from_chars(&what[mark + 1], end, ordinal).ptr == end && ordinal > 0;
    const std::string name = isCounted ? what.substr(0, mark) : what;

    for (const bool whole : {true, false}) {
        std::vector<const Seen*> matches;
        for (const Seen& one : seen)
            if (one.is(name, whole)) matches.push_back(&one);
        if (matches.empty()) continue;
        if (isCounted) {
            std::ranges::stable_sort(matches, isReadBefore);
            return ordinal <= matches.size() ? matches[ordinal - 1] : nullptr;
        }
        const auto rank = [](const Seen* one) { return one->place.empty() ? 0 : one->button() ? 2 : 1; };
        return *std::ranges::max_element(matches.rbegin(), matches.rend(), {}, rank);
    }
    return nullptr;
}

gorvanBase::Observable::Facts facts()
{
    gorvanBase::Observable::Facts all;
    if (Node* scene = engine::Director::get().running()) {
        engine::visit(scene, [&all](Node* node) {
            if (const auto* observable = dynamic_cast<const gorvanBase::Observable*>(node))
                all.merge(observable->facts());
        });
    }
    return all;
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
    for (const auto& [name, value] : facts())
        lines += "  fact \"" + name + "\" = " + std::to_string(value) + '\n';
    return lines;
}

std::string tree()
{
    std::string lines;
    if (Node* scene = engine::Director::get().running()) addTree(*scene, 0, lines);
    for (Node* over : engine::Director::get().overlay().children())
        addTree(*over, 0, lines);
    return lines;
}

} // namespace host::ScreenView
