#include "units/items/ExchangeConfirmation.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr float kLineHeight = 15;

KemoLabelTTF* write(Node* parent, const std::string& text, Point place, Colour colour = kWhite)
{
    return put(parent, KemoLabelTTF::create(text, {.size = 12, .colour = colour, .shadow = kStandardShadow}),
               place, Anchor::kUpperLeft);
}

/// "月のかけら： 12 → 9", the last number in orange.
void writeResult(Node* parent, const std::string& pattern, const ExchangeItemCommonInfo& item, int64_t after,
                 float y)
{
    constexpr Colour kAfter{255, 153, 0};
    const KemoLabelTTF* before = write(parent, fill(pattern, {item.name, item.quantity}), {0, y});
    write(parent, std::to_string(after), {before->contentSize().width, y}, kAfter);
}

} // namespace

Ref<KemoDialog> ExchangeConfirmation::create(const ExchangeItemCommonInfo& target,
                                             const ExchangeSourceItemInfo& material, int count)
{
    const LiteralReader texts = LiteralReader::create("exchange_item");
    const int64_t price = int64_t{count} * material.exchangeRate;
    const Ref<Node> lines = Node::create();
    float y = 0;

    const float names = std::max(write(lines, material.name, {0, y})->contentSize().width,
                                 write(lines, target.name, {0, y - kLineHeight})->contentSize().width);
    write(lines, fill(texts.getString("confirm_dialog_message_src_head"), {price}), {names, y});
    write(lines, fill(texts.getString("confirm_dialog_message_dst_head"), {count}),
          {names, y -= kLineHeight});
    write(lines, texts.getString("confirm_dialog_message_head_end"), {0, y -= kLineHeight});
    write(lines, texts.getString("confirm_dialog_message_body"), {0, y -= 1.5f * kLineHeight});
    const std::string result = texts.getString("confirm_dialog_message_result");
    writeResult(lines, result, material, material.quantity - price, y -= kLineHeight);
    writeResult(lines, result, target, int64_t{target.quantity} + count, y -= kLineHeight);

    const Ref<KemoDialog> dialog = KemoDialog::createDialogItemExchangeConfirm(
        "", texts.getString("confirm_dialog_title"), texts.getString("confirm_dialog_attention"));
    put(dialog, lines, {50, 322}, Anchor::kLowerLeft, 5);
    return dialog;
}
