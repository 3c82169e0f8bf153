#include "host/Stats.h"

#include "engine/director/director.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "host/script/ScreenView.h"

#include <algorithm>
#include <ctime>
#include <fstream>
#include <sys/resource.h>
#include <utility>

namespace host {

namespace {

/// How lines of the log begin that tell of missing things: "No such picture: coin.png".
constexpr char kMissing[] = "No such ";
/// Counting the nodes of every frame would cost more than some of the frames.
constexpr size_t kFramesBetweenCounts = 60;

/// Computing time of this thread alone: what other programs do meanwhile doesn't count.
int64_t threadMicroseconds()
{
    timespec time = {};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1'000'000 + time.tv_nsec / 1000;
}

size_t countNodes()
{
    size_t count = 0;
    if (engine::Node* scene = engine::Director::get().running()) {
        engine::visit(scene, [&count](engine::Node*) { ++count; });
    }
    return count;
}

std::string quoted(const std::string& text)
{
    std::string result = "\"";
    for (const char letter : text) {
        if (letter == '"' || letter == '\\') result += '\\';
        if (static_cast<unsigned char>(letter) >= ' ') result += letter;
    }
    return result + '"';
}

std::string listed(const std::set<std::string>& names)
{
    std::string list;
    for (const std::string& name : names)
        list += (list.empty() ? "\n    " : ",\n    ") + quoted(name);
    return '[' + list + (list.empty() ? "]" : "\n  ]");
}

/// The time that this part of the frames stays below.
double milliseconds(std::vector<uint32_t> times, double part)
{
    if (times.empty()) return 0;
    const auto place = times.begin() + static_cast<ptrdiff_t>(part * static_cast<double>(times.size() - 1));
    std::ranges::nth_element(times, place);
    return *place / 1000.0;
}

} // namespace

void Stats::beginFrame()
{
    frameBegan_ = threadMicroseconds();
}

void Stats::endFrame()
{
    const auto time = static_cast<uint32_t>(threadMicroseconds() - frameBegan_);
    frameMicroseconds_.push_back(time);
    mostDrawCalls_ = std::max(mostDrawCalls_, engine::Renderer::get().drawCalls());
    if (const engine::Node* scene = engine::Director::get().running(); scene && scene->id() != lastScene_) {
        lastScene_ = scene->id();
        screen_ = &screens_[ScreenView::screenName()];
        screen_->dearestOpening = std::max(screen_->dearestOpening, time);
    } else if (screen_) {
        screen_->laterFrames.push_back(time);
    }
    if (frameMicroseconds_.size() % kFramesBetweenCounts != 1) return;
    mostNodes_ = std::max(mostNodes_, countNodes());
    mostTextures_ = std::max(mostTextures_, engine::Textures::count());
    mostTextureBytes_ = std::max(mostTextureBytes_, engine::Textures::bytes());
}

void Stats::readLogLine(const std::string& line)
{
    if (!line.starts_with(kMissing)) return;
    const std::scoped_lock lock(mutex_);
    missing_.insert(line.substr(sizeof kMissing - 1));
}

std::set<std::string> Stats::missing() const
{
    const std::scoped_lock lock(mutex_);
    return missing_;
}

bool Stats::save(const std::string& path) const
{
    const std::vector<uint32_t>& times = frameMicroseconds_;
    rusage usage = {};
    getrusage(RUSAGE_SELF, &usage);

    std::ofstream file(path);
    file << "{\n  \"frames\": " << times.size()
         << ",\n  \"frame ms\": {\"median\": " << milliseconds(times, 0.5)
         << ", \"99 %\": " << milliseconds(times, 0.99) << ", \"worst\": " << milliseconds(times, 1) << "},\n"
         << "  \"most draw calls\": " << mostDrawCalls_ << ",\n  \"most nodes\": " << mostNodes_
         << ",\n  \"most textures\": " << mostTextures_
         << ",\n  \"most texture MB\": " << mostTextureBytes_ / 1e6
         << ",\n  \"peak memory MB\": " << usage.ru_maxrss / 1024 << ",\n  \"missing\": " << listed(missing())
         << ",\n  \"screens' ms\": {";
    const char* comma = "\n";
    for (const auto& [name, screen] : screens_) {
        file << std::exchange(comma, ",\n") << "    " << quoted(name)
             << ": {\"opening\": " << screen.dearestOpening / 1000.0
             << ", \"later median\": " << milliseconds(screen.laterFrames, 0.5)
             << ", \"later worst\": " << milliseconds(screen.laterFrames, 1) << '}';
    }
    file << "\n  }\n}\n";
    return static_cast<bool>(file.flush());
}

} // namespace host
