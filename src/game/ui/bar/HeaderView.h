#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "game/ui/bar/HeaderData.h"

/// The strip at the top of the main screens: level, stamina, money, diamonds. It shows `HeaderData`, and goes
/// on with the stamina as that comes back. The bar that takes its touches is `GlobalHeader`.
class HeaderView : public engine::Layer {
public:
    static engine::Ref<HeaderView> create() { return engine::make<HeaderView>(); }
    /// Of the strip; nothing before the first header was made.
    static engine::Size headerSize() { return sHeaderSize; }

    /// Shows all that `HeaderData` holds now.
    void refresh();
    void setUserInfo(const UserInfo& user);

    // Change the data and what is seen of it.
    void addDiamond(int32_t diamonds);
    void updateDiamond(int32_t diamonds);
    void addMoney(int32_t money);
    void addStamina(int32_t points);
    void staminaRecoveryAll(bool overflow);
    /// Changes only what is seen: for an amount that is counted up.
    void updateMoney(int32_t money);

    /// The plus on the plate of diamonds: while it's seen, the plate leads to the shop.
    void pointAddVisible(bool visible);

    bool isTouchNextLevel(const engine::Touch* touch) const;
    /// Whether the touch is on the plate of diamonds. A touch also closes the balloon with the next rank, and
    /// one on the level opens it.
    bool isTouchPoint(const engine::Touch* touch);
    void showNextRank();

    void onEnter() override { refresh(); }
    void update(float seconds) override;

protected:
    bool init() override;

private:
    enum Tag {
        kLevelMeterTag = 1,
        kLevelTextTag = 3,
        kStaminaBarTag = 4,
        kStaminaGaugeTag = 5,
        kStaminaTag = 6,
        kMaxStaminaTag = 7,
        kCountdownTag = 9,
        kMoneyTag = 10,
        kPointPlateTag = 11,
        kPlusTag = 12,
        kPointTag = 13,
        kSalePopTag = 14,
        kNextRankTag = 15,
        kGaugeActionTag = 16,
    };

    void addLevel();
    void addStaminaGauge();
    void addMoneyAndDiamonds();
    static void addNumber(engine::Node* parent, engine::Point place, engine::Point anchor, int tag);
    static void showNumber(engine::Node* parent, int tag, const std::string& text);
    /// Squeezed when it's wider than its room.
    static void showAmount(engine::Node* parent, int tag, int32_t amount, float room);

    void showLevel();
    void autoStaminaRecovery();
    void stopGauge();
    void hideNextRank();
    void viewPointIncrease(engine::Node* plate);

    static inline engine::Size sHeaderSize;

    engine::Ref<engine::Sprite> base_;
    engine::Node* plate_ = nullptr; ///< of the diamonds; below the base
    int shownCount_ = 0;            ///< `HeaderData::takenCount` as of the last refresh
};
