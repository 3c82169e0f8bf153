#include "server/GameServer.h"

#include "framework/core/io/File.h"
#include "framework/core/log/Log.h"
#include "server/data/Bent.h"

#include <algorithm>

namespace server {

namespace {

std::string keyOf(const std::string& deployment, const char* name)
{
    gorvanBase::Data::yajlJson::Parser parser;
    parser.parse(deployment);
    return parser.getRoot().getValue("keys").getValue(name).asString();
}

std::string hostOf(const HttpServer& server)
{
    const std::string url = server.url();
    return url.substr(url.find("://") + 3);
}

bool fits(std::string_view pattern, std::string_view path)
{
    if (!pattern.ends_with('*')) return path == pattern;
    return path.starts_with(pattern.substr(0, pattern.size() - 1));
}

} // namespace

GameServer::GameServer(const Places& places)
    : deployment_(gorvanBase::IO::File::read(places.installed + "/deployment.json").value_or("")),
      tables_(places.tables), content_(places.download, tables_),
      contentPort_([this](const HttpRequest& request) { return answerDownload(request); }),
      api_(places.store, tables_, keyOf(deployment_, "network"), contentPort_.url()),
      gamePort_([this](const HttpRequest& request) { return answerGame(request); }, authority_.issue())
{
    for (const std::string& problem : tables_.problems())
        GX_independence_log(kLogError, "Server", "%s", problem.c_str());
    content_.publish(contentPort_.url(), keyOf(deployment_, "resource"));
}

std::map<std::string, std::string> GameServer::assets() const
{
    Json deployment = gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(deployment_).value_or(Json());
    for (Json& environment : deployment.object()["environments"].array()) {
        environment.object()["app"] = hostOf(gamePort_);
        environment.object()["assets"] = hostOf(gamePort_);
        environment.object()["cdn"] = hostOf(contentPort_);
    }
    deployment.object()["secure_content"] = false;
    Json& services = deployment.object()["services"];
    services.object()["terms_page"] = contentPort_.url() + "/legal/terms?tab";
    services.object()["privacy_page"] = contentPort_.url() + "/legal/privacy?tab";
    services.object()["faq_host"] = contentPort_.url();
    services.object()["home_page"] = contentPort_.url() + "/official/";
    return {{"deployment.json", *deployment.serialize()}, {"cacert.pem", authority_.pem()}};
}

void GameServer::setOffline(bool offline)
{
    gamePort_.setOffline(offline);
    contentPort_.setOffline(offline);
}

void GameServer::setAnswer(int status, const std::string& path, const std::string& body)
{
    HttpResponse response = {.status = status, .body = body.empty() ? "{}" : body};
    response.line.refuse = status == 0;
    add({path, std::move(response)});
}

void GameServer::loseAnswer(const std::string& path)
{
    add({path, {.line = {.refuse = true}}, true});
}

void GameServer::blankAnswer(const std::string& path)
{
    add({path, {.body = " "}, true});
}

void GameServer::bendAnswers(const std::string& path, uint32_t seed)
{
    add({.path = path, .response = {}, .isReal = true, .bends = seed});
}

void GameServer::delayAnswers(const std::string& path, std::chrono::milliseconds delay)
{
    add({.path = path, .response = {.line = {.delay = delay}}, .isReal = true});
}

void GameServer::add(SetAnswer answer)
{
    std::lock_guard lock(mutex_);
    std::erase_if(setAnswers_, [&](const SetAnswer& set) { return set.path == answer.path; });
    setAnswers_.push_back(std::move(answer));
}

void GameServer::clearAnswers()
{
    std::lock_guard lock(mutex_);
    setAnswers_.clear();
}

bool GameServer::renewContent(const std::string& type)
{
    if (!content_.renew(type)) return false;
    content_.publish(contentPort_.url(), keyOf(deployment_, "resource"));
    return true;
}

std::optional<GameServer::SetAnswer> GameServer::findSetAnswer(const HttpRequest& request)
{
    std::lock_guard lock(mutex_);
    const auto set =
        std::ranges::find_if(setAnswers_, [&](const SetAnswer& set) { return fits(set.path, request.path); });
    if (set == setAnswers_.end()) return std::nullopt;
    if (set->bends) ++*set->bends;
    return *set;
}

HttpResponse GameServer::answerGame(const HttpRequest& request)
{
    const auto set = findSetAnswer(request);
    if (set && !set->isReal) {
        if (set->isServedFirst) api_.answer(request);
        return set->response;
    }
    HttpResponse response;
    // Asked before any login, by a part of the game that reads no envelopes.
    if (request.path == "/resource_list/item")
        response.body = *Json(Object{{"resource_list_url", content_.listAddress()}}).serialize();
    else
        response = set && set->bends ? answerBent(request, *set->bends) : api_.answer(request);
    if (set) response.line = set->response.line;
    return response;
}

HttpResponse GameServer::answerBent(const HttpRequest& request, uint32_t seed)
{
    return api_.answer(request, [seed](Json& answer) {
        constexpr uint32_t kMostValues = 4;
        std::mt19937 random(seed);
        for (auto values = 1 + random() % kMostValues; values > 0; --values)
            bend(answer, random);
    });
}

HttpResponse GameServer::answerDownload(const HttpRequest& request)
{
    const auto set = findSetAnswer(request);
    if (set && !set->isReal) return set->response;
    HttpResponse response = content_.answer(request);
    if (set) response.line = set->response.line;
    return response;
}

} // namespace server
