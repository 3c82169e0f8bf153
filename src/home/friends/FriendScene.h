#pragma once

#include "game/core/config/LiteralReader.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "home/friends/FriendApplicationIndexLayer.h"
#include "home/friends/FriendIndexLayer.h"
#include "home/friends/FriendSearchLayer.h"

class TabBar;

/// The friends: a list of them, a search for more, and the requests of those who would like to be friends.
///
/// The tabs show; this screen asks the server for them, and tells the player what has come of it.
class FriendScene : public gorvanBase::GXScene<FriendScene>,
                    public HttpJsonloaderDelegate<FriendScene>,
                    private FriendIndexLayer::Listener,
                    private FriendApplicationIndexLayer::Listener,
                    private FriendSearchLayer::Listener {
public:
    void initScene() override;

private:
    enum Tab { kNoTab = -1, kFriends, kSearch, kApplications };

    void openTab(int tab);
    void showTab(Tab tab, const engine::Ref<engine::Layer>& content);
    void httpRefusedCallback(const Refusal& refusal) override;
    /// For a request whose refusal has a text of its own.
    static Options refusedWith(const char* text);
    void tell(const std::string& text) override;

    // The friends
    void showFriends(JSON::Value answer);
    void createFriendViewChangeButton();
    void changeView();
    void requestFriendDetailInfo(const FriendInfo& info) override;
    void showFriendDetail(JSON::Value answer);
    void askFavorite(const FriendInfo& info) override;
    void requestFavorableFellows(int64_t fellowId, const std::string& nickname);
    void askRelease(const FriendInfo& info) override;
    void requestFriendRelease(int64_t fellowId);
    /// The list as it now is, scrolled as before, and then what the player has to know.
    void refreshFriends(const std::string& text);

    // The requests
    void showApplications(JSON::Value answer);
    void requestFriendApplicationDetailInfo(const FriendApplicationInfo& info) override;
    void showApplicantDetail(JSON::Value answer);
    void requestFriendApproval(int64_t applicationId) override;
    void askRefusal(int64_t applicationId) override;
    void requestFriendRefusal(int64_t applicationId);
    void refreshApplications(const std::string& text);

    // The search
    void requestFriendSearch(const std::string& code) override;
    void showFound(JSON::Value answer);
    void requestFriendApplication(int64_t userId) override;
    void didApply(JSON::Value answer);

    std::vector<FriendInfo> friends_;
    std::vector<FriendApplicationInfo> applications_;
    FriendIndexLayer::Counts counts_;
    std::string ownCode_;
    LiteralReader texts_ = LiteralReader::create("friend_scene");

    TabBar* tabs_ = nullptr; // child
    Tab shownTab_ = kFriends;
    engine::Weak<engine::Layer> content_; // of the shown tab
    engine::Weak<MenuItemSpriteButton> viewButton_;
};
