#include "home/bonus/SupportReport.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/put.h"
#include "home/bonus/SupportReportList.h"

using namespace engine;

namespace {

void showHelp(Node* screen)
{
    HelpImageLayer::showText(screen, "friendbonus_help.png", "friendbonus_help_text.png");
}

void showSupporterPopupLayer(Node* screen, const SupportBonus& bonus, int32_t friendPoints,
                             const Callback& closed)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitleImage("cmn_frame_title_friendinfo.png");
    popup->setHasCloseButton(false);
    popup->setLayer(SupportReportList::create(bonus, friendPoints), 390, {View::kDesign.width / 7 - 20, 50});
    popup->setCloseButtonCallback(closed);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_btn_help.png", bind(screen, [screen] { showHelp(screen); })),
        {280, 25});
    put(menu,
        MenuItemSpriteButton::create("cmn_close_btn.png", bind(popup.get(), &CommonPopupLayer::scaleClose)),
        {View::kCentre.x, 25});
    popup->addChild(menu, 20);
    popup->showPopup(screen);

    auto personal = PersonalDatabase::getInstance();
    if (!personal->userAction().isFirstShowFriendBonusHelp) return;
    personal->update(&UserAction::isFirstShowFriendBonusHelp, false);
    showHelp(screen);
}

/// Only the record, when no friend is named.
void showOldSupporterPopupLayer(Node* screen, const SupportBonus& bonus, int32_t friendPoints,
                                const Callback& closed)
{
    constexpr float kLeft = 50;
    const std::vector<SupportHistoryLine> lines = supportHistoryOf(bonus, friendPoints);
    const Ref<Node> content = Node::create();
    const auto write = [&](size_t line, float y) {
        put(content, lines[line].create(), {kLeft, y}, Anchor::kLowerLeft);
    };
    const bool hasFavourites = bonus.favorableFellowSupportCount > 0, hasFriends = bonus.supportCount > 0;
    if (hasFavourites) write(0, hasFriends ? 300.0f : 280.0f);
    if (hasFriends) write(1, 280);
    write(2, 250);
    write(3, 230);
    write(4, 210);
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogMessage("助っ人履歴", "", "cmn_btn_ok.png", content, 280);
    dialog->mSetTarget(closed);
    dialog->mShowDialog(screen);
}

} // namespace

bool SupportReport::show(Node* screen, const SupportBonus& bonus, int32_t friendPoints,
                         const Callback& closed)
{
    if (bonus.hasFellows) {
        showSupporterPopupLayer(screen, bonus, friendPoints, closed);
        return true;
    }
    if (bonus.supportCount + bonus.favorableFellowSupportCount < 1) return false;
    showOldSupporterPopupLayer(screen, bonus, friendPoints, closed);
    return true;
}
