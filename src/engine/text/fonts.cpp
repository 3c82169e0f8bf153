/*
 * Keeps the program's fonts under keys in one registry and picks those that serve a text. Fonts
 * come from files or bytes, and the first key added becomes the default. A lookup lines up the
 * wanted font, the default and the fallbacks, and line heights are taken from the front of that
 * list.
 */
#include "engine/text/fonts.h"

#include "engine/base/immortal.h"
#include "engine/base/log.h"
#include "engine/text/font_list.h"
#include "engine/text/text_lines.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

using FacePointer = std::shared_ptr<const Face>;

struct Registry {
    std::map<std::string, FacePointer> faces;
    std::string defaultKey;
    std::vector<std::string> fallbacks;

    FacePointer find(const std::string& key) const
    {
        auto found = faces.find(key);
        return found == faces.end() ? nullptr : found->second;
    }
    FacePointer named(const std::string& name) const
    {
        // Goes by the order of the keys, so of two faces with the same name the one with the
        // smaller key wins.
        for (const auto& [key, face] : faces) {
            if (face->isNamed(name)) return face;
        }
        return nullptr;
    }
};

Registry& registry()
{
    static Registry& registry = immortal<Registry>();
    return registry;
}

} // namespace

bool Fonts::add(const std::string& key, const std::string& file)
{
    auto bytes = Files::read(file);
    if (bytes && add(key, std::move(*bytes))) return true;
    log("No such font: " + file);
    return false;
}

bool Fonts::add(const std::string& key, Bytes file)
{
    std::shared_ptr<Face> face = Face::open(std::move(file));
    if (!face) return false;
    Registry& fonts = registry();
    // A key used before gets the new face; whoever still holds the old one keeps it alive.
    fonts.faces[key] = std::move(face);
    if (fonts.defaultKey.empty()) fonts.defaultKey = key;
    return true;
}

void Fonts::addFallback(const std::string& key)
{
    // The key is looked up when a text needs it, so its font may be added later.
    registry().fallbacks.push_back(key);
}

void Fonts::removeAll()
{
    registry() = {};
}

Size Fonts::measure(std::string_view text, const std::string& key, float size, Size box)
{
    return layOut(text, key, size, box).size;
}

float Fonts::lineHeight(const std::string& key, float size)
{
    const auto faces = facesFor(key);
    return faces.empty() ? 0 : faces.front()->lineHeight() * size;
}

std::vector<FacePointer> facesFor(const std::string& font)
{
    const Registry& fonts = registry();
    std::vector<FacePointer> faces;
    const auto add = [&](const FacePointer& face) {
        // Unknown keys give null and are passed over; the default may be the wanted font itself,
        // so a face is taken just once.
        if (face && std::find(faces.begin(), faces.end(), face) == faces.end()) faces.push_back(face);
    };
    const FacePointer wanted = fonts.find(font);
    add(wanted ? wanted : fonts.named(font));
    add(fonts.find(fonts.defaultKey));
    for (const std::string& key : fonts.fallbacks)
        add(fonts.find(key));
    return faces;
}

} // namespace engine
