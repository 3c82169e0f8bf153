#include "server/data/Tables.h"

#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/log/Log.h"

namespace server {

using gorvanBase::Data::yajlJson::Parser;
namespace IO = gorvanBase::IO;

namespace {

constexpr std::string_view kEnding = ".json";

int whole(ValueMediator value)
{
    return static_cast<int>(value.asInteger());
}

/// An animal's share of what its rarity gives, in percent.
int share(ValueMediator rarity, ValueMediator animal, const char* name)
{
    return static_cast<int>(rarity.getValue(name).asInteger() * animal.getValue(name).asInteger(100) / 100);
}

} // namespace

Tables::Tables(const std::string& folder)
{
    for (const IO::DirectoryItem& file :
         IO::Directory::find(folder).value_or(std::vector<IO::DirectoryItem>())) {
        if (!file.isFile() || !file.name.ends_with(kEnding)) continue;
        Parser& table = tables_[file.name.substr(0, file.name.size() - kEnding.size())];
        if (table.parse(IO::File::read(file.path).value_or("")) != Parser::kOk)
            GX_independence_log(kLogError, "Server", "%s: %s", file.path.c_str(), table.getError().c_str());
    }
    readUnits();
}

ValueMediator Tables::get(std::string_view name) const
{
    const auto found = tables_.find(name);
    return found == tables_.end() ? ValueMediator() : found->second.getRoot();
}

const UnitKind* Tables::unit(int64_t number) const
{
    const auto found = units_.find(number);
    return found == units_.end() ? nullptr : &found->second;
}

void Tables::readUnits()
{
    const ValueMediator kinds = get("kinds");
    for (const ValueMediator unit : get("units").getValue("units")) {
        const ValueMediator animal = kinds.getValue("animals/" + unit.getValue("animal").asString());
        const ValueMediator rarity =
            kinds.getValue("rarities").getValue(unit.getValue("rarity").asInteger() - 1);
        UnitKind kind;
        kind.number = whole(unit.getValue("number"));
        kind.name = unit.getValue("name").asString();
        kind.element = unit.getValue("element").asString();
        kind.elementNumber = whole(kinds.getValue("elements/" + kind.element));
        kind.rarity = whole(unit.getValue("rarity"));
        kind.hitPoint = share(rarity, animal, "hit_point");
        kind.attack = share(rarity, animal, "attack");
        kind.reach = whole(animal.getValue("reach"));
        kind.tapActionRange = whole(animal.getValue("tap_action_range"));
        kind.cost = whole(rarity.getValue("cost"));
        kind.maxLevel = whole(rarity.getValue("max_level"));
        kind.limitBreaks = whole(rarity.getValue("limit_breaks"));
        kind.price = whole(rarity.getValue("price"));
        units_[kind.number] = kind;
    }
}

} // namespace server
