/*
 * Holds what the pages of single quests have in common: fetching the chosen quest, building shared
 * parts and leaving for the next screen. initScene sets the order, so that a derived page's mShow
 * finds the gate, the bars and quest_ ready; mShow then raises the curtain itself with
 * mFadeInEasily. Both ways out go through mFadeOutEasily and open their screen from its callback.
 */
#include "quest/modes/QuestDescriptionScene.h"

#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/QuestBackground.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"

using namespace engine;

// --- Building

void QuestDescriptionScene::initScene()
{
    initSetGlobalFlame();
    mGetStageMapQuestInfo();
    // Has to come last, since the derived pages choose their pictures, rewards and buttons from
    // quest_.
    mShow();
}

void QuestDescriptionScene::initSetGlobalFlame()
{
    // Made before any button, because mGotoSupporterSelectScene uses it without a check.
    gate_ = QuestGate::create(*this);
    MainFrame::addBars(this, FooterView::kQuests);
    MainFrame::showFoot(this, "common", advice_,
                        bind(this, &QuestDescriptionScene::mReturnToQuestSelectScene));
}

void QuestDescriptionScene::mGetStageMapQuestInfo()
{
    // Without a last quest a default one is used, so the page can still be built. The details are
    // read from JSON only if this quest doesn't have them yet.
    quest_ = QuestChoice::lastQuest().value_or(StageMapQuestInfo());
    if (!StageMapData::SMI_isQuestInfoAlreadyRead(quest_)) StageMapData::SMI_readAQuestInfoFromJSON(quest_);
}

void QuestDescriptionScene::showTitle()
{
    addChild(BackgroundLayer::create(QuestBackground::kSpecial, QuestBackground::kScale, 0));
    addTitle(this);
}

void QuestDescriptionScene::addTitle(Node* parent)
{
    constexpr FontDefinition kTitle{.font = "TT_TelopMin-H",
                                    .size = 16,
                                    .shadow =
                                        FontDefinition::Shadow{.offset = {1.5f, -1.5f}, .opacity = 0.55f}};
    Node* plate = put(parent, "stageTitleChar_special.png", View::kCentre + Point{0, 190});
    // put returns the label, which is then limited to a width of 220 so that a long title stays on
    // its plate.
    put(plate, KemoLabelTTF::create(quest_.title, kTitle), {18, 23.5f}, Anchor::kLeft)->shortenWidth(220);
}

Node* QuestDescriptionScene::addPanel(const std::string& picture, Point middle)
{
    Node* panel = put(this, Sprite::create(picture), middle);
    // The panel can be null, and is then returned as it is; a page has to check it before adding
    // rewards.
    if (panel) UIAnimation::sliding(panel, 0.45f);
    return panel;
}

MenuItemSpriteButton* QuestDescriptionScene::addButton(Node* parent, const char* picture, Point place,
                                                       const Callback& tapped)
{
    // Each button gets a menu of its own, which the parent keeps. The returned pointer owns
    // nothing and is good only while that menu stays in place.
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    parent->addChild(menu);
    return put(menu, MenuItemSpriteButton::create(picture, tapped), place);
}

void QuestDescriptionScene::addChallengeButton(Node* parent, Point place)
{
    addButton(parent, "qst_btn_challenge.png", place,
              bind(this, &QuestDescriptionScene::mGotoSupporterSelectScene));
}

void QuestDescriptionScene::addBorderButtons(Node* panel, const Callback& showRewards, const char* help)
{
    // The negative height puts this button below the panel's lower edge; the other two lie on the
    // panel.
    addChallengeButton(panel, {160, -15});
    addButton(panel, "qst_complete_item_popup_dropitem01_hr.png", {40, 35}, showRewards)->setScale(0.5f);
    // The callback keeps the pointer and not the text, so `help` has to outlive the page, as a
    // string literal does.
    addButton(panel, "btn_help.png", {78, 34},
              bind(this, [this, help] { HelpImageLayer::create(help)->showHelp(this); }))
        ->setScale(0.8f);
}

void QuestDescriptionScene::mFadeInEasily()
{
    Curtain::rise(this, 0.4f, {}, 0.2f);
}

// --- The ways out

void QuestDescriptionScene::mGotoSupporterSelectScene()
{
    // The gate is asked before the fade, so when it refuses, the curtain stays up and the page
    // remains.
    if (gate_->admits(quest_))
        mFadeOutEasily(bind(this, [] { ScreenRegister::open("QuestSupporterSelectScene"); }));
}

void QuestDescriptionScene::mReturnToQuestSelectScene()
{
    mFadeOutEasily(bind(this, [this] { mFadeOutCompletedCallback_QUESTSELECTSCENE(); }));
}

void QuestDescriptionScene::mFadeOutCompletedCallback_QUESTSELECTSCENE()
{
    ScreenRegister::open("QuestSelectScene");
}

void QuestDescriptionScene::mFadeOutEasily(const Callback& faded)
{
    // The curtain falls below the bars and doesn't cover the foot, which therefore shrinks away by
    // itself.
    Curtain::fall(this, 0.5f, Curtain::kBelowBars, faded);
    UIAnimation::shrink(MainFrame::foot(this));
}
