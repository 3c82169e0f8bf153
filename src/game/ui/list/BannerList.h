#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

#include <vector>

class BannerList;

struct BannerListEventArgs {
    engine::Touch* touch = nullptr;
    engine::Node* item = nullptr;
    int index = 0;
};

/// Hears of fingers on a `BannerList`.
class BannerListLayerEventListener {
public:
    virtual ~BannerListLayerEventListener() = default;
    virtual void bannerListTouchBegan(BannerList* list, const BannerListEventArgs& args) {}
    virtual void bannerListTouchCancelled(BannerList* list, const BannerListEventArgs& args) {}
    virtual void bannerListTouchEnded(BannerList* list, const BannerListEventArgs& args) {}
    /// The finger was lifted close to where it landed. Comes after the end.
    virtual void bannerListTouchSelected(BannerList* list, const BannerListEventArgs& args) {}
};

/// Items of one size in an endless row, which may climb. One of them is the current one. A finger drags the
/// row; where it comes to rest is up to the owner, as is when it turns by itself:
///
///     Ref<BannerList> list = BannerList::create();
///     list->setLine({.base = {5, 52}, .tilt = 13, .speed = 30});
///     list->setContentSize({170, 70});                // takes touches there
///     for (const BannerInfo& banner : banners) list->addItem(BannerTime::createBanner(banner, i++));
///     list->registerEventHandler(this);
class BannerList : public engine::Layer {
public:
    /// Where the items stand, in the list's own space.
    struct Line {
        engine::Point base; ///< of the current item
        float tilt = 0;     ///< degrees
        float gap = 10;
        float speed = 4; ///< points a frame
    };

    static engine::Ref<BannerList> create() { return engine::make<BannerList>(); }

    void setLine(const Line& line) { line_ = line; }
    void addItem(const engine::Ref<engine::Node>& item);
    int itemCount() const { return static_cast<int>(items_.size()); }
    engine::Node* item(int index) const { return items_[static_cast<size_t>(index)]; }

    /// The listener must live as long as the list.
    void registerEventHandler(BannerListLayerEventListener* listener);
    /// Called whenever the row has come to rest after `next`, `prev` or `relocate`.
    void setMoveCallBack(const engine::Callback& moved) { moved_ = moved; }

    // These three slide there. Nothing happens while the row moves or is held.
    void next();
    void prev();
    /// Back to the current item, after a drag.
    void relocate();
    /// Is there at once.
    void rotateTo(int index);

    int getIndex() const { return index_; }
    /// Counts on beyond the last item, and back from the first.
    void setIndex(int index);
    /// From one item to the next; 0 without items.
    float getItemInterval() const;
    float getOffsetOfIndex(int index) const;
    /// The same place within one round.
    float getRegulatedOffset(float offset) const;

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    using Handler = void (BannerListLayerEventListener::*)(BannerList*, const BannerListEventArgs&);

    void slideTo(float offset);
    void moveUpdate();
    void relocateItems();
    float lengthOfRound() const { return getItemInterval() * static_cast<float>(items_.size()); }
    float slope() const;
    engine::Rect touchArea() const;
    bool isOnRow(engine::Point finger) const;
    BannerListEventArgs current(engine::Touch* touch) const;
    BannerListEventArgs under(engine::Touch* touch) const;
    void tell(Handler handler, const BannerListEventArgs& args);

    Line line_;
    std::vector<engine::Node*> items_; // children
    std::vector<BannerListLayerEventListener*> listeners_;
    engine::Callback moved_;
    int index_ = 0;
    float offset_ = 0; ///< of the row; an item stands at the base at -index intervals
    float target_ = 0; ///< of the offset
    bool moving_ = false;
    bool touching_ = false;
    float dragged_ = 0; ///< since the current item has changed
};
