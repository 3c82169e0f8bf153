#pragma once

#include "framework/ui/CXVirtualListView.h"
#include "game/core/net/RequestFront.h"
#include "game/core/records/UserDeckInfo.h"
#include "units/teamedit/DeckEditList.h"

#include <map>
#include <vector>

/// The player's kept teams, a sheet of paper for each: one gets a copy of the current team, or the current
/// team becomes one of them. Each can be renamed and forgotten. The last row leads to the shop, as long as
/// that sells more sheets.
class UnitDeckSavedListLayer : public DeckEditList, private gorvanApp::ui::CXVirtualListViewEventListener {
public:
    enum kUnitDeckSavedListType { kSave = 1, kLoad = 2 };

    UnitDeckSavedListLayer(UnitDeckEditScene& screen, kUnitDeckSavedListType type);

    void show() override;
    void onEnter() override;
    void teamsChanged() override;

private:
    using List = gorvanApp::ui::CXVirtualListView;
    using Event = gorvanApp::ui::CXVirtualListViewEventArgs;

    void changeNaviSettingForSavedDeckList();
    void didTapHelp();

    // The rows, by their places in `decks_`
    void askForDecks();
    void setDecks(JSON::Value answer);
    void showList();
    bool isExtensionRow(size_t row) const { return row >= decks_.size(); }
    bool isSaved(size_t row) const;
    engine::Ref<engine::Node> createListItem(size_t row);
    void requestedShowItem(List* list, size_t row, engine::Node* holder) override;
    void itemTouchBegan(List* list, Event* event) override;
    void itemTouchEnded(List* list, Event* event) override;
    void itemTouchCancelled(List* list, Event* event) override;
    void itemTouchSelected(List* list, Event* event) override;

    // Taps. Where something would be lost, the player is asked.
    void didTapSaveItem(size_t row);
    void didTapLoadItem(size_t row);
    void didTapDelete(size_t row);
    void didTapEditName(size_t row);
    void requestSaveDeck(size_t row);
    void requestDeleteSavedDeck(size_t row);
    void requestUpdateSavedDeckName(size_t row, const std::string& name);
    void requestLoadDeck(size_t row);
    void didLoad(JSON::Value answer);
    /// Changes a kept team; `path` continues its own. Then the toast says what was done.
    void change(RequestFront::Method method, size_t row, const char* path, const RequestFront::Body& body,
                const std::string& toast);
    void didUpdateSavedDeck(JSON::Value answer);

    const kUnitDeckSavedListType type_;
    std::vector<UserDeckInfo> decks_;
    List* list_ = nullptr;                             // child
    std::map<size_t, engine::Ref<engine::Node>> rows_; ///< those that have been in sight
    std::string toast_;                                ///< for the end of the change that is under way
};
