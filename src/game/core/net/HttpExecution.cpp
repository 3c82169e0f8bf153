#include "game/core/net/HttpExecution.h"

#include "engine/base/object.h"
#include "framework/core/threading/Artillery.h"

#include <mutex>

using gorvanBase::Threading::Artillery;

namespace {

std::mutex mutex;
int pauses = 0;

struct WorkerPause {
    WorkerPause()
    {
        std::lock_guard lock(mutex);
        if (pauses++ == 0) Artillery::interrupt(Artillery::kPauseNow);
    }
    ~WorkerPause()
    {
        std::lock_guard lock(mutex);
        if (--pauses == 0) Artillery::interrupt(Artillery::kContinue);
    }
};

/// Lives as long as its timer.
class Delay : public engine::Object {
public:
    Delay(std::weak_ptr<HttpExecution::Pause> pause, float seconds) : pause_(std::move(pause))
    {
        after<&Delay::end>(seconds);
    }

private:
    void end()
    {
        if (const auto pause = pause_.lock()) *pause = nullptr;
    }
    std::weak_ptr<HttpExecution::Pause> pause_;
};

} // namespace

HttpExecution::Pause HttpExecution::threadPauseImmediate()
{
    return std::make_shared<WorkerPause>();
}

void HttpExecution::threadContinueDelay(std::weak_ptr<Pause> pause, std::chrono::seconds delay)
{
    engine::make<Delay>(std::move(pause), static_cast<float>(delay.count()));
}
