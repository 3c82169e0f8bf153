#include "home/menu/UserInfoHonorEditLayer.h"

#include "engine/director/view.h"
#include "framework/ui/CXLineListView.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;
using namespace gorvanApp::ui;

UserInfoHonorEditLayer* UserInfoHonorEditLayer::show(Node* screen, const std::vector<HonorInfo>& honors,
                                                     int32_t worn, const Answers& answers)
{
    const auto editor = make<UserInfoHonorEditLayer>(honors, worn, answers);
    editor->takeInput(screen);
    screen->addChild(editor, MainFrame::kBarsZ);
    return editor;
}

UserInfoHonorEditLayer::UserInfoHonorEditLayer(std::vector<HonorInfo> honors, int32_t worn,
                                               const Answers& answers)
    : ModalLayer({.startScale = 1, .fadeInSeconds = 0, .endScale = 1, .shrinkSeconds = 0}),
      honors_(std::move(honors)), answers_(answers)
{
    constexpr int kDarkness = 190;
    addChild(ColorLayer::create(kBlack, kDarkness, View::kDesign));
    mShowList(worn);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_btn_ok.png", bind(this, &UserInfoHonorEditLayer::tapOk)),
        {210, View::kDesign.height - 420});
    put(menu, MenuItemSpriteButton::create("unit_support_btn_cancel.png", answers_.cancelled), {110, 60});
    addChild(menu);
}

void UserInfoHonorEditLayer::mShowList(int32_t worn)
{
    Node* frame = put(this, "popup_frame_fixed.png", View::kCentre);
    put(frame, KemoLabelTTF::create("称号一覧", "TT_NewCezanne-B", 15), middleOf(frame) + Point{0, 198});
    Node* ground = put(frame, "popup_frame_scroll_title.png", middleOf(frame));

    const Ref<CXVerticalListView> list = CXVerticalListView::create({270, 304});
    list->setMargins({.top = 15, .left = 35, .bottom = 15});
    list->setVerticalInterval(10);
    list->registerEventListener(this);
    put(ground, list, {0, 1}, Anchor::kLowerLeft);
    for (const HonorInfo& honor : honors_) {
        const Ref<HonorLayer> title = HonorLayer::create(honor);
        list->addItem(title);
        if (honor.id != worn) continue;
        selected_ = static_cast<int>(&honor - honors_.data());
        showSelectedMark(title);
    }
}

void UserInfoHonorEditLayer::showSelectedMark(Node* title)
{
    if (mark_) mark_->remove();
    mark_ = put(title, "honor_frame_select_shadow.png", middleOf(title) + Point{0, 4});
}

void UserInfoHonorEditLayer::itemTouchSelected(CXListView*, CXListViewEventArgs* args)
{
    const int index = static_cast<int>(args->item->getIndex());
    if (index == selected_) return;
    selected_ = index;
    showSelectedMark(args->item->getNode());
}

void UserInfoHonorEditLayer::tapOk()
{
    if (selected_ >= 0) answers_.changed(honors_[static_cast<size_t>(selected_)].id);
}

bool UserInfoHonorEditLayer::backKey()
{
    answers_.cancelled();
    return true;
}
