#pragma once

#include "battle/field/Body.h"
#include "battle/view/Dialogue.h"
#include "battle/view/PaintedTrail.h"
#include "battle/view/Pictures.h"
#include "battle/view/Scenery.h"
#include "battle/view/SelectCharaEffect.h"
#include "engine/base/callback.h"
#include "engine/scene/layer.h"

class BattleFlowMessage;
class SkillGauge;

namespace Zyn {

class Battle;

/// The layers that a battle is seen on, and the camera that moves them.
///
/// The screen holds the main layer, which is the field and moves with the camera. The header and the HUD lie
/// in the main layer but keep their place on the screen. Set-up calls the `add…` functions in their order.
class Stage {
public:
    /// Children of the screen.
    enum ScreenTag {
        kSkillGaugeTag = 1,
        kVictoryTag = 44,
        kFoundationTag = 52,
        kTelopTag = 70,
        kBossDefeatTag = 71 ///< a tap takes it away
    };
    /// In the start node and the main layer: what the wave waits for before it begins.
    static constexpr int kOpeningTag = 34;
    /// Children of the header; the arrow is the menu button's.
    enum HeaderTag {
        kMenuButtonTag = 27,
        kMenuArrowTag = 28,
        kHeaderImageTag = 54,
        kHourglassTag = 57,
        kActionsLeftTag = 58
    };
    /// Children of the dial base.
    enum DialTag { kDialTag = 89, kDialMeasureTag = 90, kSkillMeasureTag = 91 };
    /// Effects that the flow waits for, or that a later step or a tap takes away.
    enum EffectTag {
        kRoundClearedTag = 12,
        kOneMoreTag = 13,
        kOneMoreLessonTag = 17,
        kBossIntroTag = 22,
        kSkillStandbyTag = 23,
        kTapButtonTag = 53, ///< in the HUD
        kCutinTag = 93,     ///< on the screen
    };
    /// What stands on the screen beside a cut-in.
    static constexpr int kCutinTextTags[] = {94, 96, 97};
    /// In the main layer: the header lies below all units, but while its menu is open.
    static constexpr int kHeaderZ = -3990;
    /// In the main layer: what lies over all units.
    static constexpr int kEffectZ = 102;
    /// On the screen: what lies over everything.
    static constexpr int kTopZ = 1000000;
    /// Where the main layer rests.
    static constexpr engine::Point kRestPosition{0, 78};

    explicit Stage(Battle& battle);
    ~Stage();

    Dialogue dialogue;
    PaintedTrail trail;
    Scenery scenery;
    SelectCharaEffect ripples;

    // --- Set-up

    void addMainLayer();
    /// The floor and what lies under it. `backgroundId` is the wave's.
    void addBackground(int backgroundId, const std::string& background, const std::string& foundation);
    /// The overlay, and the dial with its two arrows.
    void addFieldNodes();
    /// Header, footer, menu button and HUD in the look of the quest's mode.
    void addLayout();
    void addSkillGauge(int points, int overMax);
    /// The flow message, and the ripples on the dial.
    void addFlowMessage();
    /// Makes the result layer anew.
    void mInitResultLayer();

    // --- Its nodes. All but the gauge are there before set-up has added them.

    engine::Node& screen() const;
    engine::Layer& mainLayer() const { return *mainLayer_; }
    engine::Node& headerLayer() const { return *headerLayer_; }
    engine::Node& hudLayer() const { return *hudLayer_; }
    /// Holds the wave's opening; set-up adds it to the screen.
    engine::Node& startNode() const { return *startNode_; }
    engine::Node& resultLayer() const { return *resultLayer_; }
    engine::Sprite& background() const { return *background_; }
    engine::Sprite& overlay() const { return *overlay_; }
    engine::Sprite& dialBase() const { return *dialBase_; }
    engine::Sprite& arrow() const { return *arrow_; }
    engine::Sprite& secondArrow() const { return *secondArrow_; }
    SkillGauge& skillGauge() const { return *skillGauge_; }
    BattleFlowMessage& flowMessage() const { return *flowMessage_; }
    /// The picture of the wave's own floor.
    const std::string& stageImageName() const { return stageImageName_; }

    /// Calls back after that time, unless the screen has gone. The time rests while the screen is covered.
    void after(float seconds, engine::Callback callback);
    /// The flow waits until this effect has ended; then it is removed.
    void addBlockingEffect(GXSSPlayerKemo& effect);
    bool hasBlockingEffects() const;
    /// Of a limit battle.
    void showActionsLeft(int actions);

    // --- The camera

    /// Puts that point of the field in the middle of the view at once; without one, the field goes to rest.
    void mMoveMainLayer(engine::Point point = {160, kRestPosition.y});
    /// Whether a camera move takes time, and how much.
    struct CameraMove {
        float wait = 0; ///< frames until it's over, with its delay
        int frames = 0; ///< of the move itself
    };
    CameraMove mMoveCamera(engine::Point point, float delayFrames = 0);
    /// How far the last move went.
    engine::Point cameraOffset() const { return cameraOffset_; }
    /// The main layer goes there step by step. A scale of 0 switches the zoom off.
    void zoomTo(float scale, engine::Point position);
    /// In every frame.
    void mUpdateZoom();
    void mSetShakeRunAction(float amplitude, float delay = 0);

    // --- Light

    struct Flash {
        float delay = 0, in = 0, hold = 0, out = 0; ///< seconds
        int opacity = 255;
    };
    /// A flash that still shows goes over into the new one: together they would blind.
    void mSetFlashInOut(engine::Colour colour, const Flash& flash);
    void mSetRedFlashInOut(const Flash& flash) { mSetFlashInOut({204, 0, 0}, flash); }
    void mSetWhiteFlashInOut(const Flash& flash) { mSetFlashInOut({204, 204, 204}, flash); }
    /// Tints the field and all on it; the `listed` units get a colour of their own.
    void mSetFade(const Units& listed, engine::Colour colour, engine::Colour ofListed);

    /// The tint of a mirrored floor, to which it returns after a fade.
    engine::Colour backgroundColour = engine::kWhite;
    bool isBackgroundChanged = false; ///< it shows that time stands still

private:
    void putBackgroundMoveEffect(int copy);
    void pinTopLayers() const;

    Battle& battle_;
    engine::Ref<engine::Layer> mainLayer_;
    engine::Ref<engine::Node> headerLayer_, hudLayer_, startNode_, resultLayer_;
    engine::Ref<engine::Sprite> background_, overlay_, dialBase_, arrow_, secondArrow_;
    engine::Ref<SkillGauge> skillGauge_;
    engine::Ref<BattleFlowMessage> flowMessage_;
    engine::Weak<engine::Node> flash_;
    std::string stageImageName_;
    std::vector<engine::Weak<engine::Node>> blockingEffects_;

    engine::Point cameraOffset_;
    float zoomScale_ = 1;
    engine::Point zoomPosition_ = kRestPosition;
};

} // namespace Zyn
