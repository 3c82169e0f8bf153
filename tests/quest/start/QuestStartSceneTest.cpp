#include "quest/start/QuestStartScene.h"

#include "battle/resume/BattleResumeDatabase.h"
#include "battle/resume/Rows.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/DungeonData.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "game/core/app/AppStep.h"
#include "game/core/records/DatabaseConnector.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/resources/ResourcePathUtility.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/InterruptedQuest.h"
#include "tests/game/core/ContentHost.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <sqlite3.h>

using testing::AllOf;
using testing::Contains;
using testing::Not;

namespace {

constexpr const char *kStart = "/quests/7/start", *kExecute = "/quests/7/execute";

/// While it lives no database finds room to write anything.
class FullDisk {
public:
    FullDisk() { writeWith(reinterpret_cast<sqlite3_syscall_ptr>(&refuse)); }
    ~FullDisk() { writeWith(nullptr); }

private:
    static ssize_t refuse(int, const void*, size_t, off_t)
    {
        errno = ENOSPC;
        return -1;
    }
    static void writeWith(sqlite3_syscall_ptr call)
    {
        sqlite3_vfs* files = sqlite3_vfs_find("unix");
        for (const char* name : {"pwrite", "pwrite64"})
            files->xSetSystemCall(files, name, call);
    }
};

/// All that a quest shows is downloaded.
class QuestStartScreen : public Requests {
protected:
    QuestStartScreen()
    {
        gorvanBase::util::GlobalNtyPool::initalize(GorvanKeyKemo::getResourceKey().get());
        host_.add("bgm", "a.nty");
        host_.publish();
        bool isListed = false;
        Resource::ResourceListDownloader::getInstance()->startListDownload(
            [&](bool good, bool) { isListed = good; });
        EXPECT_TRUE(until([&] { return isListed; }));
        host_.game.instead[kStart] = {
            .body =
                R"({"challenge_id": 5, "quest": {"quest_id": 7, "cost": 4}, "battles": [{"number": 1}]})"};
        host_.game.instead[kExecute] = {.body = "{}"};
        HeaderData::getData().initData({});
    }
    ~QuestStartScreen() override { gorvanBase::util::GlobalNtyPool::terminate(); }

    /// The player chooses the quest. What the screen asks the servers until the condition holds.
    std::vector<std::string> askedUntil(const std::function<bool()>& condition)
    {
        Zyn::forgetBattle();
        DungeonData::setCurrentQuestID(7);
        host_.game.paths.clear();
        ScreenRegister::open("QuestStartScene");
        EXPECT_TRUE(until(condition));
        return host_.game.paths;
    }

private:
    PlayerFiles files_;
    ContentHost host_;
};

} // namespace

TEST_F(QuestStartScreen, NobodyPaysForAQuestThatAFullDiskCouldNotResume)
{
    const auto saysSomething = [] { return QuestStartScene::thisInstance()->child(KemoDialog::kPlace); };
    const auto isPaid = [] { return BattleResumeDatabase::getInstance()->getSentExecuteFlag(); };
    EXPECT_THAT(askedUntil(isPaid), AllOf(Contains(kStart), Contains(kExecute)));
    const FullDisk disk; // so the first quest's record stays, too
    EXPECT_THAT(askedUntil(saysSomething), AllOf(Contains(kStart), Not(Contains(kExecute))));
}

TEST_F(QuestStartScreen, WhatIsFoundDamagedAfterThePaymentIsFetchedAgain)
{
    askedUntil([] { return BattleResumeDatabase::getInstance()->getSentExecuteFlag(); });
    const std::string path = ResourcePathUtility::buildResourcePath("battle", "a.nty");
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path) << "damaged";
    auto* containers = Resource::ResourceAttachController::getInstance();
    containers->addSchedAttachList(Resource::kBattle);
    containers->startAttach();
    EXPECT_TRUE(until([] { return ScreenRegister::runningName() == "ResourceDownloadScene"; }));
    EXPECT_TRUE(BattleResumeDatabase::getInstance()->getSentExecuteFlag()) << "the way back to the quest";

    std::ofstream(path) << ContentHost::archive("a.txt", "whole");
    containers->startAttach();
    EXPECT_TRUE(until([&] { return containers->getStatus() == containers->kFinished; }));
}

TEST_F(QuestStartScreen, AQuestThatAnotherVersionHasSavedIsNotForgottenWithoutAWord)
{
    AppStep::runAll(AppMoment::Launch);
    EXPECT_FALSE(InterruptedQuest::get());
    DatabaseConnector().write(Zyn::Resume::kTable, 1,
                              R"({"version": 1, "start_json": "{\"challenge_id\": 5}"})");
    const InterruptedQuest* quest = InterruptedQuest::get();
    ASSERT_TRUE(quest);
    EXPECT_FALSE(quest->isReadable());
    EXPECT_EQ(quest->challengeId(), 5) << "the server gives back what it has cost";
}
