#include "quest/rewards/CollectionSheet.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/rewards/StageUtil.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using namespace gorvanApp::ui;

namespace {

enum Z { kPagerZ = 1, kArrowsZ, kLateShadeZ, kNoticeZ, kCompletedZ, kFootZ, kPopupZ = 999 };

constexpr FontDefinition kCaption{.font = "TT_NewCezanne-B",
                                  .size = 12,
                                  .shadow =
                                      FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2}};
constexpr FontDefinition kNotice{.size = 14};

/// By the number of stamps, from one on. A sheet has no room for more than five.
struct StampLayout {
    float scale;
    Point places[5];
};
constexpr StampLayout kLayouts[] = {
    {1, {{0, 0}}},
    {1, {{-60, 20}, {60, 20}}},
    {0.9f, {{0, 65}, {-55, -30}, {55, -30}}},
    {0.9f, {{-55, 65}, {55, 65}, {-55, -30}, {55, -30}}},
    {0.8f, {{-55, 65}, {55, 65}, {-90, -30}, {0, -30}, {90, -30}}},
};

void addGlitter(const Node* stamp)
{
    put(stamp->parent(), GXSSPlayerKemo::create("quest_collectsheet_kira_anime.ssd", 0), stamp->position());
}

} // namespace

CollectionSheet::CollectionSheet() : ModalLayer({}) {}

void CollectionSheet::show(Node* parent, int tag, float top)
{
    DungeonData::ResultData& result = DungeonData::sharedData().getResultData();
    sheets_ = result.collectionSheets;
    isCompletedNow_ = std::exchange(result.collectionSheetCompleteNow, false);
    lift_ = std::trunc(top - 400);

    mShowBackground();
    mShowTitle(top);
    addPages();
    addArrows();
    addBackButton();
    takeInput(parent);
    parent->addChild(this, kPopupZ, tag);
    if (activeStamp_) doAnimate();
}

void CollectionSheet::closeCollectionSheet()
{
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    closed_();
}

void CollectionSheet::mShowBackground()
{
    const Ref<ColorLayer> shade = ColorLayer::create(kBlack, isCompletedNow_ ? 0 : 192);
    addChild(shade);
    shade_ = shade;
    put(this, "qst_4collection_sheet.png", View::kCentre + Point{0, lift_});
}

void CollectionSheet::mShowTitle(float top)
{
    Sprite* title = put(this, "qst_4collection_ttl.png", {0, top}, Anchor::kUpperLeft);
    counter_ = put(title, KemoLabelTTF::create("", kCaption), {160, 5 + middleOf(title).y});
    showCounter(0);
}

void CollectionSheet::addPages()
{
    const Ref<CXHorizontalPager> pager = CXHorizontalPager::create(View::kDesign);
    addChild(pager, kPagerZ);
    for (const Sheet& sheet : sheets_)
        pager->addItem(createPage(sheet));
    pager->registerEventListener(this);
    pager_ = pager;
}

Ref<Node> CollectionSheet::createPage(const Sheet& sheet)
{
    Ref<Node> page = Node::create();
    page->setContentSize({320, 240});
    addStamps(page, sheet);
    if (std::ranges::all_of(sheet.stages, &Sheet::StageInfo::cleared))
        put(page, "qst_4collection_complete.png", {90, lift_ + 100});

    Sprite* plate = put(page, "qst_4collection_reward_base.png", {160, -110});
    const float middle = middleOf(plate).y;
    put(plate, StageUtil::createRewardIconSprite(sheet.reward), {40, middle - 2});
    put(plate, KemoLabelTTF::create(sheet.text, kCaption), {70, middle}, Anchor::kLeft);
    return page;
}

void CollectionSheet::addStamps(Node* page, const Sheet& sheet)
{
    const size_t count = std::min(sheet.stages.size(), std::size(kLayouts));
    for (size_t i = 0; i < count; ++i) {
        const Sheet::StageInfo& stage = sheet.stages[i];
        const StampLayout& layout = kLayouts[count - 1];
        const bool isActive = isCompletedNow_ && stage.id == MapPlace::sGetLastContentId();
        const std::string stamped = fill("qst_4collection_stage_%d.png", {stage.id});
        const std::string locked = fill("qst_4collection_stage_%d_lock.png", {stage.id});
        Sprite* stamp =
            put(page, stage.cleared && !isActive ? stamped : locked, Point{160, lift_} + layout.places[i]);
        stamp->setScale(layout.scale);
        if (isActive) {
            activeStamp_ = stamp;
            activePicture_ = stamped;
        } else if (isCompletedNow_) {
            addGlitter(stamp);
        }
    }
}

void CollectionSheet::addArrows()
{
    const auto arrow = [this](const char* picture, float x, int step) {
        Ref<MenuItem> item = MenuItem::create(picture, picture);
        if (Node* pressed = item->selectedPicture()) pressed->setScale(0.95f);
        item->onTap(bind(this, [this, step] { turnPage(step); }));
        item->setPosition(x, 267);
        UIAnimation::pointThisWayX(item, 4 * static_cast<float>(step));
        return item;
    };
    addChild(MenuSpriteButtonKemo::create(
                 {arrow("cmn_arrow_left.png", 10, -1), arrow("cmn_arrow_right.png", 310, 1)}),
             kArrowsZ);
}

void CollectionSheet::addBackButton()
{
    const Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
    foot->showBackGround();
    foot->showBackButton(bind(this, &CollectionSheet::closeCollectionSheet));
    addChild(foot, kFootZ);
    UIAnimation::grow(foot);
}

// --- Turning pages

void CollectionSheet::pageIndexChanged(CXPager*, size_t, size_t newIndex)
{
    showCounter(newIndex);
}

void CollectionSheet::showCounter(size_t page)
{
    counter_->setText(fill("コレクションシート %d/%d", {page + 1, sheets_.size()}));
}

void CollectionSheet::turnPage(int step)
{
    const int pages = static_cast<int>(sheets_.size());
    if (pages > 0) pager_->setIndex((pager_->getIndex() + step + pages) % pages, true);
}

// --- A sheet has just been completed

void CollectionSheet::doAnimate()
{
    constexpr float kBeat = 0.5f;
    activeStamp_->run(sequence({
        delay(kBeat),
        fadeOut(kBeat),
        fadeIn(kBeat),
        fadeOut(kBeat),
        call(bind(this, &CollectionSheet::resetActiveTexture)),
        fadeIn(kBeat),
        delay(kBeat),
        call(bind(this, &CollectionSheet::mShowCollectionCompleted)),
    }));
}

void CollectionSheet::resetActiveTexture()
{
    addGlitter(activeStamp_);
    activeStamp_->setTexture(activePicture_);
}

void CollectionSheet::mShowCollectionCompleted()
{
    shade_->setZ(kLateShadeZ);
    shade_->run(sequence({delay(0.3f), eased(fadeTo(0.8f, 165), expoInOut)}));

    GXSSPlayerKemo* words = put(this, GXSSPlayerKemo::create("quest_collectsheet_comp_anime.ssd.ssd", 0),
                                {160, 340}, Anchor::kFoot, kCompletedZ);
    words->setOpacity(0);
    words->run(sequence({delay(0.3f), fadeIn(0.5f), call(bind(this, &CollectionSheet::mShowRewardInfo))}));
}

void CollectionSheet::mShowRewardInfo()
{
    Sprite* notice = put(this, Sprite::create(), View::kCentre, Anchor::kCentre, kNoticeZ);
    notice->setContentSize(View::kDesign);

    Sprite* title = put(notice, "cmn_frame_title02.png", {160, 260}, Anchor::kFoot);
    put(title, KemoLabelTTF::create("コレクション報酬", "TT_NewCezanne-B", 15), {160, 10}, Anchor::kFoot);
    put(notice, "cmn_frame_middle.png", {160, 260}, Anchor::kTop)->setScaleY(280);
    for (const Sheet& sheet : sheets_) {
        put(notice, StageUtil::createRewardIconSprite(sheet.reward), {160, 230}, Anchor::kTop);
        put(notice, KemoLabelTTF::create(fill("%sを", {sheet.text}), kNotice), {160, 184}, Anchor::kFoot)
            ->shortenWidth(12 * kNotice.size);
    }
    put(notice, KemoLabelTTF::create("メッセージBOXにお送りしました。", kNotice), {160, 165}, Anchor::kFoot);
    put(notice, "cmn_frame_under.png", {160, 120}, Anchor::kTop);
    const Ref<MenuItemSpriteButton> close =
        MenuItemSpriteButton::create("cmn_close_btn.png", bind(this, &CollectionSheet::closeCollectionSheet));
    close->setPosition(160, 125);
    notice->addChild(MenuSpriteButtonKemo::create({close}));

    notice->setDimsChildren(true);
    notice->setScale(0.2f);
    notice->run(together({eased(scaleTo(0.5f, 1), elasticOut(1.2f)), fadeIn(0.4f)}));
}
