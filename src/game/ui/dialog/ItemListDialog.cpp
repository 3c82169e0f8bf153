#include "game/ui/dialog/ItemListDialog.h"

#include "framework/ui/GXListView.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Size kLine{210, 12};
constexpr float kDialogHeight = 200;
constexpr FontDefinition kText{.align = Align::Left, .shadow = kStandardShadow};
constexpr FontDefinition kAmount{.colour = {255, 127, 0}, .shadow = kStandardShadow};

Ref<Node> createLine(const std::string& text, const std::string& amount = {}, const std::string& count = {})
{
    constexpr float kGap = 4;
    Ref<Node> line = Node::create();
    line->setContentSize(kLine);
    Ref<KemoLabelTTF> number = KemoLabelTTF::create(amount, kAmount);
    float room = kLine.width - number->contentSize().width;
    if (!count.empty())
        room -= kGap + put(line, KemoLabelTTF::create(count, kText), {kLine.width, 0}, Anchor::kLowerRight)
                           ->contentSize()
                           .width;
    KemoLabelTTF* name = put(line, KemoLabelTTF::create(text, kText), {}, Anchor::kLowerLeft);
    name->shortenWidth(room);
    put(line, number, {name->bounds().width, 0}, Anchor::kLowerLeft);
    return line;
}

} // namespace

Ref<KemoDialog> ItemListDialog::create(const ItemListDialog& contents)
{
    Ref<GXListView> list = GXListView::create({55, 305}, {kLine.width, 95});
    const bool hasNote = !contents.note.empty();
    list->setMargin(hasNote ? 30 : 10, 0, 10, 0);
    list->setItemIntervalV(hasNote ? 0 : 3);
    if (hasNote) {
        list->addItem(createLine(contents.note));
        list->addItem(createLine({}));
    }
    for (const Item& item : contents.items)
        list->addItem(item.amount ? createLine(item.name + "：", std::to_string(*item.amount))
                                  : createLine(item.name, {}, item.count));
    list->buildListView();

    if (contents.noImage.empty())
        return KemoDialog::createDialogMessage(contents.title, contents.warning, contents.yesImage, list,
                                               kDialogHeight);
    return KemoDialog::createDialogMessage(contents.title, contents.warning, contents.yesImage,
                                           contents.noImage, list, kDialogHeight);
}
