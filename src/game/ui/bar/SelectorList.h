#pragma once

#include "engine/scene/layer.h"
#include "framework/ui/GXInteractionControl.h"

class GXListView;

/// A panel that's pulled down from under the title bar, with a list or other things to choose from:
///
///     Ref<SelectorList> filters = SelectorList::create({280, 200}, {20, 215});
///     filters->setContent(makeFilterButtons());
///     addChild(filters, 1);
///     filters->show();
///
/// What's in it can be touched while it's down and stands still.
class SelectorList : public engine::Layer, public gorvanBase::GXInteractionControl<SelectorList> {
public:
    /// `position` is the lower left corner. Without a ground it gets the usual panel.
    static engine::Ref<SelectorList> create(engine::Size size, engine::Point position,
                                            const engine::Ref<engine::Node>& ground = nullptr);

    void setContent(const engine::Ref<engine::Node>& content);
    /// With `moves` the list scrolls.
    void setListView(const engine::Ref<GXListView>& list, bool moves);

    void show();
    void hide();
    bool isShown() const { return shown_; }

private:
    static constexpr int kContentTag = 1;

    void addPanel(engine::Size size);
    void concealContent();
    void revealContent();

    engine::Ref<engine::Node> holder_; ///< slides; carries the ground and the content
    bool shown_ = false;
    bool isConcealed_ = false; ///< the content, while the panel slides or is away
};
