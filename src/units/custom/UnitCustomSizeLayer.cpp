#include "units/custom/UnitCustomSizeLayer.h"

#include "units/custom/UnitCustomMedalEditLayer.h"

using namespace engine;

bool UnitCustomSizeLayer::init()
{
    showContents();
    return UnitCustomBaseLayer::init();
}

void UnitCustomSizeLayer::showContents()
{
    showListView(kTypes.size(), {.item = {312, 105},
                                 .view = {320, 670},
                                 .place = {0, -336},
                                 .left = 4,
                                 .bottom = 460,
                                 .scrolls = false});
}

void UnitCustomSizeLayer::refresh(bool isNew)
{
    if (isNew) return showContents();
    // The slider under the finger stays.
    for (const auto& editor : editors_)
        if (editor) editor->refresh();
}

void UnitCustomSizeLayer::requestedShowItem(gorvanApp::ui::CXVirtualListView*, size_t index, Node* node)
{
    node->removeAllChildren();
    const Ref<UnitCustomMedalEditLayer> editor = make<UnitCustomMedalEditLayer>(kTypes.at(index), delegate());
    node->addChild(editor);
    editors_.at(index) = editor;
}
