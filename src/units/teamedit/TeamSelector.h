#pragma once

#include "game/core/records/UserDeckInfo.h"
#include "game/ui/bar/SelectorList.h"
#include "game/ui/dialog/ModalLayer.h"
#include "game/ui/list/RowButtons.h"

#include <functional>
#include <vector>

/// The list of all teams that is pulled down over the pages. A tap beside it closes it, also a quick second
/// one on the button that has opened it.
class TeamSelector : public ModalLayer, private SinkingRows {
public:
    struct Calls {
        std::function<void(int index)> chosen; ///< after `closed`
        engine::Callback closed;
    };

    static constexpr const char* kPurpose = "team list"; ///< of that button

    static void open(engine::Node* screen, const std::vector<UserDeckInfo>& teams, Calls calls);
    TeamSelector(const std::vector<UserDeckInfo>& teams, Calls calls);

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    std::string_view purposeAt(engine::Point finger) const override;
    bool backKey() override;

private:
    void close();
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

    Calls calls_;
    SelectorList* panel_ = nullptr; // child
};
