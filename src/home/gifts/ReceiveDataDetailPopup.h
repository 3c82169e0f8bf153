#pragma once

#include "framework/ui/GXListView.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "home/gifts/ReceiveResult.h"

class KemoLabelTTF;

/// Tells what "receive all" has brought: the gifts, and the units that have grown by them. Their new levels
/// slide in one after the other while the list moves to its end. A touch brings them all at once.
class ReceiveDataDetailPopup : public CommonPopupLayer {
public:
    static void show(engine::Node* screen, const tagReceiveResultInfo& result,
                     const engine::Callback& closed);

    void touchesBegan(const engine::Touches& touches) override;

private:
    /// A level after the change, which isn't seen at first.
    struct ActionLabel {
        KemoLabelTTF* label; // child
        engine::Point place;
        bool sounds;
    };

    engine::Ref<engine::Node> createList(const tagReceiveResultInfo& result);
    void addContentLabels(const tagReceiveResultInfo& result);
    void addContentLine();
    void addAutoCompUnitInfo(const tChangedUnitParam& unit, int position);
    void createUnitInfoLabels(engine::Node* row, const char* title, const tChangedUnitParam::Skill& skill,
                              float y, int position, bool sounds);

    void scrollToEnd(size_t units);
    void endScroll();
    void slideIn(const ActionLabel& action);
    void soundSkillUp();
    void skipLabelAnimation();

    engine::Ref<GXListView> list_; // child
    std::vector<ActionLabel> actions_;
};
