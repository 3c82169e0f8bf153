#pragma once

#include "engine/director/director.h"
#include "game/core/screen/GXSceneBaseScene.h"

#include <vector>

namespace gorvanBase {

/// The base of a screen of class T:
///
///     class PresentScene : public gorvanBase::GXScene<PresentScene> {
///         void initScene() override;     // builds the screen
///     };
///
/// Changing screens leaves the current T first. No data travels with the change: screens read and write the
/// game's process-wide stores, and the records of `game/core/handover`. A screen of another folder is opened
/// by its name: see `ScreenRegister`.
///
/// A screen may derive from another screen. It's registered and opened like any other, and is its base's
/// `thisInstance`; only `create` and `scene` still make the base.
template <class T>
class GXScene : public GXSceneBaseLayer {
public:
    /// Builds the screen; null when that fails.
    static engine::Ref<T> create() { return engine::make<T>(); }
    /// The same inside a root of its own.
    static engine::Ref<GXSceneBaseScene> scene() { return GXSceneBaseScene::of<T>(); }

    /// The U takes this screen's place.
    template <class U>
    static void replaceScene()
    {
        leaveCurrent();
        engine::Director::get().replace(GXSceneBaseScene::of<U>());
    }
    /// The U covers this screen, until it pops itself.
    template <class U>
    static void pushScene()
    {
        leaveCurrent();
        engine::Director::get().push(GXSceneBaseScene::of<U>());
    }
    /// The U takes the place of all screens.
    template <class U>
    static void topScene()
    {
        leaveCurrent();
        engine::Director::get().replaceAll(GXSceneBaseScene::of<U>());
    }
    /// Uncovers the screen below.
    static void popScene()
    {
        leaveCurrent();
        GXSceneBaseScene::pop();
    }

    /// The newest living screen of this class, or the one that was uncovered last; null when there is none.
    static T* thisInstance() { return living_.empty() ? nullptr : living_.back(); }

    ~GXScene() override { std::erase(living_, self_); }

private:
    static void leaveCurrent()
    {
        if (T* current = thisInstance()) current->leave();
    }

    void becomeCurrent() override
    {
        if (!self_) self_ = static_cast<T*>(this);
        std::erase(living_, self_);
        living_.push_back(self_);
    }

    static inline std::vector<T*> living_;
    T* self_ = nullptr; // kept, since a destructor can't ask for it any more
};

} // namespace gorvanBase
