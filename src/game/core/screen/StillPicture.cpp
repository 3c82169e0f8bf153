/*
 * Draws the left scene once into a texture and puts that behind the screen's other children, at
 * order -1.
 */
#include "game/core/screen/StillPicture.h"

#include "engine/director/view.h"
#include "engine/render/render_texture.h"

using namespace engine;

Node* showStillPicture(Node* screen, const Ref<Scene>& left)
{
    if (!left) return nullptr;
    const Ref<RenderTexture> picture = RenderTexture::create(View::kDesign);
    picture->setPosition(View::kCentre);
    picture->draw(left);
    screen->addChild(picture, -1);
    return picture;
}
