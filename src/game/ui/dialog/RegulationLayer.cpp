#include "game/ui/dialog/RegulationLayer.h"

#include "engine/director/view.h"
#include "engine/files/files.h"
#include "framework/core/json/Parser.h"
#include "framework/ui/CXLineListView.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr FontDefinition kText{.font = "TT_TelopMin-B",
                               .size = 12,
                               .box = {268, 0},
                               .align = Align::Left,
                               .vertical = VerticalAlign::Top};
constexpr float kHeight = 330;
constexpr float kLeft = 26;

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
    Ref<gorvanApp::ui::CXVerticalListView> list =
        gorvanApp::ui::CXVerticalListView::create({View::kDesign.width - 2 * kLeft, kHeight - 10});
    list->setMargins({.top = 8, .left = 0, .bottom = 8});
    list->setPosition(kLeft, View::kCentre.y - kHeight / 2 + 5);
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
