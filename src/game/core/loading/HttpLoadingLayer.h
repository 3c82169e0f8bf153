#pragma once

#include "engine/scene/layer.h"

#include <string>

/// A veil over a screen that waits for the server: nothing at first, then a little darkness with a turning
/// icon, or a count of downloads, or a message. No touch and no back key gets through it.
class HttpLoadingLayer : public engine::ColorLayer {
public:
    static engine::Ref<HttpLoadingLayer> create() { return engine::make<HttpLoadingLayer>(); }

    /// The season's creature in place of the turning icon.
    void showDownloadAnimation();

    /// "done / total" below the icon. Takes the message away.
    void setDownloadQuantity(int total, int done = 0);
    void updateDownloadCounter(int done);
    void removeDownloadQuantity();

    /// Takes the quantity away.
    void showMessage(const std::string& text);
    void removeMessage();

    bool touchBegan(engine::Touch*) override { return true; }
    bool backKey() override { return true; }

protected:
    bool init() override;

private:
    void showIndicatorAnimation();
    void setFadeInAction();
};
