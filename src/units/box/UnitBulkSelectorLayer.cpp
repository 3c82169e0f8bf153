#include "units/box/UnitBulkSelectorLayer.h"

#include "game/core/text/fill.h"

using namespace engine;

void UnitBulkSelectorLayer::setSelectedCount(int count)
{
    showLine(0, pick<Point>({130, 96}, {130, 136}), "選択数: ", fill("%d/%d", {count, kMost}));
    const char* wide = count > 0 ? "cmn_btn_entry_on.png" : "cmn_btn_entry_off.png";
    const char* narrow = count > 0 ? "cmn_btn_entry_on_184_62.png" : "cmn_btn_entry_off_184_62.png";
    showButton(pick(wide, narrow), pick<Point>({219, 94}, {133, 94}), count > 0);
}
