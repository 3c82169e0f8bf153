/*
 * Plays a run of story scenes and gathers the names of the files they lacked. The lists of
 * chapters and scenarios are fetched into the static run_, and the menu lets the first scenario be
 * chosen. Playing it leaves this screen. When the screen opens again, update() finds the run still
 * requested, notes the missing files, and either plays the next scenario or shows the report. The
 * static mode decides whether one scenario, one chapter or everything from the chosen place on is
 * played.
 */
#include "debug/screens/DebugAdvMultiScene.h"

#include "game/core/handover/DebugData.h"
#include "game/core/handover/StoryVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"

using namespace engine;

static const RegisteredScreen<DebugAdvMultiScene> registered("DebugAdvMultiScene");

namespace {

/// The numbers of the requests; those for a chapter's list begin at the second.
constexpr int kTopList = 1, kFirstChapter = 65'536;

} // namespace

DebugAdvMultiScene::Run DebugAdvMultiScene::run_;

// The names stand in the order of Mode, and agingModeChange() keeps the index below kModes by its
// modulo.
const char* DebugAdvMultiScene::getAgingModeName()
{
    constexpr const char* kNames[kModes] = {"単体実行", "章実行", "全実行"};
    return kNames[mAgingMode];
}

void DebugAdvMultiScene::initScene()
{
    const Ref<ScenarioMenu> menu = make<ScenarioMenu>();
    addChild(menu);
    menu_ = menu;
    menu_->show(run_.chapters, ScenarioMenu::kChapters);
    // On a return during a run the chapters are already known, so only scenario lists that are
    // still lacking are asked for.
    run_.chapters.empty() ? request("scenario_list.json", kTopList) : requestChapters();
    startUpdate();
}

void DebugAdvMultiScene::update(float)
{
    // True on the first update after a played scene has led back here. Updates stop before
    // anything else, so that this step is taken once per visit. A run of one scenario is then
    // finished; the other modes look for the next.
    if (run_.isRequested) {
        stopUpdate();
        addEmptyFiles();
        return mAgingMode == kOneScenario ? agingResult() : startScenario();
    }
    const int chosen = menu_->chosen();
    if (chosen == ScenarioMenu::kBack)
        back();
    else if (chosen != ScenarioMenu::kNothing)
        choose(chosen);
}

// --- The lists

void DebugAdvMultiScene::request(const std::string& file, int identifier)
{
    menu_->setConnectStatus(ScenarioMenu::kConnecting);
    setHttpConnector(Method::kGet, GameData::getInstance().toAssetsUrl(fill("/debug/scenario/%s", {file})),
                     "", identifier);
}

/// The lists that aren't known yet.
void DebugAdvMultiScene::requestChapters()
{
    // The identifier carries the index of the chapter: the third one is asked for as 65536 + 2 =
    // 65538, and httpSuccessCallback() subtracts kFirstChapter to get 2 back.
    for (size_t i = 0; i < run_.chapters.size(); ++i)
        if (const std::string& file = run_.chapters[i].scenario; !run_.scenarios.contains(file))
            request(file, kFirstChapter + static_cast<int>(i));
}

void DebugAdvMultiScene::httpSuccessCallback(const HttpConnector& connector)
{
    const ScenarioMenu::List list = DebugScenarioInfo::readList(connector.answer());
    if (connector.identifier >= kFirstChapter) {
        const auto chapter = static_cast<size_t>(connector.identifier - kFirstChapter);
        if (chapter < run_.chapters.size()) // the run may have ended meanwhile
            run_.scenarios[run_.chapters[chapter].scenario] = list;
        return;
    }
    menu_->setConnectStatus(ScenarioMenu::kIdle);
    run_.chapters = list;
    menu_->show(run_.chapters, ScenarioMenu::kChapters);
    requestChapters();
}

bool DebugAdvMultiScene::httpErrorCallback(const FailedRequest&)
{
    // The level is kept while the entries go, so back() still leads where it did before.
    menu_->show({}, menu_->level());
    menu_->setConnectStatus(ScenarioMenu::kFailed);
    return true;
}

void DebugAdvMultiScene::back()
{
    if (menu_->level() == ScenarioMenu::kScenarios)
        return menu_->show(run_.chapters, ScenarioMenu::kChapters);
    stopUpdate();
    ScreenRegister::open("MenuScene");
}

void DebugAdvMultiScene::choose(int entry)
{
    if (menu_->level() == ScenarioMenu::kChapters) {
        run_.chapter = entry;
        return menu_->show(run_.scenarios[run_.chapters[entry].scenario], ScenarioMenu::kScenarios);
    }
    // Both indices now point at the chosen scenario, and getNextScenario() returns that one first.
    run_.scenario = entry;
    run_.isRequested = true;
    stopUpdate();
    startScenario();
}

// --- The run

void DebugAdvMultiScene::startScenario()
{
    const DebugScenarioInfo* next = getNextScenario();
    if (!next) return agingResult();
    gGetDebugData().isAging = true;
    next->play();
}

/// Null at the end of the run.
const DebugScenarioInfo* DebugAdvMultiScene::getNextScenario()
{
    // The index moves past the scenario that is returned, ready for the next visit. In a chapter
    // of three with scenario at 2, the last entry is returned and the index becomes 3. The next
    // call finds 3 out of range: kAll goes on with entry 0 of the following chapter, while the
    // other modes end with null. Empty chapters are skipped in the same way.
    for (; run_.chapter < run_.chapters.size(); ++run_.chapter, run_.scenario = 0) {
        const ScenarioMenu::List& chapter = run_.scenarios[run_.chapters[run_.chapter].scenario];
        if (run_.scenario < chapter.size()) return &chapter[run_.scenario++];
        if (mAgingMode != kAll) break;
    }
    return nullptr;
}

/// Those that the last scene has looked for in vain.
void DebugAdvMultiScene::addEmptyFiles()
{
    // The exchange empties the shared list, so that a file isn't reported again after the next
    // scene.
    for (const std::string& file : std::exchange(gGetDebugData().missingStories, {}))
        run_.emptyFileNames += fill("[scenario]:%s.sc\n[file]:%s\n\n", {StoryVisit::mAdvName, file});
}

void DebugAdvMultiScene::agingResult()
{
    // Takes the report out and resets the whole run, lists included. The next visit therefore
    // starts with isRequested false and fetches the chapters anew.
    const std::string missing = std::exchange(run_, {}).emptyFileNames;
    const Ref<KemoDialog> dialog =
        missing.empty()
            ? KemoDialog::createDialogOKWithTitle("存在しないファイルはありませんでした", "正常終了")
            : KemoDialog::createDialogScrollViewSpriteOK("エラー\n下記ファイルが存在しませんでした\n\n" +
                                                         missing);
    dialog->mSetTarget(this, [] { ScreenRegister::open("MenuScene"); });
    dialog->mShowDialog(this);
}
