#include "game/ui/button/GreyingButton.h"

#include "engine/sprite/sprite.h"

using namespace engine;

Ref<MenuItem> createGreyingButton(const std::string& picture, const Callback& tapped)
{
    const Ref<Sprite> pressed = Sprite::createOrEmpty(picture);
    pressed->setColour({166, 166, 166});
    Ref<MenuItem> button = MenuItem::create(Sprite::createOrEmpty(picture), pressed);
    button->onTap(tapped);
    button->setEnabled(static_cast<bool>(tapped));
    return button;
}
