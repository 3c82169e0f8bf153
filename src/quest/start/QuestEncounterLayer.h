#pragma once

#include "engine/scene/layer.h"

/// The end of a walk that meets somebody: first an alert, then the walker's cut-in.
class QuestEncounterLayer : public engine::Layer {
public:
    static engine::Ref<QuestEncounterLayer> create();

    void playAlert();
    bool isPlayAlert() const;
    /// Gives the seconds that it plays.
    float playEncounter(int playerId);
    bool isPlayEncounter() const;

    // The balloon that explains it to a new player.
    void setTutorialPopup();
    bool isShowTutorialPopup() const;
    /// False without a balloon, or when it is shown already.
    bool showTutorialPopup(float delay);
    void hideTutorialPopup();

private:
    /// Each is its own z.
    enum Tag { kCrack = 0, kCutIn = 1, kBalloon = 2, kTutorialPopup = 3 };

    void initLayer();
    void add(const engine::Ref<engine::Node>& node, Tag tag);
    bool plays(Tag tag) const;
};
