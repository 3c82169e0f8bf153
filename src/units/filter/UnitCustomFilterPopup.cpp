#include "units/filter/UnitCustomFilterPopup.h"

#include "game/core/config/LiteralReader.h"
#include "game/ui/bar/CustomFilterLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "units/filter/UnitTableFilter.h"

using namespace engine;

void UnitCustomFilterPopup::openOver(const Node* opener, float height, Point place, float raisedBy)
{
    const auto* below = as<CommonPopupLayer>(opener->parent());
    if (!below || below->getClosedButton()) return;
    Ref<CommonPopupLayer> frame = CommonPopupLayer::create();
    frame->setTitleImage(UnitTableFilter::kFrameImage);
    frame->setLayer(this, height, place);
    frame->addContentsPos({0, raisedBy});
    frame->showPopup(below->parent(), below->z() + 1, CommonPopupLayer::kPlace);
}

void UnitCustomFilterPopup::close()
{
    if (frame()) frame()->scaleClose();
}

void UnitCustomFilterPopup::confirmIcon(const CustomFilterConfigData& filter, const Callback& yes)
{
    if (!frame()) return;
    const LiteralReader texts = LiteralReader::create("custom_filter");
    Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitleAndNode(texts.getString("create_dialog_text"),
                                                                      texts.getString("create_dialog_title"),
                                                                      CustomFilterLayer::makeIcon(filter));
    dialog->mSetTarget([yes](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) yes();
    });
    dialog->mShowDialog(frame()->parent());
}
