// Help, options and the pages behind the menu.

#include "server/api/Route.h"

namespace server {

namespace {

ValueMediator categories(Call& call)
{
    return call.tables.get("help").getValue("help_categories");
}

Object describeHelp(ValueMediator category, ValueMediator help)
{
    return {
        {"id", help.getValue("id").asInteger()},
        {"title", help.getValue("title").asString()},
        {"body", help.getValue("body").asString()},
        {"help_category_id", category.getValue("id").asInteger()},
        {"help_category_title", category.getValue("title").asString()},
    };
}

Answer helpCategories(Call& call)
{
    Array list;
    for (const ValueMediator category : categories(call))
        list.push_back(Object{{"id", category.getValue("id").asInteger()},
                              {"title", category.getValue("title").asString()}});
    return Object{{"help_categories", std::move(list)}};
}

Answer helps(Call& call)
{
    const ValueMediator category = findById(categories(call), call.numbers[0]);
    if (!category) return notFound();
    Array list;
    for (const ValueMediator help : category.getValue("helps"))
        list.push_back(describeHelp(category, help));
    return Object{{"helps", std::move(list)}};
}

/// Other screens name an entry alone, with any category.
Answer help(Call& call)
{
    for (const ValueMediator category : categories(call))
        if (const ValueMediator help = findById(category.getValue("helps"), call.numbers[1]))
            return Object{{"help", describeHelp(category, help)}};
    return notFound();
}

Answer options(Call& call)
{
    return Object{{"push_permitted", call.player.pushPermitted}};
}

/// The game sends how the switch stood before the player touched it.
Answer togglePush(Call& call)
{
    const ValueMediator before = call.body.getValue("push_permitted");
    if (!before.isBoolean()) return badRequest();
    call.player.pushPermitted = !before.asBoolean();
    return Object();
}

/// Opens in the player's browser, which warns of this server's own certificate. So `disable_menu.json` hides the
/// menu's row for it.
Answer information(Call& call)
{
    Answer answer = Object();
    answer.page = call.tables.get("service").getValue("information").asString();
    return answer;
}

const Routes routes = {
    {"GET", "/help_categories.json", helpCategories},
    {"GET", "/help_categories/#/helps.json", helps},
    {"GET", "/help_categories/#/helps/#.json", help},
    {"GET", "/options", options},
    {"POST", "/options/toggle_push_notification", togglePush},
    {"GET", "/ext_information", information, Access::Anybody},
};

} // namespace

} // namespace server
