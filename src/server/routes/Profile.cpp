// What other players see of the player: name, comment, leader and title.

#include "server/rules/Profile.h"
#include "framework/core/codec/Utf8.h"
#include "framework/core/codec/m17n.h"
#include "server/api/Route.h"
#include "server/rules/Progress.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

constexpr size_t kLongestNickname = 8, kLongestComment = 36;
enum Refused { kBadText = 1, kNotOwned = 2 };

/// Titles are earned by clearing a stage or come as a gift; a line with neither "after" nor "gift" is
/// everybody's.
bool owns(Call& call, const Progress& progress, ValueMediator title)
{
    if (const ValueMediator gift = title.getValue("gift"))
        return owned(call, {ContentType::kHonour, gift.asInteger()}) > 0;
    if (!title.getValue("after")) return true;
    const Stage* stage = call.tables.stage(title.getValue("after").asInteger());
    return stage && progress.isCleared(*stage);
}

Answer profile(Call& call)
{
    const Progress progress(call);
    const ValueMediator titles = call.tables.get("honours").getValue("honours");
    Array own;
    for (const ValueMediator title : titles)
        if (owns(call, progress, title)) own.push_back(describeTitle(title));

    Object user = overlaid(currentUser(call), describeProfile(call));
    user["honors"] = std::move(own);
    return Object{{"current_user", std::move(user)}};
}

/// What the player is told about a text that others can't be shown; empty for a good one.
std::string problemOf(const std::string& text, size_t longest)
{
    using namespace gorvanBase::m17n;
    const std::u32string characters = decodeUtf8(text).value_or(U"");
    const auto isBlank = [](char32_t c) { return c == U' ' || c == U'\u3000'; };
    if (std::ranges::all_of(characters, isBlank)) return "文字を 入れてください。";
    if (characters.size() > longest) return std::to_string(longest) + "文字までに してください。";
    // The game's fonts have no emoji.
    if (!isRangeInCharTables(text, {kRoman, kHalfWidthKatakana, kKana, kRareKanji}))
        return "つかえない文字が あります。";
    return {};
}

/// Either text may be sent alone.
Answer changeTexts(Call& call)
{
    struct Text {
        const char* name;
        std::string& kept;
        size_t longest;
    };
    const Text texts[] = {{"nickname", call.player.nickname, kLongestNickname},
                          {"comment", call.player.comment, kLongestComment}};
    for (const Text& text : texts) {
        const ValueMediator sent = call.body.getValue(text.name);
        if (!sent) continue;
        if (const std::string problem = problemOf(sent.asString(), text.longest); !problem.empty())
            return fail(kBadText, problem);
        text.kept = sent.asString();
    }
    return Object{{"status", "ok"}};
}

Answer wearTitle(Call& call)
{
    const int64_t id = call.body.getValue("honor_id").asInteger();
    const ValueMediator title = findById(call.tables.get("honours").getValue("honours"), id);
    if (!title || !owns(call, Progress(call), title)) return fail(kNotOwned, "この称号は まだ ありません。");
    call.player.honour = id;
    return Object{{"status", "ok"}};
}

const Routes routes = {
    {"GET", "/users/mydata.json", profile},
    {"POST", "/users", changeTexts},
    {"PUT", "/users/honor", wearTitle},
};

} // namespace

} // namespace server
