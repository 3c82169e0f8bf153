/*
 * Gets the list in two requests: the first answers with an address, the second with an archive
 * that is saved, attached and read. Both go through ask, and each outcome leads to end, which sets
 * the state and calls back. entries_ and address_ are replaced together, once a list with at least
 * one usable entry has been read.
 */
#include "game/core/resources/ResourceListDownloader.h"

#include "framework/core/io/File.h"
#include "framework/core/storage/GXStorage.h"
#include "game/core/net/XWHttpConnector.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/resources/ResourceDownloader.h"
#include "game/core/resources/ResourcePathUtility.h"

#include <utility>

using gorvanBase::GXStorage;

namespace Resource {

bool ResourceListDownloader::startListDownload(Ended ended)
{
    if (state_ == kRunning) return false;
    state_ = kRunning;
    // The path for an unchanged address doesn't touch it, so a value from the last run would be
    // reported again.
    isChanged_ = false;
    ended_ = std::move(ended);
    ask(ResourcePathUtility::getResourceListUrl(), &ResourceListDownloader::downloadResListURLCallback);
    return true;
}

void ResourceListDownloader::clearResList()
{
    // address_ stays, but the test for empty entries makes the next download fetch the list even
    // from the same address.
    entries_.clear();
}

// `answered` is the step that takes a 200. Another status, such as 404, ends the download and is
// kept for getStatus; a failed connection leaves 0 there.
void ResourceListDownloader::ask(const std::string& url,
                                 void (ResourceListDownloader::*answered)(XWHttpResponse&))
{
    const auto connector = XWHttpConnector::create(url);
    connector->setAsyncCallback([this, answered](XWHttpResponse& response) {
        if (response.statusCode == 200) return (this->*answered)(response);
        end(kFailed, response.statusCode);
    });
    connector->setAsyncErrorCallback([this](const XWHttpError&) { end(kFailed); });
    connector->connect();
}

void ResourceListDownloader::downloadResListURLCallback(XWHttpResponse& response)
{
    const auto answer = JSON::parse(response.body);
    // An answer that can't be parsed is treated like one with an empty address.
    asked_ = answer ? JSON::getString(answer->getRoot(), "resource_list_url") : std::string();
    if (asked_.empty()) return end(kFailed);
    if (asked_ == address_ && !entries_.empty()) return end(kFinished);
    ask(asked_, &ResourceListDownloader::downloadResListCallback);
}

void ResourceListDownloader::downloadResListCallback(XWHttpResponse& response)
{
    // The old list stays until there is another one that can be read.
    ResourceEntries entries = saveAndReadResList(response.body);
    // ask lets only a 200 through, so an unreadable list is a failure with status 200.
    if (entries.empty()) return end(kFailed, response.statusCode);
    entries_ = std::move(entries);
    // Only set after success: a list that failed is fetched again even if its address is the same
    // next time.
    address_ = asked_;
    isChanged_ = true;
    end(kFinished);
}

void ResourceListDownloader::end(State state, int status)
{
    // Must come before the callback, since startListDownload refuses while the state is kRunning.
    state_ = state;
    status_ = status;
    // It may start the next download.
    if (const Ended ended = std::exchange(ended_, {})) ended(state == kFinished, isChanged_);
}

ResourceEntries saveAndReadResList(std::string_view archive)
{
    const std::string path = ResourcePathUtility::getResourceListNtyPath();
    // The old archive leaves the pool and the disk before the new one takes its path. If a later
    // step fails, the disk holds no list, while the caller keeps its entries in memory.
    ResourceDownloader::removeContainer(path);
    if (!gorvanBase::IO::File::write(path, archive)) return {};
    if (!ResourceAttachController::getInstance()->attachImmediately(path)) {
        ResourceDownloader::removeContainer(path);
        return {};
    }
    // From this archive and no other: any container could hold a file of that name.
    const std::string list = "NTY://res_list.nty/" + std::string(ResourcePathUtility::getResourceListName());
    return parseResList(GXStorage::readToBuffer(list).value_or(""));
}

ResourceEntries parseResList(std::string_view json)
{
    ResourceEntries entries;
    const auto list = JSON::parse(json);
    if (!list) return entries;
    for (JSON::Value one : list->getRoot().getValue("resources")) {
        auto entry = std::make_shared<ResourceEntry>();
        // One bad entry is left out and the rest still count.
        if (entry->parseJson(one)) entries.push_back(std::move(entry));
    }
    return entries;
}

} // namespace Resource
