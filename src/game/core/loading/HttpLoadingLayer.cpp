#include "game/core/loading/HttpLoadingLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/config/ResourceController.h"
#include "game/core/loading/LoadingIcon.h"

using namespace engine;

namespace {

enum Tag { kIndicator = 1, kTotal = 2, kDone = 3, kMessage = 5 };

constexpr int kVeil = 50;
/// Before everything else that may take touches.
constexpr int kPriority = -1'000'000;
constexpr Point kTextPlace{View::kDesign.width / 2, View::kDesign.height / 2.5f};

std::string number(int value)
{
    return std::to_string(value) + " ";
}

} // namespace

bool HttpLoadingLayer::init()
{
    if (!ColorLayer::init()) return false;
    setTouchMode(TouchMode::Single);
    setTouchPriority(kPriority);
    setTouchable(true);
    setHearsBackKey(true);
    showIndicatorAnimation();
    setFadeInAction();
    return true;
}

void HttpLoadingLayer::showIndicatorAnimation()
{
    Ref<Sprite> icon = createLoadingIcon();
    icon->setScale(0.5f);
    icon->setPosition(View::kCentre);
    addChild(icon, 1, kIndicator);
}

void HttpLoadingLayer::showDownloadAnimation()
{
    removeChild(kIndicator);
    const std::string file = ResourceController::getInstance()->getFileName(ResourceController::kLoading);
    Ref<GXSSPlayerKemo> creature = GXSSPlayerKemo::create(file, 0);
    creature->setPosition(View::kCentre);
    addChild(creature, 1, kIndicator);
}

/// A quick answer comes before anything is seen.
void HttpLoadingLayer::setFadeInAction()
{
    Node* icon = child(kIndicator);
    icon->setVisible(false);
    run(sequence({delay(0.35f), fadeTo(0.6f, kVeil), onNode(icon, sequence({show(), fadeIn(0.5f)}))}));
}

void HttpLoadingLayer::setDownloadQuantity(int total, int done)
{
    removeMessage();
    removeDownloadQuantity();
    Ref<Label> totalLabel = Label::create("/ " + std::to_string(total), "Formal436BT-Regular", 16);
    totalLabel->setAnchor(0, 0.5f);
    totalLabel->setPosition(kTextPlace);
    addChild(totalLabel, 0, kTotal);
    Ref<Label> doneLabel = Label::create(number(done), "Formal436BT-Regular", 16);
    doneLabel->setAnchor(1, 0.5f);
    doneLabel->setPosition(kTextPlace);
    addChild(doneLabel, 0, kDone);
}

void HttpLoadingLayer::updateDownloadCounter(int done)
{
    if (Label* label = child<Label>(kDone)) label->setText(number(done));
}

void HttpLoadingLayer::removeDownloadQuantity()
{
    removeChild(kTotal);
    removeChild(kDone);
}

void HttpLoadingLayer::showMessage(const std::string& text)
{
    removeDownloadQuantity();
    if (Label* label = child<Label>(kMessage)) return label->setText(text);
    Ref<Label> label =
        Label::create(text, "TT_NewCezanne-M", 12, View::kDesign, Align::Centre, VerticalAlign::Middle);
    label->setPosition(kTextPlace);
    addChild(label, 2, kMessage);
}

void HttpLoadingLayer::removeMessage()
{
    removeChild(kMessage);
}
