#include "game/core/resources/ResourceAttachController.h"

#include "engine/director/director.h"
#include "game/core/resources/ResourceDownloader.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/resources/ResourcePathUtility.h"

#include <algorithm>
#include <utility>

using gorvanBase::util::GlobalNtyPool;
using gorvanBase::util::GNP_ASYNC_OPERATION_EVENT;
using gorvanBase::util::GNPAsyncResult;

namespace Resource {

namespace {

/// Removes a container whose bytes aren't what the list says, so that the next update fetches it anew: else
/// the game would fail on it at every start.
void removeDamaged(const std::string& path)
{
    for (const ResourceEntryPtr& entry : ResourceListDownloader::getInstance()->getEntries())
        if (entry->getLocalPath() == path && entry->needDownload(true))
            ResourceDownloader::removeContainer(path);
}

} // namespace

void ResourceAttachController::addSchedAttachList(int type)
{
    attached_.erase(type);
    std::erase(scheduled_, type);
    scheduled_.push_back(type);
}

void ResourceAttachController::startAttach()
{
    if (status_ == kAttaching) return;
    status_ = kAttaching;
    attachNextType();
}

void ResourceAttachController::attachNextType()
{
    while (!scheduled_.empty()) {
        type_ = scheduled_.front();
        scheduled_.erase(scheduled_.begin());
        if (attachType()) return;
        typeDone(false);
    }
    status_ = failed_.empty() ? kFinished : kFailed;
    scheduled_ = std::exchange(failed_, {});
}

/// False when there is nothing to mount.
bool ResourceAttachController::attachType()
{
    const std::string folder = ResourcePathUtility::buildResourceDirectoryPath(type2TypeName(type_));
    const auto containers = ResourcePathUtility::findFiles(folder, ".nty");
    progress_ = {0, static_cast<int>(containers.size())};
    typeIsGood_ = true;
    for (const std::string& path : containers)
        GlobalNtyPool::attach(path, nullptr, GlobalNtyPool::kAttachQueued);
    return !containers.empty() && !GX_isFailure(GlobalNtyPool::attachAll(this));
}

/// Comes from the pool's thread.
void ResourceAttachController::globalNtyPoolAsyncEvent(GNP_ASYNC_OPERATION_EVENT event,
                                                       const GNPAsyncResult* result)
{
    engine::Director& director = engine::Director::get();
    if (event == gorvanBase::util::kGNPFinished) {
        director.post([this] {
            typeDone(typeIsGood_);
            attachNextType();
        });
    } else if (result) {
        director.post([this, good = event == gorvanBase::util::kGNPAttached, path = result->name] {
            containerDone(good, path);
        });
    }
}

void ResourceAttachController::containerDone(bool good, const std::string& path)
{
    ++progress_.attached;
    if (good) return;
    typeIsGood_ = false;
    removeDamaged(path);
}

void ResourceAttachController::typeDone(bool good)
{
    if (good) {
        attached_.insert(type_);
    } else {
        failed_.push_back(type_);
    }
}

bool ResourceAttachController::isAttachedResourceType(int type) const
{
    return attached_.contains(type);
}

bool ResourceAttachController::areAttached(std::initializer_list<int> types) const
{
    return std::ranges::all_of(types, [this](int type) { return isAttachedResourceType(type); });
}

bool ResourceAttachController::isAttachedBeforeStartResource() const
{
    return areAttached({kBeforeStart});
}

bool ResourceAttachController::isAttachedBaseResource() const
{
    return areAttached({kAnimeQuest, kAntiAreaSkill, kAreaSkill, kBgm, kBanner, kBeforeBattleAnimation,
                        kCardAntiAreaSkill, kConfig, kCharacter, kItemImage, kUi, kQuestJson, kSe, kSkill,
                        kVoice, kJingle, kUnit, kUnitOther});
}

bool ResourceAttachController::isAttachedBattleResource() const
{
    return areAttached({kBattle, kBattleAnimation, kBattleBackground, kBattleImage, kBattleResultAnimation,
                        kCharacterBattle});
}

bool ResourceAttachController::isAttachedGashaResource() const
{
    return areAttached({kGasha, kGashaTvcm, kGashaTvcmCharacter, kCharacterBattle});
}

bool ResourceAttachController::isAttachedAdvResource() const
{
    return areAttached({kAdventure, kAdventureCommon, kAdventureChapterCommon});
}

bool ResourceAttachController::isAttachedAdvResource(uint64_t scenarioId) const
{
    const auto isNeeded = [&](const ResourceEntry& entry) {
        switch (typeName2Type(entry.type)) {
        case kAdventureCommon: return true;
        case kAdventureChapterCommon:
            return static_cast<uint64_t>(entry.contentId) == scenarioId2ChepterCommonId(scenarioId);
        case kAdventure: return static_cast<uint64_t>(entry.contentId) == scenarioId;
        default: return false;
        }
    };
    return std::ranges::all_of(
        ResourceListDownloader::getInstance()->getEntries(), [&](const ResourceEntryPtr& entry) {
            return !isNeeded(*entry) || GlobalNtyPool::isAttached(entry->getLocalPath());
        });
}

bool ResourceAttachController::attachImmediately(const std::string& path)
{
    GlobalNtyPool::detach(path);
    return !GX_isFailure(GlobalNtyPool::attach(path));
}

} // namespace Resource
