#include "units/custom/UnitCustomSuccessEffectLayer.h"

#include "game/ui/layer/FillBlankUtil.h"
#include "units/sprite/UnitInAnimation.h"

using namespace engine;

void UnitCustomSuccessEffectLayer::start(kUnitCustomSuccessEffectType type, const UserCardInfo& unit)
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
    addFullScreenButton(bind(this, &UnitCustomSuccessEffectLayer::didTap), NextMark::None);

    const UnitInAnimation pictures(unit);
    if (type == kCustomised) {
        base_ = play("custom_cp_unit_build_01base_0001_anime.ssd", &pictures);
        play("custom_cp_unit_build_03text_0001_anime.ssd");
    } else {
        base_ = play("custom_cp_unit_build_01base_0002_anime.ssd", &pictures);
        play("custom_cp_unit_build_02item_0001_anime.ssd");
        play("custom_cp_unit_build_03text_0002_anime.ssd");
    }
}

void UnitCustomSuccessEffectLayer::didTap()
{
    constexpr int kSeenAtLeast = 120; // frames
    if (base_->isRun() && base_->getFrameNo() <= kSeenAtLeast) return;
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
    endExecute();
}
