#include "units/filter/UnitCustomFilterSelectLayer.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/filter/UnitCustomFilterSelectUserIconLayer.h"
#include "units/filter/UnitSortMenuLayer.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Size kScrollViewSize{350, 400};
constexpr Point kScrollViewPos{-20, -45};
constexpr Point kDefaultFilterInitPos{30, 0}, kFirstSort{35, 0}, kDefaultIconInitPos{30, 0};
constexpr float kFilterGap = 4, kGap = 8;
constexpr float kTitleLeft = 35;
constexpr const char* kSelectTitle = "custom_filter_title_select.png";
constexpr const char* kSortTitle = "custom_filter_title_sort.png";
constexpr const char* kIconTitle = "custom_filter_title_iconselect.png";
constexpr const char* kUnitIcon = "custom_filter_icon_unit.png";
constexpr int kFirstIconTag = 1000;

constexpr FontDefinition kCaption{.font = "TT_NewCezanne-M",
                                  .size = 10,
                                  .shadow =
                                      FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 0}};

float heightOf(const std::string& picture)
{
    return Sprite::createOrEmpty(picture)->contentSize().height;
}

/// The signs are larger than the buttons that filter.
ButtonRows signRows()
{
    const Size sign = Sprite::createOrEmpty(UnitSortData::kCustomIconArray.front().image)->contentSize();
    return {kDefaultIconInitPos, {sign.width + 1, sign.height + kGap}};
}

/// Of so many rows, each with a gap below it.
float blockHeight(const ButtonRows& rows, size_t buttons, float height, float gap)
{
    return static_cast<float>(rows.count(buttons)) * (height + gap);
}

} // namespace

void UnitCustomFilterSelectLayer::open(const Node* opener, int index, const Callback& saved)
{
    make<UnitCustomFilterSelectLayer>(index, saved)
        ->openOver(opener, UnitSortMenuLayer::getDefaultHeight(), UnitSortMenuLayer::kPlaceInPopup);
}

UnitCustomFilterSelectLayer::UnitCustomFilterSelectLayer(int index, const Callback& saved)
    : index_(index), saved_(saved)
{
    if (const auto* edited = PersonalDatabase::getInstance()->getCustomFilterConfigSingleData(index)) {
        filter_ = *edited;
        hasIcon_ = filter_.characterIcon > 0 || UnitSortData::GetCustomIconArrayToTag(filter_.tag);
    }
}

// The page
// ----------------------------------------------------------------------------------------------------

bool UnitCustomFilterSelectLayer::init()
{
    const Items filters = createFilterBoxes();
    sortBoxes_ = createSortBoxes();
    icons_ = addGroupDefaultIcon();
    const float filterHeight = buttons_.getIconSize().height, sortHeight = buttons_.getSortSize().height;
    const float iconHeight = heightOf(UnitSortData::kCustomIconArray.front().image);
    const float filterBlock = blockHeight(buttons_.iconRows({}), filters.size(), filterHeight, kFilterGap);
    const float sortBlock = blockHeight(buttons_.sortRows({}), sortBoxes_.size(), sortHeight, kGap);
    const float iconBlock = blockHeight(buttons_.iconRows({}), icons_.size(), iconHeight, kGap);
    decideButton_ = MenuItemSpriteButton::create(
        Ref<Node>(), bind(this, [this] {
            confirmIcon(filter_, bind(this, &UnitCustomFilterSelectLayer::addCustomFilterConfigData));
        }));
    showDecideButton();
    const float height = heightOf(kSelectTitle) + filterBlock + heightOf(kSortTitle) + sortBlock +
                         heightOf(kIconTitle) + iconBlock + heightOf(kUnitIcon) +
                         decideButton_->contentSize().height + 5 * kGap;

    Ref<UnitCustomFilterScrollView> page =
        UnitCustomFilterScrollView::create(kScrollViewSize, {kScrollViewSize.width, height});
    page->setPosition(kScrollViewPos);
    addChild(page, 1);
    const float firstFilter = page->addSection(kSelectTitle, {kTitleLeft, height - heightOf(kSelectTitle)},
                                               filters, filterHeight, kFilterGap);
    const float firstSort =
        page->addSection(kSortTitle, {kTitleLeft, firstFilter - filterBlock}, sortBoxes_, sortHeight, kGap);
    const float firstIcon = page->addSection(kIconTitle, {kTitleLeft, firstSort - sortBlock - sortHeight / 2},
                                             icons_, iconHeight, kGap);

    const Point unitIcon{30, firstIcon - iconBlock - 7};
    Ref<MenuItemSpriteButton> unit = MenuItemSpriteButton::create(
        kUnitIcon, bind(this, &UnitCustomFilterSelectLayer::callbackUnitIconButton));
    unit->setPosition(unitIcon);
    decideButton_->setPosition(150, unitIcon.y - 45);
    page->addMenu({unit, decideButton_}, {});
    const std::string caption = LiteralReader::create("custom_filter").getString("about_unit_icon");
    put(page->getContainer(), KemoLabelTTF::create(caption, kCaption), {70, unitIcon.y - 10},
        Anchor::kLowerLeft);
    return Layer::init();
}

UnitCustomFilterSelectLayer::Items UnitCustomFilterSelectLayer::createFilterBoxes()
{
    const ButtonRows rows = buttons_.iconRows(kDefaultFilterInitPos);
    Items boxes;
    for (const FilterIconValue& entry : UnitSortData::GetFilterArrayToFilter(UnitFlag::kForUnits)) {
        const bool isTicked = std::ranges::count(filter_.filterTypes, entry.type) > 0;
        boxes.push_back(buttons_.createFilterBox(
            entry, isTicked, bind(this, &UnitCustomFilterSelectLayer::callbackCustomFilterButtonSelected)));
        boxes.back()->setTag(entry.type);
        boxes.back()->setPosition(rows.place(boxes.size() - 1));
    }
    return boxes;
}

UnitCustomFilterSelectLayer::Items UnitCustomFilterSelectLayer::createSortBoxes()
{
    const ButtonRows rows = buttons_.sortRows(kFirstSort);
    Items boxes;
    for (const FilterIconValue& entry : UnitSortData::GetSortArrayToFilter(UnitFlag::kSortUnits)) {
        boxes.push_back(buttons_.createSortBox(
            entry, entry.value == filter_.sortType,
            bind(this, &UnitCustomFilterSelectLayer::callbackCustomSortButtonSelected)));
        boxes.back()->setTag(entry.value);
        boxes.back()->setPosition(rows.place(boxes.size() - 1));
    }
    return boxes;
}

UnitCustomFilterSelectLayer::Items UnitCustomFilterSelectLayer::addGroupDefaultIcon()
{
    const ButtonRows rows = signRows();
    Items icons;
    for (const CustomFilterIcon& icon : UnitSortData::kCustomIconArray) {
        icons.push_back(MenuItem::create(icon.image));
        icons.back()->onTap(bind(this, &UnitCustomFilterSelectLayer::callbackAddUserIconButton));
        icons.back()->setTag(kFirstIconTag + icon.tag);
        icons.back()->setPosition(rows.place(icons.size() - 1));
        UnitCustomFilterIconCreater::setLit(icons.back(),
                                            hasIcon_ && filter_.characterIcon < 1 && filter_.tag == icon.tag);
    }
    return icons;
}

void UnitCustomFilterSelectLayer::showDecideButton()
{
    const bool isEdited = index_ >= 0;
    const char* on = isEdited ? "cmn_btn_filter_edit.png" : "cmn_btn_filter_add.png";
    const char* off = isEdited ? "cmn_btn_filter_edit_off.png" : "cmn_btn_filter_off.png";
    decideButton_->mSetImage(Sprite::createOrEmpty(hasIcon_ ? on : off));
    decideButton_->setEnabled(hasIcon_);
}

// What the player puts together
// --------------------------------------------------------------------------------------------

void UnitCustomFilterSelectLayer::callbackCustomFilterButtonSelected(ToggleItem* box)
{
    std::erase(filter_.filterTypes, box->tag());
    if (box->index()) filter_.filterTypes.push_back(box->tag());
}

void UnitCustomFilterSelectLayer::callbackCustomSortButtonSelected(ToggleItem* box)
{
    for (const Ref<MenuItem>& other : sortBoxes_)
        if (other != box) as<ToggleItem>(other.get())->setIndex(0);
    filter_.sortType = box->index() ? box->tag() : 0;
}

void UnitCustomFilterSelectLayer::callbackAddUserIconButton(Node* icon)
{
    for (const Ref<MenuItem>& other : icons_)
        UnitCustomFilterIconCreater::setLit(other, other == icon);
    filter_.tag = icon->tag() - kFirstIconTag;
    filter_.characterIcon = filter_.characterIconBackground = 0;
    hasIcon_ = true;
    showDecideButton();
}

void UnitCustomFilterSelectLayer::callbackUnitIconButton()
{
    UnitCustomFilterSelectUserIconLayer::open(
        this, [self = Weak<UnitCustomFilterSelectLayer>(this)](int unit, int ground) {
            if (!self) return;
            self->filter_.tag = 0;
            self->filter_.characterIcon = unit;
            self->filter_.characterIconBackground = ground;
            self->addCustomFilterConfigData();
        });
}

void UnitCustomFilterSelectLayer::addCustomFilterConfigData()
{
    auto* personal = PersonalDatabase::getInstance();
    CustomFilterConfig config = personal->getCustomFilterConfig();
    if (index_ < 0)
        config.filters.push_back(filter_);
    else if (index_ < static_cast<int>(config.filters.size()))
        config.filters[index_] = filter_;
    personal->updateCustomFilterConfig(config);
    close();
    saved_();
}
