#include "engine/director/director.h"

#include "engine/action/running_actions.h"
#include "engine/base/immortal.h"
#include "engine/director/app.h"
#include "engine/director/scheduler.h"
#include "engine/director/view.h"
#include "engine/input/input.h"
#include "engine/render/renderer.h"

#include <algorithm>
#include <cstdio>

namespace engine {

Director& Director::get()
{
    static Director& director = immortal<Director>();
    return director;
}

Director::Director() = default;
Director::~Director() = default;

// --- Scenes

void Director::push(const Ref<Scene>& scene)
{
    if (!scene) return;
    stack_.push_back(scene);
    changing_ = true;
    ended_ = false;
}

void Director::pop()
{
    if (stack_.size() < 2) return;
    takeFromStack(stack_.size() - 1);
}

void Director::replace(const Ref<Scene>& scene)
{
    if (!scene) return;
    if (!stack_.empty()) takeFromStack(stack_.size() - 1);
    push(scene);
}

void Director::replaceAll(const Ref<Scene>& scene)
{
    if (!scene || !running_) return;
    takeFromStack(0);
    push(scene);
}

bool Director::isOnStack(const Scene* scene) const
{
    return std::ranges::any_of(stack_, [=](const Ref<Scene>& one) { return one == scene; });
}

/// Takes this scene and all above it.
void Director::takeFromStack(size_t first)
{
    const auto begin = stack_.begin() + static_cast<ptrdiff_t>(first);
    leaving_.insert(leaving_.end(), begin, stack_.end());
    stack_.erase(begin, stack_.end());
    changing_ = true;
}

void Director::changeScene()
{
    if (!changing_) return;
    changing_ = false; // callbacks may ask for the next change, which comes a frame later
    const Ref<Scene> old = running_;
    const Ref<Scene> top = next();
    const std::vector<Ref<Scene>> leaving = std::exchange(leaving_, {});

    if (old && old != top) old->leaveStage(isOnStack(old));
    for (const Ref<Scene>& scene : leaving) {
        if (isOnStack(scene)) continue;
        scene->forgetCovering();
        scene->cleanUp();
    }
    running_ = top;
    if (!top) return;
    top->enterStage();
    top->showOnStage();
}

Node& Director::overlay()
{
    if (!overlay_) {
        overlay_ = Node::create();
        overlay_->enterStage();
        overlay_->showOnStage();
    }
    return *overlay_;
}

void Director::endNow()
{
    Input::get().cancelTouches();
    if (overlay_) overlay_->removeAllChildren();
    leaving_.insert(leaving_.end(), stack_.begin(), stack_.end());
    stack_.clear();
    changing_ = true;
    changeScene();
    Scheduler::get().clear();
    stack_.clear(); // a scene that was pushed by one that left
    changing_ = false;
    Object::destroyParked();
    ending_ = false;
    ended_ = true;
}

// --- The frame

void Director::step(double sinceLast, bool isShown)
{
    ++frame_;
    secondsBefore_ = std::exchange(seconds_, seconds_ + sinceLast);
    Input::get().deliver();
    runPosted();
    RunningActions::get().step();
    Scheduler::get().step();
    changeScene();
    RunningActions::get().begin();
    if (isShown) draw();
    Object::destroyParked();
    if (ending_) endNow();
}

void Director::post(std::function<void()> function)
{
    const std::scoped_lock lock(postedMutex_);
    posted_.push_back(std::move(function));
}

void Director::runPosted()
{
    {
        const std::scoped_lock lock(postedMutex_);
        std::swap(posted_, runningPosted_);
    }
    for (const std::function<void()>& function : runningPosted_)
        function();
    runningPosted_.clear();
}

void Director::enterBackground()
{
    Input::get().cancelTouches();
    if (App* app = App::get()) app->wentToBackground();
}

void Director::enterForeground()
{
    if (App* app = App::get()) app->cameToForeground();
}

// --- Drawing

void Director::contextCreated()
{
    Renderer::get().contextCreated();
    if (std::exchange(hadContext_, true) && App::get()) App::get()->contextRestored();
}

bool Director::draws() const
{
    return draws_ && Renderer::get().hasContext();
}

void Director::draw()
{
    if (!draws()) return;
    Renderer& renderer = Renderer::get();
    renderer.beginFrame(Target::of(View::get()));
    if (running_) running_->visit(renderer);
    if (overlay_) overlay_->visit(renderer);
    renderer.endFrame(drawingHook_);
}

} // namespace engine
