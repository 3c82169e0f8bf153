#include "units/growth/UnitAutoCompManageLayer.h"

#include "game/core/records/UserDeckData.h"

#include <algorithm>

using namespace engine;
using Card = UnitAutoCompLayer::Card;

void UnitAutoCompManageLayer::setUnitData(std::span<const Card> cards)
{
    if (cards.empty()) return after<&UnitAutoCompManageLayer::endExecute>(0.1f);

    std::ranges::copy_if(cards, std::back_inserter(cards_),
                         [](const Card& card) { return card.autoCompositionTimes != 0; });
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    opening_ = play("unit_automatic_enhance_anime_soul_rezonance_anime_1.ssd");
    opening_->setZ(1);
    updateEventAutoComp();
}

void UnitAutoCompManageLayer::updateEventAutoComp()
{
    // The last unit stays until the owner takes all away.
    if (next_ == cards_.size()) return endExecute();

    if (shown_) shown_->remove();
    while (skips_ && next_ < cards_.size() &&
           cards_[next_].card.rarity < UnitAutoCompLayer::kAlwaysShownRarity)
        ++next_;
    if (next_ == cards_.size()) return endExecute();

    const Ref<UnitAutoCompLayer> unit = make<UnitAutoCompLayer>(cards_[next_]);
    unit->setShowBackGround(showsBackground_);
    unit->setCallbak(bind(this, &UnitAutoCompManageLayer::updateEventAutoComp));
    unit->onAllSkip(bind(this, [this] { setAutoCompEffectSkip(true); }));
    unit->start(next_++ == 0);
    addChild(unit);
    shown_ = unit;
}
