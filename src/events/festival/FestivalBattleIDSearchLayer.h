#pragma once

#include "events/festival/FestivalReliefRequestBoxLayer.h"

namespace engine {
class EditBox;
}

/// Looks for a festival by the code of its battle.
class FestivalBattleIDSearchLayer : public engine::Layer {
public:
    struct Callbacks {
        std::function<void(const std::string& code)> search; ///< never with an empty code
        FestivalReliefRequestBoxLayer::DetailTapped detail;
    };
    explicit FestivalBattleIDSearchLayer(Callbacks callbacks);

    void mShowSearchResult(const FestivalInfo& festival);

private:
    static constexpr int kResultTag = 1;

    void mAddSearchBox();
    void mCallbackSearchButton();

    Callbacks callbacks_;
    engine::EditBox* field_ = nullptr; // child
};
