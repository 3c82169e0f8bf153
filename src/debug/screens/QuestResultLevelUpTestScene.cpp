/*
 * Opens the rank popup as soon as the screen starts and again at a tap of the button, both through
 * showPopup(). The data is fixed, so no quest has to be played.
 */
#include "debug/screens/PopupButton.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/GlobalFooter.h"
#include "quest/result/DivergenceQuestResultLevelUpPopup.h"

namespace {

/// The popup with which the player rises in rank.
class QuestResultLevelUpTestScene : public gorvanBase::GXScene<QuestResultLevelUpTestScene> {
    void initScene() override
    {
        addChild(GlobalFooter::create(this, FooterView::kNone), 0);
        addChild(createPopupButton(engine::bind(this, &QuestResultLevelUpTestScene::showPopup)), 2);
        showPopup();
    }

    void showPopup()
    {
        using Popup = DivergenceQuestResultLevelUpPopup;
        // Both values gain a digit here: the level goes from 9 to 10, the stamina from 99 to 100.
        Popup::open(this, 1, Popup::User{.level = 9, .maxStamina = 99},
                    Popup::User{.level = 10, .maxStamina = 100}, {});
    }
};

const RegisteredScreen<QuestResultLevelUpTestScene> registered("QuestResultLevelUpTestScene");

} // namespace
