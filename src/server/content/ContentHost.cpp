#include "server/content/ContentHost.h"

#include "framework/core/archive/NtyPacker.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/crypto/GorvanKey.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/File.h"
#include "server/data/Pages.h"

#include <string_view>

namespace server {

using namespace gorvanBase;

namespace {

const char kListName[] = "resources.json";
constexpr std::string_view kNotices = "/system/";
constexpr std::string_view kLegalPages = "/legal/", kSupport = "/contact/", kOfficial = "/official/";

HttpResponse bytes(std::string body)
{
    return {.body = std::move(body), .headers = {{"Content-Type", "application/octet-stream"}}};
}

/// An archive in memory with one member.
std::string pack(const char* name, std::string_view text, const std::string& key)
{
    IO::BinaryStream stream;
    Data::NtyWriter writer(stream);
    const bool written = Data::writeMember(writer, Data::packMember(name, text, Data::GX159::GorvanKey(key)));
    return written ? stream.takeBytes() : std::string();
}

} // namespace

void ContentHost::publish(const std::string& address, const std::string& key)
{
    const std::string packed = IO::File::read(folder_ + "/containers.json").value_or("");
    Data::yajlJson::Parser parser;
    parser.parse(packed);
    const std::lock_guard lock(mutex_);
    Array resources;
    uint32_t version = GX_crc32(0, packed.data(), packed.size());
    for (const ValueMediator entry : parser.getRoot().getValue("resources")) {
        const std::string type = entry.getValue("type").asString();
        const std::string packedName = entry.getValue("name").asString();
        const int renewals = renewals_[type];
        const std::string name = renewals ? std::to_string(renewals) + "_" + packedName : packedName;
        containers_["/" + type + "/" + name] = folder_ + "/" + type + "/" + packedName;
        version = GX_crc32(version, name.data(), name.size());
        Json resource = copyOf(entry);
        resource.object()["name"] = name;
        resource.object()["url"] = address + "/" + type;
        resources.push_back(std::move(resource));
    }
    if (resources.empty()) return;
    const Json list = Object{{"resources", std::move(resources)}};
    list_ = pack(kListName, *list.serialize(), key);
    listPath_ = "/resource_list/" + std::to_string(version) + ".nty";
    listAddress_ = address + listPath_;
}

std::string ContentHost::listAddress() const
{
    const std::lock_guard lock(mutex_);
    return listAddress_;
}

bool ContentHost::renew(const std::string& type)
{
    bool isKnown = false;
    for (auto& [each, renewals] : renewals_) {
        if (!type.empty() && each != type) continue;
        ++renewals;
        isKnown = true;
    }
    return isKnown;
}

HttpResponse ContentHost::answer(const HttpRequest& request) const
{
    if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
    if (auto published = findPublished(request.path)) return bytes(std::move(*published));
    if (request.path.starts_with(kNotices) && request.path.ends_with(".json")) {
        const std::string name =
            request.path.substr(kNotices.size(), request.path.rfind('.') - kNotices.size());
        if (const ValueMediator notice = tables_.get("notices").getValue(name))
            return {.body = copyOf(notice).serialize().value_or("{}")};
    }
    if (request.path.starts_with(kLegalPages)) return answerPage(request.path.substr(kLegalPages.size()));
    if (request.path.starts_with(kSupport)) return answerPage("support");
    if (request.path.starts_with(kOfficial)) return answerPage("official");
    return {.status = 404};
}

std::optional<std::string> ContentHost::findPublished(const std::string& path) const
{
    const std::lock_guard lock(mutex_);
    if (!listPath_.empty() && path == listPath_) return list_;
    const auto container = containers_.find(path);
    return container != containers_.end() ? IO::File::read(container->second) : std::nullopt;
}

HttpResponse ContentHost::answerPage(const std::string& name) const
{
    const ValueMediator page = tables_.get("pages").getValue(name);
    if (!page) return {.status = 404};
    return {.body = writePage(page), .headers = {{"Content-Type", "text/html"}}};
}

} // namespace server
