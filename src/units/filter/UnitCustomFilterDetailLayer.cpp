#include "units/filter/UnitCustomFilterDetailLayer.h"

#include "engine/director/view.h"
#include "game/ui/layer/put.h"
#include "units/filter/UnitCustomFilterIconCreater.h"

using namespace engine;

namespace {

constexpr size_t kSignsInALine = 5;
constexpr float kLeft = 9, kLowest = 10;
constexpr float kLineHeight = 50, kOrderHeight = 40, kMargin = 20;
constexpr float kSignScale = 0.85f;

} // namespace

Ref<UnitCustomFilterDetailLayer> UnitCustomFilterDetailLayer::create(const CustomFilterConfigData* filter)
{
    Ref<UnitCustomFilterDetailLayer> summary = make<UnitCustomFilterDetailLayer>();
    summary->setContentSize({View::kDesign.width, kLineHeight});
    if (filter && (filter->sortType || !filter->filterTypes.empty())) summary->showSigns(*filter);
    return summary;
}

void UnitCustomFilterDetailLayer::showSigns(const CustomFilterConfigData& filter)
{
    const UnitCustomFilterIconCreater pictures;
    const float lines = static_cast<float>((filter.filterTypes.size() + kSignsInALine - 1) / kSignsInALine);
    const float order = filter.sortType ? kOrderHeight : 0;
    setContentSize({contentSize().width, lines * kLineHeight + kMargin + order});

    Point pen{kLeft, (lines - 1) * kLineHeight + kLowest + order};
    for (size_t i = 0; i < filter.filterTypes.size(); ++i) {
        const FilterIconValue* entry = UnitSortData::GetFilterArrayToType(filter.filterTypes[i]);
        if (!entry) continue;
        Sprite* sign = put(this, pictures.filterPicture(entry->offKey), pen, Anchor::kLowerLeft);
        sign->setScale(kSignScale);
        const bool endsLine = i % kSignsInALine == kSignsInALine - 1;
        pen = endsLine ? Point{kLeft, pen.y - kLineHeight} : pen + Point{sign->contentSize().width, 0};
    }
    for (const FilterIconValue& entry : UnitSortData::GetSortArrayToFilter(UnitFlag::kSortUnits))
        if (entry.value == filter.sortType)
            put(this, pictures.sortPicture(entry.offKey), {kLeft, kLowest}, Anchor::kLowerLeft);
}
