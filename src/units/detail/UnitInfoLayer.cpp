/*
 * Opens a modal view of one unit and runs its movements. open() builds the layer around its own
 * copy of the unit, takes the input and calls show(), which fills stage_ and starts the entrance.
 * Parts that change later are found again by their tags on stage_. isBusy_ is set from
 * construction until the entrance ends and again while the picture moves, and meanwhile zooming,
 * marking and closing are refused. isZoomed_ tells that the picture stands alone, with the
 * overview and the tabs removed until zoomOut() builds them again.
 */
#include "units/detail/UnitInfoLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSUserDataManager.h"
#include "framework/core/log/Log.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/screen/GXSceneBaseScene.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitInAnimation.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

#include <algorithm>

using namespace engine;

namespace {

// addPicture() and zoomOut() share the small place and scale, so the picture returns exactly to
// where it started.
constexpr Point kSmallPicturePlace{-50, 80}, kLargePicturePlace{0, 8};
constexpr float kSmallPictureScale = 0.5f;
/// So far around the picture a tap counts.
constexpr Point kPictureReach{40, 25};
constexpr Point kClosePlace{0, -220}, kFavoritePlace{120, -220};
constexpr int kNewEffectZ = 2;

// Asked of the database at each call and not kept here, so addFavoriteButton() sees the change
// that toggleFavorite() has just made.
bool isFavorite(const UserCardInfo& unit)
{
    return UserCardFavoriteDatabase::getInstance()->isFavorite(unit.userCardId);
}

Ref<MenuSpriteButtonKemo> menuAt(Point place, const Ref<MenuItem>& button)
{
    button->setPosition(place);
    return MenuSpriteButtonKemo::create({button});
}

} // namespace

UnitInfoLayer* UnitInfoLayer::open(Node* screen, const UserCardInfo& unit, const Callback& closed)
{
    return open(screen, unit, closed, {});
}

UnitInfoLayer* UnitInfoLayer::open(Node* screen, const UserCardInfo& unit, const Callback& closed,
                                   const Options& options)
{
    Ref<UnitInfoLayer> detail = make<UnitInfoLayer>(unit, closed, options);
    detail->takeInput(screen);
    // From here the screen holds the layer; the returned pointer is only good until close()
    // removes it.
    screen->addChild(detail, kPlace, kPlace);
    detail->show();
    return detail;
}

Ref<MenuItemSpriteButton> UnitInfoLayer::createDetailButton(const UserCardInfo& unit,
                                                            const std::string& picture)
{
    // A reward without a card gets no button, so callers have to expect null.
    if (unit.cardId <= 0) return nullptr;
    // The unit is captured by value, so the button doesn't depend on the caller's record. The
    // screen is looked up at the tap, not when the button is made.
    return MenuItemSpriteButton::create(picture, [unit] {
        if (Node* screen = gorvanBase::GXSceneBaseScene::runningLayer()) open(screen, unit);
    });
}

// A unit that is only for support starts on the ability tab, since addTabBar() gives it no skill
// tab.
UnitInfoLayer::UnitInfoLayer(UserCardInfo unit, Callback closed, Options options)
    : ModalLayer({}), unit_(std::move(unit)), closed_(std::move(closed)), options_(std::move(options)),
      activeTab_(unit_.onlySupport ? kActiveTabAbility : kActiveTabSkill)
{
    // For each of the two places a customised id wins over the unit's own: custom 7 over own 12
    // gives skill 7, marked as custom, while custom 0 leaves 12. When neither is above zero
    // nothing is added, so breakSkills_ holds none, one or two.
    const auto add = [this](int32_t customId, int32_t ownId) {
        if (const int32_t id = customId > 0 ? customId : ownId; id > 0)
            breakSkills_.push_back({AntiAreaSkillInfo(id), customId > 0});
    };
    add(options_.custom.customAntiAreaSkillId1, unit_.antiAreaSkillId1);
    add(options_.custom.customAntiAreaSkillId2, unit_.antiAreaSkillId2);
}

// Building
// ----------------------------------------------------------------------------------------------------

void UnitInfoLayer::show()
{
    stage_ = put(this, Node::create(), View::kCentre);
    Sprite* ground = put(stage_, UnitSpriteCreaterLarge(unit_).getBackGround(), {});
    put(ground, "unit_frame_statusinfo.png", {}, Anchor::kLowerLeft);
    addPicture();
    if (options_.isShowNewEffect) addNewEffect();
    addName();
    put(stage_, fill("unit_type_txt_%s.png", {unit_.mainElement}), {-161, 238}, Anchor::kUpperLeft, 6);
    stage_->addChild(menuAt(kClosePlace, MenuItemSpriteButton::create("cmn_close_btn.png",
                                                                      bind(this, &UnitInfoLayer::close))),
                     8);
    if (options_.isShowFavorite) addFavoriteButton();
    addOverview();

    // The delay is the longest of the three actions, so isBusy_ falls after 0.55 seconds, although
    // the scaling takes only 0.3.
    setScale(0);
    run(sequence({together({eased(scaleTo(0.3f, 1), elasticOut(1.2f)), fadeIn(0.25f), delay(0.55f)}),
                  call(bind(this, [this] { isBusy_ = false; }))}));
}

void UnitInfoLayer::addPicture()
{
    const Ref<Sprite> picture = UnitSpriteCreaterLarge(unit_).showFrame().getThumbnail();
    // Without a picture there is nothing to tap, so zoomIn() can't start and movePicture() never
    // looks for a child that isn't there.
    if (!picture) return;
    Ref<MenuItem> item = MenuItem::create();
    // The reach is added on both sides: a picture of 200 by 300 makes an item of 280 by 350. The
    // menu is scaled afterwards, so at the small size the margin is only 20 by 12.5 on the stage.
    const Point corner = middleOf(picture) * 2 + kPictureReach * 2;
    item->setContentSize({corner.x, corner.y});
    put(item, picture, kPictureReach, Anchor::kLowerLeft);
    item->onTap(bind(this, &UnitInfoLayer::tapPicture));
    // The tag belongs to the whole menu, so movePicture() moves and scales the tap area together
    // with the picture.
    put(stage_, Menu::create({item}), kSmallPicturePlace, Anchor::kLowerLeft, 1, kPictureTag)
        ->setScale(kSmallPictureScale);
}

void UnitInfoLayer::addName()
{
    // This also leaves out the rank badge below.
    if (unit_.fullName.empty()) return;
    Ref<KemoLabelTTF> name = UnitLooks::textAt(
        unit_.fullName, {.font = UnitLooks::kNameFont, .size = 12, .shadow = kStandardShadow}, {-120, 232});
    name->shortenWidth(196);
    stage_->addChild(name, 6);
    if (unit_.shownRank() < 1) return;
    Sprite* badge = put(stage_, "unit_frame_arousal.png", {160, 237}, Anchor::kUpperRight, 6);
    put(badge, UnitLooks::number(fill("+%d", {unit_.shownRank()}), 13), {30, 14})->shortenWidth(30);
}

// A unit that is new
// ----------------------------------------------------------------------------------------------------

void UnitInfoLayer::addNewEffect()
{
    // Rarity by hundreds, held between 1 and 4 and then counted from 0: 350 gives 2, 50 gives 0
    // and 600 gives 3. The number goes into the file name with four digits.
    const int grade = std::clamp(unit_.rarity / 100, 1, 4) - 1;
    const std::string file = fill("gasha_status_detail_effect_%04d_%s_anime_1.ssd",
                                  {grade, UnitSpriteCreaterLarge(unit_).getRarityString()});
    Ref<GXSSPlayerKemo> effect = UnitInAnimation(unit_, UnitInAnimation::kNumbered).play(file, 0);
    // The animation itself decides when the second one starts, through the texts that it carries.
    effect->setCallbackForUserdata(
        bind(this, [this](Node*, GXSSUserData* data) { playNewEffectCommand(data->text); }));
    effect->setPosition(-50, 6);
    effect->setScale(0.83f);
    stage_->addChild(effect, kNewEffectZ, kNewEffectTag);
}

/// "ssd_play,FILE,Z" plays a second animation, the first time that it's said.
void UnitInfoLayer::playNewEffectCommand(const std::string& command)
{
    const std::vector<std::string> words = GXSSUserDataManager::parseUserData(command, ",");
    if (words.size() < 2 || words[0].find("ssd_play") == std::string::npos ||
        stage_->child(kChainedEffectTag))
        return;
    Ref<GXSSPlayerKemo> chained = GXSSPlayerKemo::create(words[1], 1);
    chained->setPosition(-50, -10);
    // The command can come while the picture stands alone, after zoomIn() has hidden the effects;
    // zoomOut() shows this one with the other.
    chained->setVisible(!isZoomed_);
    // Z counts from that of the first effect: a third word of 3 gives 5, and without a third word
    // both share 2.
    stage_->addChild(chained, kNewEffectZ + (words.size() > 2 ? std::atoi(words[2].c_str()) : 0),
                     kChainedEffectTag);
}

void UnitInfoLayer::showNewEffects(bool visible)
{
    // Either may be absent: the first exists only for a new unit, the second only after its
    // command.
    for (int tag : {kNewEffectTag, kChainedEffectTag})
        if (Node* effect = stage_->child(tag)) effect->setVisible(visible);
}

// The favourite
// ----------------------------------------------------------------------------------------------------

void UnitInfoLayer::addFavoriteButton()
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        isFavorite(unit_) ? "unit_favorite_set_button.png" : "unit_favorite_unset_button.png",
        bind(this, &UnitInfoLayer::toggleFavorite));
    // The effect hangs on the start of the activation, apart from the toggle, which is the
    // button's own callback.
    button->mSetActivateStartCallback(bind(this, &UnitInfoLayer::playFavoriteEffect));
    // On the first call there is nothing to remove; after a toggle this takes away the button with
    // the outdated picture.
    stage_->removeChild(kFavoriteTag);
    stage_->addChild(menuAt(kFavoritePlace, button), 9, kFavoriteTag);
}

// The file follows the mark as it stands when the effect starts.
void UnitInfoLayer::playFavoriteEffect()
{
    Ref<GXSSPlayerKemo> effect = GXSSPlayerKemo::create(
        isFavorite(unit_) ? "unit_favorite_button_0002_anime.ssd" : "unit_favorite_button_0001_anime.ssd", 1);
    // close() refuses while this effect is on the stage, so it must not stay there after its
    // animation.
    effect->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    effect->setPosition(kFavoritePlace);
    stage_->addChild(effect, 10, kFavoriteEffectTag);
}

void UnitInfoLayer::toggleFavorite()
{
    if (isBusy_) return;
    UserCardFavoriteDatabase* marks = UserCardFavoriteDatabase::getInstance();
    isFavorite(unit_) ? marks->setUnFavoriteUserCard(unit_.userCardId)
                      : marks->setFavoriteUserCard(unit_.userCardId);
    addFavoriteButton();
}

// The picture alone, and the way out
// ----------------------------------------------------------------------------------------------------

void UnitInfoLayer::tapPicture()
{
    // A tap during a movement is lost, not kept for later.
    if (isBusy_) return;
    isZoomed_ ? zoomOut() : zoomIn();
}

// The parts are removed, not hidden. The chosen tab survives in activeTab_, so zoomOut() brings
// back the same panel.
void UnitInfoLayer::zoomIn()
{
    isZoomed_ = true;
    for (int tag : {kOverviewTag, kTabBarTag, kPanelTag})
        stage_->removeChild(tag);
    showNewEffects(false);
    movePicture(kLargePicturePlace, 1, {});
}

void UnitInfoLayer::zoomOut()
{
    movePicture(kSmallPicturePlace, kSmallPictureScale, bind(this, [this] {
                    // Cleared only on arrival, so a second effect that starts on the way back
                    // stays hidden until showNewEffects() below. addOverview() also restores the
                    // tabs.
                    isZoomed_ = false;
                    addOverview();
                    showNewEffects(true);
                }));
}

void UnitInfoLayer::movePicture(Point place, float scale, const Callback& arrived)
{
    constexpr float kSeconds = 0.25f;
    // Set before the movement starts, so a second tap can't send the picture elsewhere halfway.
    isBusy_ = true;
    // The order matters: arrived rebuilds the parts first, and only then does isBusy_ fall and let
    // taps through.
    stage_->child(kPictureTag)
        ->run(sequence({eased(together({moveTo(kSeconds, place), scaleTo(kSeconds, scale)}), easeOut(20)),
                        call(arrived), call(bind(this, [this] { isBusy_ = false; }))}));
}

bool UnitInfoLayer::backKey()
{
    GX_independence_log(kLogTrace, "UnitInfoLayer", "keyBackClicked");
    // While the picture stands alone, the first press only shrinks it and the next one closes. The
    // answer is true even when isBusy_ makes the press do nothing.
    isZoomed_ ? tapPicture() : close();
    return true;
}

void UnitInfoLayer::close()
{
    if (isBusy_ || stage_->child(kFavoriteEffectTag)) return;
    // Not cleared again, so a second tap or back key can't run the closing twice.
    isBusy_ = true;
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    closed_();
}
