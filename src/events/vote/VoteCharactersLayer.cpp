#include "events/vote/VoteCharactersLayer.h"

#include "game/core/text/fill.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

/// What the pull-down list offers, as far as the tickets go.
const std::vector<int> sItemNumArray = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 25, 50, 100, 250, 500, 1000};

} // namespace

void VoteCharactersLayer::show(const VoteInfo& vote)
{
    candidates_ = vote.voteEventCandidates;
    std::vector<Thing> things;
    for (const VoteCharacterInfo& candidate : candidates_)
        things.push_back({.most = vote.voteEventTicketCount, .count = candidate.selectCount});
    AllotGrid::show(things, vote.voteEventTicketCount - GetSelectedVoteCharacterCount(candidates_),
                    {.place = {0, 8, 320, 337}, .offered = sItemNumArray});
}

Ref<Node> VoteCharactersLayer::createCell(size_t index)
{
    constexpr FontDefinition kPoints{
        .size = 10, .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2}};
    const VoteCharacterInfo& candidate = candidates_.at(index);
    const Ref<Sprite> cell = Sprite::createOrEmpty("cpn_selectionlist_bg.png");
    const float middle = middleOf(cell).x;
    put(cell, fill("zyn_popup_%d_l.png", {candidate.cardInfo.number}), {middle, 95}, Anchor::kCentre, 2)
        ->setScale(0.35f);
    const auto write = [&](const char* text, int64_t points, float y) {
        put(cell, KemoLabelTTF::create(fill(text, {points}), kPoints), {middle, y}, Anchor::kFoot, 2)
            ->shortenWidth(90);
    };
    write("全体：%8d", candidate.pointAll, 23);
    write("個人：%8d", candidate.pointMine, 10);
    if (!candidate.isUnit()) return cell;
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    put(menu, UnitInfoLayer::createDetailButton(candidate.cardInfo), {50, 80}, Anchor::kLeft);
    cell->addChild(menu, 3);
    return cell;
}
