#include "units/filter/UnitCustomFilterIconCreater.h"

#include "engine/sprite/sprite.h"
#include "game/ui/button/KemoCheckBox.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Size kFilterButtonMargin{1, 4}, kSortButtonMargin{7, 8};
constexpr size_t kFilterButtonIndexToNewLine = 5, kSortButtonIndexToNewLine = 4;

ButtonRows rowsOf(Point first, Size button, Size margin, size_t columns)
{
    return {first, {button.width + margin.width, button.height + margin.height}, columns};
}

Size sizeOf(const std::string& picture)
{
    return Sprite::createOrEmpty(picture)->contentSize();
}

} // namespace

UnitCustomFilterIconCreater::UnitCustomFilterIconCreater()
    : filterPictures_(LiteralReader::create("filter_button_file_name")),
      sortPictures_(LiteralReader::create("sort_button_file_name")),
      iconSize_(sizeOf(filterPicture(UnitSortData::kFilterArray.front().onKey))),
      sortSize_(sizeOf(sortPicture(UnitSortData::kSortArray.front().onKey)))
{
}

ButtonRows UnitCustomFilterIconCreater::iconRows(Point first) const
{
    return rowsOf(first, iconSize_, kFilterButtonMargin, kFilterButtonIndexToNewLine);
}

ButtonRows UnitCustomFilterIconCreater::sortRows(Point first) const
{
    return rowsOf(first, sortSize_, kSortButtonMargin, kSortButtonIndexToNewLine);
}

UnitCustomFilterIconCreater::Box UnitCustomFilterIconCreater::createFilterBox(const FilterIconValue& entry,
                                                                              bool isTicked,
                                                                              const Callback& changed) const
{
    return KemoCheckBox::create(filterPicture(entry.onKey), filterPicture(entry.offKey), isTicked, changed);
}

UnitCustomFilterIconCreater::Box UnitCustomFilterIconCreater::createSortBox(const FilterIconValue& entry,
                                                                            bool isTicked,
                                                                            const Callback& changed) const
{
    return KemoCheckBox::create(sortPicture(entry.onKey), sortPicture(entry.offKey), isTicked, changed);
}

void UnitCustomFilterIconCreater::setLit(Node* icon, bool isLit)
{
    constexpr int kLightTag = 10;
    Node* light = icon->child(kLightTag);
    if (!light) light = put(icon, "custom_filter_grow.png", middleOf(icon), Anchor::kCentre, 1, kLightTag);
    light->setVisible(isLit);
}
