#include "battle/field/UnitChangeData.h"

#include "battle/unit/UnitDamage.h"
#include "battle/unit/ZynBattleData.h"

namespace Zyn {

template <class Test>
std::optional<UnitChangeData::Data> UnitChangeData::take(const Test& wanted)
{
    const auto found = std::ranges::find_if(entries_, wanted);
    if (found == entries_.end()) return std::nullopt;
    Data entry = std::move(*found);
    entries_.erase(found);
    return entry;
}

template <class Test>
void UnitChangeData::release(const Test& wanted)
{
    while (const std::optional<Data> entry = take(wanted)) {
        mReleaseBody(*entry->partner);
        mReleaseSetting(*entry);
    }
}

void UnitChangeData::mReleaseBody(const ZynBattleData& held)
{
    release([&](const Data& entry) { return entry.held == &held; });
}

void UnitChangeData::mReleaseSetting(const Data& entry)
{
    entry.held->body().setCollides(true);
    entry.held->mClearExclusion();
    entry.partner->damage.dealFatalDamage();
}

void UnitChangeData::mAdd(CharacterSkillInfo& skill, ZynBattleData& held, ZynBattleData& partner)
{
    entries_.push_back({&skill, &held, &partner});
    held.body().setCollides(false);
    held.mSetExclusion();
}

void UnitChangeData::mRelease(const CharacterSkillInfo& skill)
{
    release([&](const Data& entry) { return entry.skill == &skill && entry.releasedBy.empty(); });
}

void UnitChangeData::mMoveReleaseWaitSpace(const CharacterSkillInfo& skill, CharacterSkillInfo& key)
{
    for (Data& entry : entries_)
        if (entry.skill == &skill) entry.releasedBy.emplace_back(&key);
}

void UnitChangeData::mReleaseByWaitDataKey(const CharacterSkillInfo* key)
{
    release([&](const Data& entry) {
        return std::ranges::any_of(entry.releasedBy, [&](const auto& waited) { return waited == key; });
    });
}

void UnitChangeData::mEraseChangeListWithTargetBody(const ZynBattleData& partner)
{
    while (const auto entry = take([&](const Data& entry) { return entry.partner == &partner; }))
        entry->held->damage.dealFatalDamage();
}

bool UnitChangeData::mIsRegisterChangeBody(const ZynBattleData& partner) const
{
    return std::ranges::count(entries_, &partner, &Data::partner) > 0;
}

const ZynBattleData* UnitChangeData::partnerOf(const ZynBattleData& held) const
{
    const auto found = std::ranges::find(entries_, &held, &Data::held);
    return found != entries_.end() ? found->partner : nullptr;
}

UnitChangeData::Swaps UnitChangeData::mGetBody(const CharacterSkillInfo& skill) const
{
    Swaps swaps;
    for (const Data& entry : entries_) {
        if (entry.skill != &skill) continue;
        swaps.held.push_back(entry.held);
        swaps.partners.push_back(entry.partner);
    }
    return swaps;
}

} // namespace Zyn
