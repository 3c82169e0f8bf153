#include "quest/stages/AnimeQuestUI4.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/ui/GXListView.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/UtilFunc_sprites.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapInfo.h"
#include "quest/stages/StageListScene.h"

#include <algorithm>

using namespace engine;

namespace {

enum Z { kHostZ = 30, kSignsZ, kTalkZ, kStripZ, kBoardZ };
enum EventType { kGlitter = 1, kFountain = 2 };

constexpr float kTextWidth = 150;
constexpr float kTalkSeconds = 0.1f;

} // namespace

bool AnimeQuestUI4::init()
{
    const std::optional<MapInfo> map = AnimeStageStrip::findMap(StagePart::kAnime4);
    if (!map) {
        addGround("cmn_bg_map4quest.png");
        addGround("cmn_bg_map4quest_cover.png");
        return Layer::init();
    }
    addGround("qst_4home_bg.png");
    host_ = put(this, "qst_4home_bg_chara.png", {-50, -20}, Anchor::kLowerLeft, kHostZ);
    talk_ = MapTalk(map->notices);
    if (talk_.line()) mCreateCharacterTalkWindow();
    if (talk_.information()) addBoard(*talk_.information());
    addSigns();
    readEvents(*map);

    const Ref<AnimeStageStrip> strip = AnimeStageStrip::create(StagePart::kAnime4, *map, chosen_);
    addChild(strip, kStripZ);
    strip_ = strip;
    setTouchable(true);
    return Layer::init();
}

void AnimeQuestUI4::addGround(const char* picture)
{
    put(this, picture, View::kCentre)->setScale(2);
}

void AnimeQuestUI4::addBoard(const std::string& text)
{
    Sprite* board = put(this, "qst_4home_base_info.png", {100, 190}, Anchor::kCentre, kBoardZ);
    put(board, KemoLabelTTF::create(text, {.font = "TT_TelopMin-H", .size = 9, .align = Align::Left}),
        {8, 35}, Anchor::kUpperLeft)
        ->shortenWidth(kTextWidth);
}

void AnimeQuestUI4::addSigns()
{
    addSign("qst_4home_menu_collection.png", {41, 10},
            bind(&screen_, &StageListScene::requestCollectionSheetData));
    addSign("qst_4home_menu_bluestamp.png", {79, -35},
            bind(&screen_, &StageListScene::gotoBlueStampExchangeScene));
    addSign("qst_4home_menu_help.png", {79, 55}, bind(this, &AnimeQuestUI4::mHelpButtonCallback));
    fountainSign_ =
        addSign("qst_4home_menu_event.png", {117, 10}, bind(&screen_, &StageListScene::gotoQuestEventScene));
}

Sprite* AnimeQuestUI4::addSign(const char* picture, Point offset, const Callback& tapped)
{
    Sprite* sprite = put(this, picture, View::kCentre + offset, Anchor::kCentre, kSignsZ);
    signs_.push_back({sprite, picture, tapped});
    return sprite;
}

/// The glitter is for the stages' own screen.
void AnimeQuestUI4::readEvents(const MapInfo& map)
{
    size_t frogs = 0;
    for (const MapInfo::Event& event : map.events) {
        if (event.eventType == kFountain) frogs = std::max(frogs, event.effectNumbers.size());
        if (event.eventType != kGlitter) continue;
        StageListState::sGlitterCount = static_cast<int>(event.remainingCount);
        StageListState::sGlitterEventId = event.id;
        StageListState::sSetArchivedStages(event.achievedStageIds);
    }
    resetAnimeSPEventBudge(static_cast<int>(frogs));
}

void AnimeQuestUI4::resetAnimeSPEventBudge(int frogs)
{
    if (!fountainSign_) return;
    fountainSign_->removeAllChildren();
    if (frogs > 0) put(fountainSign_, CountBadge::create(frogs), middleOf(fountainSign_) * 1.5f);
}

// --- Touches

void AnimeQuestUI4::touchesBegan(const Touches& touches)
{
    if (touches.size() != 1 || isPressing_) return;
    const Touch* touch = touches.front();
    const auto isOn = [place = toLocal(touch->location())](const Node* node) {
        return node && node->bounds().contains(place);
    };
    for (const Sign& sign : signs_)
        if (isOn(sign.sprite) && UtilFunc::spriteTouchCheckPNG(touch, sign.sprite, sign.picture))
            return press(sign);

    if (isOn(talkWindow_)) return closeTalkWindow();
    if (isOn(strip_)) return;
    isOn(host_) ? TalkCharacterCallback() : closeTalkWindow();
}

void AnimeQuestUI4::press(const Sign& sign)
{
    isPressing_ = true;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    const Callback released = bind(this, [this, tapped = sign.tapped] {
        isPressing_ = false;
        if (isTouchable()) tapped(); // not when something else was chosen meanwhile
    });
    UtilButtonAnimationObject::mRunPushDownButtonAnimation(sign.sprite, call(released),
                                                           UtilButtonAnimationObject::kPressAndRelease);
}

void AnimeQuestUI4::mHelpButtonCallback()
{
    const Ref<GXListView> text = GXListView::create({20, 410}, {320, 340});
    text->setMargin(0, 0, 20, 0);
    text->setItemIntervalV(3);
    text->addItem(Sprite::createOrEmpty("qst_4home_help_contents.png"));
    text->buildListView();
    HelpImageLayer::create("qst_4home_help.png")->showHelp(&screen_, text);
}

// --- The host

void AnimeQuestUI4::mCreateCharacterTalkWindow()
{
    talkWindow_ = put(this, "qst_4home_txbase.png", {120, 340}, Anchor::kLeft, kTalkZ);
    talkLabel_ = put(talkWindow_, KemoLabelTTF::create("", "TT_TelopMin-B", 12), {100, 36});
    showLine();
    talkWindow_->setScale(0);
    talkWindow_->run(scaleTo(kTalkSeconds, 1));
}

void AnimeQuestUI4::showLine()
{
    talkLabel_->setText(*talk_.line());
    talkLabel_->setScale(1);
    talkLabel_->shortenWidth(kTextWidth);
}

void AnimeQuestUI4::closeTalkWindow()
{
    if (!talkWindow_) return;
    std::exchange(talkWindow_, nullptr)->run(sequence({scaleTo(kTalkSeconds, 0), removeSelf()}));
    talkLabel_ = nullptr;
}

void AnimeQuestUI4::TalkCharacterCallback()
{
    if (!talk_.line()) return;
    talk_.speakAgain();
    talkWindow_ ? showLine() : mCreateCharacterTalkWindow();
}
