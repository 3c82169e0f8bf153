#include "title/start/StartMenuScene.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/CXToast.h"
#include "game/core/config/ResourceController.h"
#include "game/core/json/JSON.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/resources/ResourceDownloader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "title/start/StartScene.h"

using namespace engine;

static const RegisteredScreen<StartMenuScene> registered("StartMenuScene");

namespace {

/// By BUTTON_TAG.
constexpr const char* kButtons[] = {"cmn_menu_btn_91.png", "cmn_menu_btn_92.png", "cmn_menu_btn_93.png",
                                    "cmn_menu_btn_title.png"};

bool canRepair()
{
    const std::optional<JSON::Parser> config = JSON::parseFile(StartMenuScene::ConfigJsonName);
    return config && JSON::getBool(config->getRoot().getValue("resource_delete_button"), "enable");
}

} // namespace

void StartMenuScene::initScene()
{
    setHearsBackKey(true);
    addChild(BackgroundLayer::create(BG_IMAGE::kDefault));
    showMenu();
    Ref<NavibarLayer> title = NavibarLayer::create();
    title->showTitle("メニュー");
    title->setPosition(0, 32);
    addChild(title);
}

void StartMenuScene::showMenu()
{
    using gorvanApp::ui::CXVerticalListView;
    Ref<CXVerticalListView> list = CXVerticalListView::create(View::kDesign);
    list->setMargins({.top = 40, .left = 27, .bottom = 40, .right = 27});
    list->setVerticalInterval(5);
    list->registerEventListener(this);
    for (int tag = kConvert; tag <= kTitle; ++tag) {
        if (tag == kRepair && !canRepair()) continue;
        Ref<Sprite> button = Sprite::createOrEmpty(kButtons[tag]);
        button->setTag(tag);
        list->addItem(button);
    }
    addChild(list);
}

void StartMenuScene::itemTouchSelected(gorvanApp::ui::CXListView*, gorvanApp::ui::CXListViewEventArgs* args)
{
    pushButton(args->item->getNode()->tag());
}

void StartMenuScene::pushButton(int tag)
{
    switch (tag) {
    case kConvert: ScreenRegister::open("ConvertScene"); break;
    case kRepair: confirmRepair(); break;
    case kContact: LinkerKemo::linkToFaq(); break;
    case kTitle: replaceScene<StartScene>(); break;
    }
}

void StartMenuScene::confirmRepair()
{
    Ref<KemoDialog> dialog = KemoDialog::createDialogScrollViewSpriteYesNoWithTitle(
        "リソース修復のために、ダウンロード済みのリソースを削除し、再度リソースをダウンロードします。\n"
        "通信状況により、ダウンロードには時間がかかる場合があります。\n \n"
        "＊プレイデータはリセットされません。\n＊削除中は画面が固まったように見える場合があります。",
        "リソース修復");
    dialog->mSetTarget(this, &StartMenuScene::repair);
    dialog->mShowDialog(this);
}

/// The next title finds nothing and fetches it all again.
void StartMenuScene::repair(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    Resource::ResourceDownloader::removeAllResource();
    ResourceController::getInstance()->setResourceInfo();
    gorvanApp::ui::CXToast::showMessage("完了しました", 1, 0);
}

bool StartMenuScene::backKey()
{
    replaceScene<StartScene>();
    return true;
}
