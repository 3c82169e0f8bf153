#pragma once

#include "framework/core/archive/NtyPacker.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/io/File.h"
#include "framework/core/json/Generator.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "server/http/HttpServer.h"
#include "tests/support/Installation.h"
#include "tests/support/TemporaryFolder.h"

#include <map>
#include <mutex>

/// A host of containers for the game of a test, and the game server's word of where it is. Change it only
/// while nothing is asked of it.
class ContentHost {
public:
    struct Container {
        std::string type;
        std::string name;
        std::string bytes;
        int64_t contentId = -1;
        std::string url = "/containers"; ///< on this host
        size_t size = bytes.size();      ///< as the list tells it
    };

    ContentHost()
    {
        Installation::setAnswers(
            [this](const server::HttpRequest& request) { return answer(request, game); });
    }
    ~ContentHost()
    {
        Installation::setAnswers(
            [](const server::HttpRequest&) { return server::HttpResponse{.status = 404}; });
    }

    /// An archive with one member.
    static std::string archive(const std::string& member, const std::string& content)
    {
        TemporaryFolder folder;
        gorvanBase::Data::NtyPacker packer(folder / "a.nty", *GorvanKeyKemo::getResourceKey());
        packer.add(member, content);
        packer.finish();
        return gorvanBase::IO::File::read(folder / "a.nty").value();
    }
    /// Adds a container that holds the file "NAME.txt" with its own name in it.
    Container& add(const std::string& type, const std::string& name, int64_t contentId = -1)
    {
        containers.push_back({type, name, archive(name + ".txt", name), contentId});
        return containers.back();
    }
    /// The list gets a new address: the game has to fetch it again.
    void publish()
    {
        gorvanBase::Data::yajlJson::Generator json;
        json.openObject();
        json.addKey("resources");
        json.openArray();
        for (const Container& one : containers) {
            json.openObject();
            json.addKeyValue("type", one.type);
            json.addKeyValue("name", one.name);
            json.addKeyValue("url", one.url.empty() ? one.url : server_.url() + one.url);
            json.addKeyValue("size", one.size);
            json.addKeyValue("crc32", GX_crc32(0, one.bytes.data(), one.bytes.size()));
            // A fraction of zeros: some servers write whole numbers so.
            if (one.contentId >= 0) json.addKeyValue("content_id", static_cast<double>(one.contentId));
            json.closeObject();
        }
        json.closeArray();
        json.closeObject();
        list_ = archive("resources.json", json.getBuffer());
        address_ = "/lists/" + std::to_string(++lists_) + ".nty";
    }

    /// What was asked of one of the two hosts, and how it answers instead of the usual way.
    struct Line {
        std::vector<std::string> paths;
        std::vector<std::string> sessions;
        std::map<std::string, server::HttpResponse> instead; ///< by path; "/lists" for any list
        server::BadLine bad;
    };

    std::vector<Container> containers;
    Line game;
    Line content;

private:
    server::HttpResponse answer(const server::HttpRequest& request, Line& line)
    {
        const std::lock_guard lock(mutex_);
        line.paths.push_back(request.path);
        line.sessions.emplace_back(request.header("X-SESSION"));
        const auto instead = line.instead.find(request.path.starts_with("/lists/") ? "/lists" : request.path);
        if (instead != line.instead.end()) return instead->second;
        if (request.path == "/resource_list/item")
            return {.body = R"({"resource_list_url":")" + server_.url() + address_ + "\"}"};
        if (request.path == address_) return {.body = list_, .line = line.bad};
        for (const Container& one : containers)
            if (request.path == "/containers/" + one.name) return {.body = one.bytes, .line = line.bad};
        return {.status = 404};
    }

    std::mutex mutex_;
    std::string list_;
    std::string address_;
    int lists_ = 0;
    server::HttpServer server_{
        [this](const server::HttpRequest& request) { return answer(request, content); }};
};
