#pragma once

#include "engine/ui/edit_box.h"
#include "home/friends/FriendInfo.h"

/// Finds another player by a code. The player's own stands there to be copied.
class FriendSearchLayer : public engine::Layer {
public:
    struct Listener {
        virtual ~Listener() = default;
        virtual void requestFriendSearch(const std::string& code) = 0;
        virtual void requestFriendApplication(int64_t userId) = 0;
        /// There is something wrong with what was typed or pasted.
        virtual void tell(const std::string& text) = 0;
    };

    /// The listener is its parent.
    FriendSearchLayer(Listener& listener, std::string ownCode);

    void showSearchResult(const FriendSearchResultInfo& found);
    void removeSearchResult() { removeChild(kResultTag); }

private:
    enum Tag { kResultTag = 5 };

    void showField();
    void showButtons();
    void searchButtonCallback();
    void pasteClipBoard();

    Listener& listener_;
    const std::string ownCode_;
    engine::EditBox* field_ = nullptr; // child
};
