#include "home/main/MyPagePopup.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/core/time/Clock.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "home/main/MyPageScene.h"

#include <map>

using namespace engine;

namespace {

constexpr Point kOutside{-320, 0};
constexpr float kSlideSeconds = 0.5f;
constexpr float kStaySeconds = 6;
constexpr float kSecondsBetween = 6.5f;
constexpr float kWidestTitle = 110;

/// How often each topic was shown since the app was started.
std::map<std::string, int32_t>& showings()
{
    static std::map<std::string, int32_t> counts;
    return counts;
}

bool isWanted(const HomeTopic& topic)
{
    if (topic.viewRepeat > 0 && showings()[topic.id] >= topic.viewRepeat) return false;
    return !topic.shownUntilTapped || !PersonalDatabase::getInstance()->isMyPagePopupID(topic.id);
}

/// Only then it counts as shown: its turn may come after the player has gone elsewhere.
Ref<Action> slideIn(const std::string& id)
{
    return sequence({call([id] { ++showings()[id]; }), eased(moveBy(kSlideSeconds, -kOutside), easeOut(2))});
}

Ref<Action> slideOut()
{
    return eased(moveBy(kSlideSeconds, kOutside), easeIn(2));
}

void close(Node* topic)
{
    topic->stopActions();
    UIAnimation::fadeOut(topic, 0.2f);
    topic->run(sequence({eased(scaleTo(0.4f, 0), expoInOut), removeSelf()}));
}

} // namespace

MyPagePopup::MyPagePopup()
    : ModalLayer({.startScale = 1, .fadeInSeconds = 0, .endScale = 0, .shrinkSeconds = 0.4f})
{
}

bool MyPagePopup::init()
{
    if (const auto file = JSON::parseFile("home_topic_ui.json")) {
        const int64_t frog = PersonalDatabase::getInstance()->userAction().frogRetentionTime;
        float startDelay = 0;
        for (const HomeTopic& topic : HomeTopic::read(file->getRoot(), gorvanBase::Clock::seconds(), frog)) {
            if (!isWanted(topic)) continue;
            add(topic, startDelay);
            startDelay += kSecondsBetween;
        }
    }
    return ModalLayer::init();
}

void MyPagePopup::add(const HomeTopic& topic, float startDelay)
{
    const bool isPopup = topic.type == HomeTopic::Type::Popup;
    Ref<Layer> layer = isPopup ? makePopup(topic) : makeButton(topic);
    layer->setPosition(kOutside);
    if (topic.stays || isPopup) // which locks the screen until it's closed
        layer->run(slideIn(topic.id));
    else
        layer->run(
            sequence({delay(startDelay), slideIn(topic.id), delay(kStaySeconds), slideOut(), removeSelf()}));
    addChild(layer, kPlace);
    if (isPopup)
        ++openPopups_;
    else
        buttons_.emplace_back(layer);
}

Ref<Layer> MyPagePopup::makeButton(const HomeTopic& topic)
{
    Ref<Sprite> picture = Sprite::createOrEmpty(topic.picture);
    const FontDefinition looks{.size = topic.fontSize,
                               .shadow =
                                   FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 0}};
    Ref<KemoLabelTTF> title = KemoLabelTTF::create(topic.title, looks);
    title->setAnchor(0, 0);
    title->setPosition(topic.titlePlace);
    title->shortenWidth(kWidestTitle);
    picture->addChild(title);

    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        picture, bind(this, [this, topic](MenuItemSpriteButton* tapped) { buttonCallback(topic, tapped); }));
    button->setPosition(topic.place);
    return MenuSpriteButtonKemo::create({button});
}

Ref<Layer> MyPagePopup::makePopup(const HomeTopic& topic)
{
    Ref<Layer> layer = Layer::create();
    Ref<Sprite> picture = Sprite::createOrEmpty(topic.picture);
    picture->setPosition(View::kCentre);
    layer->addChild(picture);

    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        "cmn_close_btn.png",
        bind(this, [this, topic](MenuItemSpriteButton* tapped) { buttonCallback(topic, tapped); }));
    button->setPosition(View::kCentre.x, button->contentSize().height);
    layer->addChild(MenuSpriteButtonKemo::create({button}), 1, kPopupTag);
    return layer;
}

void MyPagePopup::showPopup(Node* parent, int z, int tag)
{
    if (openPopups_ > 0) {
        takeInput(parent, kPopupTag);
        setButtonsTouchable(false);
    }
    parent->addChild(this, z, tag);
}

// Taps
// ----------------------------------------------------------------------------------------------------

void MyPagePopup::buttonCallback(const HomeTopic& topic, MenuItemSpriteButton* button)
{
    PersonalDatabase::getInstance()->setMyPagePopupID(topic.id);
    Node* menu = button->parent();
    if (topic.type == HomeTopic::Type::Popup)
        closePopup(menu->parent());
    else if (topic.actionType == HomeTopic::kClose)
        close(menu);
    else if (topic.hidesWhenTapped)
        button->setVisible(false);
    if (topic.actionType != HomeTopic::kClose && topic.gotoScene == "frog") MyPageScene::goQuestEventScene();
}

void MyPagePopup::closePopup(Node* popup)
{
    if (--openPopups_ == 0) {
        giveTouchesBack();
        giveBackKeyBack();
        setButtonsTouchable(true);
    }
    close(popup);
}

void MyPagePopup::setButtonsTouchable(bool touchable)
{
    for (Layer* button : buttons_)
        if (button) button->setTouchable(touchable);
}
