#include "battle/store/AutoFavorite.h"

#include "battle/store/DungeonData.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCategory.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/util/UtilFunc.h"

namespace {

bool isFavouredAtOnce(int32_t rarity)
{
    const auto& options = PersonalDatabase::getInstance()->getAppConfig();
    switch (rarity / 100) {
    case 4: return options.autoFavoriteSSR;
    case 3: return options.autoFavoriteSR;
    case 2: return options.autoFavoriteR;
    default: return options.autoFavoriteN;
    }
}

} // namespace

void AutoFavorite::autoFavoriteCards(DungeonData& session)
{
    UnitCategory category;
    for (const DungeonData::ResultCardData& won : session.getResultData().cards) {
        const QuestCardInfo& card = won.card;
        if (card.userCardId == 0) continue; // it can only be looked at
        if (isFavouredAtOnce(card.rarity) && !category.isFrog(card) &&
            !UtilFunc::isContainUnitInCache(card.userCardId))
            UserCardFavoriteDatabase::getInstance()->setFavoriteUserCard(card.userCardId);
    }
}
