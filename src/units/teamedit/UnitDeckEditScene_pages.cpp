// The pages of the teams, and what a tap on them does.

#include "units/teamedit/UnitDeckEditScene.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "quest/map/FreshStageMap.h"
#include "quest/map/StageMapInfo.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/team/SoulChipRecovery.h"
#include "units/teamedit/UnitSkillListLayer.h"

using namespace engine;

void UnitDeckEditScene::createDecksViewSub(bool animated)
{
    const Ref<UnitDeckButtonsLayer> buttons = make<UnitDeckButtonsLayer>(kind_);
    buttons_ = buttons;
    addChild(buttons, 0, kButtonsTag);
    const Ref<GXPager> pager = buildDecksPager();
    pager_ = pager;
    addChild(pager, 0, kPagerTag);
    if (animated) {
        UIAnimation::slidIn(pager, UIAnimation::kLeft);
        UIAnimation::fadeInAll(pager);
        UIAnimation::fadeInAll(buttons);
        changeNaviSettingForDeckOpen();
    }
    updateOrShowDeckName();
    updateOrShowCost();
    if (kind_ == Kind::Normal)
        buttons->showTitleMenu(bind(this, &UnitDeckEditScene::showTeamNameSetting),
                               bind(this, &UnitDeckEditScene::toogleTeamSelector));
    if (kind_ != Kind::CharacterBattle) updateOrShowTeamName();
}

Ref<GXPager> UnitDeckEditScene::buildDecksPager()
{
    const Ref<GXPager> pager = GXPager::create({0, View::kDesign.height}, View::kDesign);
    pager->setLoop(true);
    for (const UserDeckInfo& team : teams_)
        pager->addItem(createDeckOverview(team));
    pager->setLongTouchInterval(0.5f);
    pager->buildListView();
    pager->setPageIndex(current_, false);
    pager->setWillMove(canChangeDeck());
    pager->registerPagerEventHandler(this);
    return pager;
}

Ref<UnitDeckOverviewLayer> UnitDeckEditScene::createDeckOverview(const UserDeckInfo& team)
{
    // Buttons answer a moment after the tap. The player may have turned the page by then.
    const auto ifSeen = [this, id = team.deckId](auto answer) {
        return [=, this](auto... position) {
            if (currentDeck().deckId == id) answer(position...);
        };
    };
    return make<UnitDeckOverviewLayer>(
        team, UnitDeckOverviewLayer::Looks{.kind = kind_, .needsDeckChangeButton = canChangeDeck()},
        UnitDeckOverviewLayer::Taps{
            .member = ifSeen([this](int position) { unitTapCallback(position); }),
            .skills = ifSeen([this](int position) { openSkillAbilityPopup(position); }),
            .soulChip = [this](const UserCardInfo& member) { recoverSoulChip(member); },
            .link = bind(this, ifSeen([this] { openList(DeckEditList::kLinkUnit); })),
            .unlock = bind(this, ifSeen([this] { createDeckUnLockPopup(); }))});
}

/// The lesson keeps to its team, also when it's over.
bool UnitDeckEditScene::canChangeDeck() const
{
    return !isQuestLesson_ && (getIsOwn() || teams_.size() > 1);
}

UnitDeckOverviewLayer* UnitDeckEditScene::currentPage() const
{
    return as<UnitDeckOverviewLayer>(pager_->getItemAtIndex(pager_->getPageIndex()));
}

// --- Turning pages

void UnitDeckEditScene::pageIndexChanged(GXPager*, size_t, size_t newIndex)
{
    setCurrentDeck(static_cast<int>(newIndex));
    if (kind_ == Kind::CharacterBattle)
        PersonalDatabase::getInstance()->update(&UserAction::isCharacterBattleIndexFromQuest, false);
    else
        updateOrShowTeamName();
    updateOrShowDeckName();
    updateOrShowCost();
}

void UnitDeckEditScene::itemTouchSelected(GXListView*, GXListViewEventArgs*)
{
    removeNavibarMenu();
}

void UnitDeckEditScene::itemLongTouched(GXListView*, GXListViewEventArgs* args)
{
    const UnitDeckOverviewLayer* page = as<UnitDeckOverviewLayer>(args->item);
    if (const UserCardInfo* member = page ? page->heldMember() : nullptr) UnitInfoLayer::open(this, *member);
}

// --- Taps

void UnitDeckEditScene::unitTapCallback(int position)
{
    setDeckPosition(position);
    if (getIsOwn()) return openList(DeckEditList::kMember);
    UnitInfoLayer::open(this, currentDeck().members.at(position - 1).card);
}

void UnitDeckEditScene::openSkillAbilityPopup(int position)
{
    const UserDeckInfo& team = currentDeck();
    skillPopup_ = UnitSkillAbilityPopupLayer::open(
        this, {.member = team.members.at(position - 1), .owner = this, .deckPosition = position});
    if (skillPopup_ && team.locked) skillPopup_->mShowLockIcon();
}

void UnitDeckEditScene::abilitySelectButtonCallBack()
{
    leaveSkillPopupFor(DeckEditList::kAbilities);
}

void UnitDeckEditScene::abilityImitateButtonCallBack()
{
    leaveSkillPopupFor(DeckEditList::kImitation);
}

void UnitDeckEditScene::leaveSkillPopupFor(DeckEditList::Kind list)
{
    if (skillPopup_) skillPopup_->popup()->scaleClose();
    openList(list);
}

void UnitDeckEditScene::showSkillList()
{
    UnitSkillListLayer::open(this, currentDeck());
}

void UnitDeckEditScene::recoverSoulChip(const UserCardInfo& member)
{
    SoulChipRecovery::offer(*this, member,
                            {.recovered = &UnitDeckEditScene::showSoulChips,
                             .restartAt = "UnitDeckEditScene",
                             .takesRefusal = [](RequestFront& screen, const Refusal& refusal) {
                                 return dynamic_cast<UnitDeckEditScene&>(screen).leavesAfter(refusal);
                             }});
}

/// The unit may be in several teams.
void UnitDeckEditScene::showSoulChips(const SoulChipRecovery::Chips& chips)
{
    for (UserDeckInfo& team : teams_)
        for (UserDeckInfo::Member& member : team.members) {
            if (member.card.userCardId != chips.userCardId) continue;
            member.card.currentLifePoint = chips.count;
            member.card.recoverLifePointMoney = chips.nextPrice;
        }
    if (!pager_) return;
    for (Node* page : pager_->getItemList())
        as<UnitDeckOverviewLayer>(page)->updateSoulChipInformation(chips.userCardId, chips.count,
                                                                   chips.nextPrice);
}

// --- A tower's floor that is cleared locks its team

void UnitDeckEditScene::createDeckUnLockPopup()
{
    const int current = current_ + 1;
    int last = current;
    for (int floor = current; floor <= std::ssize(teams_); ++floor)
        if (teams_[floor - 1].locked) last = floor;
    const std::string text = last == current
                                 ? fill("ロックが解除されユニットの入れ替えができるようになりますが、"
                                        "フロア%dのクリア情報、解放状態がリセットされます。",
                                        {last})
                                 : fill("ロックが解除されユニットの入れ替えができるようになりますが、"
                                        "フロア%d～フロア%dのクリア情報、解放状態がリセットされます",
                                        {current, last});
    confirm(text, "", &UnitDeckEditScene::requestUnlock);
}

void UnitDeckEditScene::requestUnlock()
{
    ask(Method::kPut, fill("/decks/%d/unlock", {currentDeck().deckId}), &UnitDeckEditScene::didUnlock);
}

void UnitDeckEditScene::didUnlock()
{
    Fresh::requestStageMap(*this, StagePart::kSpecial, &UnitDeckEditScene::reloadDecks);
}
