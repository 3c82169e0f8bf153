// Web pages: notices, rules, and the rights of those who made the game.

#include "server/data/Pages.h"
#include "server/api/Route.h"
#include "server/rules/Progress.h"

namespace server {

namespace {

Answer show(std::string html)
{
    Answer answer = Object();
    answer.page = std::move(html);
    return answer;
}

ValueMediator pageNamed(Call& call, const char* name)
{
    return call.tables.get("pages").getValue(name);
}

/// Which tab of the notices opens first. Whoever comes from the stages wants to know what runs today.
Answer priority(Call& call)
{
    const bool asksForQuests = call.optionText("category") == "quest";
    return Object{{"prior", asksForQuests ? "quest" : "important"}};
}

/// Who has lost something to a damaged store is told so, once.
Answer important(Call& call)
{
    std::string repair;
    if (call.store.number("SELECT COUNT(*) FROM repairs"))
        repair = writeSection("きろくを なおしました",
                              "サーバーの きろくが こわれていたので、のこっていた ものに もどしました。"
                              "さいごに あそんだ ぶんが きえているかもしれません。ごめんなさい。");
    call.store.run("DELETE FROM repairs");
    std::string html = writePage(pageNamed(call, "important"), {}, repair);
    constexpr std::string_view kSite = "{site}"; // in the link to support
    if (const size_t place = html.find(kSite); place != std::string::npos)
        html.replace(place, kSite.size(), call.site);
    return show(std::move(html));
}

Answer events(Call& call)
{
    return show(writePage(pageNamed(call, "event")));
}

Answer schedule(Call& call)
{
    const Progress progress(call);
    std::string stages;
    for (const Stage& stage : call.tables.stages()) {
        if (stage.list != Stage::List::Special || !stage.line.getValue("cheap")) continue;
        const bool isCheap = progress.staminaFactor(stage) < 1;
        stages += writeSection(stage.title, isCheap ? "きょうは 行動力 はんぶん！" : "いつもの 行動力");
    }
    return show(writePage(pageNamed(call, "quest_schedule"), stages));
}

Answer copyrightPage(Call& call)
{
    return show(writePage(pageNamed(call, "copyright")));
}

Answer invalidActions(Call& call)
{
    return show(writePage(pageNamed(call, "invalid_actions")));
}

const Routes routes = {
    {"GET", "/information/priority", priority}, {"GET", "/information/important", important},
    {"GET", "/information/event", events},      {"GET", "/information/quest_schedule", schedule},
    {"GET", "/regulations", copyrightPage},     {"GET", "/invalid_actions", invalidActions},
};

} // namespace

} // namespace server
