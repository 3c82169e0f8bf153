/*
 * Keeps one texture place for each name, filled at once or by callbacks, and counts the finished
 * attempts. Places never move, so a part's image index stays valid whatever fails to load.
 */
#include "framework/animation/GXSSImageList.h"

#include <algorithm>

using engine::Ref;
using engine::Texture;
using engine::Textures;

Ref<GXSSImageList> GXSSImageList::create(const std::vector<std::string>& names, const std::string& directory,
                                         bool asynchronous)
{
    auto list = engine::make<GXSSImageList>();
    list->textures_.resize(names.size());
    for (size_t i = 0; i < names.size(); ++i) {
        if (names[i].empty()) {
            // An empty name counts as done; otherwise the list could never be complete.
            ++list->loadCount_;
        } else if (asynchronous) {
            Textures::loadAsync(directory + names[i],
                                [list = engine::Weak<GXSSImageList>(list), i](Texture* texture) {
                                    // The callback may come after the list has been destroyed or
                                    // cleared; a cleared list has no place i any more.
                                    if (!list || i >= list->textures_.size()) return;
                                    list->textures_[i] = texture;
                                    ++list->loadCount_;
                                });
        } else {
            list->textures_[i] = Textures::load(directory + names[i]);
            ++list->loadCount_;
        }
    }
    return list;
}

Texture* GXSSImageList::getTexture(int index) const
{
    return index >= 0 && index < getLoadMaxCount() ? textures_[index].get() : nullptr;
}

double GXSSImageList::getLoadingProgress() const
{
    // Whole percent, rounded down: 1 of 3 gives 33.
    return textures_.empty() ? 0 : loadCount_ * 100 / getLoadMaxCount();
}

void GXSSImageList::clear()
{
    for (auto& texture : textures_) {
        if (!texture) continue;
        constexpr int kByTheCache = 1;
        // A texture may fill several places. With two here and one reference by the cache, 3
        // references mean that nobody else holds it.
        auto here = static_cast<int>(std::count(textures_.begin(), textures_.end(), texture));
        if (texture->refs() <= here + kByTheCache) Textures::remove(texture.get());
    }
    textures_.clear();
    loadCount_ = 0;
}
