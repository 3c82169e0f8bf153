/*
 * Holds the hosts and the database name of the server in use, builds addresses from them and tells
 * whether an address belongs to them. The constructor takes the first environment of the
 * deployment, then lets a stored choice replace it. The environment is a copy, so a change counts
 * for later addresses, not for those already built.
 */
#include "game/core/settings/GameData.h"

#include "game/core/settings/UserConfig.h"

namespace {

// "news" and "/news" give the same address. An empty path gives the bare host with a closing "/".
std::string createUrl(std::string_view scheme, std::string_view host, std::string_view path)
{
    std::string url;
    url.append(scheme).append("://").append(host);
    if (!path.starts_with('/')) url += '/';
    return url.append(path);
}

bool isSecureUrlOf(const std::string& host, std::string_view url)
{
    // The closing "/" ends the host, so a longer name that merely begins with this one doesn't
    // match. An empty host would leave a prefix without any name, hence the first test.
    return !host.empty() && url.starts_with(createUrl("https", host, ""));
}

} // namespace

GameData& GameData::getInstance()
{
    static GameData data;
    return data;
}

GameData::GameData()
{
    const Deployment& deployment = Deployment::get();
    if (!deployment.environments.empty()) environment_ = deployment.environments.front();
    if (environment_.database.empty()) environment_.database = "application.db";
    // 0 means that nothing was chosen, and the first environment stays.
    if (const int chosen = UserConfig::getEnvironment()) changeEnvironment(chosen); // in the developers' menu
}

std::string GameData::toAppUrl(std::string_view path) const
{
    return createUrl("https", environment_.app, path);
}

std::string GameData::toCdnUrl(std::string_view path) const
{
    return createUrl(Deployment::get().secureContent ? "https" : "http", environment_.cdn, path);
}

std::string GameData::toNoticeUrl(std::string_view path)
{
    const Deployment& deployment = Deployment::get();
    const Deployment::Environment* production = deployment.environment(Deployment::kProduction);
    return createUrl(deployment.secureContent ? "https" : "http", production ? production->cdn : "", path);
}

std::string GameData::toAssetsUrl(std::string_view path) const
{
    return createUrl("https", environment_.assets, path);
}

bool GameData::isAppUrl(std::string_view url) const
{
    return isSecureUrlOf(environment_.app, url);
}

bool GameData::isOwnUrl(std::string_view url) const
{
    return isAppUrl(url) || isSecureUrlOf(environment_.cdn, url) || isSecureUrlOf(environment_.assets, url);
}

bool GameData::changeEnvironment(int id)
{
    // Stored before the look-up, so environmentId() reports the id even when false comes back and
    // the hosts stay as they were.
    environmentId_ = id;
    const Deployment::Environment* found = Deployment::get().environment(id);
    if (!found || id == Deployment::kProduction) return false;
    environment_ = *found;
    return true;
}
