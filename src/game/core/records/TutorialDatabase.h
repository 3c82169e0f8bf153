#pragma once

#include "game/core/Singleton.h"

#include <cstdint>
#include <string>

/// Which steps of the tutorial the player has still to do.
class TutorialDatabase : public Singleton<TutorialDatabase> {
public:
    enum kPKey {
        kFirstUnit = 1,
        kBattle = 2,
        kUnit = 3,
        kGiftBox = 4,
        kGacha = 5,
        kIntroduction = 6,
        kWholeTutorial = 7, ///< done when the server has confirmed it
    };

    /// The steps are this player's from now on. What another one has done on this device counts for nothing:
    /// a server may have lost its players.
    void beginFor(const std::string& userCode);

    bool isTutee(kPKey step) const;
    bool updateTutee(kPKey step, bool isTutee);
    bool finishTutee(kPKey step) { return updateTutee(step, false); }

    /// The card of the unit that was chosen first; 0 when none was.
    int32_t getFirstCardId() const;
    bool setFirstCardId(int32_t cardId);

    /// Whether the server counts the player as one who learns. Told by the login, not stored.
    bool isTuteePlayer = false;
};
