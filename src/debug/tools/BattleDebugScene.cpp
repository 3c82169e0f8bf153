#include "battle/Battle.h"
#include "battle/BattleScene.h"
#include "battle/field/Field.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/ZynBattleData.h"
#include "debug/tools/DebugLayer.h"
#include "debug/tools/TextureTest.h"
#include "debug/tools/clsBox2DDebugDraw.h"
#include "game/core/screen/ScreenRegister.h"

using namespace engine;

namespace {

constexpr int kTopZ = 2'000'000;

/// The developers' menu in a battle: switches the drawing of the physics, and measures pictures.
class BattleSceneDebugLayer : public DebugLayer {
public:
    explicit BattleSceneDebugLayer(const Zyn::Battle& battle) : battle_(battle) {}

private:
    enum Tag { kPhysicsTag = kFirstOwnTag, kPicturesTag };

    bool init() override
    {
        if (!DebugLayer::init()) return false;
        addItem(kPhysicsTag, "Physics : ON");
        addItem(kPicturesTag, "Texture");

        constexpr int kCoinsShineThrough = 128;
        const auto physics = Debug::clsBox2DDebugDraw::create(battle_);
        physics->setOpacity(kCoinsShineThrough);
        addChild(physics, -1);
        physics_ = physics;
        return true;
    }

    void chosen(int tag) override
    {
        if (tag == kPhysicsTag) {
            physics_->setVisible(!physics_->isVisible());
            menu().changeItemLabel(kPhysicsTag, physics_->isVisible() ? "Physics : ON" : "Physics : OFF");
        } else if (tag == kPicturesTag) {
            mClose();
            measurePictures();
        } else {
            DebugLayer::chosen(tag);
        }
    }

    void measurePictures()
    {
        const auto test = ZynTest::TextureTest::create();
        for (const ZynBattleData& unit : battle_.field.ordinary())
            if (unit.mUnitData) test->mSetTextureName(unit.mUnitData->getFaceTextureName());
        if (test->mRun()) addChild(test, 2);
    }

    const Zyn::Battle& battle_;
    Node* physics_ = nullptr; // child
};

/// The session's present wave from its start, with the physics drawn over the coins and a menu for
/// developers. It's opened while a battle runs.
class BattleDebugScene : public BattleScene {
    void initScene() override
    {
        BattleScene::initScene();
        addChild(make<BattleSceneDebugLayer>(battle()), kTopZ);
    }
};

const RegisteredScreen<BattleDebugScene> registered("BattleDebugScene");

} // namespace
