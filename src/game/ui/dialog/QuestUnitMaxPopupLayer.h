#pragma once

#include "game/ui/dialog/CommonPopupLayer.h"

#include <string>
#include <vector>

/// Tells that something is full, and leads to the screens on which room can be made. Each covers the screen,
/// so the player comes back to it. Mostly that's the unit box:
///
///     if (QuestUnitMaxPopupLayer::showIfOverfull(this)) return;
class QuestUnitMaxPopupLayer : public engine::Layer {
public:
    struct Way {
        const char* picture;
        engine::Point place; ///< of the button's middle
        const char* screen;
    };
    struct Contents {
        std::string title;
        std::string text;
        float top = 0;    ///< of the text
        float height = 0; ///< of the frame
        std::vector<Way> ways{};
        engine::Callback closed{};
    };

    /// Before a quest: the shop, the fusion and the sale make room. It also clears the player's filters, so
    /// that no unit is hidden from them. False, and nothing is shown, while all units fit.
    static bool showIfOverfull(engine::Node* screen);
    static void showOverfull(engine::Node* screen, int tooMany);
    /// The same ways to more room for who can't be given a unit.
    static void showFullBox(engine::Node* screen, const std::string& text,
                            const engine::Callback& closed = {}, const std::string& title = kTitle);
    /// For a screen with words and ways of its own.
    static void show(engine::Node* screen, const Contents& contents);

private:
    static constexpr const char* kTitle = "ユニットBOXが一杯です";

    void createButton(const std::vector<Way>& ways);
    void leaveFor(const char* screen);

    CommonPopupLayer* popup_ = nullptr; // parent
};
