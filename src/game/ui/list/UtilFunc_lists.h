#pragma once

#include "engine/sprite/sprite.h"
#include "framework/ui/CXListView.h"
#include "framework/ui/GXScrollBar.h"
#include "game/ui/bar/SelectorList.h"

/// What the game's lists have in common.
namespace UtilFunc {

/// Gives a list the feel that all of them have: light, and quick to stop.
void setScrollViewConfiguration(gorvanBase::ui::ScrollBase* view);

/// The bar of popups and lists, which is seen while the content moves. To be made when the list is built, and
/// added to the view:
///
///     UtilFunc::setScrollViewConfiguration(view);
///     view->addChild(UtilFunc::makeGXScrollBar(view));
engine::Ref<GXScrollBar> makeGXScrollBar(GXScrollView* view);

/// Pictures that hide behind the rows, at the upper and lower edge of the screen, and show themselves to who
/// pulls the list beyond its ends by more than `gap`.
void mHiddenImageInListScrollView(gorvanBase::ui::ScrollBase* view, const engine::Ref<engine::Sprite>& top,
                                  const engine::Ref<engine::Sprite>& bottom, float gap = 250);

/// The pull-down list beside an edit box: so many rows are seen at once, and the chosen one, if any, has a
/// tick. The listener hears of a tap on a row, whose node has the row's number as its tag.
engine::Ref<SelectorList> makeSelectorList(engine::Point place, int rows,
                                           const std::vector<std::string>& texts, int selected,
                                           gorvanApp::ui::CXListViewEventListener* listener);
/// Where it stands beside the box.
engine::Point calculateSelectorListPosByEditBox(const engine::Node* box, int rows);

} // namespace UtilFunc
