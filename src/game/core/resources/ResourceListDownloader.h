#pragma once

#include "game/core/Singleton.h"
#include "game/core/resources/ResourceEntry.h"

#include <functional>
#include <string>

struct XWHttpResponse;

namespace Resource {

/// Fetches the list of all containers: first its address from the game server, then the list itself when the
/// address is a new one. For the frame thread.
class ResourceListDownloader : public Singleton<ResourceListDownloader> {
public:
    enum State { kIdle = 0, kRunning = 2, kFinished = 3, kFailed = 4 };

    /// Called when the download has ended, with whether there is a list, and whether it's another than
    /// before.
    using Ended = std::function<void(bool good, bool isChanged)>;

    /// False while one is under way: `ended` isn't called then.
    bool startListDownload(Ended ended = {});
    State getState() const { return state_; }
    /// Of the answer that made the last download fail; 0 when there was none.
    int getStatus() const { return status_; }

    /// The last list that could be read.
    const ResourceEntries& getEntries() const { return entries_; }
    /// The next download fetches the list in any case.
    void clearResList();

private:
    void ask(const std::string& url, void (ResourceListDownloader::*answered)(XWHttpResponse&));
    void downloadResListURLCallback(XWHttpResponse& response);
    void downloadResListCallback(XWHttpResponse& response);
    void end(State state, int status = 0);

    State state_ = kIdle;
    int status_ = 0;
    std::string address_; // of `entries_`
    std::string asked_;
    ResourceEntries entries_;
    bool isChanged_ = false;
    Ended ended_;
};

/// The list that a downloaded archive holds. It takes the place of the old archive on the disk. Empty when
/// there is none in it.
ResourceEntries saveAndReadResList(std::string_view archive);
/// The containers that a list names, without those whose names can't be trusted.
ResourceEntries parseResList(std::string_view json);

} // namespace Resource
