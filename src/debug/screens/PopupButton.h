#pragma once

#include "engine/text/label.h"
#include "engine/ui/menu.h"

/// "POPUP" near the upper end of a test screen, to see its popup again.
inline engine::Ref<engine::Menu> createPopupButton(const engine::Callback& tapped)
{
    const engine::Ref<engine::MenuItem> item =
        engine::MenuItem::create(engine::Label::create("POPUP", "TT_NewCezanne-M", 32));
    item->setPosition(0, 180); // below the header
    item->onTap(tapped);
    return engine::Menu::create({item});
}
