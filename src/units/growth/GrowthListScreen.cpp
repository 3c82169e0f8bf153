#include "units/growth/GrowthListScreen.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kCoins = 1; // 0: rows

bool showsCoins()
{
    return PersonalDatabase::getInstance()->userAction().unitLimitBreakTableType == kCoins;
}

std::string textOf(const char* key)
{
    return KeywordToText::convert("common", key);
}

/// The player waits while list and page change places.
class Change : public ModalLayer {
public:
    explicit Change(Node* screen) : ModalLayer({}) { takeInput(screen); }
};

} // namespace

GrowthListScreen::GrowthListScreen(const Texts& texts)
    : texts_(texts), wasPushed_(!comesFrom({"UnitCompScene", "ExchangeItemSelectScene",
                                            "UnitLimitResultScene", "UnitAntiSkillResultScene"}))
{
}

bool GrowthListScreen::comesFrom(std::initializer_list<std::string_view> screens)
{
    return std::ranges::find(screens, ScreenRegister::runningName()) != screens.end();
}

// --- The list

void GrowthListScreen::showList(UIAnimation::kLocation from)
{
    MainFrame::showTitle(this, textOf(texts_.title));
    MainFrame::showFoot(this, "unit", texts_.advice, bind(this, &GrowthListScreen::backToUnitMenu));
    addTable();
    UIAnimation::slidIn(list(), from);
    if (list()->units().empty()) tellThatNobodyCanGrow();
}

void GrowthListScreen::addTable()
{
    addUnits(showsCoins());
    list()->sortByStoredSortType();
    addModeButton();
}

/// Between coins and rows.
void GrowthListScreen::addModeButton()
{
    removeChild(kModeTag);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_btn_change_button.png",
                                     bind(this, &GrowthListScreen::toggleUnitTableMode)),
        {View::kDesign.width - 30, View::kDesign.height - 63});
    addChild(menu, MainFrame::kNavibarZ, kModeTag);
}

void GrowthListScreen::toggleUnitTableMode()
{
    PersonalDatabase::getInstance()->update(&UserAction::unitLimitBreakTableType, showsCoins() ? 0 : kCoins);
    addTable();
}

void GrowthListScreen::tellThatNobodyCanGrow()
{
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogWithoutButton(textOf(texts_.nobody), texts_.nobodyTitle);
    dialog->mSetGrayOut(false);
    dialog->mSetInteractionControl(false); // the bars still lead away
    dialog->mShowDialog(this);
}

void GrowthListScreen::backToUnitMenu()
{
    forgetChoice();
    if (wasPushed_) return popScene();
    // What lies below may be an older screen of this kind.
    ScreenRegister::open("UnitMenuScene", ScreenChange::Top);
}

// --- The page

void GrowthListScreen::showPage(const Ref<Node>& page, const std::string& title, const char* advice)
{
    removeList();
    removeChild(kModeTag);
    removeChild(kPageTag);
    MainFrame::showTitle(this, title);
    MainFrame::showFoot(this, "unit", advice, bind(this, &GrowthListScreen::leavePage));
    addChild(page, MainFrame::kBarsZ, kPageTag);
    UIAnimation::slidIn(page);
}

void GrowthListScreen::leavePage()
{
    leave(page(), UIAnimation::kRight, bind(this, [this] {
              removeChild(kPageTag);
              forgetChoice();
              showList(UIAnimation::kLeft);
          }));
}

void GrowthListScreen::leave(Node* shown, UIAnimation::kLocation to, const Callback& next)
{
    const auto change = make<Change>(this);
    addChild(change);
    removeChild(kModeTag);
    UIAnimation::rollUp(MainFrame::title(this));
    UIAnimation::shrink(MainFrame::foot(this));
    UIAnimation::slidOut(shown,
                         call(bind(this,
                                   [change = Weak<Node>(change), next] {
                                       if (change) change->remove();
                                       next();
                                   })),
                         to);
}

void GrowthListScreen::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] {
                     if (!list() && !page()) showList(UIAnimation::kRight);
                 }));
}
