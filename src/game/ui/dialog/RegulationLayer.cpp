#include "game/ui/dialog/RegulationLayer.h"

#include "engine/files/files.h"
#include "framework/core/json/Parser.h"
#include "framework/ui/CXLineListView.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr FontDefinition kText{.font = "TT_TelopMin-B",
                               .size = 12,
                               .box = {280, 0},
                               .align = Align::Left,
                               .vertical = VerticalAlign::Top};
constexpr float kHeight = 330;
/// From the popup's ribbon down to its button.
constexpr Rect kList{20, 75, 300, 335};

std::string readText(const std::string& file)
{
    const Bytes bytes = Files::read(file).value_or(Bytes());
    gorvanBase::Data::yajlJson::Parser parser;
    parser.parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    return parser.getRoot().getValue("android").asString();
}

} // namespace

Ref<Layer> RegulationLayer::create(const std::string& file)
{
    Ref<Layer> layer = Layer::create();
    Ref<gorvanApp::ui::CXVerticalListView> list = gorvanApp::ui::CXVerticalListView::create(kList.size());
    list->setMargins({.top = 20, .left = 0, .bottom = 20});
    list->setPosition(kList.corner());
    list->addItem(KemoLabelTTF::create(readText(file), kText));
    layer->addChild(list);
    return layer;
}

Ref<CommonPopupLayer> RegulationLayer::show(Node* parent, const std::string& title, const std::string& file)
{
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle(title);
    popup->setLayer(create(file), kHeight, {}, true);
    popup->showPopup(parent);
    return popup;
}
