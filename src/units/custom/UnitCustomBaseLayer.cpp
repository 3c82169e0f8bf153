#include "units/custom/UnitCustomBaseLayer.h"

#include "game/ui/list/UtilFunc_lists.h"
#include "units/custom/UnitCustomAntiAreaSkillLayer.h"
#include "units/custom/UnitCustomLeaderSkillLayer.h"
#include "units/custom/UnitCustomParameterLayer.h"
#include "units/custom/UnitCustomSizeLayer.h"

using namespace engine;
using namespace gorvanApp::ui;

bool UnitCustomBaseLayer::choose(const UnitCustomDataModel& choice)
{
    if (choice.getUsableEnergy() < 0) return false;
    *UnitCustomDataModel::getInstance() = choice;
    return true;
}

void UnitCustomBaseLayer::showListView(size_t count, const ListLooks& looks)
{
    constexpr float kWidth = 320, kTop = 4, kColumnGap = 4;
    const float before = list_ ? list_->getScrollView()->getScrollPerY() : 1;
    if (list_) list_->remove();

    CXVirtualListViewLayoutParam layout;
    layout.direction = CXScrollView::kVertical;
    layout.verticalInterval = looks.rowGap;
    layout.horizontalInterval = kColumnGap;
    layout.itemCount = count;
    layout.itemSize = looks.item;
    layout.columns = looks.columns;
    layout.margins = {.top = kTop,
                      .left = looks.left > 0 ? looks.left : (kWidth - looks.item.width) / 2,
                      .bottom = looks.bottom};
    const Ref<CXVirtualListView> list = CXVirtualListView::create(looks.view, count, layout, this);
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->setPosition(looks.place);
    addChild(list, 1);
    list_ = list;
    if (!looks.scrolls)
        list->getScrollView()->setDirection(CXScrollView::kFixed);
    else
        list->getScrollView()->setScrollPerY(before);
    list->start();
}

Ref<UnitCustomBaseLayer> UnitCustomLayerFactory::createLayer(int type, UnitCustomBaseLayerDelegate& delegate)
{
    switch (type) {
    case kCustomParameterTab: return make<UnitCustomParameterLayer>(delegate);
    case kCustomSizeTab: return make<UnitCustomSizeLayer>(delegate);
    case kCustomLeaderSkillTab: return make<UnitCustomLeaderSkillLayer>(delegate);
    case kCustomAntiAreaSkillTab: return make<UnitCustomAntiAreaSkillLayer>(delegate);
    default: return nullptr;
    }
}
