// What a gacha says about itself, with more of it than any one gacha has.

#include "gacha/offers/BoxGashaDetailLayer.h"
#include "gacha/offers/CeeLoDetailLayerCreater.h"
#include "gacha/offers/GashaDetailLayer.h"
#include "gacha/offers/GashaHelpInfoLayer.h"
#include "gacha/offers/GashaPackBonusHelp.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/help/ShowCeeLoHelpPopUp.h"
#include "tests/play/gallery/Exhibits.h"

using namespace engine;

namespace {

// The chances add up, and should after a change too: the three SSR units have 3 + 2.5 + 0.5 = 6,
// the share of their rarity, and the SR unit has the other 94. Both guaranteed lists make 100 on
// their own. One very long name tries the room in a row.
constexpr const char* kRates = R"({
    "rarity_probability": [{"rarity": "SSR", "probability": 6}, {"rarity": "SR", "probability": 94}],
    "first_time_rarity_bonus": true,
    "unit_probability": {
        "ssr_unit": [{"name": "あけぼのの竜 ヤミ", "element": 2, "probability": 3},
                     {"name": "ほしの番人 ミミズク", "element": 2, "probability": 2.5},
                     {"name": "とても ながい なまえの ついた、ねむらない 森の ぬし", "element": 5, "probability": 0.5}],
        "sr_unit": [{"name": "かけだしの ヒバナ", "element": 5, "probability": 94}]},
    "first_time_sr_ssr": {"sr_unit": [{"name": "かけだしの ヒバナ", "element": 5, "probability": 100}]},
    "ssr_confirm": {"ssr_unit": [{"name": "あけぼのの竜 ヤミ", "element": 2, "probability": 100}]}
})";

// One of the two R units has a get_count equal to its max_count, the other has 0 of 1, so a drawn
// unit and one still in the box stand next to each other.
constexpr const char* kBox = R"({
    "rarity_probability": [{"rarity": "SSR", "probability": 6.667}, {"rarity": "R", "probability": 93.333}],
    "box_pickup_unit": [{"name": "あけぼのの竜 ヤミ", "element": 2, "get_count": 0, "max_count": 1}],
    "box_unit": {"r_unit": [{"name": "まちの ヒツジ", "element": 1, "get_count": 1, "max_count": 1},
                            {"name": "さとの クマ", "element": 3, "get_count": 0, "max_count": 1}]},
    "unit_list": {"ssr_unit": [{"name": "あけぼのの竜 ヤミ", "element": 2}, {"name": "ほしの番人 ミミズク", "element": 2}]}
})";

// The two outcomes make 100 together.
constexpr const char* kDice = R"({
    "probabilities": [{"text": "ゾロ目：SR以上のユニット", "probability": 2.7778}, {"text": "そろわない", "probability": 97.2222}],
    "contents": [{"name": "まちの ヒツジ", "element": 1}, {"name": "あけぼのの竜 ヤミ", "element": 2}]
})";

// The frame that rates, box and dice share. The lists differ in where they start from the left, so
// the caller gives x, while the height and y are fixed.
void showFramed(Node* hall, const Ref<Node>& list, float x)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("ガシャ詳細");
    popup->setLayer(list, 400, {x, 32});
    popup->showPopup(hall);
}

void showRates(Node* hall)
{
    GashaDetailLayer rates;
    // The data must be read before the popup is made from it. The same order holds in showBox and
    // showDice.
    rates.createGashaDetailData(JSON::parse(kRates)->getRoot());
    showFramed(hall, rates.createGashaDetailPopup(), 0);
}

void showBox(Node* hall)
{
    BoxGashaDetailLayer box;
    box.createGashaDetailData(JSON::parse(kBox)->getRoot());
    // Here the result holds more than the node, so its list is taken out.
    showFramed(hall, box.createGashaDetailPopup(29, {}).list, 10);
}

void showDice(Node* hall)
{
    CeeLoDetailLayerCreater dice;
    dice.setDetailData(JSON::parse(kDice)->getRoot());
    dice.setMaxTime(10);
    // The class itself knows where its layer has to start, so no number is written here.
    showFramed(hall, dice.createLayer(), CeeLoDetailLayerCreater::getX());
}

// Fills one set of bonus data and shows it through the help contents given as the type. Both kinds
// get the same data, so what differs between them comes from Contents, which must be default
// constructible.
template <class Contents>
void showBonuses(Node* hall)
{
    PaymentGashaInfo gasha;
    // Counts and texts go together by place: 1 with the third set, 2 with the sixth and ninth.
    // Keep both lists equally long.
    gasha.rarityBonusContentsCount = {1, 2};
    gasha.requiredFixRarityBonusCounts = {"3セット目", "6・9セット目"};
    gasha.pickUpBonusContentsCount = {1};
    gasha.requiredPickUpBonusCounts = {"10セット目"};
    gasha.eyeCatchBonusContentsCount = 1;
    gasha.requiredEyeCatchBonusText = "5";
    gasha.pickUpUnit.labels = {"あけぼのの竜 ヤミ", "ほしの番人 ミミズク", "かけだしの ヒバナ"};
    gasha.eyeCatchUnit.labels = {"あけぼのの竜 ヤミ"};
    GashaHelpInfoLayer::create()->showHelp(hall, Contents(), gasha);
}

void showPackBonuses(Node* hall)
{
    PaymentGashaInfo pack;
    pack.itemBonusNumbers = {5, 10, 15};
    pack.drawNumberCountBonus = 5;
    // Seven lines, from x1 to x7, to make the list long.
    for (int i = 1; i <= 7; ++i)
        pack.gashaBonuses.push_back({.text = "プラチナリング x" + std::to_string(i)});
    GashaPackBonusHelp::show(hall, pack, 0);
}

} // namespace

std::vector<Exhibit> gachaExhibits()
{
    // The template is named twice with different contents, which gives two separate functions
    // whose addresses fit an exhibit like any other.
    return {{"rates", &showRates},
            {"box", &showBox},
            {"dice", &showDice},
            {"choices", &showBonuses<GashaHelpInfoAdventContents>},
            {"bonuses", &showBonuses<GashaHelpInfoSuperAdventContents>},
            {"extras", &showPackBonuses},
            {"dice rules", [](Node* hall) { ShowCeeLoHelpPopUp(hall); }}};
}
