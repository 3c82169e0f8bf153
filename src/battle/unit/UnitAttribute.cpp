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
    case G#1: return test(SoapBall);
    case G#2: return test(Lens);
    case G#3: return test(Bubble);
    // Asked for an attachment, it answers for fixtures.
    case G#4:
    case G#5:
    case G#16:
    case G#18:
    case G#32: return test(Fixture);
    case G#6: return test(Knife);
    case G#7: return test(Trap);
    case G#8:
    case G#21: return test(IronBall);
    case G#10: return test(Attachment);
    case G#13: return test(Decoy);
    case G#14: return test(Marker);
    case G#15: return test(Post);
    case G#20: return test(Projectile);
    case G#22: return test(PoisonBottle);
    case G#23: return test(Relic);
    case G#24: return test(Token);
    case G#25: return test(Pod);
    case G#28: return test(Seal);
    case G#29: return test(Charm);
    default: return false;
    }
}

void UnitAttribute::setGroups(const CharacterGroups& groups)
{
    for (size_t group = 0; group < groups.size(); ++group)
        set(group, groups[group]);
}
