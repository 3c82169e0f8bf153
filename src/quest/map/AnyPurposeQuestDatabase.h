#pragma once

#include <string>
#include <string_view>
#include <vector>

/// What the quest screens remember on this device: which quests are new or done, where on the stage map the
/// player was, how supporters are sorted. Every answer follows the stored records.
class AnyPurposeQuestDatabase {
public:
    /// Quests that the player hasn't opened yet.
    static bool isNew(std::string_view quest);
    static bool add(std::string_view quest);
    static bool remove(std::string_view quest);
    static void clear();

    /// Whether the quest was never cleared.
    static bool isNew_clearedQuestList(std::string_view quest);
    /// All at once: a save takes longer than all else here.
    static bool add_clearedQuestList(const std::vector<std::string>& quests);

    /// Stages whose opening was shown.
    static bool isDisplayedStageList(std::string_view stage);
    static bool add_displayedStageList(std::string_view stage);

    static void saveSupporterSort(int kind);
    static int loadSupporterSort();

    // Parts of the stage map; the first one where none is known.
    static void saveStageId(int part);
    static int loadStageId();
    static void savePreStageId(int part);
    static int loadPreStageId();

    static void saveSoulChipTutorial(int done = 1);
    static bool loadSoulChipTutorial();
};
