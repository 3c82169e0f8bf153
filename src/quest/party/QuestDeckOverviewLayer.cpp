#include "quest/party/QuestDeckOverviewLayer.h"

#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "quest/party/PartyFrame.h"
#include "units/team/TeamNames.h"

using namespace engine;
using Kind = UserDeckData::Kind;

namespace {

constexpr int kTeamsTag = 2;
constexpr int kTeamsZ = 1, kFrontZ = 2;

} // namespace

QuestDeckOverviewLayer::QuestDeckOverviewLayer(Kind kind, std::vector<UserDeckInfo> teams, int index,
                                               Taps taps)
    : kind_(kind), teams_(std::move(teams)),
      current_(std::clamp(index, 0, static_cast<int>(teams_.size()) - 1)), taps_(std::move(taps))
{
    if (kind_ == Kind::Normal) {
        put(this, "quest_deck_bg_0003.png", View::kCentre + Point{0, 122});
        if (!PartyFrame::isSoulChipLesson()) mShowDeckChangeButton();
    } else {
        findQuestsTeam();
        put(this, "quest_deck_bg_cb.png", View::kCentre + Point{0, 127});
    }
    showTeams();
    mShowGotoQuestButton();
    name_ = put(this, KemoLabelTTF::create(teamName(), "TT_NewCezanne-M", 13), {View::kCentre.x, 367},
                Anchor::kCentre, kFrontZ);
}

const UserDeckInfo& QuestDeckOverviewLayer::getCurrentDeckInfo() const
{
    return teams_.at(static_cast<size_t>(current_));
}

/// Where no team names the quest, the one that the screen has proposed stays.
void QuestDeckOverviewLayer::findQuestsTeam()
{
    const int32_t quest = DungeonData::getCurrentQuestID();
    const bool isRequiem = DungeonData::sharedData().getQuestInfo().requiem;
    const auto found = std::ranges::find_if(teams_, [&](const UserDeckInfo& team) {
        if (kind_ == Kind::CharacterBattle) return team.characterBattleQuestId == quest;
        return isRequiem || team.towerBattleQuestId == quest;
    });
    if (found == teams_.end()) return;

    current_ = static_cast<int>(found - teams_.begin());
    UserDeckData::setCurrentIndex(kind_, current_);
}

void QuestDeckOverviewLayer::showTeams()
{
    removeChild(kTeamsTag);
    const bool isLesson = PartyFrame::isSoulChipLesson();
    if (kind_ == Kind::Normal && !isLesson) return buildDecksPager();

    const Ref<TeamPage> page = createPage(getCurrentDeckInfo());
    if (isLesson) return addChild(page, kTeamsZ, kTeamsTag);
    page->addLeaderBadge();
    if (kind_ == Kind::CharacterBattle) page->mAddUnitLockMark(getCurrentDeckInfo());
    addChild(page, kTeamsZ, kTeamsTag);
}

void QuestDeckOverviewLayer::buildDecksPager()
{
    const Ref<GXPager> pager = GXPager::create({0, View::kDesign.height}, View::kDesign);
    pager->setLoop(true);
    for (const UserDeckInfo& team : teams_)
        pager->addItem(createPage(team));
    pager->buildListView();
    pager->setPageIndex(current_, false);
    pager->registerPagerEventHandler(this);
    addChild(pager, kTeamsZ, kTeamsTag);
}

Ref<TeamPage> QuestDeckOverviewLayer::createPage(const UserDeckInfo& team) const
{
    return make<TeamPage>(team, DungeonData::sharedData().getSupporterInfo(),
                          PartyFrame::isSoulChipLesson() ? TeamPage::ChipTapped() : taps_.soulChip);
}

/// They only show the way to swipe.
void QuestDeckOverviewLayer::mShowDeckChangeButton()
{
    const float y = View::kCentre.y + 16;
    UIAnimation::pointThisWayX(put(this, "arrow_left.png", {0, y}, Anchor::kLowerLeft, kFrontZ), -2);
    UIAnimation::pointThisWayX(
        put(this, "arrow_right.png", {View::kDesign.width - 20, y}, Anchor::kLowerLeft, kFrontZ), 2);
}

void QuestDeckOverviewLayer::mShowGotoQuestButton()
{
    const bool bets = DungeonData::sharedData().getQuestInfo().eventSoulPoker;
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create(bets ? "cmn_btn_soulpoker_teamselect.png" : "quest_btn_start.png",
                                     taps_.start),
        View::kCentre - Point{0, 140});
    addChild(menu, kFrontZ);
    startMenu_ = menu;
}

std::string QuestDeckOverviewLayer::teamName() const
{
    const UserDeckInfo& team = getCurrentDeckInfo();
    if (kind_ == Kind::CharacterBattle)
        return TeamNames::convertCharacterBattleDeckName(team.characterBattleRank);
    if (kind_ == Kind::TowerBattle) return team.deckName;
    const int number = current_ + 1;
    return fill(commonText("custom_deck_title"),
                {TeamNames::nameOf(team, number), number, static_cast<int>(teams_.size())});
}

void QuestDeckOverviewLayer::pageIndexChanged(GXPager*, size_t, size_t newIndex)
{
    current_ = static_cast<int>(newIndex);
    UserDeckData::setCurrentIndex(kind_, current_);
    name_->setText(teamName());
}

void QuestDeckOverviewLayer::updateSoulChipInformation(int64_t userCardId, int32_t lifePoint, int32_t price)
{
    for (UserDeckInfo& team : teams_)
        for (UserDeckInfo::Member& member : team.members) {
            UserCardInfo& card = member.card;
            if (card.userCardId != userCardId) continue;
            // What was just paid for is no part of the price for all.
            const bool isFull = lifePoint >= card.lifePoint;
            card.fullRecoverLifePointMoney =
                isFull ? 0 : card.fullRecoverLifePointMoney - card.recoverLifePointMoney;
            card.currentLifePoint = lifePoint;
            card.recoverLifePointMoney = price;
        }
    showTeams();
}
