#include "gacha/offers/GashaPackBonusHelp.h"

#include "engine/director/view.h"
#include "gacha/offers/GashaTexts.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kWidth = 260;

/// "5, 10, 15"
std::string listOf(const std::vector<int64_t>& numbers)
{
    std::string text;
    for (const int64_t number : numbers)
        text += (text.empty() ? "" : ", ") + std::to_string(number);
    return text;
}

} // namespace

int64_t GashaPackBonusHelp::nextSet(const PaymentGashaInfo& pack, int64_t otherwise)
{
    const auto next = std::ranges::find_if(
        pack.itemBonusNumbers, [&](int64_t number) { return number > pack.drawNumberCountBonus; });
    return next == pack.itemBonusNumbers.end() ? otherwise : *next;
}

void GashaPackBonusHelp::show(Node* screen, const PaymentGashaInfo& pack, int64_t otherwise)
{
    constexpr FontDefinition kNumbers{.font = "TT_NewCezanne-B", .size = 14, .colour = {233, 203, 3}};
    constexpr size_t kRows = 5;
    constexpr float kTop = 141, kLine = 18, kColumn = 132;
    const Ref<Layer> texts = Layer::create();
    put(texts, KemoLabelTTF::create(listOf(pack.itemBonusNumbers), kNumbers), {View::kCentre.x, 184})
        ->shortenWidth(kWidth);
    put(texts,
        KemoLabelTTF::create(Gasha::Msg::kGashaSetBonusValue(nextSet(pack, otherwise)),
                             {.font = "TT_NewCezanne-B", .size = 11}),
        {View::kCentre.x, 163});
    for (size_t i = 0; i < pack.gashaBonuses.size(); ++i)
        put(texts, KemoLabelTTF::create(pack.gashaBonuses[i].text, {.size = 12}),
            {View::kCentre.x - 130 + kColumn * static_cast<float>(i / kRows),
             kTop - kLine * static_cast<float>(i % kRows)},
            Anchor::kLeft)
            ->shortenWidth(pack.gashaBonuses.size() > kRows ? kColumn - 4 : kWidth);
    HelpImageLayer::create(HelpImageLayer::kBonusPaymentPackGasha)->showHelp(screen, texts);
}
