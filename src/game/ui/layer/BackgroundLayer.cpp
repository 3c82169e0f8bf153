/*
 * Centres a screen's picture in the view and, when the last one shown was different, lays that one
 * below and fades the new one in over it. The last picture and its scale are statics shared by all
 * screens, so create reads them before it overwrites them.
 */
#include "game/ui/layer/BackgroundLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/sprite.h"

using namespace engine;

std::string BackgroundLayer::sImageName;
float BackgroundLayer::sImageScale = 1;

Ref<BackgroundLayer> BackgroundLayer::create(const std::string& picture, float scale, float fadeSeconds)
{
    Ref<BackgroundLayer> layer = make<BackgroundLayer>();
    // With nothing remembered yet, the same picture again or no fade time, one sprite is enough. A
    // different scale alone doesn't start a fade.
    const bool turns = !sImageName.empty() && sImageName != picture && fadeSeconds > 0;
    if (turns) layer->addPicture(sImageName, sImageScale);
    Ref<Node> ground = layer->addPicture(picture, scale);
    if (turns) ground->run(fadeIn(fadeSeconds));
    layer->picture_ = picture;
    layer->scale_ = scale;
    setImageName(picture, scale);
    return layer;
}

Ref<BackgroundLayer> BackgroundLayer::create(BG_IMAGE ground)
{
    // Indexed by the value of BG_IMAGE, so the order must follow the enum: kGasha is 5 and takes
    // the sixth entry.
    static constexpr const char* kPictures[] = {
        "cmn_bg_0002.png",
        "cmn_bg_0002.png",
        "myp_bg.png",
        "festival_bg_0001.png",
        "festival_bg_0002.png",
        "gasha_background.png",
        "stage_clear_count_bg.png",
        "point_event_background.png",
        "defeat_event_background.png",
        "cmn_bg_spcpn.png",
        "cmn_bg_qst_4home.png",
        "cmn_bg_qst_4home.png",
        "UI_platinumring_exchange_BG.png",
        "bg_cpn_customunit.png",
        "unit_ui_team_paper_bg_01.png",
        "unit_ui_team_paper_bg_02.png",
        "automatic_favorite_frame.png",
    };
    return create(kPictures[static_cast<size_t>(ground)]);
}

void BackgroundLayer::setImageName(const std::string& picture, float scale)
{
    sImageName = picture;
    sImageScale = scale;
}

Ref<Node> BackgroundLayer::addPicture(const std::string& picture, float scale)
{
    Ref<Sprite> ground = Sprite::createOrEmpty(picture);
    ground->setPosition(View::kCentre);
    ground->setScale(scale);
    addChild(ground);
    return ground;
}
