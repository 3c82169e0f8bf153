#pragma once

#include "engine/scene/layer.h"
#include "game/core/records/PlayerConfigs.h"
#include "game/ui/dialog/CommonPopupLayer.h"

/// The content of the framed popups in which a filter of the player's own is put together. Each opens over
/// the one before.
class UnitCustomFilterPopup : public engine::Layer {
protected:
    /// Over the popup that has `opener` as its content; nothing happens when that is about to close. `height`
    /// is the frame's, `place` the content's, and both are raised by `raisedBy`.
    void openOver(const engine::Node* opener, float height, engine::Point place, float raisedBy = 0);
    void close();
    /// Shows the icon that the filter would have.
    void confirmIcon(const CustomFilterConfigData& filter, const engine::Callback& yes);

private:
    CommonPopupLayer* frame() const { return engine::as<CommonPopupLayer>(parent()); }
};
