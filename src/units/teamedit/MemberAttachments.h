#pragma once

#include "game/core/net/RequestFront.h"
#include "game/core/records/UserDeckInfo.h"

#include <vector>

/// All that a member of a team is lent: who is in its slots, and whose abilities are copied there. A change
/// of any of it sends the whole:
///
///     MemberAttachments attachments(member);
///     attachments.setSupporters(chosen);
///     changeDeck(Method::kPost, "/position/2/attach", attachments.body());
class MemberAttachments {
public:
    static constexpr int64_t kClosed = -1, kNobody = 0;
    using BySlot = std::vector<int64_t>; ///< userCardIds, from slot 1 on

    explicit MemberAttachments(const UserDeckInfo::Member& member);

    /// A copied ability stays only where its slot keeps its unit.
    void setSupporters(const BySlot& userCardIds);
    /// Slot 0 is the member itself.
    void setImitation(int slot, int64_t userCardId);

    bool isEmpty() const;
    RequestFront::Body body() const;

private:
    BySlot supporters_;
    BySlot imitations_;    ///< as many as there are slots
    int64_t ownImitation_; ///< kClosed for a member that copies nobody
};
