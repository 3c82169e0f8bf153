/*
 * Hangs a black layer inside a modal one and fades only the black; the modal one holds the input
 * meanwhile.
 */
#include "game/ui/layer/Curtain.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"

using namespace engine;

Node* Curtain::hang(Node* screen, int z, int opacity)
{
    takeInput(screen);
    screen->addChild(this, z);
    const Ref<ColorLayer> cloth = ColorLayer::create(kBlack, opacity, View::kDesign);
    addChild(cloth);
    return cloth;
}

void Curtain::rise(Node* screen, float seconds, const Callback& risen, float wait, int z)
{
    const Ref<Curtain> curtain = make<Curtain>();
    // Touches and back key are returned before risen runs, so it may open something that takes
    // them itself. A Ref to self would make the curtain hold itself through its child's action.
    const Callback end = bind(curtain.get(), [self = curtain.get(), risen] {
        self->giveTouchesBack();
        self->giveBackKeyBack();
        risen();
        self->remove();
    });
    curtain->hang(screen, z, 255)->run(sequence({delay(wait), fadeOut(seconds), call(end)}));
}

void Curtain::fall(Node* screen, float seconds, int z, const Callback& fallen)
{
    make<Curtain>()->hang(screen, z, 0)->run(sequence({fadeIn(seconds), call(fallen)}));
}
