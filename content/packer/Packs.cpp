#include "Packs.h"

#include "Files.h"
#include "Json.h"
#include "Workshop.h"

#include "framework/core/archive/NtyPacker.h"
#include "framework/core/codec/Checksum.h"
#include "game/core/resources/ResourceType.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <set>

using gorvanBase::Data::NtyPacker;
using gorvanBase::Data::PackedMember;
using gorvanBase::Data::GX159::GorvanKey;

namespace content {

namespace {

const std::set<std::string> kInstalled = {"BOOT", "DATA", "LOADING", "FONTS", "MOVIE", "FILLINSPACE"};

/// A player who has the rest fetches a changed picture with few others.
constexpr size_t kMembersOfContainer = 40;

struct Pack {
    std::string name;
    std::vector<const Product*> members;
    std::string type;  ///< of a container
    std::string about; ///< the text of a container's own member; none in an installed archive
    std::string stamp;
    std::string path;
    uint32_t crc = 0;
    uint64_t size = 0;
};

/// Compressed already, or, like a font, hardly smaller for the time that unpacking takes at each start.
bool shrinksLittle(const std::string& name)
{
    return std::ranges::any_of(std::array{".png", ".jpg", ".ogg", ".ttf"},
                               [&](const char* ending) { return name.ends_with(ending); });
}

void write(const Pack& pack, const std::string& made, const GorvanKey& key)
{
    std::vector<PackedMember> members(pack.members.size());
    onAllCores(members.size(), [&](size_t i) {
        const std::string& name = pack.members[i]->name;
        members[i] = gorvanBase::Data::packMember(name, readFile(made + "/" + name), key,
                                                  shrinksLittle(name) ? gorvanBase::Data::kPackMd159
                                                                      : gorvanBase::Data::kPackDefault);
    });
    NtyPacker packer(pack.path, key);
    bool good = true;
    for (const PackedMember& member : members)
        good = packer.add(member) && good;
    if (!pack.about.empty()) good = packer.add("container_" + pack.name + ".json", pack.about) && good;
    if (!good || !packer.finish()) {
        fail("can't write " + pack.path);
    }
}

/// Cuts containers with many members into several.
std::vector<Pack> divide(std::vector<Pack> packs)
{
    std::vector<Pack> divided;
    for (Pack& pack : packs) {
        for (int part = 2; !pack.type.empty() && pack.members.size() > kMembersOfContainer; ++part) {
            const auto cut = pack.members.end() - kMembersOfContainer;
            Pack piece = pack;
            piece.name += "_" + std::to_string(part);
            piece.members.assign(cut, pack.members.end());
            pack.members.erase(cut, pack.members.end());
            divided.push_back(std::move(piece));
        }
        divided.push_back(std::move(pack));
    }
    return divided;
}

std::vector<Pack> sortIntoPacks(const std::vector<Product>& products, const std::string& key)
{
    std::vector<Pack> packs;
    for (const std::string& name : kInstalled)
        packs.push_back({name});
    // The game stops when a type that it fetches has no container at all.
    for (int i = 1; i < Resource::kEveryType; ++i) {
        const std::string type(Resource::type2TypeName(i));
        packs.push_back({type, {}, type, "{\"type\":\"" + type + "\"}"});
    }
    for (const Product& product : products) {
        if (product.pack == kLoose) continue;
        const auto pack = std::ranges::find(packs, product.pack, &Pack::name);
        if (pack == packs.end()) {
            fail(product.name + " wants to go into \"" + product.pack + "\", which isn't there");
        }
        pack->members.push_back(&product);
    }
    packs = divide(std::move(packs));
    for (Pack& pack : packs) {
        uint64_t hash = hashOf(key + pack.name);
        for (const Product* member : pack.members)
            hash = hashOf(member->name + hex(hashOf(member->key)), hash);
        pack.stamp = hex(hash);
    }
    return packs;
}

/// Before a scene the game fetches only the "adventure" of the quest's `scenario_category`, and stops when
/// there is none. All our scenes are of one category.
int contentIdOf(const Pack& pack)
{
    constexpr int kScenarioCategory = 1;
    return pack.type == Resource::type2TypeName(Resource::kAdventure) ? kScenarioCategory : 0;
}

void writeList(const std::vector<Pack>& packs, const std::string& download)
{
    std::string list = "{\"resources\":[";
    for (const Pack& pack : packs) {
        if (pack.type.empty()) continue;
        const std::string bytes = readFile(pack.path);
        char line[256];
        std::snprintf(line, sizeof line,
                      "%s\n{\"type\":\"%s\",\"name\":\"%s\",\"size\":%zu,\"crc32\":%u,\"content_id\":%d}",
                      list.ends_with('[') ? "" : ",", pack.type.c_str(),
                      pack.path.substr(pack.path.rfind('/') + 1).c_str(), bytes.size(),
                      GX_crc32(0, bytes.data(), bytes.size()), contentIdOf(pack));
        list += line;
    }
    writeFile(download + "/containers.json", list + "\n]}\n");
}

} // namespace

size_t packAll(const std::vector<Product>& products, const std::string& made, const std::string& installed,
               const std::string& download)
{
    const std::string keyText =
        Json::parse(readFile(made + "/deployment.json"), "deployment.json")["keys"]["resource"].text();
    const GorvanKey key(keyText);
    Stamps stamps(installed + "/.stamps");

    for (const Product& product : products) {
        const std::string stamp = hex(hashOf(product.key)), path = installed + "/" + product.name;
        if (product.pack != kLoose || (stamps.holds(product.name, stamp) && exists(path))) continue;
        writeFile(path, readFile(made + "/" + product.name));
        stamps.set(product.name, stamp);
    }

    std::vector<Pack> packs = sortIntoPacks(products, keyText);
    std::vector<const Pack*> due;
    std::set<std::string> containers;
    for (Pack& pack : packs) {
        const bool comesWithGame = pack.type.empty();
        pack.path = comesWithGame ? installed + "/" + pack.name + ".DAT"
                                  : download + "/" + pack.type + "/" + pack.name + "_" + pack.stamp + ".nty";
        if (!comesWithGame) containers.insert(pack.path);
        const bool empty = pack.members.empty() && pack.about.empty();
        if (empty || (stamps.holds(pack.name, pack.stamp) && exists(pack.path))) continue;
        due.push_back(&pack);
        stamps.set(pack.name, pack.stamp);
    }
    onAllCores(due.size(), [&](size_t i) {
        makeFolder(due[i]->path);
        write(*due[i], made, key);
    });
    for (const std::string& path : filesBelow(download, ".nty"))
        if (!containers.contains(path)) removeFile(path);
    if (!due.empty()) {
        writeList(packs, download);
        stamps.save();
    }
    return due.size();
}

void copyTables(const std::string& contentFolder, const std::string& tables)
{
    namespace fs = std::filesystem;
    for (const std::string& copy : filesBelow(tables, ".json"))
        if (!exists(contentFolder + "/data" + copy.substr(tables.size()))) removeFile(copy);
    for (const std::string folder : {"/", "/players/"})
        for (const fs::directory_entry& file : fs::directory_iterator(contentFolder + "/data" + folder)) {
            if (file.path().extension() != ".json") continue;
            const std::string bytes = readFile(file.path()),
                              copy = tables + folder + file.path().filename().string();
            if (readFile(copy) != bytes) writeFile(copy, bytes);
        }
}

} // namespace content
