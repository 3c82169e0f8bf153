/*
 * Switches one screen between a list of units that can grow and a page about the chosen one.
 * `showList` builds the bars and the table, `leave` slides out what is shown and then calls the
 * next step, and `showPage` puts a page in the list's place. `leavePage` goes the other way and
 * builds the list anew, because `showPage` has removed it; only the scroll position is carried
 * over, in `scrolled_`.
 */
#include "units/growth/GrowthListScreen.h"

#include "engine/director/view.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr int kCoins = 1; // 0: rows

/// Who has broken limits that often knows the help that explains what it opens.
void forgetHelpOnAbilities()
{
    // The highest count among the cached units decides: 1 clears the first help only, 2 or more
    // clears both. Without a cache it stays 0 and nothing is changed.
    int32_t most = 0;
    if (const auto* units = UnitCacheController::getUnitCacheController().getCache())
        for (const auto& [id, unit] : *units)
            most = std::max(most, unit.limitBreakCount);
    PersonalDatabase* personal = PersonalDatabase::getInstance();
    if (most > 0 && personal->userAction().isAbilityHelp) personal->update(&UserAction::isAbilityHelp, false);
    if (most > 1 && personal->userAction().isAbilitySlotHelp)
        personal->update(&UserAction::isAbilitySlotHelp, false);
}

} // namespace

// `wasPushed_` has to be settled here, while the running screen is still the one the player comes
// from. It's true when that is none of the screens named, and `backToUnitMenu` may then simply
// pop.
GrowthListScreen::GrowthListScreen(const Texts& texts, Looks looks)
    : texts_(texts), looks_(looks),
      wasPushed_(!comesFrom({"UnitCompScene", "ExchangeItemSelectScene", "UnitLimitResultScene",
                             "UnitAntiSkillResultScene", "UnitAASResultScene", "UnitVariableResultScene"}))
{
}

bool GrowthListScreen::comesFrom(std::initializer_list<std::string_view> screens)
{
    return std::ranges::find(screens, ScreenRegister::runningName()) != screens.end();
}

// --- The list

void GrowthListScreen::showList(UIAnimation::kLocation from)
{
    MainFrame::showTitle(this, texts_.title);
    MainFrame::showFoot(this, "unit", texts_.advice, bind(this, &GrowthListScreen::backToUnitMenu));
    addTable();
    UIAnimation::slidIn(list(), from);
    // Asked only after `addTable`, because `addUnits` is what fills the list.
    if (list()->units().empty()) tellThatNobodyCanGrow();
}

bool GrowthListScreen::showsCoins() const
{
    // Screens with `Looks::Coins` ignore the saved choice; the others follow it.
    return looks_ == Looks::Coins ||
           PersonalDatabase::getInstance()->userAction().unitLimitBreakTableType == kCoins;
}

// Runs for the first list and again at each change of looks, so what it calls has to replace the
// earlier list, balloons and button rather than add to them.
void GrowthListScreen::addTable()
{
    addUnits(showsCoins());
    list()->sortByStoredSortType();
    if (looks_ == Looks::CoinsOrRows) addModeButton();
}

void GrowthListScreen::addBalloons(const BalloonList::Looks& looks, UnitTableLayer::UnitCall wanted)
{
    // An earlier layer of balloons belongs to the list that has just been replaced. The new one is
    // owned by the screen as a child; `balloons_` is only a weak reference.
    if (balloons_) balloons_->remove();
    const Ref<BalloonList> balloons = BalloonList::create(list(), looks, std::move(wanted));
    addChild(balloons, BalloonList::kZ);
    balloons_ = balloons;
}

/// Between coins and rows.
void GrowthListScreen::addModeButton()
{
    removeChild(kModeTag);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_btn_change_button.png",
                                     bind(this, &GrowthListScreen::toggleUnitTableMode)),
        {View::kDesign.width - 30, View::kDesign.height - 63})
        ->setPurpose("change looks");
    addChild(menu, MainFrame::kNavibarZ, kModeTag);
}

void GrowthListScreen::toggleUnitTableMode()
{
    // The new choice is saved first, because `addTable` reads it back through `showsCoins`.
    PersonalDatabase::getInstance()->update(&UserAction::unitLimitBreakTableType, showsCoins() ? 0 : kCoins);
    addTable();
}

void GrowthListScreen::tellThatNobodyCanGrow()
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogWithoutButton(texts_.nobody, texts_.nobodyTitle);
    dialog->mSetGrayOut(false);
    dialog->mSetInteractionControl(false); // the bars still lead away
    dialog->mShowDialog(this);
}

// Outdated hints are cleared on each call, even when no help is due. The exchange reads and clears
// the flag in one step, so one request shows the help once.
void GrowthListScreen::explainAbilities()
{
    constexpr float kReadingSeconds = 3;
    forgetHelpOnAbilities();
    if (!std::exchange(Lessons::AbilityHelp::abilityHelpAction, false)) return;
    PersonalDatabase::getInstance()->update(&UserAction::isAbilityHelp, false);
    HelpImageLayer::create(HelpImageLayer::kAbilityHelpUnitLimit, kReadingSeconds)->showHelp(this);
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
    // Read before `removeList`, after which there is no list to ask. When no list is there, the
    // earlier value stays.
    if (list()) scrolled_ = list()->getScrollViewPerY();
    removeList();
    removeChild(kModeTag);
    MainFrame::showTitle(this, title);
    BottomNavibarLayer* foot =
        MainFrame::showFoot(this, "unit", advice, bind(this, &GrowthListScreen::leavePage));
    if (!*advice) foot->downMarquee();
    replacePage(page); // after the foot, because a button may stand on its edge
}

void GrowthListScreen::replacePage(const Ref<Node>& page)
{
    removeChild(kPageTag);
    addChild(page, MainFrame::kBarsZ, kPageTag);
    UIAnimation::slidIn(page);
}

// The page remains a child until it has slid out. Then the choice is forgotten before the list is
// built, and the scroll position is set last, because it needs the new list.
void GrowthListScreen::leavePage()
{
    if (!page()) return; // it's on its way
    leave(page(), UIAnimation::kRight, bind(this, [this] {
              removeChild(kPageTag);
              forgetChoice();
              showList(UIAnimation::kLeft);
              list()->setScrollViewPerY(scrolled_);
          }));
}

// The pause lasts for the whole slide, kept by the callback that ends it. It's removed before
// `next` runs, so that what comes next doesn't start under it.
void GrowthListScreen::leave(Node* shown, UIAnimation::kLocation to, const Callback& next)
{
    const Ref<Pause> pause = Pause::begin(this);
    removeChild(kModeTag);
    UIAnimation::rollUp(MainFrame::title(this));
    UIAnimation::shrink(MainFrame::foot(this));
    UIAnimation::slidOut(shown,
                         call(bind(this,
                                   [pause, next] {
                                       pause->remove();
                                       next();
                                   })),
                         to);
}

void GrowthListScreen::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] {
                     // With a list or a page still there, the player simply stays on it after the
                     // message. The list is built only when the refusal would leave the screen
                     // empty.
                     if (!list() && !page()) showList(UIAnimation::kRight);
                 }));
}
