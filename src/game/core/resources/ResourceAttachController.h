#pragma once

#include "framework/core/archive/GlobalNtyPool.h"
#include "game/core/Singleton.h"
#include "game/core/resources/ResourceType.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace Resource {

/// Mounts downloaded containers, so that the game finds what is in them. It takes one type after another, all
/// containers of it, beside the running game. For the frame thread.
class ResourceAttachController : public Singleton<ResourceAttachController>,
                                 public gorvanBase::util::GNPAsyncOperationEventListener {
public:
    enum Status { kIdle = 0, kAttaching = 2, kFinished = 3, kFailed = 4 };

    /// Puts a type behind those that are to be mounted. One that is mounted already will be once more.
    void addSchedAttachList(int type);
    /// Mounts what is scheduled. It ends as failed when any container can't be mounted, or when a type has
    /// none; those types stay scheduled, and the others are there.
    void startAttach();
    Status getStatus() const { return status_; }

    /// The containers of the type at hand.
    struct Progress {
        int attached = 0;
        int total = 0;
    };
    Progress getAttachProgress() const { return progress_; }

    bool isAttachedResourceType(int type) const;
    /// What the title needs, what nearly every screen needs, and what battles, gachas and the story need.
    bool isAttachedBeforeStartResource() const;
    bool isAttachedBaseResource() const;
    bool isAttachedBattleResource() const;
    bool isAttachedGashaResource() const;
    bool isAttachedAdvResource() const;
    /// What one scenario needs.
    bool isAttachedAdvResource(uint64_t scenarioId) const;

    /// Containers of any type may have been deleted.
    void clearEndAttachList() { attached_.clear(); }

    /// Mounts one archive at once, in place of one of the same name.
    bool attachImmediately(const std::string& path);

private:
    void globalNtyPoolAsyncEvent(gorvanBase::util::GNP_ASYNC_OPERATION_EVENT event,
                                 const gorvanBase::util::GNPAsyncResult* result) override;
    void attachNextType();
    bool attachType();
    void containerDone(bool good, const std::string& path);
    void typeDone(bool good);
    bool areAttached(std::initializer_list<int> types) const;

    Status status_ = kIdle;
    Progress progress_;
    int type_ = 0;           // at hand
    bool typeIsGood_ = true; // all its containers so far
    std::vector<int> scheduled_;
    std::vector<int> failed_; // in this run
    std::set<int> attached_;
};

} // namespace Resource
