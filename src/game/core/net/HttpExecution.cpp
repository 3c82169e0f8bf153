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
class Holder : public engine::Object {
public:
    Holder(HttpExecution::Pause pause, float seconds) : pause_(std::move(pause)) { after<&Holder::end>(seconds); }

private:
    void end() { pause_ = nullptr; }
    HttpExecution::Pause pause_;
};

} // namespace

HttpExecution::Pause HttpExecution::threadPauseImmediate()
{
    return std::make_shared<WorkerPause>();
}

void HttpExecution::threadContinueDelay(Pause pause, std::chrono::seconds delay)
{
    engine::make<Holder>(std::move(pause), static_cast<float>(delay.count()));
}
