/*
 * Reads lists of story scenes from an answer, shows them page by page and starts a scene by way of
 * the download screen. show() stores a list, and fillLines() writes the current page into a fixed
 * set of lines. chosen() is polled; it turns pages by itself and translates a tapped line back
 * into an index. Both do the same arithmetic from page and line to entry, so they have to change
 * together.
 */
#include "debug/screens/ScenarioMenu.h"

#include "engine/director/view.h"
#include "game/core/handover/DebugData.h"
#include "game/core/handover/StoryVisit.h"
#include "game/core/json/FieldReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "game/ui/layer/put.h"

using namespace engine;

std::vector<DebugScenarioInfo> DebugScenarioInfo::readList(JSON::Value answer)
{
    std::vector<DebugScenarioInfo> list;
    for (JSON::Value entry : answer.getValue("list")) {
        const JSON::FieldReader read(entry);
        DebugScenarioInfo& scenario = list.emplace_back();
        read("title", scenario.title);
        read("scenario", scenario.scenario);
        read("stage", scenario.stage);
        // One incomplete entry discards the whole list, with those already read.
        if (scenario.title.empty() || scenario.scenario.empty()) return {};
    }
    return list;
}

void DebugScenarioInfo::play() const
{
    StoryVisit::mAdvName = scenario;
    gGetDebugData().isStoryPreview = true;
    ResourceDownloadScene::setRedirectSceneID(Redirect::Adv);
    ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kStory);
    // A negative stage becomes 0 first; the cast alone would make a huge number of it.
    ResourceDownloadScene::setDownloadScenarioID(static_cast<uint64_t>(std::max(stage, 0)));
    ScreenRegister::open("ResourceDownloadScene");
}

bool ScenarioMenu::init()
{
    status_ = put(this, Label::create("", "TT_NewCezanne-M", 20), {View::kCentre.x, 25});

    const auto addMenu = [this](Point place, float fontSize, float gap, int first, int last) {
        const Ref<DebugMenu> menu = DebugMenu::create(DebugMenu::kLeft, place);
        menu->setLine(fontSize, gap);
        for (int line = first; line <= last; ++line)
            menu->setItem(line, "");
        addChild(menu);
        return menu.get();
    };
    lines_ = addMenu({20, View::kDesign.height - 40}, 24, 8, kFirstEntry, kBackLine);
    pages_ = addMenu({View::kDesign.width - 120, 50}, 20, 0, kPreviousPage, kNextPage);
    return Node::init();
}

void ScenarioMenu::show(const List& list, Level level)
{
    list_ = list;
    level_ = level;
    page_ = 0;
    fillLines();
}

/// The way back follows the last entry.
void ScenarioMenu::fillLines()
{
    const char* back = level_ == kScenarios ? "戻る" : "トップへ戻る";
    for (int line = kFirstEntry; line <= kBackLine; ++line) {
        const int entry = page_ * kEntries + line - kFirstEntry;
        const bool isEntry = line <= kLastEntry && entry < count();
        // With 12 entries, page 0 fills its ten lines and the way back takes the last line, as 10
        // <= 12. Page 1 has entries 10 and 11, then the way back in place of entry 12; its last
        // line is empty, as 20 > 12.
        const bool isBack = line == kBackLine ? (page_ + 1) * kEntries <= count() : entry == count();
        lines_->changeItemLabel(line, isEntry ? list_[entry].title : isBack ? back : "");
    }
    pages_->changeItemLabel(kPreviousPage, page_ > 0 ? "前のページ" : "");
    pages_->changeItemLabel(kNextPage, page_ < lastPage() ? "次のページ" : "");
}

int ScenarioMenu::chosen()
{
    const int turn = pages_->getSelectedItemTag();
    if (turn != kNoTag) {
        // The clamp keeps the page where it is when there is none in that direction.
        page_ = std::clamp(page_ + (turn == kNextPage ? 1 : -1), 0, lastPage());
        fillLines();
    }
    const int line = lines_->getSelectedItemTag();
    if (line == kNoTag) return kNothing;
    const int entry = page_ * kEntries + line - kFirstEntry;
    return line == kBackLine || entry >= count() ? kBack : entry;
}

void ScenarioMenu::setConnectStatus(kConnectStatus status)
{
    status_->setText(status == kFailed ? "通信に失敗しました" : "");
}
