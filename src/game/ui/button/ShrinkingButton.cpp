#include "game/ui/button/ShrinkingButton.h"

#include "engine/sprite/sprite.h"

using namespace engine;

Ref<MenuItem> createShrinkingButton(const std::string& picture, const Callback& tapped,
                                    const std::string& disabled)
{
    const Ref<Sprite> pressed = Sprite::createOrEmpty(picture);
    pressed->setScale(0.97f);
    Ref<MenuItem> button = MenuItem::create(Sprite::createOrEmpty(picture), pressed,
                                            disabled.empty() ? nullptr : Sprite::create(disabled));
    button->onTap(tapped);
    return button;
}
