/*
 * Names the sash pictures of special stages and builds the scrolling help list that explains them.
 * createHelpView() picks the guides that suit the stage part shown last and turns each into a
 * framed row. A row is sized first, from its description and an allowance for its pictures, and
 * then filled from the top down, each step starting where the one before ended. The guides come
 * from a JSON file and are kept once read.
 */
#include "quest/rewards/StageUtil.h"

#include "framework/ui/GXListView.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/map/AnyPurposeQuestDatabase.h"

using namespace engine;

namespace {

/// From sash 1 on.
constexpr const char* kSashNames[] = {"special",        "special_chara", "special_frog",
                                      "special_action", "special_time",  "scenario_3",
                                      "scenario_2",     "scenario_1",    "special_round_skill"};
constexpr int kRandomSash = 999;

constexpr int kSingleTicketTag = 12, kTimedTicketTag = 13;
constexpr float kTextWidth = 250, kTextLeft = 12;
constexpr float kTitleHeight = 28;
constexpr FontDefinition kTitle{.font = "TT_NewCezanne-B", .size = 12, .align = Align::Left};
constexpr FontDefinition kDescription{.size = 12, .box = {kTextWidth, 0}, .align = Align::Left};

struct HelpGuideData {
    std::string title;
    std::string description;
    std::vector<int32_t> sashNumbers;
    int32_t tag = 0;

    // The tag alone decides both which parts list a guide and which kind of pictures its row gets.
    bool isAboutTickets() const { return tag == kSingleTicketTag || tag == kTimedTicketTag; }
};

void createHelpGuideData(JSON::Value json, HelpGuideData& guide)
{
    const JSON::FieldReader read(json);
    read("title", guide.title);
    read("desc", guide.description);
    read("sash", guide.sashNumbers);
    read("tag", guide.tag);
}

const std::vector<HelpGuideData>& guides()
{
    static std::vector<HelpGuideData> all;
    // The file is read only while the list is empty: once for the whole program if that works, and
    // again on the next call if it gave nothing.
    if (!all.empty()) return all;
    if (const auto file = JSON::parseFile("stage_help_guide.json"))
        JSON::FieldReader{file->getRoot()}("stage_help_guide", all, createHelpGuideData);
    return all;
}

std::string tagPicture(const HelpGuideData& guide)
{
    return fill("qst_tag_%02d.png", {guide.tag});
}

/// An empty row with room for that much between the frame's ends.
Ref<Node> createFrame(float inside)
{
    Ref<Node> row = Node::create();
    const Ref<Sprite> top = Sprite::createOrEmpty("qst_frame_round_top_clearreward.png");
    const Ref<Sprite> middle = Sprite::createOrEmpty("qst_frame_round_middle_clearreward.png");
    // The frame is stacked from the bottom up. With a bottom piece 10 high and 100 inside, the
    // middle piece is stretched from 10 to 110 and the top piece stands on 110. The row ends at
    // the upper edge of the top piece.
    const float foot =
        put(row, "qst_frame_round_bottom_clearreward.png", {}, Anchor::kLowerLeft)->contentSize().height;
    put(row, middle, {0, foot}, Anchor::kLowerLeft);
    // Without a height there is nothing to stretch, and the division would fail.
    if (middle->contentSize().height > 0) middle->setScaleY(inside / middle->contentSize().height);
    put(row, top, {0, foot + inside}, Anchor::kLowerLeft);
    row->setContentSize({top->contentSize().width, top->bounds().top()});
    return row;
}

// Both hang their pictures from `top`, and tell where these end.

float addTicket(Node* row, const HelpGuideData& guide, float top)
{
    // Tag 12 gives item_ticket_01.png and tag 13 gives item_ticket_02.png.
    const Ref<Sprite> ticket =
        Sprite::create(fill("item_ticket_%02d.png", {guide.tag - kSingleTicketTag + 1}));
    const Ref<Sprite> tag = Sprite::create(tagPicture(guide));
    // The two pictures come as a pair. If either is missing none is shown, and the description
    // moves up into their place.
    if (!ticket || !tag) return top;
    put(row, ticket, {kTextLeft, top}, Anchor::kUpperLeft)->setScale(0.7f);
    // Measured after scaling, so that the tag stands 5 points beside the ticket as it is drawn.
    const Rect box = ticket->bounds();
    put(row, tag, {box.right() + 5, box.centre().y}, Anchor::kLeft);
    return box.y;
}

float addSashes(Node* row, const HelpGuideData& guide, float top)
{
    constexpr float kScale = 0.8f, kGap = 5;
    for (const int32_t number : guide.sashNumbers) {
        // Such a number has no band and takes no space here, though createRowItem() still counts
        // it in the row's height.
        if (number <= 0) continue;
        Sprite* band = put(row, StageUtil::getSashFileName(number), {kTextLeft, top}, Anchor::kUpperLeft);
        band->setScale(kScale);
        // The tag is a child of the band and would shrink with it. Its own scale of 1 / 0.8 = 1.25
        // cancels that and keeps it at full size.
        if (guide.tag > 0) put(band, tagPicture(guide), {0, -4}, Anchor::kLowerLeft)->setScale(1 / kScale);
        top = band->bounds().y - kGap;
    }
    return top;
}

Ref<Node> createRowItem(const HelpGuideData& guide)
{
    const Ref<KemoLabelTTF> description = KemoLabelTTF::create(guide.description, kDescription);
    // The room for title and pictures: always 60 for tickets, otherwise 40 and another 40 for each
    // sash, so two sashes make 120.
    const float extra = guide.isAboutTickets() ? 60 : 40 + 40 * static_cast<float>(guide.sashNumbers.size());
    Ref<Node> row = createFrame(extra + description->contentSize().height);
    const Size size = row->contentSize();

    put(row, "qst_bg_text_clearreward.png", {size.width / 2, size.height - 2}, Anchor::kTop);
    put(row, KemoLabelTTF::create(guide.title, kTitle), {kTextLeft, size.height - 5}, Anchor::kUpperLeft)
        ->shortenWidth(kTextWidth);
    const float top = size.height - kTitleHeight;
    const float below = guide.isAboutTickets() ? addTicket(row, guide, top) : addSashes(row, guide, top);
    put(row, description, {kTextLeft, below - 2}, Anchor::kUpperLeft);
    return row;
}

} // namespace

std::string StageUtil::getSashName(int sashNumber)
{
    if (sashNumber == kRandomSash) return "random";
    // Sash numbers start at 1 and the array at 0, so 5 gives "special_time". A number beyond the
    // table becomes its own name: 10 gives "10".
    if (sashNumber >= 1 && sashNumber <= std::ssize(kSashNames)) return kSashNames[sashNumber - 1];
    return fill("%2d", {sashNumber});
}

std::string StageUtil::getSashFileName(int sashNumber)
{
    return fill("qst_stage_btn_bg_%s.png", {getSashName(sashNumber)});
}

Ref<Layer> StageUtil::createHelpView()
{
    const int part = AnyPurposeQuestDatabase::loadStageId();
    Ref<GXListView> list = GXListView::create({25, 410}, {280, 340});
    // Ticket guides are left out on the special part and sash guides on the ticket part. On other
    // parts both kinds are listed.
    for (const HelpGuideData& guide : guides())
        if (part != (guide.isAboutTickets() ? StagePart::kSpecial : StagePart::kTicket))
            list->addItem(createRowItem(guide));
    // An empty last row keeps some space below the last guide.
    Ref<Node> end = Node::create();
    end->setContentSize({320, 20});
    list->addItem(end);
    list->setMargin(0, 0, -20, 0);
    list->setItemIntervalV(5);
    // Rows differ in height with their descriptions and sashes.
    list->setAllowVariableSizeItem(true);
    list->buildListView();
    return list;
}
