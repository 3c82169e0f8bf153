#pragma once

#include "framework/ui/CXLineListView.h"
#include "game/core/screen/GXScene.h"

class KemoDialog;

/// What can be done before the game begins: take an account over, repair the downloaded files, write to
/// support.
class StartMenuScene : public gorvanBase::GXScene<StartMenuScene>,
                       public gorvanApp::ui::CXListViewEventListener {
public:
    static constexpr const char* ConfigJsonName = "title_menu_config.json";

    void initScene() override;
    bool backKey() override;

private:
    enum BUTTON_TAG { kConvert = 0, kRepair = 1, kContact = 2, kTitle = 3 };

    void showMenu();
    void itemTouchSelected(gorvanApp::ui::CXListView* list,
                           gorvanApp::ui::CXListViewEventArgs* args) override;
    void pushButton(int tag);
    void confirmRepair();
    void repair(KemoDialog* dialog);
};
