/*
 * Moves and scales one picture from step to step while a second copy of it waits unseen. When the
 * steps run out, the two swap tags and cross-fade, so `kFront` stays the tag of the one that
 * moves. An empty `mSteps` means that no pictures were made, and `nextStep` checks it before it
 * touches them.
 */
#include "quest/start/QuestBackLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

using namespace engine;

Point QuestBackLayer::NodeData::inPoints() const
{
    // A position of (0.5, 0.5) is the middle of the design size.
    return {View::kDesign.width * position.x, View::kDesign.height * position.y};
}

Ref<QuestBackLayer> QuestBackLayer::create(int backgroundId)
{
    Ref<QuestBackLayer> layer = make<QuestBackLayer>();
    layer->initLayer(backgroundId);
    return layer;
}

void QuestBackLayer::initLayer(int backgroundId)
{
    const std::optional<JSON::Parser> index = JSON::parseFile("quest_bg_index.json");
    if (!index) return;
    JSON::FieldReader(index->getRoot())("steps", mSteps, [](JSON::Value json, NodeData& step) {
        const JSON::FieldReader read(json);
        read("point_x", step.position.x);
        read("point_y", step.position.y);
        read("scale", step.scale);
    });
    // Two are needed because each round starts at step 0 and moves to step 1.
    if (mSteps.size() < 2) return mSteps.clear();

    mFileName = index->getRoot().getValue(fill("files/%04d", {backgroundId})).asString();
    findOrCreateBySprite(kFront, mSteps.front());
    findOrCreateBySprite(kBehind, mSteps.front()).setOpacity(0);
}

Node& QuestBackLayer::findOrCreateBySprite(Tag tag, const NodeData& step)
{
    if (!child(tag)) addChild(Sprite::createOrEmpty(mFileName), 0, tag);
    Node& picture = *child(tag);
    picture.setPosition(step.inPoints());
    picture.setScale(step.scale);
    return picture;
}

void QuestBackLayer::setRunActionData(Tag tag, float seconds, const NodeData& step)
{
    child(tag)->run(together({moveTo(seconds, step.inPoints()), scaleTo(seconds, step.scale)}));
}

void QuestBackLayer::nextStep(float seconds)
{
    if (mSteps.empty()) return;
    // With three steps the calls lead to 1, 2, then 1 again. The swap has to come first, so that
    // the move below takes the fresh picture.
    if (++mStepIndex == mSteps.size()) beginAgain(seconds);
    setRunActionData(kFront, seconds, mSteps[mStepIndex]);
}

void QuestBackLayer::beginAgain(float seconds)
{
    Node& old = *child(kFront);
    // Looked up before the tags are swapped; afterwards `kBehind` would also be the old picture's
    // tag.
    Node& fresh = findOrCreateBySprite(kBehind, mSteps.front());
    old.setTag(kBehind);
    fresh.setTag(kFront);

    old.setOpacity(255);
    old.run(sequence({fadeOut(0.4f * seconds), hide()}));
    fresh.setOpacity(0);
    // A picture that was faded out in an earlier round is still hidden.
    fresh.setVisible(true);
    // For 2 seconds, the old picture is gone after 0.8 and this one is full after 1.2.
    fresh.run(fadeIn(0.6f * seconds));
    mStepIndex = 1;
}
