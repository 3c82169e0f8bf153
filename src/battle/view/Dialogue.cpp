/*
 * Plays a talk as a queue of pages, each in a speaker's frame at the top or the foot of the
 * screen. mSetDialogueIndex loads the queue and builds the first page on a layer of its own; from
 * then on mUpdateDialogue drives it. A touch only sets a flag, which the next update uses up to
 * show another line or, when the page has none left, another page. Lines and pages leave their
 * queues as they are used, so an empty page queue means that the talk is over, whether it was
 * read, skipped or never found.
 */
#include "battle/view/Dialogue.h"

#include "battle/menus/Parts.h"
#include "battle/store/BattleDeckData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

namespace {

constexpr Size kScreen = View::kDesign;
constexpr float kFadeSeconds = 0.3f;
/// So that one tap never skips two lines.
constexpr int kShortestLine = 10;
/// In a frame.
constexpr int kLineTag = 2;

int frameTag(bool isAtTop)
{
    return isAtTop ? 1 : 0;
}

bool standsInTeam(int32_t characterId)
{
    // Only members who are still alive count, and one card can stand for several characters.
    return std::ranges::any_of(BattleDeckData::sharedUserDeck().units, [&](const BattleUnitData& member) {
        return member.state && member.state->currentHp > 0 &&
               std::ranges::count(member.card->allCharacterIds, characterId) > 0;
    });
}

void addSpeaker(Node& frame, int cardNumber, int characterId, bool isAtTop)
{
    const Ref<Sprite> portrait = Sprite::create(gGetPopupTextureName(cardNumber));
    const Ref<Sprite> plate = Sprite::create(fill("battle_telop_unitname_%d.png", {characterId}));
    // Portrait and plate are shown together or not at all.
    if (!portrait || !plate) return;

    portrait->setScale(0.5f);
    const float height = frame.contentSize().height;
    const float plateHeight = plate->contentSize().height;
    if (isAtTop) {
        put(&frame, portrait, {-7, height - 9}, Anchor::kUpperLeft);
        put(&frame, plate, {kScreen.width, height - plateHeight - 21}, Anchor::kLowerRight);
    } else {
        put(&frame, portrait, {kScreen.width + 5, 7}, Anchor::kLowerRight);
        // The plate's upper edge lies 107 above the frame's foot whatever its height: a plate 30
        // high begins at 77.
        put(&frame, plate, {0, 107 - plateHeight}, Anchor::kLowerLeft);
    }
}

void fadeInFromNothing(Node& node)
{
    node.setOpacity(0);
    node.run(fadeIn(kFadeSeconds));
}

} // namespace

int Dialogue::getPlayDialogueIndex(Type type)
{
    const auto& talks = DungeonData::sharedData().getQuestInfo().dialogue;
    if (type == Type::Start) return talks.battleStartId;
    // The first match wins, so the order of the candidates matters. One without character ids fits
    // any team, since all_of holds for an empty list.
    for (const auto& candidate : talks.battleFinish)
        if (std::ranges::all_of(candidate.characterIds, standsInTeam)) return candidate.dialogueId;
    return 0;
}

bool Dialogue::mSetDialogueIndex(Node& screen, Type type, int index)
{
    mReset();
    mSetDialogueData(type, index);
    // mReset leaves this index alone, so it can still be asked for once the talk is over.
    playedIndex_ = pages_.empty() ? 0 : index;
    if (pages_.empty()) return false;

    layer_ = put(&screen, Node::create(), {}, Anchor::kLowerLeft, Stage::kTopZ);
    mCreateDialogue();
    displaySkipButtonOnParent();
    return true;
}

void Dialogue::mReset()
{
    // The frames, the skip button and the mark all hang below the layer and go with it.
    if (Node* layer = std::exchange(layer_, nullptr)) layer->remove();
    pages_.clear();
    wasTouched_ = false;
    framesOnLine_ = 0;
}

void Dialogue::mSetDialogueData(Type type, int index)
{
    const std::string name = fill("dialogue_%s_%06d.json", {type == Type::Start ? "start" : "finish", index});
    const std::optional<JSON::Parser> file = JSON::parseFile(name);
    // The pages stay empty here, and that is how mSetDialogueIndex knows to return false.
    if (!file) return log("No such dialogue: " + name);
    for (JSON::Value json : file->getRoot().getValue("dialogue")) {
        dialogueData& page = pages_.emplace_back();
        const JSON::FieldReader read(json);
        read("other_side_delete", page.otherSideDelete);
        read("file_name", page.fileName);
        read("card_number", page.cardNumber);
        read("character_id", page.characterId);
        read("separate", page.separate);
        page.isAtTop = JSON::getInteger32(json, "side") == 1;
        for (JSON::Value line : json.getValue("serif"))
            page.lines.push_back(line.asString());
    }
}

void Dialogue::displaySkipButtonOnParent()
{
    const Ref<Node> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_enhance_anime_skip_btn.png",
                                     bind(layer_.get(), [this] { callBack_Skip(); })),
        {kScreen.width, kScreen.height}, Anchor::kUpperRight);
    layer_->addChild(menu, 1);
}

// --- Going on

void Dialogue::mSetToucheNextPlay()
{
    // framesOnLine_ counts the updates since the last line came up, so a tap counts from the
    // eleventh on. An earlier one is dropped, not saved for later.
    wasTouched_ |= framesOnLine_ > kShortestLine;
}

bool Dialogue::mUpdateDialogue()
{
    if (pages_.empty()) return true;
    if (std::exchange(wasTouched_, false)) {
        framesOnLine_ = 0;
        if (!pages_.front().lines.empty()) {
            // The frame is sure to be there: lines can only be left if the page had some when
            // mCreateDialogue built it.
            mUpdateDialogueSerifText(*layer_->child(frameTag(pages_.front().isAtTop)));
        } else {
            pages_.pop_front();
            pages_.empty() ? mReset() : mCreateDialogue();
        }
    }
    ++framesOnLine_;
    return pages_.empty();
}

// --- Showing

void Dialogue::mCreateDialogue()
{
    const dialogueData& page = pages_.front();
    // Only this side's old frame goes by itself; the other speaker's stays in view unless the page
    // asks for its removal.
    layer_->removeChild(frameTag(page.isAtTop));
    if (page.otherSideDelete) layer_->removeChild(frameTag(!page.isAtTop));
    // The mark may hang on the layer instead of a frame, so removing the frames is not enough.
    if (triangle_) triangle_->remove();
    // A page without lines just clears frames, and the next tap that counts moves on from it.
    if (page.lines.empty()) return;

    Node& line = mUpdateDialogueSerifText(mCreateDialogueFrame(page));
    if (page.fadesIn()) fadeInFromNothing(line);
}

Node& Dialogue::mCreateDialogueFrame(const dialogueData& page)
{
    const Point edge{View::kCentre.x, page.isAtTop ? kScreen.height : 0};
    Sprite* frame = put(layer_, page.fileName, edge, Anchor::kCentre, 0, frameTag(page.isAtTop));
    if (page.cardNumber >= 1) addSpeaker(*frame, page.cardNumber, page.characterId, page.isAtTop);

    // The frame starts centred on the screen's edge, half of it outside, and rests half its height
    // further in: one 120 high stops 60 from the edge.
    const Point rest = edge + Point{0, page.isAtTop ? -middleOf(frame).y : middleOf(frame).y};
    if (page.fadesIn()) {
        frame->setPosition(rest);
        fadeInFromNothing(*frame);
    } else {
        frame->run(moveTo(0.05f, rest));
    }
    return *frame;
}

Node& Dialogue::mUpdateDialogueSerifText(Node& frame)
{
    // The line is taken off the queue as it is shown, so the front page must still have one when
    // this is called.
    dialogueData& page = pages_.front();
    const Ref<Node> line = text(page.lines.front(), Font::kTelop, 14);
    page.lines.pop_front();

    frame.removeChild(kLineTag);
    const float height = frame.contentSize().height;
    if (page.separate) {
        put(&frame, line, {page.isAtTop ? 125.0f : 20.0f, height - 49}, Anchor::kUpperLeft, 0, kLineTag);
    } else {
        put(&frame, line, {page.isAtTop ? 90.0f : 27.0f, height - 90}, Anchor::kLeft, 0, kLineTag);
        line->setRotation(-2);
    }
    mSetNextStepTriangle(frame, page);
    return *line;
}

void Dialogue::mSetNextStepTriangle(Node& frame, const dialogueData& page)
{
    // The mark is made anew for each line, so its delay starts over each time.
    if (triangle_) triangle_->remove();
    const Point place = page.separate
                            ? Point{kScreen.width - 25, 27}
                            : Point{page.isAtTop ? 290.0f : 223.0f, frame.contentSize().height - 100};
    triangle_ = &playEndlessly(page.separate ? *layer_.get() : frame, "cmn_next_triangle_anime.ssd",
                               {.at = place, .z = 1, .delay = 30});
}

} // namespace Zyn
