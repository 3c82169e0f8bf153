#include "framework/core/archive/NtyManager.h"

#include "framework/core/archive/PatchIndex.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/io/Path.h"

#include <algorithm>
#include <filesystem>

namespace gorvanBase::util::GNP {

namespace {

constexpr const char* kBurstIndex = ".vbx";
constexpr const char* kInstalledBurstIndex = ".vb";
constexpr const char* kPatchIndex = ".yml";
constexpr const char* kStore = ".Gemfile";

/// Below this the walk through the archive is as fast as reading an index.
constexpr size_t kWorthAnIndex = 64;

std::string fileNameOf(const std::string& path)
{
    return IO::Path::getFileName(path).value_or(path);
}

/// What belongs to a volume lies beside it, or in the cache folder when the volume is an installed asset.
std::string sideFile(const std::string& path, const char* suffix)
{
    std::error_code ignored;
    if (path.find('/') != std::string::npos && std::filesystem::exists(path, ignored)) return path + suffix;
    return IO::Directory::getCachePath() + "/" + fileNameOf(path) + suffix;
}

std::string patchPath(const std::string& volumePath, uint64_t id)
{
    return sideFile(volumePath, kStore) + "/" + PatchIndex::fileName(id);
}

/// A damaged index is found out and ignored, so it needn't be written with care.
void writeBurstIndex(const std::string& path, const Data::NtyReader& reader)
{
    const auto index = reader.createNettyBurstIndex();
    IO::FileStream file;
    if (index && file.open(path, IO::kModeNewFile)) file.write(index->data(), index->size());
}

} // namespace

std::shared_ptr<const MountedArchive> MountedArchive::open(const std::string& path,
                                                           std::shared_ptr<const Data::GX159::GorvanKey> key)
{
    const std::string indexPath = sideFile(path, kBurstIndex);
    auto index = IO::File::read(indexPath);
    if (!index) index = IO::File::read(fileNameOf(path) + kInstalledBurstIndex);

    auto archive = std::make_shared<MountedArchive>();
    archive->path = path;
    archive->key = std::move(key);
    archive->reader = Data::NtyReader::fromFile(path, index.value_or(""));
    if (!archive->reader) return nullptr;
    if (!archive->reader->wasOpenedByBurstIndex() && archive->reader->members().size() >= kWorthAnIndex) {
        writeBurstIndex(indexPath, *archive->reader);
    }
    return archive;
}

NtyManager::NtyManager(std::shared_ptr<const MountedArchive> archive)
    : archive_(std::move(archive)), name_(fileNameOf(archive_->path))
{
}

MemberPlace NtyManager::find(const Data::TitleKey& title) const
{
    for (const Patch& patch : patches_) {
        if (const auto index = patch.archive->reader->titles().find(title)) return {patch.archive, *index};
    }
    const auto index = archive_->reader->titles().find(title);
    return index ? MemberPlace{archive_, *index} : MemberPlace{};
}

MemberPlace NtyManager::findBeginning(std::string_view name) const
{
    for (const Patch& patch : patches_) {
        if (const auto index = patch.archive->reader->titles().findBeginning(name))
            return {patch.archive, *index};
    }
    const auto index = archive_->reader->titles().findBeginning(name);
    return index ? MemberPlace{archive_, *index} : MemberPlace{};
}

bool NtyManager::holds(const MountedArchive& archive) const
{
    return &archive == archive_.get() || std::any_of(patches_.begin(), patches_.end(), [&](auto& patch) {
        return patch.archive.get() == &archive;
    });
}

bool NtyManager::hasPatch(uint64_t id) const
{
    return std::any_of(patches_.begin(), patches_.end(), [&](const Patch& patch) { return patch.id == id; });
}

void NtyManager::mountPatch(uint64_t id, std::shared_ptr<const MountedArchive> archive)
{
    patches_.insert(patches_.begin(), {id, std::move(archive)});
}

void NtyManager::mountStoredPatches()
{
    std::vector<PatchIndex::Record> records;
    PatchIndex::load(sideFile(path(), kPatchIndex), records);
    // The oldest first; one that can't be used ends the row, since later ones build upon it.
    for (auto record = records.rbegin(); record != records.rend(); ++record) {
        auto patch = MountedArchive::open(patchPath(path(), record->id), archive_->key);
        if (!patch || patch->reader->identifier() != record->identifier || hasPatch(record->id)) return;
        mountPatch(record->id, std::move(patch));
    }
}

GXResult NtyManager::addPatch(const std::string& path, uint64_t id)
{
    constexpr GXResult kShortWrite = GX_failure(0xc0000004);
    constexpr GXResult kCannotOpen = GX_failure(0xc0000005);
    constexpr GXResult kNoArchive = GX_failure(0xc0000009);

    if (hasPatch(id)) return GX_OK;
    const auto bytes = IO::File::read(path);
    const std::string store = sideFile(this->path(), kStore);
    if (!bytes || !IO::Directory::GX_android_mkdir(store)) return kCannotOpen;
    const std::string copy = patchPath(this->path(), id);
    if (!IO::File::write(copy, *bytes)) return kShortWrite;

    auto archive = MountedArchive::open(copy, archive_->key);
    GXResult result = archive ? GX_OK : kNoArchive;
    if (archive) {
        mountPatch(id, std::move(archive));
        if (!savePatchIndex()) {
            patches_.erase(patches_.begin());
            result = kShortWrite;
        }
    }
    if (GX_isFailure(result)) {
        IO::Directory::remove(copy);
    } else if (path.starts_with(IO::Directory::getCachePath() + "/")) {
        IO::Directory::remove(path);
    }
    return result;
}

bool NtyManager::savePatchIndex() const
{
    std::vector<PatchIndex::Record> records;
    for (const Patch& patch : patches_)
        records.push_back({patch.id, patch.archive->reader->identifier()});
    return PatchIndex::save(sideFile(path(), kPatchIndex), records);
}

void NtyManager::removeFiles(const std::string& path)
{
    std::error_code ignored;
    for (const char* suffix : {kBurstIndex, kInstalledBurstIndex, kPatchIndex, ".idx.erb"}) {
        std::filesystem::remove(sideFile(path, suffix), ignored);
    }
    std::filesystem::remove_all(sideFile(path, kStore), ignored);
    if (!GX_isFailure(Data::NtyReader::checkNtyFileHeader(path))) std::filesystem::remove(path, ignored);
}

} // namespace gorvanBase::util::GNP
