#pragma once

#include "Maker.h"

#include <map>
#include <string>
#include <vector>

namespace content {

/// Runs `work(i)` for every i below `count` on all cores.
void onAllCores(size_t count, const std::function<void(size_t)>& work);

/// What a run of the packer remembers for the next one: a stamp for every file it made. Owns the file it
/// keeps them in.
class Stamps {
public:
    explicit Stamps(std::string path);

    bool holds(const std::string& name, const std::string& stamp) const;
    void set(const std::string& name, const std::string& stamp) { stamps_[name] = stamp; }
    /// Forgets and returns the names that `keep` doesn't want.
    std::vector<std::string> drop(const std::function<bool(const std::string&)>& keep);
    void save() const;

private:
    std::string path_;
    std::map<std::string, std::string> stamps_;
};

/// Keeps what any checkout on this machine has made, so that a second one, or another build, only copies it.
/// What nobody has used for two weeks goes.
class Store {
public:
    Store();

    /// Empty when it was never made.
    std::string find(const std::string& stamp) const;
    void add(const std::string& stamp, const std::string& bytes) const;

private:
    std::string folder_;
};

/// Makes all products into a folder, each only when its key is new, and removes what nobody makes any more.
/// Returns how many were made.
size_t makeAll(const std::vector<Product>& products, const std::string& folder);

} // namespace content
