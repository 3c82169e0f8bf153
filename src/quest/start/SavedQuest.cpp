// The saved battle, as the download screen offers it after the login.

#include "battle/resume/BattleResumeDatabase.h"
#include "game/core/app/AppStep.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/download/InterruptedQuest.h"

namespace {

BattleResumeDatabase& saved()
{
    return *BattleResumeDatabase::getInstance();
}

class SavedQuest : public InterruptedQuest, public Singleton<SavedQuest> {
public:
    bool exists() const override { return saved().hasResumeData(); }
    void discard() override { saved().clearData(); }

    Kind kind() const override
    {
        const BattleResumeDatabase::Tower tower = saved().GetTowerBattle();
        return !tower.isTower ? Kind::Quest : tower.isRequiem ? Kind::Area : Kind::Floor;
    }

    void resume() override
    {
        saved().startResume();
        ScreenRegister::open(saved().getSentExecuteFlag() ? "BattleDeckScene" : "QuestStartScene");
    }
};

const AppStep offered(AppMoment::Launch, [] { InterruptedQuest::use(SavedQuest::getInstance()); });

} // namespace
