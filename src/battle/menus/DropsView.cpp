#include "battle/menus/DropsView.h"

#include "battle/menus/Parts.h"
#include "battle/view/Pictures.h"
#include "game/core/text/fill.h"
#include "game/ui/gift/TicketUtil.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace Zyn {

namespace {

using Drop = QuestCardInfo::DropInfo;

constexpr int kSlotsInRow = 5;
constexpr int kSlots = 2 * kSlotsInRow;
constexpr float kIconSize = 52 * 0.8f;
constexpr int kBoxZ = 4;

void addUnitCounts(Node& layer, const std::vector<Drop>& drops, float y)
{
    std::map<int, int> counts; // by the rarity's hundreds
    for (const Drop& drop : drops)
        if (!QuestCardInfo::rarityLabel(drop.rarity).empty()) ++counts[drop.rarity / 100 * 100];

    float place = -static_cast<float>(counts.size()) / 2;
    for (const auto& [rarity, count] : counts) {
        const Ref<Sprite> box = picture(fill("zyn_lose_%sbox.png", {QuestCardInfo::rarityLabel(rarity)}));
        const float x = View::kCentre.x + place++ * box->contentSize().width + 1;
        put(&layer, box, {x, y + 33}, Anchor::kLowerLeft, kBoxZ);
        put(&layer, text(fill("%02d", {count}), Font::kNumbers, 18), {x + 51, y + 34}, Anchor::kLowerLeft, 8);
    }
}

bool isQuestTicket(const Drop& item)
{
    return item.contentType == "QuestTicket";
}

int64_t countTickets(const std::vector<Drop>& items, bool ofFirstKind)
{
    return std::ranges::count_if(items, [ofFirstKind](const Drop& item) {
        return isQuestTicket(item) && (item.ticketType == 1) == ofFirstKind;
    });
}

std::string pictureOf(const Drop& item)
{
    const std::string& type = item.contentType;
    const int id = item.contentId;
    if (type == "AntiAreaSkillGrowItem") return fill("item_break_%02d.png", {id});
    if (type == "QuestExchangeItem") return fill("qst_dropitem_quest_exchange_item_%d.png", {id});
    if (type == "Item::GashaTicket") return "cmn_item_ticket01.png";
    if (type == "AbilitySlotAssistNizer")
        return id / 10 >= 1 && id / 10 <= 7 ? fill("item_assist_0%d.png", {id / 10}) : "";
    return fill("item_limitbreak_%02d.png", {id});
}

/// Fills the item box from the upper left, until it is full.
struct Slots {
    Node& layer;
    float top;
    int used = 0;

    float nextX() { return (5 + kIconSize) * static_cast<float>(used++ % kSlotsInRow + 1); }

    void addIcon(const std::string& file)
    {
        if (used == kSlots) return;
        const float y = top + 12 - kIconSize - (used < kSlotsInRow ? 0 : 5 + kIconSize);
        if (const float x = nextX(); !file.empty())
            fitWidth(put(&layer, file, {x, y}, Anchor::kLowerLeft, kBoxZ + 1), kIconSize);
    }

    void addTickets(int kind, int64_t count)
    {
        if (count == 0) return;
        addIcon(TicketUtil::getTicketBaseFile(kind));
        put(&layer, text(fill("x %02d", {count}), Font::kNumbers, 18), {nextX(), top + 6}, Anchor::kUpperLeft,
            kBoxZ + 1)
            ->shortenWidth(kIconSize);
    }
};

void addItems(Node& layer, const WaveMoment& wave)
{
    const Point top = View::kCentre + Point{0, hasManyItems(wave) ? 23.0f : -23.0f};
    const float height = hasManyItems(wave) ? 65 : 20;
    put(&layer, "zyn_lose_itembox_top.png", top, Anchor::kFoot, kBoxZ);
    put(&layer, "zyn_lose_itembox_middle.png", top, Anchor::kTop, kBoxZ)->setScaleY(height);
    put(&layer, "zyn_lose_itembox_bottom.png", top - Point{0, height}, Anchor::kTop, kBoxZ);

    const std::vector<Drop>& items = wave.mDropsExtra;
    Slots slots{layer, top.y};
    slots.addTickets(1, countTickets(items, true));
    slots.addTickets(2, countTickets(items, false));
    for (const Drop& item : items)
        if (!isQuestTicket(item)) slots.addIcon(pictureOf(item));
}

} // namespace

bool hasManyItems(const WaveMoment& wave)
{
    // A single ticket takes two slots, one of them for its number.
    const std::vector<Drop>& items = wave.mDropsExtra;
    return std::ssize(items) + (countTickets(items, true) == 1) + (countTickets(items, false) == 1) >
           kSlotsInRow;
}

void mAddResultViewForDialog(Node& layer, const WaveMoment& wave, float y)
{
    addUnitCounts(layer, wave.mDrops, y);
    addItems(layer, wave);
}

} // namespace Zyn
