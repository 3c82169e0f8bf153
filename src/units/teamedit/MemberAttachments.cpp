/*
 * Holds one team member's supporters and copied abilities as lists of userCardIds by slot, and
 * turns them into the request that sends them all at once. The constructor reads the present state
 * from the member, the setters change it in memory, and body() writes it out. In the lists a
 * positive id is a unit, 0 an open place with nobody in it, and -1 a closed one.
 */
#include "units/teamedit/MemberAttachments.h"

#include "units/sprite/UnitSkillIconCreater.h"

#include <algorithm>

using gorvanApp::util::CXJsonValue;

MemberAttachments::MemberAttachments(const UserDeckInfo::Member& member)
    : imitations_(sMaxAbilitySlotAmount, kClosed), ownImitation_(member.imitateCard.userCardId)
{
    for (int slot = 1; slot <= sMaxAbilitySlotAmount; ++slot) {
        const AbilitySlotInfo* info = member.card.abilitySlot(slot);
        const bool isOpen = info && UnitSkillIconCreater::isSlotOpen(member.card, slot);
        // An open slot whose id is below 0 is raised to 0 here, so that it can't be mistaken for a
        // closed one.
        supporters_.push_back(isOpen ? std::max(info->userCardId, kNobody) : kClosed);
    }
    const size_t count = std::min(imitations_.size(), member.imitateAttachments.size());
    for (size_t i = 0; i < count; ++i)
        imitations_[i] = member.imitateAttachments[i].userCardId;
}

void MemberAttachments::setSupporters(const BySlot& userCardIds)
{
    // The exchange stores the new id and yields the old one, so a copy is cleared just where the
    // unit differs. With supporters {5, 7}, copies {11, 12} and a choice of {5, 9}, the copies
    // become {11, 0}.
    for (size_t i = 0; i < std::min(supporters_.size(), userCardIds.size()); ++i)
        if (std::exchange(supporters_[i], userCardIds[i]) != userCardIds[i] && imitations_[i] > 0)
            imitations_[i] = kNobody;
}

void MemberAttachments::setImitation(int slot, int64_t userCardId)
{
    if (slot == 0)
        ownImitation_ = userCardId;
    else if (slot > 0 && slot <= std::ssize(imitations_))
        imitations_[static_cast<size_t>(slot - 1)] = userCardId;
}

bool MemberAttachments::isEmpty() const
{
    const auto isSomebody = [](int64_t id) { return id > 0; };
    return ownImitation_ <= 0 && std::ranges::none_of(supporters_, isSomebody) &&
           std::ranges::none_of(imitations_, isSomebody);
}

RequestFront::Body MemberAttachments::body() const
{
    CXJsonValue::Array attachments, imitations;
    // With nobody anywhere the lists go out empty, not as rows of nulls.
    if (isEmpty())
        return {{"attachments", attachments},
                {"imitate_attachments", imitations},
                {"imitate_own_support_skill_id", nullptr}};
    // Closed slots aren't counted here…
    for (const int64_t id : supporters_)
        if (id != kClosed) attachments.push_back(id > 0 ? CXJsonValue(id) : CXJsonValue(nullptr));
    // … but here.
    for (const int64_t id : imitations_)
        imitations.push_back(id >= 0 ? CXJsonValue(id) : CXJsonValue(nullptr));
    return {{"attachments", attachments},
            {"imitate_attachments", imitations},
            {"imitate_own_support_skill_id",
             ownImitation_ >= 0 ? CXJsonValue(ownImitation_) : CXJsonValue(nullptr)}};
}
