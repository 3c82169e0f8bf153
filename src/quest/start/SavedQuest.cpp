// The saved battle, as the download screen offers it after the login.

#include "battle/resume/BattleResumeDatabase.h"
#include "game/core/app/AppStep.h"
#include "game/core/json/JSON.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/download/InterruptedQuest.h"

namespace {

BattleResumeDatabase& saved()
{
    return *BattleResumeDatabase::getInstance();
}

class SavedQuest : public InterruptedQuest, public Singleton<SavedQuest> {
public:
    bool exists() const override { return !saved().getBattleStartJson().empty(); }
    bool isReadable() const override { return saved().isOfThisVersion(); }
    bool isRunning() const override
    {
        return saved().getSentExecuteFlag() && saved().loadBattleEndRequestKey().empty();
    }
    /// The server may have counted a victory whose answer got lost.
    void discard() override
    {
        saved().clearData();
        AppStep::runAll(AppMoment::Unheard);
    }

    int64_t challengeId() const override
    {
        const std::optional<JSON::Parser> answer = JSON::parse(saved().getBattleStartJson());
        return answer ? JSON::getInteger64(answer->getRoot(), "challenge_id") : 0;
    }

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
