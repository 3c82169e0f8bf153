/*
 * Holds the animations of a meeting as children whose tag is also their z, so the cut-in lies over
 * the crack but under the balloon. The two parts of the alert are made at the start and wait,
 * hidden and halted; the cut-in is made when it is needed. The layer does not go from one to the
 * next by itself: the caller asks whether a part still plays, or waits for the seconds given.
 */
#include "quest/start/QuestEncounterLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/tutorial/TutorialPopup.h"

using namespace engine;

namespace {
constexpr TutorialPopup::kNavi kEncounterLesson = 48;
}

Ref<QuestEncounterLayer> QuestEncounterLayer::create()
{
    Ref<QuestEncounterLayer> layer = make<QuestEncounterLayer>();
    layer->initLayer();
    return layer;
}

void QuestEncounterLayer::initLayer()
{
    for (const auto& [tag, file] : {std::pair{kCrack, "quest_encounter_crack_0001_anime_1.ssd"},
                                    std::pair{kBalloon, "quest_encounter_hukidashi_0001_anime_1.ssd"}}) {
        const Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(file, 1);
        // Step 0 holds the player at its beginning until `playAlert` sets 1.
        player->setStep(0);
        player->setVisible(false);
        add(player, tag);
    }
}

void QuestEncounterLayer::add(const Ref<Node>& node, Tag tag)
{
    node->setPosition(View::kCentre);
    addChild(node, tag, tag);
}

bool QuestEncounterLayer::plays(Tag tag) const
{
    const auto* player = child<GXSSPlayerKemo>(tag);
    return player && player->isRun();
}

void QuestEncounterLayer::playAlert()
{
    for (const Tag tag : {kCrack, kBalloon}) {
        // Needs no check for null, as `initLayer` has made both.
        child<GXSSPlayerKemo>(tag)->setStep(1);
        child(tag)->setVisible(true);
    }
}

bool QuestEncounterLayer::isPlayAlert() const
{
    // The two may differ in length; the alert lasts until both are done.
    return plays(kCrack) || plays(kBalloon);
}

float QuestEncounterLayer::playEncounter(int playerId)
{
    GXSSTextureChangeDataKemo change;
    // The walker's picture takes the place of the dummy. The number is not padded: 12 gives
    // "qst_cutin_12.png".
    change.mAdd("qst_cutin_dummy.png", fill("qst_cutin_%d.png", {playerId}));
    const Ref<GXSSPlayerKemo> cutIn =
        GXSSPlayerKemo::create("quest_encounter_cutin_0001_anime_1.ssd", 1, &change);
    // Unlike the alert, it is not halted and needs no further call to play.
    add(cutIn, kCutIn);
    return cutIn->getTotalTime();
}

bool QuestEncounterLayer::isPlayEncounter() const
{
    return plays(kCutIn);
}

void QuestEncounterLayer::setTutorialPopup()
{
    // When no popup is made there is no child, and the methods below then do nothing or give
    // false.
    if (const Ref<TutorialPopup> popup = TutorialPopup::create(kEncounterLesson)) add(popup, kTutorialPopup);
}

bool QuestEncounterLayer::isShowTutorialPopup() const
{
    return child(kTutorialPopup) && child(kTutorialPopup)->isVisible();
}

bool QuestEncounterLayer::showTutorialPopup(float seconds)
{
    auto* popup = child<TutorialPopup>(kTutorialPopup);
    if (!popup || popup->isVisible()) return false;
    // With a delay the result is true although the popup is not up yet; `isShowTutorialPopup`
    // tells when it is.
    if (seconds > 0)
        run(sequence({delay(seconds), call(bind(popup, [popup] { popup->showMessage(); }))}));
    else
        popup->showMessage();
    return true;
}

void QuestEncounterLayer::hideTutorialPopup()
{
    if (auto* popup = child<TutorialPopup>(kTutorialPopup)) popup->hideMessage(false);
}
