#include "units/growth/GrowthExecution.h"

#include "game/core/records/UnitCacheController.h"
#include "tests/game/core/Requests.h"

using namespace engine;

namespace {

/// A unit that grows at the path in `sPath`.
class Growth : public GrowthExecution {
public:
    void initScene() override { execute({}, {.path = sPath}); }

    static inline std::string sPath;
    static inline std::string sHeard;
    static inline Presentation* sEffect = nullptr;

private:
    Ref<Presentation> createEffect(JSON::Value answer) override
    {
        const std::string name = JSON::getString(answer, "name");
        sHeard += "answer " + name + "; ";
        if (name.empty()) return nullptr;
        const auto effect = make<Presentation>();
        sEffect = effect;
        return effect;
    }
    void end() override { sHeard += "end; "; }
    void goBack() override { sHeard += "back; "; }
};

class GrowthExecutions : public Requests {
protected:
    static std::string grow(const std::string& path)
    {
        Installation::setAnswers([](const server::HttpRequest& request) -> server::HttpResponse {
            ++asked;
            if (request.path == "/empty") return {};
            if (request.path == "/refused") return {.body = R"({"errors": {"code": 1}})"};
            return {.body = R"({"name": "きつね"})"};
        });
        UnitCacheController::getUnitCacheController().updateCache({{7, {.userCardId = 7}}});
        UnitCacheController::getUnitCacheController().setNeedsUpdate(false);
        Growth::sHeard.clear();
        Growth::sPath = path;
        Asking::replaceScene<Growth>();
        until([] { return HttpConnectorTable::count() == 0; });
        return std::exchange(Growth::sHeard, {});
    }
    static bool knowsUnits() { return UnitCacheController::getUnitCacheController().hasCache(); }
};

} // namespace

TEST_F(GrowthExecutions, AUnitGrowsOnceAndTheEffectLeadsOn)
{
    EXPECT_EQ(grow("/grow"), "answer きつね; ");
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(knowsUnits());
    EXPECT_TRUE(UnitCacheController::getUnitCacheController().getNeedsUpdate());
    Growth::sEffect->endExecute();
    Growth::sEffect->endExecute();
    EXPECT_EQ(Growth::sHeard, "end; ");
}

TEST_F(GrowthExecutions, WithoutGrowthThePlayerIsToldAndLedBackToFreshLists)
{
    for (const auto& [path, heard] : {std::pair("/refused", ""), std::pair("/empty", "answer ; ")}) {
        EXPECT_EQ(grow(path), heard);
        ASSERT_FALSE(notices.empty());
        notices.back()->answer(Notice::kYes);
        EXPECT_EQ(Growth::sHeard, "back; ") << path;
        EXPECT_FALSE(knowsUnits()) << path;
    }
}
