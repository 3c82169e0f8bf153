/*
 * Keeps the tips from "/tips" in one shared list and hands out copies of them. The prefetch below
 * passes its answer to setHttpResponse, which fills the list, and getATipAtRandom then looks for a
 * fixed id before it draws.
 */
#include "quest/map/TipsData.h"

#include "engine/base/immortal.h"
#include "framework/core/util/Random.h"
#include "game/core/json/FieldReader.h"
#include "game/core/net/Prefetch.h"

#include <algorithm>

namespace {

constexpr int32_t kPortrait = 3; // a tip about the person that its picture shows

const Prefetch kept("/tips", [](JSON::Value answer) { TipsData::sharedData().setHttpResponse(answer); });

} // namespace

TipsData& TipsData::sharedData()
{
    static TipsData& instance = engine::immortal<TipsData>();
    return instance;
}

void TipsData::setHttpResponse(JSON::Value answer)
{
    if (!answer) return;
    JSON::FieldReader{answer}("tips", tips_, [](JSON::Value json, TipInfo& tip) {
        const JSON::FieldReader read(json);
        read("tips_id", tip.tipsId);
        read("kind", tip.kind);
        read("name", tip.name);
        read("description", tip.description);
        // The kind becomes part of a picture's file name, so a 0 in the answer is turned into the
        // common picture's number.
        if (tip.kind == 0) tip.kind = kCommonPicture;
    });
}

std::optional<TipsData::TipInfo> TipsData::getATipAtRandom(int32_t fixedTipsId) const
{
    // A fixed tip keeps its own kind, portraits included. An id of 0, or one that isn't in the
    // list, goes on to the draw.
    if (const TipInfo* fixed = fixedTipsId != 0 ? mGetATipById(fixedTipsId) : nullptr) return *fixed;
    if (tips_.empty()) return std::nullopt;

    std::vector<const TipInfo*> choice;
    for (const TipInfo& tip : tips_) {
        if (tip.kind != kPortrait) choice.push_back(&tip);
    }
    // With nothing but portraits the first tip stands in, so `last` is at least 0.
    if (choice.empty()) choice.push_back(&tips_.front());
    const int last = static_cast<int>(choice.size()) - 1;
    // A copy, so the new kind below doesn't reach the list.
    TipInfo tip = *choice[static_cast<size_t>(gorvanBase::Random::between(0, last))];
    tip.kind = kCommonPicture;
    return tip;
}

const TipsData::TipInfo* TipsData::mGetATipById(int32_t id) const
{
    const auto found = std::ranges::find(tips_, id, &TipInfo::tipsId);
    return found != tips_.end() ? &*found : nullptr;
}
