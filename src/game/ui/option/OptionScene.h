#pragma once

#include "engine/ui/menu.h"
#include "engine/ui/slider.h"
#include "framework/ui/CXScrollView.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/PlayerConfigs.h"
#include "game/core/screen/GXScene.h"

#include <array>

/// The game's settings: volumes, notifications, effects and numbers in battle, favourites by rarity. Each
/// change counts at once and is stored.
class OptionScene : public gorvanBase::GXScene<OptionScene>, public HttpJsonloaderDelegate<OptionScene> {
public:
    OptionScene();
    ~OptionScene() override;

    void initScene() override;
    void termScene() override;

private:
    enum Tag {
        kSparkleTag = 22,
        kBattleEffectTextTag = 12,
        kPushTag = 26,
        kFirstDamageFontTag = 101,
    };
    static constexpr int kDamageFonts = 4;

    /// A check box that stands for one flag of the settings.
    struct Switch {
        int tag;
        bool AppConfig::*setting;
        engine::Point place;
    };

    void mShowCommon();
    void mShowContents();
    void addSwitches();
    void addDamageFonts();
    void addNotes();

    enum class Volume { Music, Effects };
    void mCreateSoundSlider(Volume volume, float height);
    void soundSliderCallBack(Volume volume, engine::Slider* slider);
    void changeSliderValueEffect(engine::Slider* slider);

    engine::Ref<engine::ToggleItem> createCheckbox(int tag, bool ticked, engine::Point place);
    void checkboxCallback(const Switch& changed, const engine::ToggleItem* box);
    void togglePushEnabled(bool wasPermitted);
    void planFrogNotification();
    void updateDamageFontKindCheckbox(engine::ToggleItem* tapped);

    void mCreateBattleEffectMenuView();
    void stepBattleEffect(int steps);

    engine::Ref<gorvanApp::ui::CXScrollView> scrollView_; ///< holds all controls
    std::array<engine::ToggleItem*, kDamageFonts> damageFonts_{};
    float heardEffectVolume_ = 0; ///< at which the last sample was played
};
