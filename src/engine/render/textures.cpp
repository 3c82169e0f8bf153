#include "engine/base/immortal.h"
#include "engine/base/log.h"
#include "engine/render/texture.h"

#include <map>

namespace engine {

namespace {

using Cache = std::map<std::string, Ref<Texture>>;

Cache& cache()
{
    static Cache& cache = immortal<Cache>();
    return cache;
}

} // namespace

Ref<Texture> Textures::load(const std::string& name)
{
    if (Ref<Texture> known = find(name)) return known;
    return keep(name, Image::load(name));
}

Ref<Texture> Textures::keep(const std::string& name, const Image& image)
{
    if (image.empty()) {
        log("No such picture: " + name);
        return nullptr;
    }
    return cache()[name] = make<Texture>(image, name);
}

Ref<Texture> Textures::add(const std::string& name, const Image& image)
{
    Ref<Texture> texture = Texture::create(image);
    if (texture) cache()[name] = texture;
    return texture;
}

Ref<Texture> Textures::find(const std::string& name)
{
    auto found = cache().find(name);
    return found == cache().end() ? nullptr : found->second;
}

void Textures::remove(const std::string& name)
{
    cache().erase(name);
}

void Textures::remove(const Texture* texture)
{
    std::erase_if(cache(), [&](const auto& entry) { return entry.second == texture; });
}

void Textures::removeAll()
{
    cache().clear();
}

void Textures::removeUnused()
{
    std::erase_if(cache(), [](const auto& entry) { return entry.second->refs() == 1; });
}

int Textures::count()
{
    return static_cast<int>(cache().size());
}

size_t Textures::bytes()
{
    size_t bytes = 0;
    for (const auto& [name, texture] : cache())
        bytes += texture->bytes();
    return bytes;
}

} // namespace engine
