#include "units/limitbreak/UnitLimitEffectLayer.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;

namespace {

class LimitBreakEffects : public StageTest {
protected:
    /// How often the effect ends for a player who keeps tapping.
    int watch(const LimitBreakResult& result, void (UnitLimitEffectLayer::*start)())
    {
        int ends = 0;
        const auto effect = make<UnitLimitEffectLayer>(result);
        effect->setCallbak([&] { ++ends; });
        ((*effect).*start)();
        scene->addChild(effect);
        for (int second = 0; second < 10; ++second) {
            frames(60);
            Hand::tap({160, 240});
        }
        effect->remove();
        return ends;
    }

    static LimitBreakResult usual()
    {
        LimitBreakResult result;
        result.before = {.level = 40, .maxLevel = 40, .limitBreakMaxCount = 4, .rarity = 300};
        result.before.supportSkill.skillId = 4001001;
        result.after = result.before;
        result.after.maxLevel = 45;
        result.after.limitBreakCount = 1;
        result.after.supportSkill.enabled = true;
        result.materialIds = {1};
        return result;
    }

    PlayerFiles files;
};

} // namespace

TEST_F(LimitBreakEffects, EachEndsOnceWhateverHasGrown)
{
    LimitBreakResult slots = usual();
    slots.before = slots.after;
    slots.before.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotLocked;
    slots.after.supportLimit = 2;
    slots.after.limitBreakCount = 5;
    LimitBreakResult nothing = usual();
    nothing.after = nothing.before;
    LimitBreakResult much = usual();
    much.after.hitPoint = 123456;
    much.materialIds = {1, 2, 3, 4, 5, 6};
    LimitBreakResult absurd = much;
    absurd.after.maxLevel = absurd.after.reach = absurd.after.tapActionRange = 1'000'000;
    absurd.after.attack = 1'000'000;
    for (const LimitBreakResult& result : {usual(), slots, nothing, much, absurd, LimitBreakResult()}) {
        EXPECT_EQ(watch(result, &UnitLimitEffectLayer::start), 1);
        EXPECT_EQ(watch(result, &UnitLimitEffectLayer::startWithBonus), 1);
    }
}
