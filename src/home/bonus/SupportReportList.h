#pragma once

#include "framework/ui/GXListView.h"
#include "home/bonus/SupportBonus.h"

/// The three parts of the report on the player's help, one below the other.
class SupportReportList {
public:
    static engine::Ref<engine::Node> create(const SupportBonus& bonus, int32_t friendPoints);

private:
    explicit SupportReportList(const SupportBonus& bonus) : bonus_(bonus) {}

    void drawFriendRank();
    void drawBonusItem();
    void drawNextRewards();
    void drawFriendHistory(int32_t friendPoints);

    engine::Node* addRow(float height); ///< which the list holds
    void addTitle(int part);
    /// A line of the texts that can be changed without a new build.
    void addText(const char* key, const char* otherwise);

    const SupportBonus& bonus_;
    engine::Ref<GXListView> list_;
};

/// A line of the history with its value, which stands in a gap of the text.
struct SupportHistoryLine {
    const char* text;
    const char* value;
    int32_t number;
    float valueX;
    float valueWidth;

    engine::Ref<engine::Node> create() const;
};
/// Favourites, friends, points earned, points owned, draws.
std::vector<SupportHistoryLine> supportHistoryOf(const SupportBonus& bonus, int32_t friendPoints);
