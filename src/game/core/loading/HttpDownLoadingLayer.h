#pragma once

#include "engine/scene/layer.h"

#include <string>
#include <vector>

/// What the player looks at while containers are fetched and mounted: how far it is, a creature that answers
/// taps, and hints. For long downloads it gets a landscape to run through. It takes all touches.
class HttpDownLoadingLayer : public engine::Layer {
public:
    static engine::Ref<HttpDownLoadingLayer> create() { return engine::make<HttpDownLoadingLayer>(); }
    ~HttpDownLoadingLayer() override;

    /// Without a total the bar is empty, and the one that was told stays.
    void setQuantity(int done, int total = 0);
    void changeMessage(const std::string& text);
    /// Only the full design has a place for it.
    void changeRemainingTimeMessage(const std::string& text);
    /// Bar, numbers and the runner.
    void setLoadingVisible(bool visible);

    /// Shows the hints, one after another. Again, it does nothing.
    void showSlide();
    void ShowLoadingIndicator();
    /// Again, it does nothing.
    void changeFullDesign();
    /// The landscape stands still.
    void stopMoveFlowingAction();

    /// Shows another of the creatures; a negative index any of them.
    void changeLoadingAnime(int index);

    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    /// One creature.
    struct tagLoadingAnimeSet {
        std::string idle;
        std::string tap;
        int link = 0; ///< 0, or 1 + the index of the one that comes after a tap
    };

    void readLoadingAnimes();
    void showLoadingAnime();
    void playTapAnime();
    void tapAnimeEnded();

    void addBar();
    void addLandscape();
    void changeSlide();
    void slideChanged();

    int slideNumber_ = 0;
    engine::Point indicatorPosition_;
    std::vector<tagLoadingAnimeSet> loadingAnimes_; // empty in the full design
    size_t currentAnime_ = 0;
    engine::Weak<engine::Node> loadingAnime_; // the one on the screen
    bool isTapped_ = false;
};
