/*
 * Supplies the fixed team for the lesson on soul chips and the guide's message that goes with it.
 * The team is built from a small table and values shared by all its units, so it depends on
 * nothing the player owns.
 */
#include "quest/party/SoulChipTutorial.h"

#include "engine/director/view.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

namespace {

struct Who {
    int64_t userCardId;
    int32_t number;
    const char* name;
    const char* element;
    int32_t elementNumber;
};
constexpr Who kTeam[] = {{77551, 77, "灯守ハルヴォース", "red", 5},
                         {77492, 3, "氷狼ツララ", "blue", 4},
                         {77520, 36, "風きりカエデ", "green", 3}};

/// They are all alike but for who they are.
UserCardInfo cardOf(const Who& who)
{
    // Current and full chips are set from this one number, so each unit starts the lesson with 5
    // of 5.
    constexpr int32_t kChips = 5;
    UserCardInfo card;
    card.userCardId = who.userCardId;
    card.cardId = card.number = who.number;
    card.name = card.fullName = who.name;
    card.mainElement = who.element;
    card.mainElementNumber = who.elementNumber;
    card.level = card.rank = card.levelUpNeedExp = 1;
    card.maxLevel = 15;
    card.hitPoint = 2000;
    card.attack = 2450;
    card.reach = 42;
    card.tapActionRange = 62;
    card.cost = 4;
    card.rarity = 330;
    card.lifePoint = card.currentLifePoint = kChips;
    return card;
}

} // namespace

UserDeckInfo SoulChipTutorial::mCreateTeamLayer_SoulChipTutorial()
{
    UserDeckInfo team;
    // The table has three units; places after them keep the default card.
    for (size_t i = 0; i < std::size(kTeam); ++i)
        team.members[i].card = cardOf(kTeam[i]);
    // Only the first member, the leader, gets a leader skill.
    SkillInfo& leaderSkill = team.members[0].card.leaderSkill;
    leaderSkill.name = "ハイコンボブースト";
    leaderSkill.description = "5ヒット以上の場合+50%のダメージを与えるッ";
    return team;
}

void SoulChipTutorial::mShowMessageZNF(Node* screen, const Callback& read)
{
    Guide::show(screen,
                {{{.text = "今回はチュートリアル専用の\nチームを用意したぜ！\n魂チップの使い方を試してくれ！",
                   .place = View::kCentre - Point{0, 52},
                   .entrance = Guide::Entrance::Slide}}},
                bind(screen, [screen, read] {
                    // The finger is added before `read` runs, so it already points when the caller
                    // takes over.
                    screen->addChild(Guide::createFinger({150, 100}), Guide::kZ);
                    read();
                }));
}
