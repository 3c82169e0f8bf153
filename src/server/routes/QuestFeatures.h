#pragma once

#include "server/api/Call.h"
#include "server/rules/Challenges.h"

#include <vector>

namespace server {

/// What a mode or an event adds to the answers about quests. Each function is called for every stage or
/// quest, after the plain answer is whole, and may be left out. Keys that never change need none of this:
/// they stand in the table "stages".
struct QuestFeature {
    void (*listStage)(Call& call, const Stage& stage, Object& spot) = nullptr;
    void (*listQuest)(Call& call, const Quest& quest, Object& listing) = nullptr;
    /// What the quest may bring, before it's played.
    void (*listRewards)(Call& call, const Quest& quest, Object& answer) = nullptr;

    // These may also put a refusal in the answer's place, which undoes the whole request.
    using Step = void (*)(Call& call, const Challenge& challenge, Answer& answer);
    Step start = nullptr;
    Step execute = nullptr; ///< once, and again for a game that asks again; then the challenge is paid
    Step finish = nullptr;
    Step retire = nullptr;
    Step giveBack = nullptr; ///< the player can't go on with the quest, and gets back what it has cost
};

/// Makes a feature known from its own file in routes/:
///
///     const RegisteredQuestFeature feature({.finish = addEventPoints});
class RegisteredQuestFeature {
public:
    explicit RegisteredQuestFeature(const QuestFeature& feature) { known().push_back(feature); }

    /// In no order that a feature may rely on.
    static const std::vector<QuestFeature>& all() { return known(); }

private:
    static std::vector<QuestFeature>& known()
    {
        static std::vector<QuestFeature> features;
        return features;
    }
};

/// At this answer the game forgets the battle that it would go on with.
inline Answer challengeIsGone()
{
    constexpr int kChallengeIsGone = 2008;
    return fail(kChallengeIsGone, "バトルの有効期限がきれました。");
}

} // namespace server
