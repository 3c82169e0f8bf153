#include "engine/director/director.h"
#include "engine/render/texture.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

namespace {

/// Decodes pictures on a thread of its own, one after the other. Who waits for them stays on the frame
/// thread: only files and images travel.
class Loader {
public:
    /// The thread uses both until it ends, so they have to be there first.
    Loader() : director_(Director::get())
    {
        Image::decode({});
        thread_ = std::jthread([this](std::stop_token stop) { decode(stop); });
    }

    bool isIdle() const { return waiting_.empty(); }

    void load(const std::string& name, Bytes file, std::function<void(Texture*)> done)
    {
        waiting_.push_back({name, std::move(done)});
        const std::scoped_lock guard(lock_);
        files_.push_back(std::move(file));
        added_.notify_one();
    }

private:
    struct Waiting {
        std::string name;
        std::function<void(Texture*)> done;
    };

    void decode(std::stop_token stop)
    {
        for (;;) {
            std::unique_lock guard(lock_);
            if (!added_.wait(guard, stop, [this] { return !files_.empty(); })) return;
            const Bytes file = std::move(files_.front());
            files_.pop_front();
            guard.unlock();
            director_.post([this, image = Image::decode(file)] { finish(image); });
        }
    }

    void finish(const Image& image)
    {
        const Waiting first = std::move(waiting_.front());
        waiting_.pop_front();
        Ref<Texture> texture = Textures::find(first.name);
        if (!texture) texture = Textures::keep(first.name, image);
        if (first.done) first.done(texture);
    }

    Director& director_;
    std::deque<Waiting> waiting_;
    std::mutex lock_; // for the files
    std::condition_variable_any added_;
    std::deque<Bytes> files_;
    std::jthread thread_;
};

Loader& loader()
{
    static Loader loader;
    return loader;
}

} // namespace

bool Textures::isLoading()
{
    return !loader().isIdle();
}

void Textures::loadAsync(const std::string& name, std::function<void(Texture*)> done)
{
    // One that's there already, or has no file, waits its turn like the others: calls keep their order.
    std::optional<Bytes> file;
    if (!find(name)) file = Files::read(name);
    loader().load(name, file ? std::move(*file) : Bytes(), std::move(done));
}

} // namespace engine
