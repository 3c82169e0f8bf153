/*
 * Pulls down a panel with a row for each team and reports the index of the one tapped. The
 * constructor builds the rows and the panel; open() adds the selector to the screen and then lets
 * the panel show itself. A tap beside the panel, the back key and a chosen row all end in close(),
 * which gives the input back at once but removes the node only after the panel has had time to
 * hide.
 */
#include "units/teamedit/TeamSelector.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "units/team/TeamNames.h"

using namespace engine;

namespace {

constexpr int kZ = 22;
constexpr float kRowHeight = 28, kFootHeight = 22;
/// More teams than that scroll.
constexpr size_t kMostInSight = 10;
constexpr float kHideSeconds = 0.5f;

Ref<Node> makeRow(const UserDeckInfo& team, int number)
{
    const Ref<Sprite> row = Sprite::createOrEmpty("unit_list_pulldown.png");
    const Ref<KemoLabelTTF> name =
        KemoLabelTTF::create(fill("%d. %s", {number, TeamNames::nameOf(team, number)}),
                             {.font = "TT_TelopMin-H", .size = 13, .align = Align::Left});
    name->shortenWidth(row->contentSize().width - 20);
    put(row, name, {10, 8}, Anchor::kLowerLeft);
    return row;
}

} // namespace

void TeamSelector::open(Node* screen, const std::vector<UserDeckInfo>& teams, Calls calls)
{
    const Ref<TeamSelector> selector = make<TeamSelector>(teams, std::move(calls));
    selector->takeInput(screen);
    screen->addChild(selector, kZ);
    selector->panel_->show();
}

TeamSelector::TeamSelector(const std::vector<UserDeckInfo>& teams, Calls calls)
    : ModalLayer({}), calls_(std::move(calls))
{
    const bool scrolls = teams.size() > kMostInSight;
    // Ten teams give 28 * 10 = 280 and all fit. Eleven give 28 * 10.5 = 294, and the half row at
    // the end shows that there is more to scroll to.
    const float height = kRowHeight * (scrolls ? kMostInSight + 0.5f : static_cast<float>(teams.size()));

    const Ref<GXListView> list = GXListView::create({17, height + kFootHeight}, {164, height});
    list->setMargin(2, 0, 0, 0);
    list->setItemIntervalV(2);
    // Rows are numbered from 1, while the index reported later counts from 0.
    for (size_t i = 0; i < teams.size(); ++i)
        list->addItem(makeRow(teams[i], static_cast<int>(i) + 1));
    list->registerEventHandler(this);
    list->buildListView();

    const Size size{195, height + kFootHeight};
    const Ref<NineSlice> ground = Ny9Sprite::createWithFile("cmn_popup_bg_scale9.png", 48);
    ground->setContentSize({size.width, size.height + 20}); // its upper end lies behind the bar
    // The y of 390 - height moves down as the list grows, so that y + height stays 390: three
    // teams stand at 306, ten at 110.
    const Ref<SelectorList> panel = SelectorList::create(size, {45, 390 - height}, ground);
    panel->setListView(list, scrolls);
    addChild(panel);
    panel_ = panel;
    setTouchMode(TouchMode::Single);
    setTouchable(true);
}

/// What lies on the panel is the list's.
bool TeamSelector::touchBegan(Touch* touch)
{
    // Claiming only touches outside the panel means that touchEnded() needs no test of its own
    // before it closes.
    return !panel_->bounds().contains(touch->location());
}

void TeamSelector::touchEnded(Touch*)
{
    close();
}

std::string_view TeamSelector::purposeAt(Point finger) const
{
    return panel_->bounds().contains(finger) ? std::string_view() : kPurpose;
}

bool TeamSelector::backKey()
{
    close();
    return true;
}

void TeamSelector::close()
{
    // For half a second after hide() the selector is still on the screen, so a second way of
    // closing can arrive in that time. It must not call `closed` again.
    if (!panel_->isShown()) return;
    panel_->hide();
    setTouchable(false); // who goes on at once means the page
    giveTouchesBack();
    giveBackKeyBack();
    calls_.closed();
    run(sequence({delay(kHideSeconds), call(bind(this, [this] { remove(); }))}));
}

void TeamSelector::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    // This has to be asked before close(), which hides the panel. Otherwise a tap on a row that is
    // already leaving would choose a team.
    if (!panel_->isShown()) return;
    close();
    // calls_ can still be used here, since close() has only scheduled the removal.
    calls_.chosen(static_cast<int>(args->index));
}
