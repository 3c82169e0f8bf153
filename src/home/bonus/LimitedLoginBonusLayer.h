#pragma once

#include "engine/ui/menu.h"
#include "game/ui/dialog/ModalLayer.h"
#include "game/ui/layout/LytCustomLayer.h"
#include "home/bonus/LimitedLoginBonusInfo.h"

/// What a login campaign gives today. The day's stamp falls onto the card; then it can be closed:
///
///     Ref<LimitedLoginBonusLayer> card = LimitedLoginBonusLayer::create(bonus);
///     card->setCloseButtonCallback(bind(this, &MyPageScene::limitedLoginLayerCloseCallback));
///     card->show(this, 22);
///
/// The button only asks; whoever shows it closes it.
class LimitedLoginBonusLayer : public ModalLayer {
public:
    /// Null when its layout is missing or lacks a part.
    static engine::Ref<LimitedLoginBonusLayer> create(const LimitedLoginBonusInfo& bonus)
    {
        return engine::make<LimitedLoginBonusLayer>(bonus);
    }
    explicit LimitedLoginBonusLayer(const LimitedLoginBonusInfo& bonus);

    void setCloseButtonCallback(const engine::Callback& closed) { closed_ = closed; }
    void show(engine::Node* screen, int z);
    bool backKey() override;

protected:
    bool init() override;

private:
    using Item = LimitedLoginBonusItemInfo;

    /// The items of a day, counted from 0; null when there is no such day, or it gives nothing.
    const LimitedLoginBonusInfo::Day* day(int index) const;
    int today() const { return bonus_.loginCount - 1; }
    bool isWhole() const;
    void showTitleAndPeriod();
    void showRewardName();
    void showRewardNames(int index, int nameTag, int moreTag);
    void showMainImage();
    void showRewardList();
    void showRewardInfo(int number, const Item& main);
    void dropStamp(engine::Node* stamp);
    void showCloseButton();
    void enableCloseButton();
    void close();

    engine::Label* label(int tag) const { return layout_->getLabelByTag(tag); }
    engine::Node* node(int tag) const { return layout_->getObjectByTag(tag); }

    const LimitedLoginBonusInfo bonus_;
    engine::Callback closed_;
    engine::Ref<LytCustomLayer> layout_; // child
    engine::Ref<engine::Menu> menu_;     // child; off until the stamp has fallen
};
