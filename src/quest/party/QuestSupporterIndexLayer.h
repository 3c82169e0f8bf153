#pragma once

#include "framework/ui/GXListView.h"
#include "quest/map/QuestSupportersData.h"

/// The scrolling list of supporters. It keeps copies of them, and tells its screen what the player wants.
class QuestSupporterIndexLayer : public engine::Layer, private GXListViewEventListener {
public:
    /// Stored by these numbers.
    enum ViewType { kNormalView = 0, kBonusView = 1 };

    /// The rows are counted from 0.
    struct Listener {
        virtual ~Listener() = default;
        virtual void tapSupporter(const SupporterInfo& supporter) = 0;
        virtual void tapDetail(size_t row) = 0;
        /// A finger has rested on the unit's coin.
        virtual void pressUnit(const UserCardInfo& unit) = 0;
    };

    /// The listener is its parent.
    explicit QuestSupporterIndexLayer(Listener& listener);

    /// The rows slide in. They take the place of those before, as far scrolled as those were.
    void mShowSupporterIndex(SupporterIndexInfo supporters);
    const SupporterInfo& supporterAt(size_t row) const { return supporters_.at(row); }
    void mUpdateSelectedSupporterSprite(size_t row, const SupporterInfo& supporter);

    ViewType getSupporterViewType() const { return viewType_; }
    void mChangeView();

private:
    void setViewType(int type);
    void buildList(bool slidesIn);
    engine::Ref<engine::Node> createRow(size_t row);
    bool isOnDetailButton(size_t row, engine::Point place) const;

    void itemTouchBegan(GXListView*, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView*, GXListViewEventArgs* args) override;
    void itemLongTouched(GXListView*, GXListViewEventArgs* args) override;

    Listener& listener_;
    SupporterIndexInfo supporters_;
    ViewType viewType_ = kNormalView;
    GXListView* list_ = nullptr;                            // child
    std::vector<engine::Weak<engine::Node>> detailButtons_; // by row; none in the view of bonuses
    bool isFingerOnCoin_ = false;
};
