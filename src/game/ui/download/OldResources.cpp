#include "game/ui/download/OldResources.h"

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/io/Directory.h"
#include "framework/core/time/Clock.h"

#include <algorithm>
#include <initializer_list>

namespace Directory = gorvanBase::IO::Directory;

namespace {

constexpr int64_t sMaxProcessingMillisecond = 10;

/// What one frame has time for.
class Slice {
public:
    bool isOver() const
    {
        return gorvanBase::Clock::steadyMilliseconds() - start_ >= sMaxProcessingMillisecond;
    }

private:
    int64_t start_ = gorvanBase::Clock::steadyMilliseconds();
};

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

bool OldResources::findSome()
{
    std::error_code failed; // what can't be read has nothing to remove
    if (!entries_) entries_.emplace(Directory::getCachePath(), failed);
    std::filesystem::directory_iterator& entry = *entries_;
    for (const Slice slice; entry != end(entry) && !slice.isOver(); entry.increment(failed))
        if (needRemove(entry->path().filename())) paths_.push_back(entry->path());
    return entry == end(entry);
}

bool OldResources::removeSome()
{
    for (const Slice slice; !paths_.empty() && !slice.isOver(); paths_.pop_back())
        remove(paths_.back());
    return paths_.empty();
}
