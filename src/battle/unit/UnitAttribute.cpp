#include "battle/unit/UnitAttribute.h"

std::optional<CharacterGroups::Group> UnitAttribute::groupOf(int characterCategory)
{
    using enum CharacterGroups::Group;
    switch (static_cast<kCharacterCategory>(characterCategory)) {
    case kCharacterCategory::Vampire: return Vampire;
    case kCharacterCategory::LumenUser: return LumenUser;
    case kCharacterCategory::Harrowgate: return Harrowgate;
    case kCharacterCategory::Bellamont: return Bellamont;
    case kCharacterCategory::ObelithMen: return ObelithMen;
    case kCharacterCategory::Ripple: return Ripple;
    case kCharacterCategory::Gang: return Gang;
    case kCharacterCategory::DunmoorTeam: return DunmoorTeam;
    case kCharacterCategory::HushwingTeam: return HushwingTeam;
    default: return std::nullopt;
    }
}

bool UnitAttribute::isCharacterCategory(int category) const
{
    if (static_cast<kCharacterCategory>(category) == kCharacterCategory::Night)
        return test(CharacterGroups::Vampire) || test(CharacterGroups::ObelithMen);
    const auto group = groupOf(category);
    return group && test(*group);
}

bool UnitAttribute::isGagetCategory(kCategory category) const
{
    switch (category) {
    case kCategory::SoapBall: return test(SoapBall);
    case kCategory::Lens: return test(Lens);
    case kCategory::Bubble: return test(Bubble);
    // Asked for an attachment, it answers for fixtures.
    case kCategory::Fixture:
    case kCategory::Attachment:
    case kCategory::Attachment2:
    case kCategory::Fixture2:
    case kCategory::Vanguard: return test(Fixture);
    case kCategory::Knife: return test(Knife);
    case kCategory::Trap: return test(Trap);
    case kCategory::IronBall:
    case kCategory::IronBall2: return test(IronBall);
    case kCategory::Deflector: return test(Attachment);
    case kCategory::Decoy: return test(Decoy);
    case kCategory::Marker: return test(Marker);
    case kCategory::Post: return test(Post);
    case kCategory::Projectile: return test(Projectile);
    case kCategory::PoisonBottle: return test(PoisonBottle);
    case kCategory::Relic: return test(Relic);
    case kCategory::Token: return test(Token);
    case kCategory::Pod: return test(Pod);
    case kCategory::Seal: return test(Seal);
    case kCategory::Charm: return test(Charm);
    default: return false;
    }
}

void UnitAttribute::setGroups(const CharacterGroups& groups)
{
    for (size_t group = 0; group < groups.size(); ++group)
        set(group, groups[group]);
}
