#include "host/Host.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/director/director.h"
#include "engine/files/files.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "framework/core/log/Log.h"
#include "framework/core/threading/Artillery.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/Random.h"
#include "host/Assets.h"
#include "host/Folders.h"
#include "host/LogFile.h"
#include "host/Memory.h"
#include "host/Pace.h"
#include "host/Screen.h"
#include "host/Server.h"
#include "host/Sound.h"
#include "host/Stats.h"
#include "host/overlay/Fetch.h"
#include "host/overlay/Overlay.h"
#include "host/script/Player.h"
#include "host/script/ScreenView.h"
#include "host/shell/Notifications.h"
#include "host/shell/Shell.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>
#include <unistd.h>

namespace host {

namespace {

using engine::Director;
using std::chrono::steady_clock;

constexpr char kNewPlayer[] = "new";
/// Who plays a script that names nobody. Nothing has been downloaded for them.
constexpr char kPlayerOfScripts[] = "ready";

class Host : public Stage {
public:
    Host(const Game& game, Options options)
        : game_(game), options_(std::move(options)), stats_(options_.missing)
    {
    }

    int run()
    {
        if (!readScript() || !claimFolders()) return EXIT_FAILURE;
        if (!start()) end(false);
        if (options_.headless && !player_)
            std::fputs("The game runs, but without a display only a script can play it: see README.md\n",
                       stderr);
        while (!Director::get().hasEnded() && !closed_) {
            const bool playing = !player_ || player_->frame();
            frame();
            if (playing) continue;
            if (!options_.script.empty() || options_.headless || !player_->held()) break;
            player_.reset(); // it has only led to the screen of `--open`
        }
        if (player_) player_->gameHasEnded();
        // However it ends: the game saves as when it goes to the background, where a phone would kill it.
        setBackground(true);
        finish();
    }

    void takePicture(std::function<void(const engine::Image&)> taker) override { taker_ = std::move(taker); }

    bool othersWork() const override
    {
        return gorvanBase::Threading::Artillery::isWorking() || engine::Textures::isLoading() || isFetching();
    }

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

    std::string restart(size_t played) override
    {
        std::error_code error;
        if (std::filesystem::is_other(options_.script, error)) // a pipe would be empty then
            return "the script is read again after a restart, so it must be a file";
        options_.resumeAfter = played;
        options_.resumeClock = gorvanBase::Clock::milliseconds();
        options_.missing = stats_.missing();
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
        return "the process can't be started again";
    }

    std::set<std::string> missing() const override { return stats_.missing(); }
    Server* server() override { return server_.get(); }
    const Ways& ways() const override { return game_.ways; }

private:
    /// Nothing starts when any line of it makes no sense.
    bool readScript()
    {
        Script script = options_.script.empty() ? Script() : loadScript(options_.script);
        if (!options_.open.empty()) {
            const std::vector<Command> way = parseScript("home\nopen " + options_.open, "--open");
            script.commands.insert(script.commands.begin(), way.begin(), way.end());
        }
        if (options_.player.empty()) options_.player = script.player;
        const std::string problems = script.problem + Player::check(script.commands);
        std::fputs(problems.c_str(), stderr);
        if (!problems.empty()) return false;
        if (options_.script.empty() && options_.open.empty()) return true;

        std::error_code error;
        std::filesystem::create_directories(options_.shots, error);
        player_ = std::make_unique<Player>(std::move(script.commands), options_.shots, *this);
        return true;
    }

    bool claimFolders()
    {
        // A prepared player never takes the place of the player's own game.
        options_.freshData |= (options_.headless || !options_.player.empty()) && options_.data.empty();
        std::error_code error;
        if (options_.data.empty() && options_.freshData &&
            std::filesystem::temp_directory_path(error).empty()) {
            std::fprintf(stderr, "The game can't save in $TMPDIR: %s.\n", error.message().c_str());
            return false;
        }
        folders_ = findFolders(options_.data, options_.freshData);
        if (const std::string problem = problemWith(folders_.data); !problem.empty()) {
            std::fprintf(stderr, "The game can't save in %s: %s.\n", folders_.data.c_str(), problem.c_str());
            return false;
        }
        if (!claim(folders_)) {
            std::fprintf(stderr, "Another game is running on %s.\n", folders_.data.c_str());
            return false;
        }
        if (const std::string wayOut = wayOutOf(folders_.data); !wayOut.empty()) {
            std::fprintf(stderr, "%s leads out of the player's folder, so the game would write elsewhere.\n",
                         wayOut.c_str());
            return false;
        }
        return true;
    }

    bool start()
    {
        if (!options_.log.empty()) GX_independence_set_log_level(kLogTrace);
        openLog(folders_.logs, options_.log, options_.resumeAfter > 0,
                [this](const std::string& line) { stats_.readLogLine(line); });
        reportCrashes(folders_.logs);
        setChanceAndClock();

        screen_ = options_.headless ? Screen::openHeadless(options_.window)
                                    : Screen::openWindow(game_.title, options_.window);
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
        if (!options_.script.empty()) Shell::setAnswer("store", "yes"); // nobody is there to be asked
        reportOverflows();
        if (!preparePlayer()) return false;
        if (player_) {
            ScreenView::readCaptions(folders_.packed + "/captions.json");
            player_->resumeAfter(options_.resumeAfter);
        }
        app_ = game_.makeApp();
        Director::get().contextCreated();
        return app_->launched();
    }

    /// A prepared player has downloaded everything; a new one nothing.
    bool preparePlayer()
    {
        if (options_.player.empty() && player_ && server_) server_->setNewcomer(kPlayerOfScripts);
        if (options_.player.empty() || options_.player == kNewPlayer) return true;
        if (!server_ || !server_->setNewcomer(options_.player)) {
            std::fprintf(stderr, "There is no prepared player \"%s\".\n", options_.player.c_str());
            return false;
        }
        if (!game_.downloadFolder || options_.resumeAfter) return true;
        using enum std::filesystem::copy_options;
        std::error_code error; // what isn't there the game downloads
        std::filesystem::create_directories(game_.downloadFolder(), error);
        std::filesystem::copy(folders_.packed + "/download", game_.downloadFolder(),
                              recursive | skip_existing, error);
        return true;
    }

    void setChanceAndClock()
    {
        namespace Clock = gorvanBase::Clock;
        if (options_.fast) Clock::hold();
        if (const auto now = options_.resumeClock ? options_.resumeClock : options_.now)
            Clock::setOffset(*now - Clock::milliseconds());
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
        notifyPlayer();
        gorvanBase::Clock::advance(std::chrono::ceil<std::chrono::microseconds>(Pace::kFrameTime).count());
        keepPace();
    }

    /// Messages that the game has planned. While it's played it hears of them itself.
    void notifyPlayer()
    {
        for (const auto& [key, text] : Notifications::get().takeDue(gorvanBase::Clock::seconds())) {
            if (!inBackground_) {
                Shell::notify(key, text);
                continue;
            }
            Shell::note("notification", "shown " + text);
            if (!options_.headless) showOnDesktop(game_.title, text);
        }
    }

    /// The folder can go, or its disk become read-only, while the game runs.
    void lookAfterFolder()
    {
        constexpr int kFramesBetween = 60;
        if (++framesSinceLook_ < kFramesBetween) return;
        framesSinceLook_ = 0;
        const std::string problem = problemWith(folders_.data);
        if (problem == folderProblem_) return;
        folderProblem_ = problem;
        if (problem.empty()) return;
        engine::log("Nothing can be saved in " + folders_.data + ": " + problem);
        Overlay::showToast("データを保存できません。\n" + folders_.data, 0, true);
    }

    void step()
    {
        lookAfterFolder();
        Director::get().setDraws(!options_.skipDrawing || taker_);
        const auto now = steady_clock::now();
        const std::chrono::duration<double> sinceLast = now - std::exchange(lastFrame_, now);
        stats_.beginFrame();
        const bool draws = options_.fast || taker_ || pace_.draws(now);
        Director::get().step(options_.fast ? Director::kFrameSeconds : sinceLast.count(), draws);
        if (!options_.stats.empty()) stats_.endFrame();
        if (taker_) std::exchange(taker_, nullptr)(engine::Renderer::get().readFrame());
        if (draws) {
            const auto drawn = steady_clock::now();
            screen_->present();
            pace_.waited(steady_clock::now() - drawn);
        }
        passSilentFrame();
    }

    void keepPace()
    {
        const auto now = steady_clock::now();
        if (options_.fast && !othersWork()) return pace_.hurry(now);
        std::this_thread::sleep_until(pace_.next(now));
    }

    [[noreturn]] void finish()
    {
        const bool statsSaved = options_.stats.empty() || stats_.save(options_.stats);
        if (!statsSaved) std::fprintf(stderr, "%s can't be written.\n", options_.stats.c_str());
        end(statsSaved && (!player_ || player_->held()));
    }

    /// Other threads still work, so nothing is torn down: the process just ends, as on a phone.
    [[noreturn]] void end(bool isWell)
    {
        std::error_code error;
        if (options_.freshData) std::filesystem::remove_all(folders_.data, error);
        std::fflush(nullptr);
        std::_Exit(isWell ? EXIT_SUCCESS : EXIT_FAILURE);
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

    std::function<void(const engine::Image&)> taker_; // of the next frame's picture
    bool inBackground_ = false;
    bool windowIsHidden_ = false;
    bool closed_ = false;
    int framesSinceLook_ = 0;
    std::string folderProblem_;
    steady_clock::time_point lastFrame_ = steady_clock::now();
    Pace pace_{lastFrame_};
};

} // namespace

int play(const Game& game, int count, char** arguments)
{
    keepFreedMemory();
    setenv("TZ", "Asia/Tokyo", 1); // the server writes its times as they are there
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
