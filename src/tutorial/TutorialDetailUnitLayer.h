#pragma once

#include "game/ui/dialog/ModalLayer.h"
#include "tutorial/TutorialSelectUnitScene.h"

/// One of the units that can be chosen first, as large as the screen.
class TutorialDetailUnitLayer : public ModalLayer {
public:
    /// `look` says which of the five pictures it is, from 1.
    static TutorialDetailUnitLayer* show(engine::Node* screen, int z, int tag,
                                         const TutorialSelectUnitScene::TutorialCard& card, int look,
                                         const engine::Callback& decided);
    explicit TutorialDetailUnitLayer(const engine::Callback& decided) : ModalLayer({}), decided_(decided) {}

    bool backKey() override;
    /// It stays as a picture, below what comes next.
    void becomePicture();

private:
    void mShowCharactor(const TutorialSelectUnitScene::TutorialCard& card, int look);
    void mShowBottons();

    engine::Callback decided_;
    engine::Layer* buttons_ = nullptr; // child, once the unit has come in
};
