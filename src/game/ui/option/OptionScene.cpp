#include "game/ui/option/OptionScene.h"

#include "engine/action/actions.h"
#include "framework/core/time/Clock.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/core/util/GameUtil.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/KemoSlider.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/option/TransparentMenuImage.h"

#include <cmath>

using namespace engine;
using gorvanApp::ui::CXScrollView;

static const RegisteredScreen<OptionScene> registered("OptionScene");

namespace {

constexpr float kMiddle = 160;
constexpr int kVolumeSteps = 5;
constexpr const char* kCheck = "automatic_favorite_check.png";

const AppConfig& settings()
{
    return PersonalDatabase::getInstance()->getAppConfig();
}

/// Volumes go up in steps, so that a touch anywhere on the track is heard.
int volumeStep(float value)
{
    constexpr float kOnTheStep = 0.001f;
    return static_cast<int>(std::ceil(value * kVolumeSteps - kOnTheStep));
}

std::string thumbPicture(int step)
{
    return fill("volume_thumb%d.png", {step});
}

} // namespace

OptionScene::OptionScene()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
}

OptionScene::~OptionScene()
{
    if (settings().bgmVolume <= 0) SoundManager::getAudio()->stopBGM();
}

void OptionScene::initScene()
{
    heardEffectVolume_ = settings().seVolume;
    mShowCommon();
    ask(Method::kGet, "/options", [](OptionScene& screen, JSON::Value answer) {
        // The server may never have heard of the switch's last change.
        if (const JSON::Value permitted = answer.getValue("push_permitted"))
            PersonalDatabase::getInstance()->update(&AppConfig::notification, permitted.asBoolean());
        screen.mShowContents();
    });
}

void OptionScene::termScene()
{
    PersonalDatabase::getInstance()->updateAppConfig();
}

void OptionScene::mShowCommon()
{
    MainFrame::build(this, BG_IMAGE::kDefault, FooterView::kNone);

    // From the title bar down to the foot bar
    scrollView_ = CXScrollView::create({320, 353}, {320, 540});
    scrollView_->setPosition(0, 97);
    Ref<Sprite> frame = Sprite::createOrEmpty("automatic_favorite_frame.png");
    frame->setPosition(kMiddle, 250);
    scrollView_->getContainer()->addChild(frame, 0);
    scrollView_->buildScrollView();
    addChild(scrollView_, 0);

    MainFrame::showTitle(this, "設定");
    MainFrame::showFoot(this, "menu", "option");
}

void OptionScene::mShowContents()
{
    mCreateSoundSlider(Volume::Music, 457);
    mCreateSoundSlider(Volume::Effects, 412);
    addSwitches();
    mCreateBattleEffectMenuView();
    addNotes();
    addDamageFonts();
}

void OptionScene::addNotes()
{
    constexpr FontDefinition kNote{.size = 10, .shadow = kStandardShadow};
    std::string first = "※強化用、売却用、魂の覚醒に使うユニットは";
    std::string second = "　含まれません。";
    if (const auto texts = LiteralReader::createWithFileName("system_config.json")) {
        first = texts.getString("option_message_1");
        second = texts.getString("option_message_2");
    }
    for (const auto& [text, height] : {std::pair(first, 119.0f), std::pair(second, 104.0f)}) {
        Ref<KemoLabelTTF> note = KemoLabelTTF::create(text, kNote);
        note->setAnchor(0, 0);
        note->setPosition(30, height);
        scrollView_->getContainer()->addChild(note, 7);
    }
}

// Volumes
// ----------------------------------------------------------------------------------------------------

void OptionScene::mCreateSoundSlider(Volume volume, float height)
{
    const float value = volume == Volume::Music ? settings().bgmVolume : settings().seVolume;
    Ref<Slider> slider =
        KemoSlider::create("volume_bg.png", "volume_trackbar.png", thumbPicture(volumeStep(value)));
    slider->setValue(value);
    slider->setPosition(kMiddle, height);
    slider->onChange(bind(this, [this, volume](Slider* changed) { soundSliderCallBack(volume, changed); }));
    slider->onRelease([] { PersonalDatabase::getInstance()->updateAppConfig(); });
    scrollView_->getContainer()->addChild(slider, 12);
}

void OptionScene::soundSliderCallBack(Volume volume, Slider* slider)
{
    const float value = static_cast<float>(volumeStep(slider->value())) / kVolumeSteps;
    if (slider->value() != value) return slider->setValue(value); // which calls again

    auto* personal = PersonalDatabase::getInstance();
    SoundManager* audio = SoundManager::getAudio();
    if (volume == Volume::Music) {
        personal->updateBgmVolume(value);
        audio->fadeVolumeBGMValue(value);
    } else {
        personal->updateSeVolume(value);
        if (value != std::exchange(heardEffectVolume_, value)) audio->playSE(SOUND_SE::kCancel);
    }
    changeSliderValueEffect(slider);
}

/// The louder, the more the thumb shows of it.
void OptionScene::changeSliderValueEffect(Slider* slider)
{
    const int step = volumeStep(slider->value());
    slider->thumb()->setTexture(thumbPicture(step));
    slider->removeChild(kSparkleTag);
    if (step == 0) return;
    Ref<Sprite> sparkle = Sprite::createOrEmpty("volume_saku.png");
    sparkle->setScale(1.3f);
    sparkle->setAnchor(0, 0);
    sparkle->setPosition(slider->thumb()->position() - Point{0, 10});
    sparkle->setOpacity(0);
    sparkle->run(sequence({delay(0.2f), fadeIn(0.1f), delay(1), fadeOut(0.1f)}));
    slider->addChild(sparkle, 0, kSparkleTag);
}

// Switches
// ---------------------------------------------------------------------------------------------------

void OptionScene::addSwitches()
{
    constexpr float kNotices = kMiddle + 2;
    static constexpr Switch kSwitches[] = {
        {kPushTag, &AppConfig::notification, {kNotices - 51, 331}},
        {27, &AppConfig::localNotification, {kNotices, 331}},
        {28, &AppConfig::frogNotification, {kNotices + 51, 331}},
        {29, &AppConfig::autoFavoriteSSR, {85, 153}},
        {30, &AppConfig::autoFavoriteSR, {136, 153}},
        {31, &AppConfig::autoFavoriteR, {187, 153}},
        {32, &AppConfig::autoFavoriteN, {238, 153}},
    };
    Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    for (const Switch& one : kSwitches) {
        Ref<ToggleItem> box = createCheckbox(one.tag, settings().*one.setting, one.place);
        box->onTap(bind(this, [this, &one](ToggleItem* changed) { checkboxCallback(one, changed); }));
        menu->addChild(box);
    }
    scrollView_->getContainer()->addChild(menu, 8);
}

Ref<ToggleItem> OptionScene::createCheckbox(int tag, bool ticked, Point place)
{
    Ref<ToggleItem> box =
        ToggleItem::create({TransparentMenuImage::create(kCheck), MenuItem::create(kCheck)});
    box->setIndex(ticked);
    box->setTag(tag);
    box->setPosition(place);
    return box;
}

void OptionScene::checkboxCallback(const Switch& changed, const ToggleItem* box)
{
    const bool isOn = box->index() == 1;
    PersonalDatabase::getInstance()->update(changed.setting, isOn);
    if (changed.tag == kPushTag) togglePushEnabled(!isOn);
    if (changed.setting == &AppConfig::frogNotification) planFrogNotification();
}

void OptionScene::planFrogNotification()
{
    const int64_t full = PersonalDatabase::getInstance()->userAction().frogRetentionTime;
    const int64_t seconds = std::max<int64_t>(0, full - gorvanBase::Clock::seconds());
    GameUtil::getInstance()->registFrogNotification(static_cast<int32_t>(seconds));
}

/// The server turns its own setting over; it's told what that was.
void OptionScene::togglePushEnabled(bool wasPermitted)
{
    ask(Method::kPost, "/options/toggle_push_notification", {{"push_permitted", wasPermitted}}, {},
        {.quiet = true});
}

// The numbers over hit units
// ---------------------------------------------------------------------------------

void OptionScene::addDamageFonts()
{
    Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    for (int i = 0; i < kDamageFonts; ++i) {
        const Point place{85 + 51 * static_cast<float>(i), 32};
        Ref<ToggleItem> box =
            createCheckbox(kFirstDamageFontTag + i, settings().damageFontKind == i + 1, place);
        box->onTap(bind(this, &OptionScene::updateDamageFontKindCheckbox));
        damageFonts_[i] = box;
        menu->addChild(box);
    }
    scrollView_->getContainer()->addChild(menu, 8);
}

/// One of them is always ticked.
void OptionScene::updateDamageFontKindCheckbox(ToggleItem* tapped)
{
    for (ToggleItem* box : damageFonts_)
        box->setIndex(box == tapped);
    const int kind = tapped->tag() - kFirstDamageFontTag + 1;
    if (kind != settings().damageFontKind)
        PersonalDatabase::getInstance()->update(&AppConfig::damageFontKind, kind);
}

// Effects in battle
// ------------------------------------------------------------------------------------------

void OptionScene::mCreateBattleEffectMenuView()
{
    Node* container = scrollView_->getContainer();
    Ref<Sprite> plate = Sprite::createOrEmpty("zyn_menu_spbtn_mid.png");
    plate->setAnchor(0.5f, 0);
    plate->setPosition(kMiddle, 230);
    container->addChild(plate, 9);
    Ref<KemoLabelTTF> level = KemoLabelTTF::create("", "TT_NewCezanne-M", 12);
    level->setPosition(kMiddle, 250);
    container->addChild(level, 9, kBattleEffectTextTag);

    Ref<KemoScrollMenu> arrows = KemoScrollMenu::create();
    for (const auto& [picture, side] :
         {std::pair("zyn_menu_spbtn_left.png", -1), std::pair("zyn_menu_spbtn_right.png", 1)}) {
        Ref<MenuItemSpriteButton> arrow = MenuItemSpriteButton::create(
            picture, bind(this, [this, steps = side] { stepBattleEffect(steps); }));
        arrow->setIsRapid(true);
        arrow->setAnchor(0.5f, 0);
        arrow->setPosition(kMiddle + 47 * static_cast<float>(side), 230);
        arrows->addChild(arrow);
    }
    container->addChild(arrows, 10);
    stepBattleEffect(0);
}

/// Beyond the last level comes the first.
void OptionScene::stepBattleEffect(int steps)
{
    static constexpr const char* kLevels[] = {"MIN", "MID", "FULL"};
    constexpr int kCount = 3;
    const int old = std::clamp(settings().battleEffect - AppConfig::kEffectsMinimum, 0, kCount - 1);
    const int level = (old + steps + kCount) % kCount;
    if (steps != 0)
        PersonalDatabase::getInstance()->update(&AppConfig::battleEffect, AppConfig::kEffectsMinimum + level);
    scrollView_->getContainer()->child<Label>(kBattleEffectTextTag)->setText(kLevels[level]);
}
