#include "engine/base/immortal.h"
#include "engine/base/log.h"
#include "engine/director/director.h"
#include "engine/render/texture.h"

#include <deque>
#include <map>

namespace engine {

namespace {

using Cache = std::map<std::string, Ref<Texture>>;

Cache& cache()
{
    static Cache& cache = immortal<Cache>();
    return cache;
}

/// Who wants to hear when a picture is decoded.
struct Listener {
    Ref<Texture> texture;
    std::function<void(Texture*)> done;
};

std::deque<Listener>& listeners()
{
    static std::deque<Listener>& listeners = immortal<std::deque<Listener>>();
    return listeners;
}

/// Is posted once for each, and again in every frame in which the first still has to wait.
void tellFirst()
{
    if (const Texture* texture = listeners().front().texture; texture && texture->image().isExpected()) {
        Director::get().post(tellFirst);
        return;
    }
    const Listener first = std::move(listeners().front());
    listeners().pop_front();
    if (first.done) first.done(first.texture);
}

/// Ten times what a long evening takes. A small file can hold a huge picture, and an animation name many.
constexpr size_t kMostBytes = 512 << 20;

/// Whether another picture may come to those that are shown. The others make way for it.
bool makeRoomFor(const Image& image)
{
    const auto fits = [&] { return Textures::bytes() + image.byteCount() <= kMostBytes; };
    if (fits()) return true;
    Textures::removeUnused();
    return fits();
}

} // namespace

Ref<Texture> Textures::load(const std::string& name)
{
    if (Ref<Texture> known = find(name)) return known;
    const Image image = Image::load(name);
    if (image.empty()) {
        log("No such picture: " + name);
        return nullptr;
    }
    if (!makeRoomFor(image)) {
        log("Too much is shown for another picture: " + name);
        return nullptr;
    }
    if (Director::get().draws()) image.decodeAhead();
    return cache()[name] = make<Texture>(image, name);
}

void Textures::loadAsync(const std::string& name, std::function<void(Texture*)> done)
{
    listeners().push_back({load(name), std::move(done)});
    Director::get().post(tellFirst);
}

bool Textures::isLoading()
{
    return !listeners().empty();
}

Ref<Texture> Textures::add(const std::string& name, const Image& image)
{
    Ref<Texture> texture = makeRoomFor(image) ? Texture::create(image) : nullptr;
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
