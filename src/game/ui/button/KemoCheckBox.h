#pragma once

#include "engine/ui/menu.h"

/// A check box from the names of its pictures. Its index is 1 while it's ticked.
struct KemoCheckBox {
    static engine::Ref<engine::ToggleItem> create(const std::string& ticked, const std::string& empty,
                                                  int index, const engine::Callback& changed)
    {
        engine::Ref<engine::ToggleItem> box =
            engine::ToggleItem::create({engine::MenuItem::create(empty), engine::MenuItem::create(ticked)});
        box->setIndex(index);
        box->onTap(changed);
        return box;
    }
};
