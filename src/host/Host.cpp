#include "host/Host.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/director/director.h"
#include "engine/files/files.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "framework/core/threading/Artillery.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/Random.h"
#include "host/Assets.h"
#include "host/Folders.h"
#include "host/LogFile.h"
#include "host/Memory.h"
#include "host/Screen.h"
#include "host/Server.h"
#include "host/Sound.h"
#include "host/Stats.h"
#include "host/script/Player.h"
#include "host/shell/Shell.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>
#include <unistd.h>

namespace host {

namespace {

using engine::Director;
using std::chrono::steady_clock;

constexpr auto kFrameTime = std::chrono::nanoseconds(std::chrono::seconds(1)) / 60;
/// Behind by more than this, the game doesn't try to catch up.
constexpr auto kLongestDelay = 4 * kFrameTime;

class Host : public Stage {
public:
    Host(const Game& game, Options options) : game_(game), options_(std::move(options)) {}

    int run()
    {
        if (!readScript() || !start()) return EXIT_FAILURE;
        while (!Director::get().hasEnded() && !closed_) {
            const bool playing = !player_ || player_->frame();
            frame();
            if (!playing) break;
        }
        // However it ends: the game saves as when it goes to the background, where a phone would kill it.
        setBackground(true);
        return finish();
    }

    void savePicture(const std::string& path) override
    {
        picture_ = path;
        pictureIsSaved_ = false;
    }
    bool pictureIsSaved() const override { return pictureIsSaved_; }

    void setBackground(bool background) override
    {
        if (background == inBackground_) return;
        inBackground_ = background;
        background ? Director::get().enterBackground() : Director::get().enterForeground();
    }

    bool loseContext() override
    {
        engine::Renderer::get().contextDestroyed();
        if (!screen_->renewContext()) return false;
        Director::get().contextCreated();
        return true;
    }

    void restart(size_t line) override
    {
        options_.resumeLine = line;
        options_.resumeClock = gorvanBase::Clock::getOffset();
        options_.data = folders_.data;
        std::vector<std::string> texts = options_.arguments();
        texts.insert(texts.begin(), "gorvan");
        std::vector<char*> arguments;
        for (std::string& text : texts) {
            arguments.push_back(text.data());
        }
        arguments.push_back(nullptr);
        std::fflush(nullptr);
        constexpr unsigned kAfterStandardFiles = 3;
        close_range(kAfterStandardFiles, ~0U, CLOSE_RANGE_CLOEXEC);
        execv("/proc/self/exe", arguments.data());
    }

    std::set<std::string> missing() const override { return stats_.missing(); }
    Server* server() override { return server_.get(); }

private:
    bool readScript()
    {
        if (options_.script.empty()) return true;
        std::ifstream file(options_.script);
        if (!file) {
            std::fprintf(stderr, "The script %s can't be read.\n", options_.script.c_str());
            return false;
        }
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        const std::string name = std::filesystem::path(options_.script).filename();
        std::error_code error;
        std::filesystem::create_directories(options_.shots, error);
        player_ = std::make_unique<Player>(name, parseScript(text), options_.shots, *this);
        return true;
    }

    bool start()
    {
        options_.freshData |= options_.headless && options_.data.empty();
        folders_ = findFolders(options_.data, options_.headless);
        openLog(folders_.logs + "/log.txt", [this](const std::string& line) { stats_.readLogLine(line); });
        reportCrashes(folders_.logs);
        setChanceAndClock();

        screen_ = options_.headless ? Screen::openHeadless() : Screen::openWindow(game_.title);
        if (!screen_) return false;
        options_.headless ? useSilence() : useLoudspeaker();
        engine::Settings::get().open(folders_.data + "/settings");
        engine::Files::setFolder(folders_.content);
        if (game_.startServer) server_ = game_.startServer(folders_);
        assets_ = std::make_unique<FolderAssets>(
            folders_.content, server_ ? server_->assets() : std::map<std::string, std::string>());
        if (!Shell::start(folders_.data, *assets_, folders_.logs)) {
            engine::log("The game's library doesn't start");
            return false;
        }
        if (player_ && options_.resumeLine) player_->resumeBehind(options_.resumeLine);
        app_ = game_.makeApp();
        Director::get().contextCreated();
        return app_->launched();
    }

    void setChanceAndClock()
    {
        namespace Clock = gorvanBase::Clock;
        if (options_.now) Clock::setOffset(*options_.now - Clock::milliseconds());
        if (options_.resumeClock) Clock::setOffset(*options_.resumeClock);
        if (options_.seed) gorvanBase::Random::setSeed(*options_.seed);
        std::srand(gorvanBase::Random::next()); // the engine shakes things by it
    }

    void frame()
    {
        const Screen::Events events = screen_->takeEvents();
        if (events.background != windowIsHidden_) {
            windowIsHidden_ = events.background;
            setBackground(windowIsHidden_);
        }
        closed_ = events.closed;
        if (!inBackground_ && !closed_) step();
        keepPace();
    }

    void step()
    {
        const bool wantsPicture = !picture_.empty();
        Director::get().setDraws(!options_.skipDrawing || wantsPicture);
        stats_.beginFrame();
        Director::get().step();
        stats_.endFrame();
        if (wantsPicture) {
            pictureIsSaved_ = engine::Renderer::get().readFrame().save(picture_);
            picture_.clear();
        }
        screen_->present();
        passSilentFrame();
    }

    void keepPace()
    {
        const auto now = steady_clock::now();
        const bool othersWork =
            gorvanBase::Threading::Artillery::isWorking() || engine::Textures::isLoading();
        if (options_.fast && !othersWork) {
            nextFrame_ = now;
            return;
        }
        nextFrame_ += kFrameTime;
        if (now > nextFrame_ + kLongestDelay) nextFrame_ = now;
        std::this_thread::sleep_until(nextFrame_);
    }

    /// Other threads still work, so nothing is torn down: the process just ends, as on a phone.
    [[noreturn]] int finish()
    {
        const bool statsSaved = options_.stats.empty() || stats_.save(options_.stats);
        if (!statsSaved) std::fprintf(stderr, "%s can't be written.\n", options_.stats.c_str());
        const bool held = !player_ || player_->held();
        std::error_code error;
        if (options_.freshData && held) std::filesystem::remove_all(folders_.data, error);
        std::fflush(nullptr);
        std::_Exit(held && statsSaved ? EXIT_SUCCESS : EXIT_FAILURE);
    }

    const Game& game_;
    Options options_;
    Folders folders_;
    Stats stats_;
    std::unique_ptr<Screen> screen_;
    std::unique_ptr<FolderAssets> assets_;
    std::unique_ptr<Server> server_;
    std::unique_ptr<engine::App> app_;
    std::unique_ptr<Player> player_;

    std::string picture_; // where the next frame's picture goes
    bool pictureIsSaved_ = false;
    bool inBackground_ = false;
    bool windowIsHidden_ = false;
    bool closed_ = false;
    steady_clock::time_point nextFrame_ = steady_clock::now();
};

} // namespace

int play(const Game& game, int count, char** arguments)
{
    keepFreedMemory();
    setenv("TZ", "Asia/Tokyo", 1); // where the game's days begin
    tzset();
    std::string problem;
    const std::optional<Options> options = Options::parse({arguments + 1, arguments + count}, problem);
    if (!options) {
        std::fprintf(stderr, "%s; see ./play --help\n", problem.c_str());
        return 2;
    }
    return Host(game, *options).run();
}

} // namespace host
