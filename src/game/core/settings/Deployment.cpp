/*
 * Reads the installation's settings from a JSON asset into plain structs and answers look-ups in
 * them. The first call of get() loads the asset, and its result stays for the rest of the process.
 * When the asset can't be read, that is logged and the parse still runs on whatever text there is,
 * so callers have to expect empty fields. Look-ups give back a pointer into the struct or a copy
 * of a text.
 */
#include "game/core/settings/Deployment.h"

#include "framework/core/io/AssetManager.h"
#include "framework/core/json/Parser.h"
#include "framework/core/log/Log.h"

#include <algorithm>

using gorvanBase::Data::yajlJson::Parser;
using gorvanBase::Data::yajlJson::ValueMediator;

namespace {

std::string readAsset()
{
    gorvanBase::IO::AssetManager* assets = gorvanBase::IO::AssetManager::instance();
    gorvanBase::IO::StreamPtr file = assets ? assets->open("deployment.json") : nullptr;
    std::string json;
    if (!file || !readToEnd(*file, json))
        GX_independence_log(kLogError, "Deployment", "there is no deployment.json");
    return json;
}

Deployment::Environment readEnvironment(ValueMediator json)
{
    Deployment::Environment read{
        .database = json.getValue("database").asString(),
        .app = json.getValue("app").asString(),
        .cdn = json.getValue("cdn").asString(),
        .assets = json.getValue("assets").asString(),
    };
    for (ValueMediator id : json.getValue("ids"))
        read.ids.push_back(static_cast<int>(id.asInteger()));
    return read;
}

} // namespace

const Deployment& Deployment::get()
{
    // A function's static is set up once, even when several threads come here together; the others
    // wait until the read is over.
    static const Deployment installed = read(readAsset());
    return installed;
}

Deployment Deployment::read(std::string_view json)
{
    Parser parser;
    parser.parse(json);
    const ValueMediator root = parser.getRoot();

    Deployment read;
    read.keys = {root.getValue("keys/resource").asString(), root.getValue("keys/database").asString(),
                 root.getValue("keys/network").asString()};
    for (ValueMediator environment : root.getValue("environments"))
        read.environments.push_back(readEnvironment(environment));
    read.secureContent = root.getValue("secure_content").asBoolean();
    const ValueMediator services = root.getValue("services");
    // The names come from the asset itself, so a new service needs no change here.
    for (const std::string& name : services.getKeys())
        read.services[name] = services.getValue(name).asString();
    return read;
}

const Deployment::Environment* Deployment::environment(int id) const
{
    // The first entry that lists the id wins: with the ids {1, 2} and {2, 3}, a search for 2 gives
    // the first.
    auto found = std::ranges::find_if(environments, [id](const Environment& environment) {
        return std::ranges::find(environment.ids, id) != environment.ids.end();
    });
    // The pointer leads into `environments` and holds only as long as that vector is unchanged.
    return found == environments.end() ? nullptr : &*found;
}

std::string Deployment::service(std::string_view name) const
{
    auto found = services.find(name);
    return found == services.end() ? std::string() : found->second;
}
