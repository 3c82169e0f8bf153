#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/UserCardInfo.h"
#include "game/core/screen/GXScene.h"
#include "units/growth/Presentation.h"

/// The screen on which a unit grows. It asks the server to do it, once, shows what has come of it, and leads
/// on:
///
///     class UnitLimitResultScene : public GrowthExecution {
///     public:
///         void initScene() override
///         {
///             execute(unit, {.path = "/composition_limit_breaks/execute",
///                            .body = {{"master_user_card_id", unit.userCardId}}});
///         }
///
///     private:
///         Ref<Presentation> createEffect(JSON::Value answer) override;
///         void end() override { goOn("UnitLimitScene"); }
///     };
///
/// Nothing is given or taken twice: each screen has one request key, and every other try for the same answer
/// carries it along. When the server refuses, or its answer is of no use, the player is told, and `goBack`
/// leads to lists that read everything anew.
///
/// Such a screen is registered and opened like any other; `create` and `thisInstance` are those of the base.
class GrowthExecution : public gorvanBase::GXScene<GrowthExecution>,
                        public HttpJsonloaderDelegate<GrowthExecution> {
public:
    GrowthExecution();
    ~GrowthExecution() override;

protected:
    struct Order {
        std::string path;
        Body body; ///< the request key is added
        Method method = Method::kPost;
    };
    /// `unit` is the one that grows: lists and teams that show it are asked for again.
    void execute(const UserCardInfo& unit, Order order);

    /// Reads the answer, which may be no value, and makes the effect, ready to run. Null when the answer is
    /// of no use.
    virtual engine::Ref<Presentation> createEffect(JSON::Value answer) = 0;
    /// The effect is over: opens the next screen.
    virtual void end() = 0;
    /// Nothing has grown: back to where the player chose. Unless a screen says otherwise, that is where `end`
    /// leads.
    virtual void goBack() { end(); }

    /// Opens the screen, or first the editing of teams, when that is to explain slots for abilities.
    static void goOn(const char* screen);

private:
    void httpRefusedCallback(const Refusal& refusal) override;
    void didExecute(JSON::Value answer);

    static constexpr int kEffectTag = 1;
};
