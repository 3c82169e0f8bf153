// What the list stands on: a ground with the stage's title, or the page of a side map.

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/config/GlitterInfo.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/QuestBackground.h"
#include "quest/map/StageListState.h"
#include "quest/rewards/StageDetailLayer.h"
#include "quest/select/QuestSelectScene.h"
#include "quest/select/QuestStageIndexLayer.h"

#include <cmath>

using namespace engine;

namespace {

constexpr FontDefinition kTitle{
    .font = "TT_TelopMin-H",
    .size = 16,
    .align = Align::Left,
    .shadow = FontDefinition::Shadow{.offset = {1.5f, -1.5f}, .opacity = 0.55f, .blur = 0}};

constexpr float kDrawerShut = 295, kDrawerOpen = 205;

} // namespace

void QuestStageIndexLayer::mShowBackGround()
{
    addChild(QuestBackground::createForQuestList(spot_));
    const bool isSpecial = partId_ == StagePart::kSpecial || partId_ == StagePart::kTicket;
    const float lift = isSpecial ? 4 : 0;
    Node* plate = put(this, isSpecial ? "stageTitleChar_special.png" : "stageTitleChar_nomal_sinario.png",
                      {160, 434 - lift});
    put(plate, KemoLabelTTF::create(spot_.title, kTitle), {18, 19.5f + lift}, Anchor::kLeft)
        ->shortenWidth(220);
}

void QuestStageIndexLayer::mShowMapBackGround()
{
    const int image = spot_.backgroundImageId;
    Node* picture = put(this, fill("qst_%dselect_bg_%d.png", {partId_, image}), {0, 480}, Anchor::kUpperLeft);
    put(picture, fill("myp_chara_%d.png", {spot_.cardNumber}), {0, picture->contentSize().height},
        Anchor::kUpperLeft)
        ->setScale(0.8f);

    const float height =
        put(this, fill("qst_%dselect_base.png", {partId_}), {0, 0}, Anchor::kLowerLeft)->contentSize().height;
    put(this, fill("qst_%dselect_base_ttl.png", {partId_}), {0, height - 40}, Anchor::kLowerLeft, kPlatesZ);
    put(this, fill("qst_%dselect_ttl_%d.png", {partId_, image}), {10, height - 10}, Anchor::kLowerLeft,
        kPlatesZ);

    if (screen_.mDrawArrowJudge()) addArrows();
    if (partId_ != StagePart::kAnime4) return;
    mShowToogleMenu(height);
    addGlitter(picture);
}

// --- From stage to stage

void QuestStageIndexLayer::addArrows()
{
    struct Arrow {
        const char* picture;
        float x;
        int direction;
    };
    Node* menu = put(this, Menu::create(), {0, 0});
    for (const Arrow& arrow : {Arrow{"arrow_left.png", 10, -1}, Arrow{"arrow_right.png", 310, 1}}) {
        MenuItem* button = put(menu, MenuItem::create(arrow.picture), {arrow.x, 365});
        button->onTap(bind(this, [this, arrow] { screen_.stepToStage(arrow.direction); }));
        UIAnimation::pointThisWayX(button, 4.f * static_cast<float>(arrow.direction));
    }
}

int QuestStageIndexLayer::mSlideGesture(Point now, Point before)
{
    const auto isOnPicture = [](Point place) { return place.y >= 300 && place.y <= 470; };
    const Point way = now - before;
    if (!isOnPicture(now) || !isOnPicture(before) || std::abs(way.y) > 2.5f || std::abs(way.x) <= 12)
        return 0;
    return way.x < 0 ? 1 : -1;
}

void QuestStageIndexLayer::touchesMoved(const Touches& touches)
{
    if (!StagePart::isAnime(partId_)) return;
    if (const int direction = mSlideGesture(touches.front()->location(), touches.front()->previous()))
        screen_.stepToStage(direction);
}

// --- The first side map

void QuestStageIndexLayer::addGlitter(Node* picture)
{
    if (StageListState::sGlitterCount <= 0 || StageListState::sIsArchivedStage(spot_.stageId)) return;
    const std::optional<Point> place = GlitterInfo::getInstance()->getPosition(spot_.stageId);
    if (!place) return;
    glitter_ = put(picture, Node::create(), *place);
    glitter_->addChild(GXSSPlayerKemo::create("quest_map_kira_anime.ssd", 0));
    glitter_->addChild(
        Guide::createTapArea(bind(this, &QuestStageIndexLayer::executeFindGlitter), {-10, -10, 20, 20}));
}

void QuestStageIndexLayer::executeFindGlitter()
{
    --StageListState::sGlitterCount;
    std::exchange(glitter_, nullptr)->remove();
    screen_.executeFindGlitter(spot_.stageId);
}

/// A drawer at the right edge, with the buttons for the collection and for the stage's story.
void QuestStageIndexLayer::mShowToogleMenu(float baseHeight)
{
    drawer_ =
        put(this, "qst_4select_btnbase.png", {kDrawerShut, baseHeight + 5}, Anchor::kLowerLeft, kButtonsZ);
    drawer_->setScale(0.9f);
    const float y = middleOf(drawer_).y;

    Node* buttons = put(drawer_, MenuSpriteButtonKemo::create(), {0, 0});
    put(buttons,
        MenuItemSpriteButton::create("qst_4select_btn_collection.png",
                                     bind(&screen_, &QuestSelectScene::requestCollectionSheetData)),
        {60, y});
    put(buttons,
        MenuItemSpriteButton::create("qst_4select_btn_detail.png",
                                     bind(this, &QuestStageIndexLayer::mShowStageDetailLayer)),
        {105, y});
    showHandle("qst_4select_arrow_open.png");
}

/// Always a new one: the second half of a double tap is for the old one, and not for what slides under the
/// finger.
void QuestStageIndexLayer::showHandle(const char* picture)
{
    if (handle_) handle_->remove();
    handle_ = put(drawer_, Menu::create(), {0, 0});
    MenuItem* handle = put(handle_, MenuItem::create(picture), {8, middleOf(drawer_).y}, Anchor::kLeft);
    handle->setContentSize({30, 63});
    handle->onTap(bind(this, &QuestStageIndexLayer::toogleAction));
}

void QuestStageIndexLayer::toogleAction()
{
    const Point place = drawer_->position();
    const bool isOpen = place.x < kDrawerShut;
    drawer_->run(moveTo(0.2f, {isOpen ? kDrawerShut : kDrawerOpen, place.y}));
    showHandle(isOpen ? "qst_4select_arrow_open.png" : "qst_4select_arrow_close.png");
}

void QuestStageIndexLayer::mShowStageDetailLayer()
{
    StageDetailLayer::create()->show(&screen_, spot_);
}
