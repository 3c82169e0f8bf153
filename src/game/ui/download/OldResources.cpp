#include "game/ui/download/OldResources.h"

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/io/Directory.h"
#include "framework/core/time/Clock.h"

#include <algorithm>
#include <initializer_list>

namespace Directory = gorvanBase::IO::Directory;

namespace {

constexpr int64_t sMaxProcessingMillisecond = 10;

void remove(const std::string& path)
{
    using gorvanBase::util::GlobalNtyPool;
    if (path.ends_with(".dat")) GlobalNtyPool::detach(path, GlobalNtyPool::kRemoveFiles);
    Directory::remove(path);
}

} // namespace

bool OldResources::needRemove(const std::string& name)
{
    const std::initializer_list<const char*> suffixes = {".dat", ".vb", ".tree"};
    return std::ranges::any_of(suffixes, [&](const char* suffix) { return name.ends_with(suffix); });
}

void OldResources::find()
{
    const auto items = Directory::find(Directory::getCachePath());
    if (!items) return;
    for (const gorvanBase::IO::DirectoryItem& item : *items)
        if (needRemove(item.name)) paths_.push_back(item.path);
}

bool OldResources::removeSome()
{
    const int64_t start = gorvanBase::Clock::steadyMilliseconds();
    while (!paths_.empty()) {
        remove(paths_.back());
        paths_.pop_back();
        if (gorvanBase::Clock::steadyMilliseconds() - start >= sMaxProcessingMillisecond) break;
    }
    return paths_.empty();
}
