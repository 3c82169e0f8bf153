#pragma once

#include "framework/ui/CXListView.h"
#include "game/core/records/SupporterInfo.h"
#include "game/ui/dialog/ModalLayer.h"

#include <functional>

/// Lets the player choose one of their titles.
class UserInfoHonorEditLayer : public ModalLayer, private gorvanApp::ui::CXListViewEventListener {
public:
    /// The layer stays until its screen removes it.
    struct Answers {
        std::function<void(int32_t honorId)> changed;
        engine::Callback cancelled;
    };

    /// `worn` is the id of the title that the player wears.
    static UserInfoHonorEditLayer* show(engine::Node* screen, const std::vector<HonorInfo>& honors,
                                        int32_t worn, const Answers& answers);

    UserInfoHonorEditLayer(std::vector<HonorInfo> honors, int32_t worn, const Answers& answers);
    bool backKey() override;

private:
    void mShowList(int32_t worn);
    void showSelectedMark(engine::Node* title);
    void tapOk();
    void itemTouchSelected(gorvanApp::ui::CXListView* list,
                           gorvanApp::ui::CXListViewEventArgs* args) override;

    const std::vector<HonorInfo> honors_;
    Answers answers_;
    int selected_ = -1; ///< its place among the titles
    engine::Weak<engine::Node> mark_;
};
