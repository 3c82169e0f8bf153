/*
 * Brings the packer's output folder up to date, spread over the cores, and makes only what has
 * changed. makeAll compares each product's key with the stamp that the last run left in the
 * folder; whatever differs or is missing goes to onAllCores. Each of those is first looked for in
 * Store, which several output folders share, and made only when it isn't there. The stamps are
 * read before the work and written after it, so the order in makeAll must stay.
 */
#include "Workshop.h"

#include "Files.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <thread>

namespace fs = std::filesystem;

namespace content {

void onAllCores(size_t count, const std::function<void(size_t)>& work)
{
    std::atomic<size_t> next{0};
    // Declared after `next`, so the threads are joined before the counter goes; the function
    // returns only when the work is done.
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            // `next++` gives each index to one thread only, and a thread that draws a number from
            // `count` up stops.
            for (size_t at = next++; at < count; at = next++)
                work(at);
        });
}

Stamps::Stamps(std::string path) : path_(std::move(path))
{
    // A stamp of sixteen signs, a space, a name.
    const std::string text = readFile(path_);
    for (size_t at = 0; at + 18 <= text.size();) {
        const size_t end = text.find('\n', at);
        // In `0123456789abcdef a.png` the name starts at sign 17, after the stamp and the space.
        stamps_[text.substr(at + 17, end - at - 17)] = text.substr(at, 16);
        at = end + 1;
    }
}

bool Stamps::holds(const std::string& name, const std::string& stamp) const
{
    const auto found = stamps_.find(name);
    return found != stamps_.end() && found->second == stamp;
}

std::vector<std::string> Stamps::drop(const std::function<bool(const std::string&)>& keep)
{
    std::vector<std::string> dropped;
    std::erase_if(stamps_, [&](const auto& stamp) {
        if (keep(stamp.first)) return false;
        dropped.push_back(stamp.first);
        return true;
    });
    return dropped;
}

void Stamps::save() const
{
    std::string text;
    for (const auto& [name, stamp] : stamps_)
        text += stamp + " " + name + "\n";
    writeFile(path_, text);
}

Store::Store()
{
    const char* cache = std::getenv("XDG_CACHE_HOME");
    const char* home = std::getenv("HOME");
    folder_ = cache && *cache ? cache : std::string(home ? home : "/tmp") + "/.cache";
    folder_ += "/gorvan/made/";

    const auto longAgo = fs::file_time_type::clock::now() - std::chrono::days(14);
    std::error_code error; // whoever can't keep things makes them anew
    for (const fs::directory_entry& entry : fs::directory_iterator(folder_, error))
        if (entry.last_write_time(error) < longAgo) fs::remove(entry, error);
}

std::string Store::find(const std::string& stamp) const
{
    const std::string bytes = readFile(folder_ + stamp);
    std::error_code error;
    // Each use renews the time, so the fourteen days in the constructor count from the last use.
    if (!bytes.empty()) fs::last_write_time(folder_ + stamp, fs::file_time_type::clock::now(), error);
    return bytes;
}

void Store::add(const std::string& stamp, const std::string& bytes) const
{
    writeFile(folder_ + stamp, bytes);
}

size_t makeAll(const std::vector<Product>& products, const std::string& folder)
{
    Stamps stamps(folder + "/.stamps");
    std::vector<const Product*> due;
    std::set<std::string> names;
    for (const Product& product : products) {
        if (!names.insert(product.name).second) fail(product.name + " is made by two recipes");
        const std::string stamp = hex(hashOf(product.key));
        if (stamps.holds(product.name, stamp) && exists(folder + "/" + product.name)) continue;
        due.push_back(&product);
        stamps.set(product.name, stamp);
    }
    const Store store;
    std::atomic<size_t> made{0};
    onAllCores(due.size(), [&](size_t i) {
        // The name goes in too, unlike in the stamp above, or two products with equal keys would
        // share one entry.
        const std::string stamp = hex(hashOf(due[i]->name + due[i]->key));
        std::string bytes = store.find(stamp);
        if (bytes.empty()) store.add(stamp, bytes = due[i]->make());
        writeFile(folder + "/" + due[i]->name, bytes);
        // All of them take a minute the first time, and tools/build.sh shows how far they are.
        if (const size_t now = ++made; now % 50 == 0) {
            std::printf("making file %zu/%zu\n", now, due.size());
            std::fflush(stdout);
        }
    });
    const auto gone = stamps.drop([&](const std::string& name) { return names.contains(name); });
    for (const std::string& name : gone)
        removeFile(folder + "/" + name);
    // Saved only after the files are written: a run that breaks off leaves the old stamps, and its
    // files are due again.
    if (!due.empty() || !gone.empty()) stamps.save();
    return due.size();
}

} // namespace content
